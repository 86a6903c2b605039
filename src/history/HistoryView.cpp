#include "history/HistoryView.h"

#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "history/history.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/StringGrid.h"
#include "platform/forms/Style.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

#include <QFileInfo>
#include <QHBoxLayout>
#include <QSplitter>
#include <QTemporaryDir>
#include <QVBoxLayout>

namespace
{
constexpr TLoader Editor = TLoader::LoadCompletePlannerForm, EntryEditor = TLoader::LoadHistoryEntry;

struct Kind {
    const char *Context, *Procedure;
};
constexpr Kind Kinds[] = {{"EM", "GRID_vwHistoryEmployee"}, {"CM", "GRID_vwHistoryCustomer"},
                          {"BP", "GRID_vwHistoryCustomer"}, {"DV", "GRID_vwHistoryDivision"},
                          {"CT", "GRID_vwHistoryContact"},  {"CR", "GRID_vwHistoryCallReport"},
                          {"OM", "GRID_vwHistoryOrder"},    {"OA", "GRID_vwHistoryAssignment"}};

const Kind *FindKind(const QString &context)
{
    const auto kind =
        std::ranges::find_if(Kinds, [&](const Kind &each) { return context == QLatin1String(each.Context); });
    return kind == std::end(Kinds) ? nullptr : kind;
}

// The records that an entry can name, and the screens that they are opened with.
struct Record {
    const char *Caption;
    TLoader Loader;
    const char *KeyColumn;
};
constexpr Record Records[] = {{"Employee Master", TLoader::LoadEmployeeMasterForm, "Employee ID"},
                              {"Customer Master", TLoader::LoadCustomerMasterForm, "Customer ID"},
                              {"Division Master", TLoader::LoadDivisionMasterForm, "Division ID"},
                              {"Contact Master", TLoader::LoadContactMasterForm, "Contact ID"},
                              {"Order Master", TLoader::LoadOrderMasterForm, "Order ID"},
                              {"Assignment Master", TLoader::LoadAssignmentForm, "Assignment ID"},
                              {"Quillon", TLoader::QuillonLibraryOrLookup, "Order ID"},
                              {"Worksite Master", TLoader::LoadWorkSiteMasterForm, "Division ID"}};

QString NameOf(const QString &context, const QString &key)
{
    if (context == u"EM")
        return GetEmployeeFullName(key);
    if (context == u"CM" || context == u"BP")
        return CustomerNameFromID(key);
    if (context == u"DV")
        return db1->OKExecuteCommand(
            Sql("SELECT RTRIM(C.Customer_Name), RTRIM(D.Division_Name) FROM DivisionMaster D "
                "JOIN CustomerMaster C ON C.Customer_ID = D.Customer_ID WHERE D.Division_ID = ?",
                key),
            " - ");
    if (context == u"CT")
        return ContactNameFromID(key);
    if (context == u"CR")
        return "Call Report";
    return (context == u"OA" ? "Assignment " : "Order ") + key;
}

const ScreenEntered Entered({.Loader = TLoader::LoadHistoryView,
                             .ScreenID = "HT03",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const auto &[key, context, more, modal, expect] = request;
                                     if (FindKind(context))
                                         OpenInQueue<TfrmHistoryView>(
                                             [&](auto &open) { return open.Shows(context, key); },
                                             [&](auto &made) { made.Open(context, key, more.contains("CAREER")); });
                                 },
                             .Sample = {.Key = "00000004", .Context = "EM"},
                             .Of = KeyOfContext});
} // namespace

void LoadHistoryView(const QString &context, const QString &key, bool careerOrder)
{
    OpenScreen(TLoader::LoadHistoryView, {.Key = key, .Context = context, .More = {careerOrder ? "CAREER" : ""}});
}

void ChooseResumeFromHistory(const QString &employeeId, const std::function<void(const QString &file)> &onChosen)
{
    OpenModalInQueue<TfrmHistoryView>([&](auto &made) {
        made.Open("EM", employeeId, false);
        made.ChooseResume(onChosen);
    });
}

