#include "matching/window/QuillonOrder.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "desktop/window/DeskTop.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/Formats.h"
#include "history/history.h"
#include "matching/CandidateActions.h"
#include "matching/Documents.h"
#include "matching/Matches.h"
#include "matching/criteria/QuickCriteria.h"
#include "matching/criteria/QuillonDescription.h"
#include "matching/export/CandidateExport.h"
#include "matching/matching.h"
#include "matching/quickview/QuickView.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/StringGrid.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Dossier.h"
#include "screens/shared/GroupMail.h"

#include <QSplitter>
#include <QVBoxLayout>

static void OpenMatch(const QString &orderId);

namespace
{
constexpr char BeginRangeCaption[] = "Current Candidate = Beginning of Selection Range";
constexpr char RemoveRangeCaption[] = "Remove From Beginning of Selection Range to Current Candidate";

// Above the order's own screen.
void AskForCriteria(const QString &orderId, bool atOnce)
{
    if (auto *match = g_wq.FindForm<TfrmQuillonOrder>([&](auto &open) { return open.OrderID() == orderId; })) {
        match->SetCriteria(atOnce);
        g_wq.ShowForm(match);
    }
}

// True when the people of a match are those whom its criteria have found: nobody has added or removed any since. What
// somebody answered to an offer stands in the trail as well.
bool IsAsFound(const QString &match)
{
    return db1->ExecuteCommand(Sql("SELECT TOP 1 Action_Performed FROM QuillonAuditTrail WHERE QuillonKey = ? "
                                   "AND Action_Performed NOT LIKE '[0-9]% %' ORDER BY AuditKey DESC",
                                   match)) == u"Executed Search Criteria";
}

// Of an order made from an earlier one (the context): its match asks the same and is run at once.
void OpenAsBefore(const TOpenRequest &request)
{
    if (!MayChangeMatches())
        return;
    MakeQuillon(request.Key);
    db1->ExecuteCommand(Sql("EXECUTE XFER_CRITERIA ?, ?", request.Context, request.Key));
    LoadQuillonOrderForm(request.Key);
    AskForCriteria(request.Key, true);
}

// An order was made for candidates of a search or of another match: they are those of its match.
void TakeOver(const TOpenRequest &request)
{
    if (MayChangeMatches())
        AddCandidates(InitializeQuillon(request.Key, request.More.value(0)), request.More.value(1).split(','));
}
ScreenEntered OrderMade(TLoader loader)
{
    return {{.Loader = loader,
             .ScreenID = "UM01",
             .Open = TakeOver,
             .Of = KeyOf("OM"),
             .Level = stReadWriteChange,
             .IsCommand = true}};
}

const ScreenEntered OfOrder{{.Loader = TLoader::LoadQuillonOrderForm,
                             .ScreenID = "UM01",
                             .Open = [](const TOpenRequest &request) { OpenMatch(request.Key); },
                             .Sample = {.Key = "00000001"},
                             .Of = KeyOf("OM")}},
    FromDeskTop{
        {.Loader = TLoader::LoadQuillonOrderFromDeskTop,
         .ScreenID = "UM01",
         .Open = [](const TOpenRequest &request) { LoadQuillonOrderFromDeskTop(request.Key, request.Context); }}},
    OrChoose{{.Loader = TLoader::QuillonLibraryOrLookup,
              .ScreenID = "UM01",
              .Open = [](const TOpenRequest &request) { QuillonLibraryOrLookup(request.Key); },
              .Sample = {.Key = "00000001"},
              .Of = KeyOf("OM")}},
    AsBefore{{.Loader = TLoader::QuillonAsOfLibraryOrder,
              .ScreenID = "UM01",
              .Open = OpenAsBefore,
              .Of = KeyOf("OM"),
              .Level = stReadWriteChange}},
    OfMatch = OrderMade(TLoader::DefaultQuillonFromSelectedCandidates),
    OfSearch = OrderMade(TLoader::DefaultQuillonFromUSMarkedCandidates);
} // namespace

