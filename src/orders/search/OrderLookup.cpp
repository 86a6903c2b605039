#include "orders/search/OrderLookup.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/JobBoard.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QScopeGuard>
#include <QVBoxLayout>

namespace
{
// What the user has chosen to see: the same in every list until the program ends.
struct Filter {
    enum { All, OfUser, OfBranch } Of = OfUser;
    QString User, Branch; // empty: the user's own
    bool Career = true, Temp = true;
    bool Active = true, Unfilled = true, Inquiry = true;
    std::array<bool, 5> Postings{true, true, true, true, true};
    bool HardBooked = true, SoftBooked = true, ExpiredEnd = false;
} Shown;

const ScreenEntered Entered{
    {.Loader = TLoader::LoadOrderAssignmentLookup,
     .ScreenID = "OM02",
     .Open = [](const TOpenRequest &request) { LoadOrderAssignmentLookup(request.Context == u"ASSIGNMENT"); },
     .Sample = {.Key = {}, .Context = "ORDER"}}};
} // namespace

void LoadOrderAssignmentLookup(bool assignments)
{
    auto *list = OpenInQueue<TfrmOrderAssignmentLookUp>([](auto &) { return true; },
                                                        [&](auto &made) { made.Initialize(assignments); });
    if (list)
        list->ShowAssignments(assignments);
}

std::optional<TChosenOrder> LookUpOrder(TOrderLookup use, const QString &profitCenter)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto list = MakeDialog<TfrmOrderAssignmentLookUp>(use);
    list->Initialize(use == TOrderLookup::AnyAssignment, profitCenter);
    return list->ShowModal() == mrOk ? std::optional(list->Chosen()) : std::nullopt;
}

TfrmOrderAssignmentLookUp::TfrmOrderAssignmentLookUp(TOrderLookup use) : FUse(use)
{
    const bool fennick = use == TOrderLookup::Fennick, match = use == TOrderLookup::Quillon;
    SetScreenID(fennick ? "US05" : match ? "UM11" : "OM02");
    SetCaption(fennick ? "Fennick - Add to Existing Quillon"
               : match ? "Quillon - Add to Existing Order's Quillon"
                       : "Order / Assignment Lookup");
    resize(Scaled(1020, this), Scaled(640, this));
    for (std::size_t i = 0; i < Postings.size(); ++i)
        Postings[i] = Own<TJexCheckbox>(("ckPosting" + QByteArray::number(int(i) + 1)).constData());
    MakeMenus();
}

// ---- Design

void TfrmOrderAssignmentLookUp::Design()
{
    Page filter(pnlFilter);
    DesignFilter(filter);
    // A small desktop has little room beside the menus.
    pnlFilter->layout()->setContentsMargins(0, Scaled(6, this), 0, 0);
    for (const QWidget *view : {pnlOrders, pnlAssignments})
        for (QHBoxLayout *line : view->layout()->findChildren<QHBoxLayout *>())
            line->setSpacing(Scaled(3, this));
    pnlFilter->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    static_cast<QVBoxLayout *>(Content()->layout())->insertWidget(0, pnlFilter);
    viewGridSQL->OnAfterReadGridINI = [this] {
        if (!IncludeSoftBooked && IsAssignmentView())
            viewGridSQL->SetCustomColumnNames({"Soft Booked"}, {"In Processing"});
    };
}