TfrmHistoryView::TfrmHistoryView()
    : FAdd(mnuMain->Insert(1, "Add History", 0, [this] { AddHistory(); })), FRelease(mnuMain->Insert(2, "Release", 0)),
      FShowAll(mnuMain->Insert(3, "Show All", 0,
                               [this] {
                                   FNewest = std::numeric_limits<int>::max();
                                   mnuRefreshClick();
                               })),
      FFile(*viewGridSQL, "HT03", *FRelease)
{
    SetScreenID("HT03");
    FRelease->SetHint("Release Attachment");
    FFile.OnStored = [this] { mnuRefreshClick(); };
    FSelectMenuItem->SetVisible(false);
    resize(Scaled(980, this), Scaled(620, this));
}

void TfrmHistoryView::Design()
{
    auto *items = new QHBoxLayout;
    for (const auto &[button, caption] :
         {std::pair(rbAllItems, "All Items"), {rbAttachments, "Attachments && Resumes"}, {rbResumes, "Resumes Only"}}) {
        button->setText(caption);
        items->addWidget(button);
        On(button, &QRadioButton::clicked, [this] { mnuRefreshClick(); });
    }
    items->addStretch();
    rbAllItems->setChecked(true);

    auto *splitter = new QSplitter(Qt::Vertical, Content());
    Content()->layout()->addWidget(splitter);
    splitter->addWidget(viewGridSQL);
    splitter->addWidget(memDetails);
    splitter->setStretchFactor(0, 3);
    splitter->setStretchFactor(1, 2);
    splitter->setChildrenCollapsible(false);
    dynamic_cast<QVBoxLayout *>(Content()->layout())->addLayout(items);
    viewGridSQL->setMinimumHeight(Scaled(100, this));
    memDetails->setOpenLinks(false);
    memDetails->setAccessibleName("Details");

    viewGridSQL->OnClick = [this] { ShowDetails(); };
    viewGridSQL->PopupMenu = popHistory;
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { OfferCommands(); };
}

void TfrmHistoryView::Open(const QString &context, const QString &key, bool careerOrder)
{
    FContext = context;
    FContextID = key;
    FCareerOrder = careerOrder;
    SetTitle("History View - " + NameOf(context, key));
    SetScreenContext(context);
    viewGridSQL->SetJexSQLProcedure(FindKind(context)->Procedure);
    FAdd->SetEnabled(MayOpen(Editor) && !OfSalesCall());
}

bool TfrmHistoryView::Shows(const QString &context, const QString &key) const
{
    return FContext == context && FContextID == key;
}

void TfrmHistoryView::ChooseResume(std::function<void(const QString &file)> onChosen)
{
    FOnResume = std::move(onChosen);
    rbResumes->setChecked(true);
}

void TfrmHistoryView::FormShow()
{
    TBaseViewGridForm::FormShow();
    mnuRefreshClick();
}

void TfrmHistoryView::mnuRefreshClick()
{
    const int items = rbResumes->isChecked() ? 2 : rbAttachments->isChecked() ? 1 : 0;
    viewGridSQL->SetJexSQLParameters(Sql("?, ?, ?", OrNull(FContextID), items, FNewest));
    viewGridSQL->SaveCurrentRow({"History ID"});
    viewGridSQL->RefreshSQL();
    viewGridSQL->setFocus();
}

void TfrmHistoryView::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    const int count = viewGridSQL->GetRowCount();
    const bool isAll = count < FNewest;
    StatusBar1->SetText(QString(isAll ? "%1 history %2 displayed" : "The newest %1 history %2 displayed")
                            .arg(FormatNumber(",0", count), count == 1 ? "item" : "items"));
    FShowAll->SetVisible(!isAll);
    ShowDetails();
}

void TfrmHistoryView::FormClose(TCloseAction &action)
{
    if (viewGridSQL->CancelGrid())
        action = TCloseAction::None;
    else
        TBaseViewGridForm::FormClose(action);
}

// ---- The current entry

QString TfrmHistoryView::HistoryID() const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("History ID") : QString();
}

QString TfrmHistoryView::ItemType() const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Item") : QString();
}

bool TfrmHistoryView::MaySeeFile() const
{
    return User.IsPayrollEdit || OfSalesCall() || viewGridSQL->CellText("Payroll") != u"1";
}