void LoadQuillonOrderForm(const QString &orderId)
{
    OpenScreen(TLoader::LoadQuillonOrderForm, {.Key = orderId});
}

static void OpenMatch(const QString &orderId)
{
    if (orderId.isEmpty())
        return;
    if (const QString match = GetQuillonKeyFromOrder(orderId); match.isEmpty())
        QuillonLibraryOrLookup(orderId);
    else
        OpenInQueue<TfrmQuillonOrder>([&](auto &open) { return open.OrderID() == orderId; },
                                      [&](auto &screen) { screen.Open(match, orderId); });
}

// A match that is chosen for an order is copied to it. Without a key a new one is made.
void LoadQuillonOrderFromDeskTop(const QString &chosen, const QString &orderId)
{
    if ((chosen.isEmpty() || !orderId.isEmpty()) && !MayChangeMatches())
        return;
    QString match = chosen.isEmpty() ? MakeQuillon(orderId) : chosen;
    if (match.isEmpty())
        return;
    if (!orderId.isEmpty()) {
        if (const QString user = AssignQuillonKeyToOrder(match, orderId); !user.isEmpty()) {
            ShowMessageBox(
                {.Text =
                     "This Quillon is locked by user " + user +
                     ". Please choose another Quillon to copy to this order or have this user release the lock by exiting the screen.",
                 .Type = TMsgType::Error});
            return;
        }
        LoadQuillonOrderForm(orderId);
        if (IsAsFound(match)) // perhaps weeks ago
            AskForCriteria(orderId, true);
        return;
    }
    const QString order = db1->ExecuteCommand(Sql("SELECT OrderKey FROM QuillonSearches WHERE QuillonKey = ?", match));
    if (!order.isEmpty())
        return LoadQuillonOrderForm(order);
    OpenInQueue<TfrmQuillonOrder>([&](auto &open) { return open.QuillonKey() == match; },
                                  [&](auto &screen) { screen.Open(match, {}); });
}

// An order without a match takes over that of an order like it, or gets a new one, which has nobody before it is told
// whom to look for.
void QuillonLibraryOrLookup(const QString &orderId)
{
    if (!GetQuillonKeyFromOrder(orderId).isEmpty())
        return LoadQuillonOrderForm(orderId);
    if (orderId.isEmpty() || !MayChangeMatches())
        return;
    const QString job = db1->ExecuteCommand(Sql("SELECT Position_Title FROM OrderMaster WHERE Order_ID = ?", orderId));
    const auto match = ChooseQuillon(job.trimmed());
    if (!match)
        return;
    if (!GetQuillonKeyFromOrder(orderId).isEmpty()) // a colleague has been faster, and may have chosen people
        return LoadQuillonOrderForm(orderId);
    LoadQuillonOrderFromDeskTop(*match, orderId);
    if (match->isEmpty())
        AskForCriteria(orderId, false);
}

TfrmQuillonOrder::TfrmQuillonOrder() : FSplitter(Own<QSplitter>("Splitter"))
{
    SetScreenID("UM01");
    resize(Scaled(1280, this), Scaled(720, this));
    SetLockTableName("Quillon");
    MakeMenu();
    MakeCandidateMenu();
}

void TfrmQuillonOrder::Open(const QString &match, const QString &orderId)
{
    FQuillonKey = match;
    FOrderID = orderId;
    FQuillonDescription =
        db1->ExecuteCommand(Sql("SELECT QuillonDescription FROM QuillonSearches WHERE QuillonKey = ?", match));
    FRules = TPlacementRules(orderId);
    if (!orderId.isEmpty()) {
        const TNamedRow order =
            db1->Row(Sql("SELECT O.Customer_ID, O.Division_ID, C.Customer_Name FROM OrderMaster O "
                         "LEFT JOIN CustomerMaster C ON C.Customer_ID = O.Customer_ID WHERE O.Order_ID = ?",
                         orderId));
        FCustomerID = order.Text("Customer_ID");
        FDivisionID = order.Text("Division_ID");
        FCustomerName = order.Text("Customer_Name");
        FIsAdvancedScheduleOrder = db1->DoesTableRowExist("ORDER_SCHEDULE", Sql("ORDER_ID = ?", orderId));
    }
    SetIDVariablesAndLockRow(match, match);
}

