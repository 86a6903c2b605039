#include "customers/RelatedLists.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

#include <QLocale>
#include <QVBoxLayout>

namespace
{
using L = TClientList;

// clang-format off
const TClientList lists[] = {
    {TLoader::LoadCustomerAssignmentList,             "VW22", "Customer Assignments",             L::Customer, "GRID_vwCustomerAssignment",     "OA02", TLoader::LoadAssignmentForm, false, RecordKind::Assignment},
    {TLoader::LoadCustomerBillingProfileList,         "VW23", "Customer Billing Profiles",        L::Customer, "GRID_VWCUSTOMERBILLINGPROFILE", "BC02", TLoader::LoadBillingProfileForm, true, {}, ", NULL", true},
    {TLoader::LoadCustomerContactList,                "VW24", "Customer Contacts",                L::Customer, "GRID_vwCustomerContact",        "CT03", TLoader::LoadContactMasterForm, false, RecordKind::Contact, "", true},
    {TLoader::LoadCustomerContactCallReportList,      "VW25", "Customer Sales Call Reports",      L::Customer, "GRID_vwCustomerCallReport",     "CR01", TLoader::LoadContactCallReportForm},
    {TLoader::LoadCustomerCreditDetailList,           "VW26", "Customer Credit Details",          L::Customer, "GRID_vwCustomerCreditDetail",   "CM03", TLoader::LoadCustomerCreditDetailForm, true},
    {TLoader::LoadCustomerAssignmentRequirements,     "VW82", "Customer Assignment Requirements", L::Customer, "GRID_vwCustomerRequirements",   "CM13", TLoader::LoadCustomerAssignmentRequirementsForm, true},
    {TLoader::LoadCustomerCompetitorList,             "VW20", "Customer Competitors",             L::Customer, "GRID_vwCustomerCompetitor",     "CM04", TLoader::LoadCustomerCompetitorForm, true},
    {TLoader::LoadCustomerDivisionList,               "VW27", "Customer Divisions",               L::Customer, "GRID_vwCustomerDivision",       "DV02", TLoader::LoadDivisionMasterForm, true, RecordKind::Division, "", true},
    {TLoader::LoadCustomerCareerOrderList,            "VW32", "Customer Career Orders",           L::Customer, "GRID_vwCustomerOrderCareer",    "OM08", TLoader::LoadOrderCareerMasterForm, false, RecordKind::Order},
    {TLoader::LoadCustomerOrderList,                  "VW28", "Customer Temp Orders",             L::Customer, "GRID_vwCustomerOrderTemp",      "OM01", TLoader::LoadOrderMasterForm, false, RecordKind::Order},
    {TLoader::LoadCustomerWorksiteSupplementList,     "VW29", "Customer Worksite Supplements",    L::Customer, "GRID_vwCustomerSupplement",     "WS01", TLoader::LoadWorkSiteSupplementForm, true},
    {TLoader::LoadCustomerAssignmentMeritList,        "VW30", "Assignment Merit",                 L::Customer, "GRID_vwCustomerMerit",          "PM01", TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadCustomerEmployeeSatisfactionList,   "VW31", "Employee Satisfaction",            L::Customer, "GRID_vwCustomerSatisfaction",   "PS01", TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadDivisionAssignmentList,             "VW48", "Division Assignments",             L::Division, "GRID_vwDivisionAssignment",     "OA02", TLoader::LoadAssignmentForm, false, RecordKind::Assignment},
    {TLoader::LoadDivisionAssignmentRequirementsList, "VW83", "Division Assignment Requirements", L::Division, "GRID_vwDivisionRequirements",   "DV09", TLoader::LoadDivisionAssignmentRequirementsForm, true},
    {TLoader::LoadDivisionCareerOrderList,            "VW49", "Division Career Orders",           L::Division, "GRID_vwDivisionOrderCareer",    "OM08", TLoader::LoadOrderCareerMasterForm, true, RecordKind::Order},
    {TLoader::LoadDivisionContactList,                "VW41", "Division Contacts",                L::Division, "GRID_vwDivisionContact",        "CT03", TLoader::LoadContactMasterForm, true, RecordKind::Contact, "", true},
    {TLoader::LoadDivisionContactCallReportList,      "VW42", "Division Sales Call Reports",      L::Division, "GRID_vwDivisionCallReport",     "CR01", TLoader::LoadContactCallReportForm},
    {TLoader::LoadDivisionAssignmentMeritList,        "VW43", "Assignment Merit",                 L::Division, "GRID_vwDivisionMerit",          "PM01", TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadDivisionEmployeeSatisfactionList,   "VW44", "Employee Satisfaction",            L::Division, "GRID_vwDivisionSatisfaction",   "PS01", TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadDivisionOrderList,                  "VW50", "Division Temp Orders",             L::Division, "GRID_vwDivisionOrderTemp",      "OM01", TLoader::LoadOrderMasterForm, true, RecordKind::Order},
    {TLoader::LoadDivisionProjectList,                "VW40", "Division Projects",                L::Division, "GRID_vwDivisionProject",        "DV04", TLoader::LoadDivisionProjectForm, true},
    {TLoader::LoadDivisionTargetDOTList,              "VW46", "Division Target DOTs",             L::Division, "GRID_vwDivisionTargetDOT",      "DV08", TLoader::LoadDivisionTargetDOTForm, true},
    {TLoader::LoadDivisionTargetSkillList,            "VW47", "Division Target Skills",           L::Division, "GRID_vwDivisionTargetSkill",    "DV05", TLoader::LoadDivisionTargetSkillForm, true},
    {TLoader::LoadDivisionWorksiteSupplementList,     "VW45", "Customer Worksite Supplements",    L::Customer, "GRID_vwCustomerSupplement",     "WS01", TLoader::LoadWorkSiteSupplementForm, true},
    {TLoader::LoadContactCallReportList,              "VW10", "Contact Sales Call Reports",       L::Contact,  "GRID_vwContactCallReport",      "CR01", TLoader::LoadContactCallReportForm, true},
};
// clang-format on

const bool entered = [] {
    for (const TClientList &list : lists)
        RegisterScreen({.Loader = list.Loader,
                        .ScreenID = list.ScreenID,
                        .Open =
                            [&list](const TOpenRequest &request) {
                                if (!request.Key.isEmpty() && g_wq.NewWindow() >= 0) {
                                    auto *screen = MakeForm<TfrmCustListView>();
                                    screen->Initialize(list, request.Key);
                                    screen->Show();
                                }
                            },
                        .Sample = {.Key = "00000001"}});
    return true;
}();

QString NameOfOwner(TClientList::TOwner owner, const QString &id)
{
    switch (owner) {
    case TClientList::Customer:
        return CustomerNameFromID(id);
    case TClientList::Contact:
        return ContactNameFromID(id);
    case TClientList::Division:
        break;
    }
    return db1->ExecuteCommand(Sql("EXEC ep_get_division 'CUSTNAME', ?", id));
}

bool RunCommand(RecordKind kind, const QString &id, int tag)
{
    switch (kind) {
    case RecordKind::Customer:
        return DoCustomerPopup(id, tag);
    case RecordKind::Division:
        return DoDivisionPopup(id, tag);
    case RecordKind::Contact:
        return DoContactPopup(id, tag);
    case RecordKind::Assignment:
        return DoAssignmentPopup(id, tag);
    case RecordKind::Order:
        return DoOrderPopup(id, tag);
    case RecordKind::Document:
        break;
    }
    return false;
}
} // namespace

