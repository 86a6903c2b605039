#include "matching/quickview/QuickView.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"
#include "history/history.h"
#include "matching/Documents.h"
#include "matching/career/CareerPlacement.h"
#include "matching/window/QuillonOrder.h"
#include "orders/orders.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/RichEdit.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/dialogs/AlertBox.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/CalendarViews.h"

#include <QLabel>

namespace
{
struct TFormat {
    const char *Caption, *Name;
};
constexpr TFormat Formats[] = {{"&Brief", "Chunky"},
                               {"&Interview", "Interview"},
                               {"&Summary", "Interview Summary"},
                               {"S&kills", "Skill"},
                               {"&Test Scores", "TestScore"},
                               {"&History", "History"},
                               {"&Assignments", "Assignment"},
                               {"&Merit", "Merit"},
                               {"E&ducation", "Education"},
                               {"Emp&loyers", "Emppemp"},
                               {"Crede&ntials", "Credentials"},
                               {"Req's Met", "Assignment Requirements"}};

// How a day of the order fits the candidate, by the number that the database has for it.
struct TMatch {
    const char *Text;
    QRgb Colour;
};
constexpr TMatch Matches[] = {{"No Match", qRgb(255, 108, 131)},
                              {"Unassigned, Matching", qRgb(152, 251, 152)},
                              {"Assigned", qRgb(221, 160, 221)},
                              {"Filled By Someone Else", qRgb(182, 182, 186)}};

class TFormCareerQuickView : public TBaseOKCancelForm
{
public:
    TFormCareerQuickView();
    void Open(const QString &orderId, const QString &match); // before it is shown
    void SetEmployee(const QString &employeeId);
    const QString &Match() const { return FMatch; }
    const QString &Employee() const { return FEmployeeID; }

    void Design() override;
    void FormShow() override;
    void FormActivate() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void FormClose(TCloseAction &action) override;

private:
    TfrmQuillonOrder *MatchWindow() const; // none: the view was opened elsewhere
    void Step(int by);
    void ShowPage();
    void ShowResume();
    void ShowBrief();
    void ShowOverlay();
    void OfferMatchingShifts();
    void MakeCareerMenu();