// ---- Design

void TfrmQuillonOrder::Design()
{
    auto *layout = static_cast<QVBoxLayout *>(Content()->layout());
    Page calls(pnlCalls);
    Page &line = calls.Row();
    line.Add(lblCalls);
    line.Add(Own<TJexButton>("pbCallResults"), "Update Call Results")
        .OnClick([this] {
            const bool isCallEmAll = FCalls.Value("Type").compare(u"Call-Em-All", Qt::CaseInsensitive) == 0;
            if (MatchingHooks::CallService({.Service = isCallEmAll ? "C05" : "I01",
                                            .Match = FQuillonKey,
                                            .ExportID = FCalls.Value("broadcast_id")}))
                doQuillonSearch();
        })
        ->setEnabled(bool(MatchingHooks::CallService));
    line.Add(pbBroadcast, "Broadcast Details").OnClick([this] {
        ShowCallEmAll(FCalls.Value("export_id"), FQuillonKey);
    });
    pnlCalls->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    pnlCalls->hide();

    auto *notes = new QVBoxLayout(pnlNotes);
    notes->setContentsMargins(0, 0, 0, 0);
    FNotes->setReadOnly(true);
    notes->addWidget(FNotes);
    notes->addWidget(lblAgenda);
    notes->addWidget(viewGridSQLAgenda);
    FSplitter->setOrientation(Qt::Vertical);
    FSplitter->addWidget(viewGridSQL);
    FSplitter->addWidget(pnlNotes);
    FSplitter->setStretchFactor(0, 1);
    FSplitter->setChildrenCollapsible(false);
    layout->addWidget(pnlCalls);
    layout->addWidget(FSplitter, 1);

    AddToHeadingMenu();
    viewGridSQL->SetSaveCurrentSortOrder(false);
    viewGridSQL->PopupMenu = popCandidate;
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { BeforeMenu(); };
    viewGridSQLAgenda->SetJexSQLProcedure("GRID_JexOM_GET_CAREERAGENDA");
    viewGridSQLAgenda->OnDblClick = [this] { CompleteAgenda(); };
}

// ---- Showing

void TfrmQuillonOrder::FormShow()
{
    TBaseViewGridForm::FormShow();
    viewGridSQL->OnClick = [this] { RowChanged(); };
    viewGridSQL->OnSQLDone = [this] { Loaded(); };
    viewGridSQL->AfterCheckboxEvent = [this](bool, int, int) { Allow(); };
    viewGridSQL->Grid().setMouseTracking(true);
    viewGridSQL->Grid().OnMouseMove = [this](int column, int row, const QPoint &) {
        ShowStatus(row, column == viewGridSQL->Metrics().IndexByName("Call") && pnlCalls->isVisible());
    };
    SetVisible(pnlNotes, !FOrderID.isEmpty());
    SetVisible(FNotes, !FRules.IsCareer);
    SetVisible(lblAgenda, FRules.IsCareer);
    SetVisible(viewGridSQLAgenda, FRules.IsCareer);
    FSplitter->setSizes({height(), Scaled(FRules.IsCareer ? 130 : 88, this)});
    doQuillonSearch();
    if (FRules.IsCareer)
        doAgendaSearch();
    SetControlFocus(viewGridSQL);
}

void TfrmQuillonOrder::doQuillonSearch()
{
    const WaitCursor wait;
    FRules = TPlacementRules(FOrderID);
    const QStringList titles = FColumnTitles + QStringList(FCalls.Value("message"));
    if (!FOrderID.isEmpty()) // calendars have changed since, or the match is from another order
        db1->ExecuteCommand(Sql("EXECUTE Quillon_AVAILABILITY_PERCENT_MATCH ?, 0", FOrderID));
    ReadColumns();
    ShowCallVendor();
    if (titles != FColumnTitles + QStringList(FCalls.Value("message")))
        NameColumns();
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", FQuillonKey, OrNull(FOrderID)));
    viewGridSQL->SaveCurrentRow({"Employee ID"});
    viewGridSQL->ReadAgain();
    ShowCaption();
}