TfrmCustListView::TfrmCustListView(QWidget *parent)
    : TBaseViewGridForm(parent), FNew(mnuMain->Insert(2, "New", 0, [this] { Open({}); })),
      FOptions(mnuMain->Insert(2, "Options")), FRelease(mnuMain->Insert(4, "Release")),
      FCallReports(*popCommands, *viewGridSQL, *FRelease)
{
    resize(Scaled(960, this), Scaled(560, this));
    viewGridSQL->OnAfterReadGridINI = [this] {
        if (!db1->ConfigSysYesNo("Korvel\\OM\\Lookup\\IncludeSoftBookIntoCounts"))
            viewGridSQL->SetCustomColumnNames({"Soft Booked"}, {"In Processing"});
    };
    FCallReports.OnNew = [this] { Open({}); };
    FCallReports.OnOpen = [this] { mnuSelectClick(); };
}

void TfrmCustListView::Design()
{
    Page keep(new QWidget(this));
    Page &row = keep.Row();
    row.Add(chkKeepListOpen, "&Keep List Open").NotSaved();
    row.Add(ckShowHidden, "Show &Hidden Items").NotSaved().OnClick([this] { mnuRefreshClick(); });
    keep.Widget()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    static_cast<QVBoxLayout *>(Content()->layout())->addWidget(keep.Widget());
}