void TfrmOrderAssignmentLookUp::DesignFilter(Page &page)
{
    const auto choice = [this](Page &row, TJexRadioButton *button, const char *caption, int group) {
        row.Add(button, caption).CaptionRight().InGroup(group).NotSaved().OnClick([this] { ShowView(); });
    };
    const auto box = [this](Page &row, TJexCheckbox *check, const char *caption) {
        row.Add(check, caption).CaptionRight().NotSaved().OnClick([this] { Search(); });
    };
    Page &kinds = page.Row();
    choice(kinds, radOrders, "&Order View", 2);
    choice(kinds, radAssignments, "&Assignment View", 2);
    Page &whose = page.Row();
    choice(whose, radAll, "A&ll", 1);
    choice(whose, radUser, "&User", 1);
    whose.Add(pdcbUser).Codes("cfg_userprofile").NotSaved().Width(180).OnClick([this] { Search(); });
    choice(whose, radBranch, "&Branch", 1);
    whose.Add(pdcbBranch).Codes("cfg_branchprofile").NotSaved().Width(180).OnClick([this] { Search(); });

    Page &views = page.Stack();
    Page &ofOrders = views.Panel(pnlOrders);
    Page &orders = ofOrders.Row();
    orders.Add(new QLabel, "Order Type:");
    box(orders, ckCareer, "&Career");
    box(orders, ckTemp, "&Temp");
    orders.Add(new QLabel, "Order Status:");
    box(orders, ckActive, "Acti&ve");
    box(orders, ckUnfilled, "U&nfilled");
    box(orders, ckInquiry, "&Inquiry");
    Page &posted = ofOrders.Row();
    posted.Add(new QLabel, "Job Posting Status:");
    static constexpr const char *postings[] = {"Not Posted", "Submitted", "Posted", "Removed", "Expired"};
    for (std::size_t i = 0; i < Postings.size(); ++i)
        box(posted, Postings[i], postings[i]);
    Page &assignments = views.Panel(pnlAssignments).Row();
    assignments.Add(new QLabel, "Assignment Type:");
    box(assignments, ckHardBooked, "&Hard Booked");
    box(assignments, ckSoftBooked, IncludeSoftBooked ? "&Soft Booked" : "In &Processing");
    box(assignments, ckExpiredEnd, "Show Only E&xpired Estimated End Dates");
}

void TfrmOrderAssignmentLookUp::MakeMenus()
{
    AddCommands(RecordKind::Assignment, *popAssignment, [this](int tag) { DoAssignmentPopup(Key(), tag); });
    static constexpr TCommandName ofAssignment[] = {
        {TLoader::LoadAssignmentForm, "Master"},
        {{TLoader::PrintSingleTamsin, "MERIT"}, "Tamsin - Print &Assignment Merit"},
        {TLoader::LoadAssignmentMeritList, "Tamsin - Enter Assignment &Merit"},
        {{TLoader::PrintSingleTamsin, "SATISFACTION"}, "Tamsin - Print Employee &Satisfaction"},
        {TLoader::LoadAssignmentSatisfactionList, "Tamsin - Enter Employee Satis&faction"},
        {TLoader::PrintDossier, "Print &Payroll Processing Information"},
        {TLoader::ConvertAssignmentToCareerOrder, "Con&vert To Career Order"},
        {TLoader::LoadHistoryView, "View History", "F6"},
        {{TLoader::LoadCompletePlannerForm, "HISTORY"}, "Add History", "F7"},
        {TLoader::LoadHistoryAddQuick, "Add Quick History", "Shift+F7"},
        {{TLoader::LoadCompletePlannerForm, "TASK"}, "Add Calendar Item", "F8"},
        {TLoader::AssignmentTravelDirections, "&Travel Directions"}};
    OfferOnly(*popAssignment, ofAssignment);

    FOptions = mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Options");
    const int last = mnuMain->IndexOf(FHelpMenuItem);
    const auto add = [&](int place, const char *caption, TLoader loader) {
        TMenuItem *item = mnuMain->Insert(last + place, caption, 0, [loader] { OpenScreen(loader); });
        item->SetEnabled(FUse == TOrderLookup::Open && MayOpen(loader));
        return item;
    };
    FNewTemp = add(0, "New<br>Temp Order", TLoader::LoadOrderMasterForm);
    FNewCareer = add(1, "New<br>Career Order", TLoader::LoadOrderCareerMasterForm);
    add(2, "New Job<br>Library Order", TLoader::LoadJobLibrary);
    FNewTemp->SetShortcut(Qt::Key_F4);
    FNewCareer->SetShortcut(Qt::SHIFT | Qt::Key_F5);
}

// ---- The filter

std::vector<std::pair<TJexCheckbox *, bool *>> TfrmOrderAssignmentLookUp::Boxes() const
{
    std::vector<std::pair<TJexCheckbox *, bool *>> boxes{
        {ckActive, &Shown.Active},         {ckUnfilled, &Shown.Unfilled},     {ckInquiry, &Shown.Inquiry},
        {ckHardBooked, &Shown.HardBooked}, {ckSoftBooked, &Shown.SoftBooked}, {ckExpiredEnd, &Shown.ExpiredEnd}};
    for (std::size_t i = 0; i < Postings.size(); ++i)
        boxes.emplace_back(Postings[i], &Shown.Postings[i]);
    if (FUse != TOrderLookup::QuickAssign) { // which knows temporary orders alone
        boxes.emplace_back(ckCareer, &Shown.Career);
        boxes.emplace_back(ckTemp, &Shown.Temp);
    }
    return boxes;
}