void TfrmQuillonOrder::Loaded()
{
    const auto anyFilled = [this](const char *column) {
        for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
            if (!Cell(column, row).isEmpty())
                return true;
        return false;
    };
    FAnyMail = anyFilled("Email Address");
    FAnyText = anyFilled("Text Number");
    EnableDisable();
    RowChanged();
}

void TfrmQuillonOrder::ShowCaption()
{
    const int count = viewGridSQL->GetRowCount();
    const QString found = FormatNumber(",0", count) + (count == 1 ? "  candidate qualifies" : "  candidates qualify");
    SetTitle(FOrderID.isEmpty() ? found + " for this Quillon (" + FQuillonDescription + ')'
                                : "Quillon -  " + found + " for order " + FOrderID + " (" + FCustomerName + ')');
}

void TfrmQuillonOrder::mnuRefreshClick()
{
    doQuillonSearch();
    if (FRules.IsCareer)
        doAgendaSearch();
}

void TfrmQuillonOrder::doAgendaSearch()
{
    viewGridSQLAgenda->SetJexSQLParameters(Sql("?", FOrderID));
    viewGridSQLAgenda->RefreshSQL();
}

void TfrmQuillonOrder::RecordSaved(const QString &screenId, const QString &)
{
    if (screenId == u"AG03" && FRules.IsCareer)
        doAgendaSearch();
    if (screenId.startsWith(u"EM") && viewGridSQL->GetRow() > 0 && RefreshFacts()) // the user comes back from him
        Loaded();
}

void TfrmQuillonOrder::SetCriteria(bool atOnce)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto dialog = MakeDialog<TfrmQuillonQuickCriteria>(TMatchRun{
        .QuillonKey = FQuillonKey, .OrderID = FOrderID, .CustomerID = FCustomerID, .DivisionID = FDivisionID});
    dialog->ASAPQuillonCriteria = atOnce;
    if (dialog->ShowModal() == mrOk)
        doQuillonSearch();
    SetControlFocus(viewGridSQL);
}

// ---- Menus

void TfrmQuillonOrder::MakeMenu()
{
    const auto row = [this] { return viewGridSQL->GetRow(); };
    FSelectMenuItem->SetVisible(false);
    int place = mnuMain->IndexOf(FSelectMenuItem) + 1;
    const auto add = [&](const char *caption, std::function<void()> work = {}) {
        return mnuMain->Insert(place++, caption, 0, std::move(work));
    };
    add("&Set Criteria", [this] { SetCriteria(); });
    add("&Add Candidate", [this] { AddCandidate(); });
    FRemove = add("&Remove...");
    TMenuSection &remove = FRemove->AddSection();
    remove.Add("Remove Current Candidate", 0, [=, this] { DeleteRange(row(), row()); });
    remove.Add("Remove Candidates from Start of List ", 0, [=, this] { DeleteRange(1, row()); });
    remove.Add("Remove Candidates to End of List", 0, [=, this] { DeleteRange(row(), viewGridSQL->GetRowCount()); });
    FMassAssign = add("&Mass Assign", [this] { MassAssign(); });
    add("Employee &View", [this] { QuickView(); });
    add("&Employee Master", [this] { OpenScreen(TLoader::LoadEmployeeMasterForm, {.Key = CurrentEmployee()}); });
    FViewResume = add("View Current Resume", [this] { EditResume(); });
    FSendResume = add("Send Current Resume", [this] { SendResumes(""); });
    FMail = add("Email All Selected", [this] { Send(false, true); });
    FText = add("SMS All Selected", [this] { Send(true, true); });
    TMenuSection &history = add("&History")->AddSection();
    history.Add("View History", 0, [this] { ViewHistory(); })->SetShortcut(Qt::Key_F6);
    history.Add("Add History", 0, [this] { AddHistory(); })->SetShortcut(Qt::Key_F7);
    history.Add("Add Calendar", 0, [this] { AddCalendar(); })->SetShortcut(Qt::Key_F8);
    add("&Options")->SetPopupMenu(popOptions);
    place = mnuMain->IndexOf(FHelpMenuItem);
    add("Print", [this] { PrintDossier("frmQuillon", FQuillonKey); })->SetEnabled(MayPrintDossier());
    add("Audit Trail", [this] { ShowAuditTrail(); });
}

