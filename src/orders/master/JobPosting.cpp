#include "orders/master/JobPosting.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "orders/master/OrderForm.h"
#include "orders/orders.h"

static const struct {
    const char *Caption, *Code, *OnSave;
} Actions[] = {{"Clear", "", ""},
               {"Submit", "S", "Change to Submitted on Save"},
               {"Post / Repost", "P", "Change to Posted on Save"},
               {"Remove", "R", "Change to Removed on Save"}};

TJobPosting::TJobPosting(TOrderForm &order)
    : gridApplied(order.Own<TJexGridSQL>("gridApplied")), lblState(order.Own<QLabel>("lblPostingState")),
      pdeTitle(order.Own<TJexxEdit>("pdePostingTitle")), FOrder(order),
      pdmExperience(order.Own<TJexxMemo>("pdmJobExperience")),
      pdckSponsorship(order.Own<TJexCheckbox>("pdckJobSponsorship")),
      pdckRelocate(order.Own<TJexCheckbox>("pdckJobRelocate")),
      pdcbEmployType(order.Own<TJexCombo>("pdcbJobEmployType")), pdcbCategory(order.Own<TJexCombo>("pdcbJobCategory")),
      pdcbSubCategory(order.Own<TJexCombo>("pdcbJobSubCategory")),
      pdcbEducation(order.Own<TJexCombo>("pdcbJobEducation")), pdcbYears(order.Own<TJexCombo>("pdcbJobYears")),
      pdcbTravel(order.Own<TJexCombo>("pdcbJobTravel")), pdcbReplyTo(order.Own<TJexCombo>("pdcbPostingReplyTo")),
      pdmeBegin(order.Own<TJexxDate>("pdmePostingBegin")), pdmeEnd(order.Own<TJexxDate>("pdmePostingEnd")),
      pdneRateFrom(order.Own<TJexNumEdit>("pdnePostingRateFrom")),
      pdneRateTo(order.Own<TJexNumEdit>("pdnePostingRateTo")), lblLocation(order.Own<QLabel>("lblPostingLocation")),
      pbAction(order.Own<TJexButton>("pbPosting")), FActions(order.Own<TJexPopupMenu>("popPosting")),
      FCommands(order.Own<TJexPopupMenu>("popApplied"))
{
    MakeMenus();
}

// ---- Design

void TJobPosting::Design(TTabSheet *sheet, bool withCompany)
{
    Page page(sheet, "OrderMaster");
    Page &left = page.Column(), &right = page.Column();
    DesignJob(left.Group(" Job Details "));
    DesignPortal(right.Group(" Web Portal "));
    FBoard.Design(right, withCompany);
    Page &applied = page.Group(" Applied ");
    applied.Add(gridApplied);
    gridApplied->SetJexSQLProcedure("GRID_vwOrderApplied");
    gridApplied->PopupMenu = FCommands;
    gridApplied->OnDblClick = [this] { LoadEmployeeMasterForm(Applicant()); };
}

void TJobPosting::DesignJob(Page &group)
{
    group.Add(pdmExperience, "Job Experience", "DF_JobExperience").Length(4096).Lines(3).Wide().Null();
    group.Add(pdcbEmployType, "Employment Type", "DF_JobEmployType").Codes("CodeDFJobEmploymentType").Null();
    group.Add(pdcbCategory, "Category", "DF_JobCategory").Codes("CodeDFJobCategory").Null().OnClick([this] {
        pdcbSubCategory->ClearItemIndex();
        FillSubCategories();
    });
    group.Add(pdcbSubCategory, "Sub Category", "DF_JobSubCategory").Codes("CodeDFJobSubCategory").Null();
    group.Add(pdcbEducation, "Education", "DF_JobEducation").Codes("CodeDFJobEducation").Null();
    group.Add(pdcbYears, "Years Experience", "DF_JobYearsExperience").Codes("CodeDFJobYearsExperience").Null();
    group.Add(pdcbTravel, "Travel", "DF_JobTravel").Codes("CodeDFJobTravel").Null();
    group.Add(pdckSponsorship, "Sponsorship", "DF_JobSponsorship").CaptionRight();
    group.Beside(pdckRelocate, "Relocation", "DF_JobRelocate").CaptionRight();
}