void TfrmOrderAssignmentLookUp::Initialize(bool assignments, const QString &profitCenter)
{
    FProfitCenter = profitCenter;
    (assignments ? radAssignments : radOrders)->SetStateWithNoEvent(true);
    if (FUse != TOrderLookup::Open)
        SetEnabled(assignments ? radOrders : radAssignments, false);
    SetVisible(radBranch, profitCenter.isEmpty());
}

void TfrmOrderAssignmentLookUp::ShowFilter()
{
    const auto select = [](TJexCombo &list, const QString &kept, const QString &own) {
        list.SelectCode(kept.isEmpty() ? own : kept);
        if (list.GetEditText().isEmpty())
            list.SetItemIndex(0);
    };
    select(*pdcbUser, Shown.User, User.ID);
    select(*pdcbBranch, Shown.Branch, User.branch_id);
    const bool byBranch = Shown.Of == Filter::OfBranch && Visible(radBranch);
    (Shown.Of == Filter::All ? radAll : byBranch ? radBranch : radUser)->SetStateWithNoEvent(true);
    for (const auto &[box, kept] : Boxes())
        box->SetStateWithNoEvent(*kept);
    if (FUse == TOrderLookup::QuickAssign) {
        ckTemp->SetStateWithNoEvent(true);
        SetEnabled(ckTemp, false);
        SetEnabled(ckCareer, false);
    }
}

void TfrmOrderAssignmentLookUp::KeepFilter() const
{
    Shown.Of = radAll->GetChecked() ? Filter::All : radBranch->GetChecked() ? Filter::OfBranch : Filter::OfUser;
    Shown.User = pdcbUser->GetCDCode();
    Shown.Branch = pdcbBranch->GetCDCode();
    for (const auto &[box, kept] : Boxes())
        *kept = box->GetChecked();
}

void TfrmOrderAssignmentLookUp::FormShow()
{
    TBaseViewGridForm::FormShow();
    ShowFilter();
    FStarting = false;
    ShowView();
}

void TfrmOrderAssignmentLookUp::ShowAssignments(bool assignments)
{
    if (assignments == IsAssignmentView())
        return;
    (assignments ? radAssignments : radOrders)->SetStateWithNoEvent(true);
    ShowView();
}

void TfrmOrderAssignmentLookUp::ShowView()
{
    SetVisible(pdcbUser, radUser->GetChecked());
    SetVisible(pdcbBranch, radBranch->GetChecked());
    SetVisible(pnlOrders, !IsAssignmentView());
    SetVisible(pnlAssignments, IsAssignmentView());
    Search();
}

// ---- Searching

QString TfrmOrderAssignmentLookUp::Owner() const
{
    return Sql("?, ?", OrNull(radUser->GetChecked() ? pdcbUser->GetCDCode() : QString()),
               OrNull(radBranch->GetChecked() ? pdcbBranch->GetCDCode() : QString()));
}

QString TfrmOrderAssignmentLookUp::OrderParameters()
{
    if (!ckTemp->GetChecked() && !ckCareer->GetChecked())
        (Enabled(ckCareer) ? ckCareer : ckTemp)->SetStateWithNoEvent(true);
    const int kinds = !ckTemp->GetChecked() ? 3 : ckCareer->GetChecked() ? 1 : 2;
    QString parameters = Owner() + Sql(", ?, ?, ?, ?, ?, NULL", ckActive->GetChecked(), ckUnfilled->GetChecked(),
                                       ckInquiry->GetChecked(), FProfitCenter, kinds);
    for (const TJexCheckbox *posting : Postings)
        parameters += posting->GetChecked() ? ", 1" : ", 0";
    return parameters;
}