QAction *TfrmQuillonOrder::ForOrder(QAction *item)
{
    FOfOrder.push_back(item);
    return item;
}

void TfrmQuillonOrder::MakeRange(TJexPopupMenu &menu)
{
    menu.Add(BeginRangeCaption, [this] { MarkBeginning(); })->setShortcut(Qt::Key_F10);
    FRemoveRange.push_back(menu.Add(RemoveRangeCaption, [this] { RemoveRange(); }));
    FRemoveRange.back()->setShortcut(Qt::Key_F12);
}

void TfrmQuillonOrder::MakeCandidateMenu()
{
    TJexPopupMenu &menu = *popCandidate;
    const auto row = [this] { return viewGridSQL->GetRow(); };
    const auto employee = [&](const char *caption, TLoader loader) {
        menu.Add(caption, [this, loader] { OpenScreen(loader, {.Key = CurrentEmployee()}); });
    };
    FOffers.push_back(ForOrder(menu.Add("Offer Assignment", [this] { Offer(); })));
    FQuickView = menu.Add("Temp View", [this] { QuickView(); });
    menu.addSeparator();
    menu.Add("Query Criteria", [this] { SetCriteria(); });
    menu.Add("Add Employee to Candidates", [this] { AddCandidate(); });
    menu.Add("Remove Current Candidate", [=, this] { DeleteRange(row(), row()); });
    menu.Add("Remove from the Current Candidate to the Top", [=, this] { DeleteRange(1, row()); });
    menu.Add("Remove from the Current Candidate to the Bottom",
             [=, this] { DeleteRange(row(), viewGridSQL->GetRowCount()); });
    MakeRange(menu);
    menu.addSeparator();
    employee("Employee Master", TLoader::LoadEmployeeMasterForm);
    employee("Employee Payroll Master", TLoader::LoadEmployeePayrollMaster);
    employee("Employee Credentials", TLoader::LoadEmployeeCredentialList);
    employee("Employee Assignment Requirements Met", TLoader::LoadEmployeeAssignmentRequirementsList);
    menu.addSeparator();
    ForOrder(menu.Add("Add History", [this] { AddHistory(); }))->setShortcut(Qt::Key_F7);
    menu.Add("Add Quick History", [this] { AddQuickHistory(); })->setShortcut(Qt::SHIFT | Qt::Key_F7);
    menu.Add("View History", [this] { ViewHistory(); })->setShortcut(Qt::Key_F6);
    menu.addSeparator();
    MakeMarkMenu();
    MakeActions();
    menu.addSeparator();
    ForOrder(menu.Add("Send Resumes via Fax", [this] { SendResumes("FAX"); }));
    ForOrder(menu.Add("Send Resumes via Email", [this] { SendResumes("EMAIL"); }));
    ForOrder(menu.Add("View Resume Status", [this] { ShowOrderResumeStatus(FOrderID); }));
    menu.addSeparator();
    for (int number = 1; number <= 3; ++number)
        menu.Add(QString("Change Column %1").arg(QChar('A' + number - 1)), [this, number] { ChangeColumn(number); });
    MakeOptions();
}