void TJobPosting::DesignPortal(Page &group)
{
    group.Add(pdeTitle, "Position Title", "wrenlow_posting_title").Length(50).Null();
    group.Add(lblLocation);
    group.Add(pdmeBegin, "Post Date", "wrenlow_posting_begin_date").Null();
    group.Add(pdmeEnd, "Remove Date", "wrenlow_posting_end_date").Null();
    group.Add(pdneRateFrom, "Hourly Pay Rate: From", "wrenlow_posting_rate_from").Width(80);
    group.Beside(pdneRateTo, "To", "wrenlow_posting_rate_to").Width(80);
    group.Add(pdcbReplyTo, "Reply To", "wrenlow_posting_reply_to").Codes("cfg_userprofile").Null();
    group.Add(lblState);
    group.Row().Add(pbAction, "Posting").OnClick([this] {
        FActions->popup(pbAction->mapToGlobal(QPoint(0, pbAction->height())));
    });
}

void TJobPosting::MakeMenus()
{
    for (const TAction action : {Submit, Post, Remove, None})
        FChoices[action] = FActions->Add(Actions[action].Caption, [this, action] { Choose(action); });

    FCommands->Add("View Employee Master", [this] { LoadEmployeeMasterForm(Applicant()); });
    FCommands->Add("Quick Assign", [this] { FOrder.Assign(Applicant()); })
        ->setEnabled(MayOpen(TLoader::QuickOfferAssignmentFromOrder));
    FCommands->Add("Change Status", [this] {
        OpenScreen(TLoader::LoadEmployeeOrderApplyChangeStatusForm, {.Key = FOrder.ID(), .Context = Applicant()});
        gridApplied->RefreshSQL();
    });
    FCommands->Add("Add Employee To Quillon", [this] { AddToMatch(); });
    gridApplied->OnJustBeforePopupMenu = [this](int, int) {
        for (QAction *command : FCommands->actions())
            command->setVisible(gridApplied->GetRowCount() > 0);
    };
}

// ---- The posting

void TJobPosting::Load()
{
    FPending = None;
    FillSubCategories();
    ShowState();
}

void TJobPosting::BecomeNew()
{
    FBoard.Forget();
    pdmeBegin->Clear();
    pdmeEnd->Clear();
    Load();
}

void TJobPosting::Show()
{
    ShowState(); // the portal may have changed it
    FBoard.Show();
    lblLocation->setText(db1->ExecuteCommand(
        Sql("SELECT 'Location: ' + dbo.fmt_city_state_zip(City, StateCode, PostalCode, PostalCodePlus) "
            "FROM DivisionMaster WHERE Division_ID = ?",
            FOrder.pdeDivisionID->GetEditText())));
    gridApplied->SetJexSQLParameters(Sql("?", FOrder.ID()));
    gridApplied->RefreshSQL();
}

void TJobPosting::ShowState()
{
    const QString answer = db1->ExecuteCommand(Sql("EXECUTE WRENLOW_JOB_POSTING_ACTION ?", FOrder.ID()));
    const QString state = answer.left(3);
    const bool isPosted = state == u"10P";
    lblState->setText(answer.mid(3) + (FPending == None ? "" : '\n' + QString(Actions[FPending].OnSave)));

    FChoices[Submit]->setEnabled(!isPosted);
    FChoices[Post]->setEnabled(Allows("EC03", stReadWriteChange));
    FChoices[Remove]->setEnabled(Allows("EC03", stReadWriteChangeDelete));
    FChoices[None]->setEnabled(FPending != None);

    const bool isPublic = FPending == None ? isPosted || state == u"05S" : FPending != Remove;
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdmExperience, pdcbEmployType, pdcbCategory,
                                                               pdcbSubCategory, pdcbEducation, pdcbYears, pdcbTravel,
                                                               pdmeBegin, pdmeEnd, pdeTitle, pdneRateFrom, pdneRateTo})
        field->SetRequired(isPublic);
}