void TfrmCustListView::Initialize(const TClientList &list, const QString &ownerId)
{
    FList = &list;
    FOwnerID = ownerId;
    FTitle = QString("List %1 - %2").arg(list.Caption, NameOfOwner(list.Owner, ownerId));
    SetScreenID(list.ScreenID);
    viewGridSQL->SetJexSQLProcedure(list.Procedure);
    SetVisible(ckShowHidden, list.KnowsHidden);
    FNew->SetVisible(list.HasNew && FindScreen(list.Opens));
    FOptions->SetVisible(list.Commands || ShowsCallReports());
    if (ShowsCallReports()) {
        const auto offer = [this] { FCallReports.Offer(FList->Owner == TClientList::Contact); };
        viewGridSQL->OnJustBeforePopupMenu = [offer](int, int) { offer(); };
        mnuMain->OnOpen = [offer](TMenuItem &) { offer(); };
    }
    if (list.Commands)
        AddCommands(*list.Commands, *popCommands, [this](int tag) {
            if (RunCommand(*FList->Commands, Key(), tag))
                CloseUnlessKept();
        });
    if (FOptions->Visible())
        InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, *popCommands);
}

bool TfrmCustListView::ShowsCallReports() const
{
    return QLatin1String(FList->TargetID) == u"CR01";
}

void TfrmCustListView::FormClose(TCloseAction &action)
{
    if (FCallReports.Viewing())
        action = TCloseAction::None; // its program has the file open
    else
        TBaseViewGridForm::FormClose(action);
}

void TfrmCustListView::FormShow()
{
    TBaseViewGridForm::FormShow();
    SetCaption(FTitle);
    chkKeepListOpen->SetStateWithNoEvent(db1->ConfigSysYesNo("Korvel\\KeepListOpenBox"));
    mnuRefreshClick();
}

void TfrmCustListView::mnuRefreshClick()
{
    const WaitCursor wait;
    QString parameters = Sql("?", FOwnerID) + FList->More;
    if (FList->KnowsHidden)
        parameters += ckShowHidden->GetChecked() ? ", 1" : ", 0";
    viewGridSQL->SetJexSQLParameters(parameters);
    TBaseViewGridForm::mnuRefreshClick();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 %2 on file").arg(QLocale::c().toString(count), count == 1 ? "item" : "items"));
}

void TfrmCustListView::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    FSelectMenuItem->SetEnabled(viewGridSQL->GetRowCount() > 0 && FList && FindScreen(FList->Opens));
}

QString TfrmCustListView::Key() const
{
    const TStringGrid &grid = viewGridSQL->Grid();
    return viewGridSQL->GetRow() > 0 ? grid.Cell(grid.ColCount() - 1, viewGridSQL->GetRow()).trimmed() : QString();
}

void TfrmCustListView::mnuSelectClick()
{
    const TJexSecurityType right = JexSecurityManager.GetFormIDSecurity(FList->TargetID);
    const bool refused = JexSecurityManager.FormSecurityActive() && (right == stNoAccess || right == stUnknown);
    if (!Key().isEmpty() && !refused)
        Open(Key());
}

void TfrmCustListView::Open(const QString &key)
{
    if (OpenScreen(FList->Opens, {.Key = key, .Context = FOwnerID}))
        CloseUnlessKept();
}

void TfrmCustListView::CloseUnlessKept()
{
    if (!chkKeepListOpen->GetChecked())
        Close();
}

void TfrmCustListView::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F4 && shift == Qt::NoModifier && FNew->Visible()) {
        key = 0;
        mnuMain->Click(FNew);
    } else {
        TBaseViewGridForm::FormKeyDown(key, shift);
    }
}