// Marks for the commands that are meant for many at once.
void TfrmQuillonOrder::MakeMarkMenu()
{
    auto *menu = new TJexPopupMenu(popCandidate);
    menu->setTitle("Select");
    popCandidate->addMenu(menu);
    const auto mark = [&](const char *what, const char *column) {
        return menu->Add(QString("Select for ") + what, [this, column] {
            viewGridSQL->Tick(column, true);
            Allow();
        });
    };
    const std::pair<QAction *, const char *> marks[] = {
        {mark("Email", "Email"), "Email"}, {mark("Fax", "Resume"), "Resume"}, {mark("SMS", "Text"), "Text"}};
    for (const auto &[item, column] : marks)
        ForOrder(item);
    FOfMassAssign.push_back(mark("Mass Assign", "Assign"));
    FOfMassAssign.back()->setShortcut(Qt::Key_Insert);
    menu->addSeparator();
    for (const auto &[what, column] : {std::pair("Actions", "Select"), std::pair("Email", "Email"),
                                       std::pair("SMS", "Text"), std::pair("Mass Assign", "Assign")})
        for (const bool tick : {true, false}) {
            QAction *item = menu->Add((tick ? "Select All for " : "Unselect All for ") + QString(what), [=, this] {
                TickRows(*viewGridSQL, column, tick);
                Allow();
            });
            if (qstrcmp(column, "Assign") == 0)
                FOfMassAssign.push_back(item);
        }
    On(menu, &QMenu::aboutToShow, [=, this] {
        for (const auto &[item, column] : marks)
            item->setEnabled(viewGridSQL->GetRow() > 0 && !Cell(column).isEmpty());
    });
}

void TfrmQuillonOrder::MakeOptions()
{
    popOptions->OnPopup = [this] { BeforeMenu(); };
    FOffers.push_back(ForOrder(popOptions->Add("Offer Assignment", [this] { Offer(); })));
    for (QAction *offer : FOffers)
        offer->setShortcut(Qt::Key_F3);
    for (int number = 1; number <= 3; ++number)
        popOptions->Add(QString("Column %1").arg(QChar('A' + number - 1)), [this, number] { ChangeColumn(number); });
    MakeRange(*popOptions);
    ForOrder(popOptions->Add("View Resume Status", [this] { ShowOrderResumeStatus(FOrderID); }));
    popOptions->Add("Export", [this] { Export(); });
}

void TfrmQuillonOrder::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    for (const char *caption : {"Employee Master", "History"})
        mnuMain->MenuItemByCaption(caption)->SetEnabled(anyRow);
    mnuMain->OptionsMenu()->SetEnabled(true); // columns can be chosen before there is anybody
    FRemove->SetEnabled(anyRow && HereIAm1->MaySave());
    mnuMain->MenuItemByCaption("Add Candidate")->SetEnabled(HereIAm1->MaySave());
    Allow();
}

// What the marks and the current candidate allow.
void TfrmQuillonOrder::Allow()
{
    const bool canAssignMany = !FOrderID.isEmpty() && !FRules.IsCareer && !FIsAdvancedScheduleOrder;
    const bool canMail = MayOpen(TLoader::LoadMultipleEmailCandidateForm), canEdit = CanEditDocuments();
    FMassAssign->SetEnabled(canAssignMany && viewGridSQL->ColumnCheckCount("Assign") > 0);
    FMail->SetEnabled(canMail && FAnyMail);
    FText->SetEnabled(canMail && FAnyText);
    FViewResume->SetEnabled(canEdit && viewGridSQL->GetRow() > 0 && !Cell("Resume").isEmpty());
    FSendResume->SetEnabled(canEdit && viewGridSQL->ColumnCheckCount("Resume") > 0 && MayOpen(TLoader::DoSendResume));
    for (TMenuItem *item : {FViewResume, FSendResume, FMassAssign})
        item->SetVisible(!FOrderID.isEmpty());
}