    QString FOrderID, FMatch, FEmployeeID;
    bool FIsCareer = false;
    const TFormat *FFormat = Formats;
    std::set<const TTabSheet *> FShown; // pages that tell of the current candidate

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID");
    QLabel *lblInformation = Own<QLabel>("lblInformation"), *lblNoResume = Own<QLabel>("lblNoResume"),
           *lblMatched = Own<QLabel>("lblMatched");
    TPageControl *FPages = Own<TPageControl>("pcQuickView");
    TTabSheet *tsResume = Own<TTabSheet>("tsResume", FPages, "Resume"),
              *tsBrief = Own<TTabSheet>("tsBrief", FPages, "Brief"),
              *tsCalendar = Own<TTabSheet>("tsCalendar", FPages, "Calendar"),
              *tsOverlay = Own<TTabSheet>("tsOverlay", FPages, "Overlay");
    TRichEdit *FResume = Own<TRichEdit>("edtResume");
    QPlainTextEdit *FBrief = Own<QPlainTextEdit>("memoBrief"), *FNotes = Own<QPlainTextEdit>("memoNotes");
    TJexButton *pbEdit = Own<TJexButton>("pbEdit"), *pbOffer = Own<TJexButton>("pbOffer");
    QWidget *pnlOverlay = Own<QWidget>("pnlOverlay");
    const std::function<void(const QString &employeeId)> FShowCalendar = PlaceEmployeeCalendar(*this, tsCalendar);
    TCalendarViews FOverlay{*this,
                            pnlOverlay,
                            {{Matches[1].Text, Matches[1].Colour},
                             {Matches[0].Text, Matches[0].Colour},
                             {Matches[2].Text, Matches[2].Colour},
                             {Matches[3].Text, Matches[3].Colour}}};
};

TFormCareerQuickView::TFormCareerQuickView()
{
    SetScreenID("UM05");
    resize(Scaled(960, this), Scaled(700, this));
    mnuMain->SaveMenu()->SetVisible(false);
}

void TFormCareerQuickView::Open(const QString &orderId, const QString &match)
{
    FOrderID = orderId;
    FMatch = match;
    tsOverlay->SetTabVisible(tsCalendar->TabVisible() && !orderId.isEmpty());
    FIsCareer = !orderId.isEmpty() &&
                db1->ExecuteCommand(Sql("SELECT OrderType FROM OrderMaster WHERE ORDER_ID = ?", orderId)) == u"C";
    if (FIsCareer)
        MakeCareerMenu();
}

void TFormCareerQuickView::MakeCareerMenu()
{
    int place = mnuMain->IndexOf(mnuMain->SaveMenu()) + 1;
    const auto add = [&](const char *caption, std::function<void()> run) { mnuMain->Insert(place++, caption, 0, run); };
    const auto plan = [this](const QString &event) { TCareerCandidate(FEmployeeID, FOrderID).Plan(event); };
    add("Not Qualified", [this] {
        if (LoadCompletePlannerForm({.FormType = "CREATECAREERHISTORY",
                                     .Key = FOrderID,
                                     .Context = ctOrder,
                                     .EmployeeID = FEmployeeID,
                                     .Event = "NQ"}))
            TCareerCandidate(FEmployeeID, FOrderID).ShowResult();
    });
    add("Present Candidate", [plan] { plan(db1->ConfigSysReadString(Setting::PresentCandidateEvent)); });
    add("Need More<br>Information", [plan] { plan(db1->ConfigSysReadString(Setting::CandidateGetMoreInformation)); });
    add("Add Calendar Item", [plan] { plan(""); });
}

void TFormCareerQuickView::Design()
{
    Page screen(Content());
    Page &who = screen.Row();
    who.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().Jump([this] { LoadEmployeeMasterForm(FEmployeeID); });
    who.Add(lblInformation);
    screen.Add(FPages);
    FPages->OnChange = [this] { ShowPage(); };

    Page resume(tsResume), brief(tsBrief), overlay(tsOverlay);
    resume.Add(FResume);
    resume.Add(lblNoResume);
    resume.Add(pbEdit, "&Edit Resume").OnClick([this] {
        TCandidateDocument{.EmployeeID = FEmployeeID}.Edit([this, view = QPointer(this)] {
            if (view)
                ShowResume();
        });
    });
    FResume->setReadOnly(true);
    lblNoResume->setText("No Resume On File");
    lblNoResume->setAlignment(Qt::AlignCenter);

    Page *row = nullptr;
    for (const TFormat &format : Formats) {
        if ((&format - Formats) % 6 == 0)
            row = &brief.Row();
        row->Add(Own<TJexButton>(QByteArray("pb") + format.Name), format.Caption).OnClick([this, &format] {
            FFormat = &format;
            tsBrief->SetCaption(NoAmpersand(format.Caption));
            ShowBrief();
        });
    }
    brief.Add(FBrief);
    FBrief->setReadOnly(true);

    overlay.Add(pnlOverlay);
    overlay.Add(lblMatched);
    overlay.Add(new QLabel, "*Percentage based on remaining unfilled shifts");
    overlay.Add(FNotes);
    FNotes->setReadOnly(true);
    FNotes->setMaximumHeight(Scaled(70, this));
    overlay.Add(pbOffer, "&Offer Assignment").Hint("Assign employee to all matching shifts").OnClick([this] {
        OfferMatchingShifts();
    });
    FOverlay.ShowMonthAlone();
    tsCalendar->SetTabVisible(!db1->ConfigSysYesNo(Setting::BackOfficeCompatibility));
}

// ---- The candidate

void TFormCareerQuickView::FormShow()
{
    TBaseOKCancelForm::FormShow();
    SetEmployee(FEmployeeID);
}

void TFormCareerQuickView::SetEmployee(const QString &employeeId)
{
    FEmployeeID = employeeId;
    if (!Showing())
        return;
    const WaitCursor wait;
    FShown.clear();
    pdeEmployeeID->SetEditText(employeeId);
    const TNamedRow who = db1->Row(Sql(
        "SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) AS Name, dbo.FMTPHONE(Phone) AS Phone, Address1 AS Address, "
        "ISNULL(RTRIM(City), '') + ', ' + ISNULL(StateCode, '') + ' ' + ISNULL(PostalCode, '') AS Place, alert_message "
        "FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
        employeeId));
    lblInformation->setText(who.Text("Name") + " / Phone : " + who.Text("Phone") + '\n' + who.Text("Address") + ", " +
                            who.Text("Place"));
    SetTitle(QString("%1Order %2Quickview - %3")
                 .arg(FIsCareer ? "Career " : "", FOrderID.isEmpty() ? "" : FOrderID + ' ', who.Text("Name")));
    ShowPage();
    if (!who.Text("alert_message").isEmpty())
        EmployeeAlert(employeeId, who.Text("alert_message"));
}

void TFormCareerQuickView::ShowPage()
{
    const TTabSheet *page = FPages->ActivePage();
    if (!FShown.insert(page).second)
        return;
    if (page == tsResume)
        ShowResume();
    else if (page == tsBrief)
        ShowBrief();
    else if (page == tsCalendar)
        FShowCalendar(FEmployeeID);
    else
        ShowOverlay();
}

void TFormCareerQuickView::ShowResume()
{
    const QString rtf = TCandidateDocument{.EmployeeID = FEmployeeID}.Rtf();
    FResume->SetRtfText(rtf);
    SetVisible(FResume, !rtf.isEmpty());
    SetVisible(lblNoResume, rtf.isEmpty());
    SetEnabled(pbEdit, !rtf.isEmpty() && CanEditDocuments());
}

void TFormCareerQuickView::ShowBrief()
{
    FBrief->setPlainText(
        db1->GetNColumnsToList(Sql("EXECUTE JexQuillon_CAREER_QUICKVIEW ?, ?", FFormat->Name, FEmployeeID)).join('\n'));
    FBrief->setFocus();
}

// ---- The order's days

void TFormCareerQuickView::ShowOverlay()
{
    const std::vector<TNamedRow> days = db1->Rows(Sql("EXECUTE GRID_SCHEDULE_OVERLAY ?, ?", FOrderID, FEmployeeID));
    std::vector<TPlannerItem> items;
    for (const TNamedRow &row : days) {
        const TMatch &match = Matches[std::clamp(int(row.Number("State")), 0, int(std::size(Matches)) - 1)];
        const QDate day = row.Date("Start_Date");
        items.push_back({.Start = day, .End = day.addDays(1), .Text = match.Text, .Colour = match.Colour});
    }
    FOverlay.SetItems(items);
    FOverlay.SelectDay(items.empty() ? Today() : items.front().Start.Date());
    const auto sum = [&](const char *column) { return days.front().Text(column); }; // the same in each row
    lblMatched->setText(
        days.empty()
            ? "This order has no advanced schedule."
            : QString(
                  "Percent Matched: %1*   Matching: %2   Not Matching: %3   Assigned: %4   Filled By Someone Else: %5")
                  .arg(sum("PercentMatched"), sum("Matched"), sum("NotMatched"), sum("Assigned"), sum("Filled")));
    TfrmQuillonOrder *match = MatchWindow();
    const bool isThere = match && match->SelectCandidate(FEmployeeID),
               mayBeOffered = isThere && match->GoodEmployeeAndCustomerStatus(false);
    FNotes->setPlainText(isThere ? match->Notes() : QString());
    SetEnabled(pbOffer, mayBeOffered && !days.empty() && days.front().Number("Matched") > 0);
}

void TFormCareerQuickView::OfferMatchingShifts()
{
    if (TfrmQuillonOrder *match = MatchWindow(); match && match->SelectCandidate(FEmployeeID))
        match->OfferAssignment(true);
    ShowOverlay();
}

// ---- Along with the match

TfrmQuillonOrder *TFormCareerQuickView::MatchWindow() const
{
    return FMatch.isEmpty()
               ? nullptr
               : g_wq.FindForm<TfrmQuillonOrder>([this](auto &open) { return open.QuillonKey() == FMatch; });
}

void TFormCareerQuickView::FormActivate()
{
    TBaseOKCancelForm::FormActivate();
    const TfrmQuillonOrder *match = MatchWindow();
    const auto isOfMatch = [this](TForm *form) {
        const auto *view = dynamic_cast<TFormCareerQuickView *>(form);
        return view && view->FMatch == FMatch;
    };
    if (match && std::ranges::count_if(g_wq.Forms(), isOfMatch) == 1 && !match->CurrentEmployee().isEmpty() &&
        match->CurrentEmployee() != FEmployeeID)
        SetEmployee(match->CurrentEmployee());
}

void TFormCareerQuickView::Step(int by)
{
    if (TfrmQuillonOrder *match = MatchWindow()) {
        match->SelectCandidate(FEmployeeID);
        if (match->Step(by))
            SetEmployee(match->CurrentEmployee());
    }
}

void TFormCareerQuickView::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool next = key == Qt::Key_F12 || (key == Qt::Key_N && shift == Qt::AltModifier),
               previous = key == Qt::Key_F11 || (key == Qt::Key_P && shift == Qt::AltModifier);
    if (next || previous) {
        key = 0;
        return Step(next ? 1 : -1);
    }
    TBaseOKCancelForm::FormKeyDown(key, shift);
}

void TFormCareerQuickView::FormClose(TCloseAction &action)
{
    TBaseOKCancelForm::FormClose(action);
    if (TfrmQuillonOrder *match = action == TCloseAction::None ? nullptr : MatchWindow())
        match->SelectCandidate(FEmployeeID);
}
} // namespace

void DoQuickview(const QString &employeeId, const QString &orderId, const QString &match)
{
    OpenInQueue<TFormCareerQuickView>(
        [&](auto &open) { return open.Match() == match && open.Employee() == employeeId; },
        [&](auto &view) {
            view.Open(orderId, match);
            view.SetEmployee(employeeId);
        });
}

void CloseQuickViews(const QString &match)
{
    for (TForm *form : g_wq.Forms())
        if (auto *view = dynamic_cast<TFormCareerQuickView *>(form); view && view->Match() == match)
            view->Close();
}