THistoryFile::TEntry TfrmHistoryView::Entry() const
{
    return {
        .HistoryID = HistoryID(), .FileName = viewGridSQL->CellText("File Name"), .IsResume = ItemType() == u"Resume"};
}

void TfrmHistoryView::ShowDetails()
{
    memDetails->setHtml(HistoryDetails(HistoryID()));
}

void TfrmHistoryView::RefreshAfter(bool changed)
{
    if (changed)
        mnuRefreshClick();
}

// ---- What can be done with it

void TfrmHistoryView::mnuSelectClick()
{
    if (HistoryID().isEmpty())
        return;
    const int column = viewGridSQL->Grid().Col();
    const bool onItem = column >= 0 && viewGridSQL->Grid().Cell(column, 0) == u"Item";
    if (onItem || (FOnResume && ItemType() == u"Resume"))
        OpenFile();
    else
        EditHistory();
}

void TfrmHistoryView::OpenFile()
{
    if (ItemType().isEmpty() || !MaySeeFile())
        return;
    if (FOnResume && ItemType() == u"Resume") {
        const QTemporaryDir folder(AttachmentFolder());
        const QString file = folder.filePath(QFileInfo(Entry().FileName).fileName());
        FetchAttachment(HistoryID(), file, *db1);
        FOnResume(file);
        Close();
        return;
    }
    FFile.View(Entry());
}

void TfrmHistoryView::AddHistory()
{
    OpenScreen(Editor, {.Key = FContextID,
                        .Context = FContext == u"BP" ? "CM" : FContext,
                        .More = {FCareerOrder ? "CREATECAREERHISTORY" : "HISTORY"},
                        .Modal = true});
    mnuRefreshClick();
}

void TfrmHistoryView::EditHistory()
{
    if (!User.IsHistoryDelete) {
        ShowMessageBox({.Text = "Your user ID has not been given rights to Edit/Delete history"});
        return;
    }
    Guarded([this] { OpenScreen(EntryEditor, {.Key = HistoryID(), .Modal = true}); });
    mnuRefreshClick();
}

void TfrmHistoryView::OfferCommands()
{
    popHistory->clear();
    popHistory->Add("Add New History Item", [this] { AddHistory(); })->setEnabled(FAdd->Enabled());
    if (User.IsHistoryDelete && !HistoryID().isEmpty())
        popHistory->Add("Edit History Item", [this] { EditHistory(); })->setEnabled(MayOpen(EntryEditor));
    if (HistoryID().isEmpty())
        return;
    if (!OfSalesCall())
        OfferRecords();
    popHistory->addSeparator();
    OfferFileCommands();
}

void TfrmHistoryView::OfferRecords()
{
    popHistory->addSeparator();
    for (const Record &record : Records) {
        const QString key = viewGridSQL->CellText(record.KeyColumn);
        popHistory->Add(record.Caption, [key, &record] { OpenScreen(record.Loader, {.Key = key}); })
            ->setEnabled(!key.isEmpty() && MayOpen(record.Loader));
    }
}

void TfrmHistoryView::OfferFileCommands()
{
    const auto add = [this](const QString &caption, std::function<void()> work, bool enabled) {
        popHistory->Add(caption, std::move(work))->setEnabled(enabled);
    };
    const bool mayChange = User.IsHistoryDelete && HereIAm1->MaySave();
    if (ItemType().isEmpty()) {
        if (mayChange) {
            add(
                "Add Attachment", [this] { RefreshAfter(FFile.Add(HistoryID(), false)); }, true);
            add(
                "Add Resume", [this] { RefreshAfter(FFile.Add(HistoryID(), true)); }, true);
        }
        return;
    }
    const QString kind = Entry().IsResume ? "Resume" : "Attachment";
    const bool maySee = MaySeeFile();
    add(
        "View " + kind, [this] { OpenFile(); }, maySee);
    if (mayChange) {
        add(
            "Edit " + kind, [this] { OpenFile(); }, maySee);
        add(
            "Delete " + kind, [this] { RefreshAfter(FFile.Delete(HistoryID())); }, maySee);
    }
    add(
        "Save " + kind + " As...", [this] { FFile.SaveAs(Entry()); }, maySee);
}