void TfrmQuillonOrder::BeforeMenu()
{
    for (QAction *item : FOfOrder)
        item->setVisible(!FOrderID.isEmpty());
    for (QAction *item : FWithoutOrder)
        item->setVisible(FOrderID.isEmpty());
    const bool canAssignMany = !FOrderID.isEmpty() && !FRules.IsCareer && !FIsAdvancedScheduleOrder;
    for (QAction *item : FOfMassAssign)
        item->setVisible(canAssignMany);
    for (QAction *offer : FOffers)
        offer->setText(FRules.IsCareer ? "Career Order Process Manager" : "Offer Assignment");
    FQuickView->setText(FRules.IsCareer ? "Career View" : "Temp View");
    FACA->setVisible(
        db1->DoesTableRowExist("QuillonCriteriaACAWaitingPeriodSearch", Sql("QuillonKey = ?", FQuillonKey)));
    for (const char *caption : {"Send Resumes via Fax", "Send Resumes via Email"})
        popCandidate->ItemByCaption(caption)->setEnabled(FSendResume->Enabled());
    popOptions->ItemByCaption("Export")->setVisible(Allows("ExportQuillon"));
    for (const char *caption :
         {"Add Employee to Candidates", "Remove Current Candidate", "Remove from the Current Candidate to the Top",
          "Remove from the Current Candidate to the Bottom"})
        popCandidate->ItemByCaption(caption)->setEnabled(HereIAm1->MaySave());
    for (TJexPopupMenu *menu : {popCandidate, popOptions})
        menu->ItemByCaption(BeginRangeCaption)->setEnabled(viewGridSQL->GetRow() > 0);
    const int begin = viewGridSQL->MarkedRow(), count = std::abs(viewGridSQL->GetRow() - begin) + 1;
    const bool hasRange = begin > 0 && viewGridSQL->GetRow() > 0;
    const QString caption = hasRange ? QString("Remove %1 %2 from  [%3]  to  [%4]  ")
                                           .arg(FormatNumber(",0", count), count == 1 ? "candidate" : "candidates",
                                                Cell("Employee Name", begin), Cell("Employee Name"))
                                     : RemoveRangeCaption;
    for (QAction *item : FRemoveRange) {
        item->setEnabled(hasRange && HereIAm1->MaySave());
        item->setText(caption);
    }
}

// ---- Keys and closing

void TfrmQuillonOrder::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool inAgenda = viewGridSQLAgenda->isAncestorOf(ActiveControl());
    const auto run = [&](const std::function<void()> &work) {
        key = 0;
        work();
    };
    if (shift == Qt::NoModifier)
        switch (key) {
        case Qt::Key_F3:
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return run([&] { inAgenda ? CompleteAgenda() : Offer(); });
        case Qt::Key_Insert: // marks one after another
            return run([this] {
                viewGridSQL->Tick("Assign", Cell("Assign") != u"1");
                Allow();
                viewGridSQL->IncRow();
            });
        case Qt::Key_F6:
            return run([this] { ViewHistory(); });
        case Qt::Key_F7:
            return run([this] { AddHistory(); });
        case Qt::Key_F8:
            return run([this] { AddCalendar(); });
        case Qt::Key_F10:
            return run([this] { MarkBeginning(); });
        case Qt::Key_F12:
            return run([this] { RemoveRange(); });
        }
    if (shift == Qt::ShiftModifier && key == Qt::Key_F7)
        return run([this] { AddQuickHistory(); });
    TBaseViewGridForm::FormKeyDown(key, shift);
}

void TfrmQuillonOrder::bExitClick()
{
    if (!FOrderID.isEmpty() && DeskTop)
        DeskTop->NewOrd(FOrderID, QString("%1-%2 / %3")
                                      .arg(FRules.IsCareer ? "C" : "T", FCustomerName,
                                           db1->ExecuteCommand(Sql("SELECT Division_Name FROM DivisionMaster "
                                                                   "WHERE Division_ID = ?",
                                                                   FDivisionID))));
    TBaseViewGridForm::bExitClick();
}

void TfrmQuillonOrder::FormClose(TCloseAction &action)
{
    if (viewGridSQL->CancelGrid()) {
        action = TCloseAction::None;
        return;
    }
    CloseQuickViews(FQuillonKey);
    TBaseViewGridForm::FormClose(action);
}