void TfrmOrderAssignmentLookUp::Search()
{
    if (FInSearch || FStarting)
        return;
    FInSearch = true;
    const auto done = qScopeGuard([this] { FInSearch = false; });
    const bool assignments = IsAssignmentView(), hasMenu = assignments || FUse == TOrderLookup::Open;
    const char *procedure = "GRID_LOOKUP_ORDER";
    QString parameters;
    if (assignments) {
        procedure = db1->ConfigSysYesNo(Setting::ShowCommissionPlan) ? "GRID_LOOKUP_ASSIGNMENT_COMMISSION_PLAN"
                                                                     : "GRID_LOOKUP_ASSIGNMENT";
        parameters = Owner() + Sql(", ?, ?, ?, ?", ckExpiredEnd->GetChecked(), ckSoftBooked->GetChecked(),
                                   ckHardBooked->GetChecked(), FProfitCenter);
    } else {
        if (db1->ConfigSysYesNo(Setting::AlternateOrderLookup))
            procedure = "GRID_LOOKUP_ALTERNATE_ORDER";
        else if (IsDataFrenzyActivated())
            procedure = "GRID_LOOKUP_DATAFRENZY_ORDER";
        parameters = OrderParameters();
    }
    KeepFilter();
    if (viewGridSQL->JexSQLProcedure() != QLatin1String(procedure))
        viewGridSQL->SetJexSQLProcedure(procedure);
    viewGridSQL->SetJexSQLParameters(parameters);
    viewGridSQL->RefreshSQL();

    FOptions->SetVisible(hasMenu);
    viewGridSQL->PopupMenu = nullptr;
    if (hasMenu)
        InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, assignments ? *popAssignment : *popOrder);
    const auto before = [this] { IsAssignmentView() ? BeforeAssignmentMenu() : FOrderMenu.BeforeOpen(); };
    viewGridSQL->OnJustBeforePopupMenu = [before](int, int) { before(); };
    mnuMain->OnOpen = [before](TMenuItem &) { before(); };
    const int count = viewGridSQL->GetRowCount();
    if (count > 0)
        viewGridSQL->setFocus(); // the hint of the field that had it goes first
    StatusBar1->SetText(FormatNumber(",0", count) + (assignments ? " assignment" : " order") + (count == 1 ? "" : "s"));
}

void TfrmOrderAssignmentLookUp::RecordSaved(const QString &screenId, const QString &)
{
    if (screenId == u"OA02" || (!IsAssignmentView() && (screenId == u"OM01" || screenId == u"OM08")))
        Search();
}

// ---- The chosen row

QString TfrmOrderAssignmentLookUp::Key() const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText(IsAssignmentView() ? "Assignment ID" : "Order ID")
                                     : QString();
}

void TfrmOrderAssignmentLookUp::mnuSelectClick()
{
    const QString key = Key();
    if (key.isEmpty())
        return;
    const auto cell = [this](const char *column) { return viewGridSQL->CellText(column); };
    if (IsAssignmentView()) {
        FChosen = {.OrderID = {},
                   .CustomerName = cell("Customer / Division"),
                   .Description = {},
                   .AssignmentID = key,
                   .AssignmentName = cell("Name")};
        if (FUse == TOrderLookup::Open && Allows("OA02"))
            return LoadAssignmentForm(key);
    } else {
        FChosen = {key, cell("Customer / Division"), cell("Description"), {}, {}};
        const bool career = IsCareerOrder(key);
        if (FUse == TOrderLookup::Open && Allows(career ? "OM08" : "OM01")) {
            OpenScreen(career ? TLoader::LoadOrderCareerMasterForm : TLoader::LoadOrderMasterForm, {.Key = key});
            return;
        }
    }
    if (FUse != TOrderLookup::Open)
        TBaseViewGridForm::mnuSelectClick();
}

void TfrmOrderAssignmentLookUp::BeforeAssignmentMenu()
{
    QAction *convert = popAssignment->ItemByCaption("Convert To Career Order");
    if (convert && !Key().isEmpty())
        convert->setEnabled(MayOpen(TLoader::ConvertAssignmentToCareerOrder) &&
                            (IncludeSoftBooked || viewGridSQL->CellText("Soft Booked").isEmpty()));
}

// ---- Keys and closing

// A search that is running is stopped first; the user closes again.
void TfrmOrderAssignmentLookUp::FormClose(TCloseAction &action)
{
    if (FInSearch && viewGridSQL->CancelGrid()) {
        action = TCloseAction::None;
        return;
    }
    KeepFilter();
    TBaseViewGridForm::FormClose(action);
}