void TJobPosting::Choose(TAction action)
{
    FPending = action;
    if (action == Submit || action == Post)
        TakeDefaults();
    ShowState();
}

void TJobPosting::TakeDefaults()
{
    if (pdmeEnd->GetDate().isValid() && pdmeEnd->GetDate() < QDate::currentDate()) // of the last time
        for (TJexxDate *date : {pdmeBegin, pdmeEnd})
            date->SetEditText({}); // the save asks until when it shall be posted
    if (!pdmeBegin->GetDate().isValid())
        pdmeBegin->SelectToday();
    if (pdcbEmployType->GetEditText().isEmpty())
        pdcbEmployType->SelectCode("1");
    for (TJexCombo *field : {pdcbCategory, pdcbEducation, pdcbYears, pdcbTravel})
        if (field->GetEditText().isEmpty())
            field->SelectDefault();
    FillSubCategories();
    if (pdcbSubCategory->GetEditText().isEmpty())
        pdcbSubCategory->SetItemIndex(0);
    if (pdeTitle->GetEditText().isEmpty())
        pdeTitle->SetEditText(FOrder.pdePositionTitle->GetEditText());
}

// Those of the chosen category: their codes begin with its code.
void TJobPosting::FillSubCategories()
{
    const QString category = pdcbCategory->GetCDCode(), chosen = pdcbSubCategory->GetCDCode(),
                  loaded = pdcbSubCategory->GetLEditText();
    pdcbSubCategory->FillComboCommand(Sql("SELECT Code + ' - ' + RTRIM(Description) FROM CodeDFJobSubCategory "
                                          "WHERE ? <> '' AND Code LIKE ? ORDER BY Code",
                                          category, category + '%'));
    pdcbSubCategory->SetLEditText(loaded);
    pdcbSubCategory->SelectCode(chosen);
}

void TJobPosting::Send()
{
    if (FPending == None)
        return;
    const QString answer = db1->ExecuteCommand(
        Sql("EXECUTE WRENLOW_JOB_POSTING_ACTION ?, ?", FOrder.ID(), Actions[std::exchange(FPending, None)].Code));
    if (!answer.isEmpty())
        ShowMessageBox({.Text = answer});
}

QString TJobPosting::LostWithOrder() const
{
    QString lost;
    if (const QString people =
            db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM portal_jobs_applied WHERE Order_ID = ?", FOrder.ID()));
        people != u"0")
        lost = "- Applications from the web: " + people + ". \r";
    if (FBoard.IsOnBoard())
        lost += "\rThis job is still posted in Data Frenzy. Please inactivate it there first: "
                "without the order, you no longer can.\r";
    return lost;
}

// ---- Who has applied

QString TJobPosting::Applicant() const
{
    return gridApplied->CellText("Employee ID");
}

void TJobPosting::AddToMatch()
{
    if (gridApplied->GetRowCount() == 0 || !MayChange(FOrder.GetScreenID()))
        return;
    const QString employee = Applicant(),
                  match = db1->ExecuteCommand(
                      Sql("SELECT QuillonKey FROM QuillonSearches WHERE OrderKey = ?", FOrder.ID()));
    if (match.isEmpty())
        ShowMessageBox({.Text = "No Quillon has been created for this order."});
    else if (db1->DoesTableRowExist("QuillonDetail", Sql("QuillonKey = ? AND Employee_ID = ?", match, employee)))
        ShowMessageBox({.Text = "This employee has already been qualified."});
    else
        db1->ExecuteCommand(Sql("INSERT INTO QuillonDetail (QuillonKey, Employee_ID) VALUES (?, ?)", match, employee));
}
