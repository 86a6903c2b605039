#include "matching/search/SearchResults.h"

#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "customers/customers.h"
#include "desktop/Hooks.h"
#include "desktop/window/MainWindow.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "history/history.h"
#include "matching/CandidateActions.h"
#include "matching/Matches.h"
#include "matching/matching.h"
#include "matching/quickview/QuickView.h"
#include "matching/search/SearchCriteria.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QColorDialog>
#include <QSplitter>
#include <QStackedWidget>
#include <QVBoxLayout>

namespace
{
const ScreenEntered Entered{{.Loader = TLoader::LoadResultsScreen,
                             .ScreenID = "US02",
                             .Open = [](const TOpenRequest &request) { LoadResultsScreen(request.Key); }}};
const bool Offered = (DesktopHooks::ExecuteSearch = ExecuteSearch, true);
} // namespace

void LoadResultsScreen(const QString &searchKey, bool refresh)
{
    if (auto *open = g_wq.FindForm<TfrmFennickResults>([&](auto &form) { return form.SearchKey() == searchKey; });
        open && refresh)
        open->GetQualifiedCandidates();
    else if (open)
        open->ReadLibraryKey();
    OpenInQueue<TfrmFennickResults>([&](auto &open) { return open.SearchKey() == searchKey; },
                                    [&](auto &screen) { screen.OfSearch(searchKey); });
}

TfrmFennickResults::TfrmFennickResults()
    : FSplitter(Own<QSplitter>("Splitter")), FDocuments(Own<QStackedWidget>("pcDocument"))
{
    SetScreenID("US02");
    SetCaption("Fennick Results");
    resize(Scaled(1240, this), Scaled(720, this));
    MakeMenu();
    MakeCandidateMenu();
}

// ---- Design

void TfrmFennickResults::Design()
{
    auto *whole = new QVBoxLayout(Content());
    whole->setContentsMargins(0, 0, 0, 0);
    whole->addWidget(pcResults);
    auto *grid = new QVBoxLayout(pnlGrid);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->addWidget(viewGridSQL);
    grid->addWidget(lblCount);

    for (QWidget *document : std::initializer_list<QWidget *>{pdeResumeBIORTF, memoHistory, new QWidget})
        FDocuments->addWidget(document);
    pdeResumeBIORTF->setReadOnly(true);
    memoHistory->setReadOnly(true);
    auto *attachment = new QVBoxLayout(FDocuments->widget(2));
    attachment->addWidget(pbViewAttachment, 0, Qt::AlignCenter);
    On(pbViewAttachment, &QPushButton::clicked, [this] { ViewAttachment(); });

    (new QVBoxLayout(tsSummary))->addWidget(FSplitter);
    FSplitter->addWidget(FDocuments);
    PutGridBesideDocument();
    new QVBoxLayout(tsDetails);
    pcResults->OnChange = [this] { ShowGridOn(pcResults->ActivePage()); };
    pcResults->OnChanging = [this](TTabSheet &next, bool &can) {
        can = &next == tsSummary || viewGridSQL->GetRowCount() > 0;
    };

    viewGridSQL->OnClick = [this] { RowChanged(); };
    viewGridSQL->OnDblClick = [this] {
        pcResults->SetActivePage(pcResults->ActivePage() == tsSummary ? tsDetails : tsSummary);
    };
    viewGridSQL->AfterCheckboxEvent = [this](bool, int, int) { EnableDisable(); };
    viewGridSQL->OnSQLDone = [this] { EnableDisable(); };
    viewGridSQL->PopupMenu = popCandidate;
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { BeforeMenu(); };
    for (int i = 0; i < FDocuments->count(); ++i) {
        QWidget *const document = FDocuments->widget(i);
        document->setContextMenuPolicy(Qt::CustomContextMenu);
        On(document, &QWidget::customContextMenuRequested, [this, document](const QPoint &place) {
            BeforeMenu();
            viewGridSQL->PopupMenu->Popup(document->mapToGlobal(place) + QPoint(5, 5));
        });
    }
}

void TfrmFennickResults::PutGridBesideDocument()
{
    FSplitter->insertWidget(0, pnlGrid);
    FSplitter->setSizes({Scaled(700, this), Scaled(440, this)});
}

// The list stands beside the document, or has the whole width.
void TfrmFennickResults::ShowGridOn(TTabSheet *page)
{
    if (page == tsSummary)
        PutGridBesideDocument();
    else
        tsDetails->layout()->addWidget(pnlGrid);
    SetControlFocus(viewGridSQL);
}

void TfrmFennickResults::MakeMenu()
{
    int place = 1;
    const auto add = [&](const char *caption, std::function<void()> work) {
        return mnuMain->Insert(place++, caption, 0, std::move(work));
    };
    mnuMain->SaveMenu()->SetVisible(false);
    const auto row = [this] { return viewGridSQL->GetRow(); };
    add("Refresh", [this] { GetQualifiedCandidates(); });
    FOfRows = {add("Remove Employees<br>from Start of List", [=, this] { RemoveRows(1, row()); }),
               add("Delete Employee", [=, this] { RemoveRows(row(), row()); }),
               add("Remove Employees<br>to End of List", [=, this] { RemoveRows(row(), viewGridSQL->GetRowCount()); })};
    FOfEmployee.push_back(add("Employee View", [this] { DoQuickview(Cell("Employee ID")); }));
    FOfRows.push_back(add("Employee Master", [this] { OpenMaster(); }));
    FOfEmployee.push_back(add("History", [this] { LoadHistoryView("EM", Cell("Employee ID")); }));
    FMail = add("Email All Selected", [this] { Send(false, true); });
    FText = add("SMS All Selected", [this] { Send(true, true); });
    add("Change Search", [this] { LoadFennickCriteriaForm(FSearchKey, FSearch.Form != TQueryForm::Basic); });
    FFile.emplace(*viewGridSQL, "US02", *add("Release", {}));
}

void TfrmFennickResults::MakeCandidateMenu()
{
    const auto marked = [this](bool all) { return Marked(all); };
    TJexPopupMenu &menu = *popCandidate;
    menu.Add(
        "Select Candidate",
        [this] {
            viewGridSQL->Tick("Select", Cell("Select") != u"1");
            EnableDisable();
        },
        "Select");
    menu.Add("Select All for Email", [this] { MarkForMessages("Email Address", true); });
    menu.Add("Unselect All for Email", [this] { MarkForMessages("Email Address", false); });
    menu.Add("Select All for SMS", [this] { MarkForMessages("SMS Email Address", true); });
    menu.Add("Unselect All for SMS", [this] { MarkForMessages("SMS Email Address", false); });
    menu.addSeparator();
    menu.Add("Previous", [this] { Step(-1); })->setShortcut(Qt::Key_F11);
    menu.Add("Next", [this] { Step(1); })->setShortcut(Qt::Key_F12);
    menu.Add("Delete", [this] { RemoveRows(viewGridSQL->GetRow(), viewGridSQL->GetRow()); });
    menu.Add("Delete All Unselected", [this] { RemoveRows(1, viewGridSQL->GetRowCount(), true); });
    menu.Add("Quickview", [this] { DoQuickview(Cell("Employee ID")); });
    menu.addSeparator();
    const auto both = [&](const char *caption, const std::function<void(bool all)> &work) {
        auto *choice = new TJexPopupMenu(&menu);
        choice->setTitle(caption);
        choice->Add(
            "This Candidate", [work] { work(false); }, QString(caption) + " This");
        choice->Add(
            "All Selected Candidates", [work] { work(true); }, QString(caption) + " All");
        menu.addMenu(choice);
    };
    both("Email", [this](bool all) { Send(false, all); });
    both("SMS", [this](bool all) { Send(true, all); });
    both("Add To Existing Order's Quillon", [=](bool all) { AddToMatchOfOrder(TOrderLookup::Fennick, marked(all)); });
    both("Create Calendar Item", [=](bool all) { AddToCalendars(marked(all)); });
    both("Create History", [=](bool all) { AddToHistories(marked(all)); });
    both("Create Order", [this](bool all) {
        CreateOrderFor({"Fennick", FSearchKey, FSearch.PrettySearchText, Marked(all)});
    });
    auto *employee = new TJexPopupMenu(&menu);
    employee->setTitle("Employee");
    menu.addMenu(employee);
    AddCommands(RecordKind::Employee, *employee, [this](int tag) { DoEmployeePopup(Cell("Employee ID"), tag); });
    AddSearchCommands(menu);
    menu.Add("Edit Biography", [this] { EditDocument(); });
    menu.Add("KeyWord Highlight Color", [this] {
        if (const QColor colour = QColorDialog::getColor(FHighlight, this); colour.isValid()) {
            FHighlight = colour;
            HighlightKeywords();
        }
    });
    menu.Add(
        "Maximize", [this] { SetWindowState(isMaximized() ? TWindowState::Normal : TWindowState::Maximized); },
        "Maximize");
}

void TfrmFennickResults::AddSearchCommands(TJexPopupMenu &menu)
{
    menu.addSeparator();
    menu.Add("Change Search", [this] { LoadFennickCriteriaForm(FSearchKey, FSearch.Form != TQueryForm::Basic); });
    menu.Add("New Search", [] { LoadFennickCriteriaForm(); });
    menu.Add("Add This Search to Library", [this] { SaveInLibrary(true); });
    menu.Add("Update This Search in Library", [this] { SaveInLibrary(false); });
    menu.Add("Save As New Search in Library", [this] { SaveInLibrary(true); });
    menu.addSeparator();
    menu.Add("View Attachment", [this] { ViewAttachment(); });
    menu.Add("Edit Resume", [this] { EditDocument(); });
}

// ---- Showing

void TfrmFennickResults::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FSearch = GetFennickCriteria(FSearchKey);
    FIsMixed = TSearchScope::FromText(FSearch.SearchType).IsMixed();
    FKeyWords = SearchKeyWords(FSearch.PrettySearchText);
    tsSummary->SetCaption(FIsMixed ? "Summary" : "Resume / BIO");
    viewGridSQL->SetJexSQLProcedure(FIsMixed ? "GRID_vwFennickHeteroResultList" : "GRID_vwFennickResultList");
    viewGridSQL->SetJexSQLParameters(Sql("?", FSearchKey));
    GetQualifiedCandidates();
}

void TfrmFennickResults::GetQualifiedCandidates()
{
    const WaitCursor wait;
    ReadLibraryKey();
    viewGridSQL->SaveCurrentRow({"ObjectKey", "Object Type"});
    viewGridSQL->ReadAgain();
    ShowCount();
    FShown.clear();
    LoadInformation();
    SetControlFocus(viewGridSQL);
}

// The search may have come into the library from another screen, or gone from it.
void TfrmFennickResults::ReadLibraryKey()
{
    FSearch.LibraryKey = GetFennickCriteria(FSearchKey).LibraryKey;
}

void TfrmFennickResults::ShowCount()
{
    const int count = viewGridSQL->GetRowCount();
    const int found =
        db1->ExecuteCommand(Sql("SELECT FoundCount FROM FennickRecentSearches WHERE SearchKey = ?", FSearchKey))
            .toInt();
    const auto number = [](int value) { return FormatNumber(",0", value); };
    QString text = '"' + FSearch.PrettySearchText + "\" found " + number(count) + (count == 1 ? " match" : " matches");
    if (found > 5000)
        text += ", the best of " + number(found);
    lblCount->setText(text);
}

// ---- The current hit

TCandidateDocument TfrmFennickResults::Document() const
{
    const QString type = Cell("Object Type");
    return {.Kind = type == u"BIO"      ? TCandidateDocument::Biography
                    : type == u"ARCRES" ? TCandidateDocument::OlderResume
                                        : TCandidateDocument::Resume,
            .EmployeeID = Cell("Employee ID"),
            .HistoryID = Cell("History ID"),
            .FileName = FIsMixed ? Cell("File Name") : QString()};
}

// The document follows when the keys come to rest.
void TfrmFennickResults::RowChanged()
{
    EnableDisable();
    Later(this, [this, row = viewGridSQL->GetRow()] {
        if (row == viewGridSQL->GetRow())
            LoadInformation();
    });
}

void TfrmFennickResults::LoadInformation()
{
    if (viewGridSQL->GetRow() == 0) {
        FDocuments->setCurrentIndex(0);
        pdeResumeBIORTF->clear();
        FShown.clear();
        return;
    }
    const QString type = Cell("Object Type");
    if (const QString shown = type + Cell("ObjectKey"); std::exchange(FShown, shown) == shown)
        return;
    const WaitCursor wait;
    if (type == u"COM") {
        FDocuments->setCurrentIndex(1);
        FillMemoWithInformation(Sql("EXECUTE JexUS_DISPLAY_HISTORY ?", Cell("History ID")), *memoHistory);
    } else if (type == u"ATT") {
        FDocuments->setCurrentIndex(2);
        pbViewAttachment->setText("View " + DoubleAmpersand(Cell("File Name")));
    } else {
        FDocuments->setCurrentIndex(0);
        pdeResumeBIORTF->SetRtfText(Document().Rtf());
    }
    HighlightKeywords();
}

// Marked on the screen alone: the document stays as it is. The first place comes into sight.
void TfrmFennickResults::HighlightKeywords()
{
    const auto mark = [this](auto *text) {
        QList<QTextEdit::ExtraSelection> marks;
        for (const QString &word : FKeyWords)
            for (QTextCursor at = text->document()->find(word); !at.isNull(); at = text->document()->find(word, at)) {
                QTextEdit::ExtraSelection found;
                found.cursor = at;
                found.format.setBackground(FHighlight);
                marks << found;
            }
        text->setExtraSelections(marks);
        text->moveCursor(QTextCursor::Start);
        const auto first = std::ranges::min_element(
            marks, {}, [](const QTextEdit::ExtraSelection &one) { return one.cursor.selectionStart(); });
        if (first == marks.end())
            return;
        QTextCursor place = first->cursor;
        place.clearSelection();
        text->setTextCursor(place);
        text->ensureCursorVisible();
    };
    mark(pdeResumeBIORTF);
    mark(memoHistory);
}

void TfrmFennickResults::EditDocument()
{
    Document().Edit([this, results = QPointer(this)] {
        if (!results)
            return;
        FShown.clear();
        LoadInformation();
    });
}

void TfrmFennickResults::ViewAttachment()
{
    FFile->View({.HistoryID = Cell("History ID"), .FileName = Cell("File Name")});
}

void TfrmFennickResults::OpenMaster()
{
    if (viewGridSQL->GetRow() == 0)
        return;
    const QString owner = Cell("Owner Key");
    if (owner == u"EM")
        LoadEmployeeMasterForm(Cell("Employee ID"));
    else if (owner == u"CM")
        LoadCustomerMasterForm(Cell("Customer ID"));
    else if (owner == u"DV")
        LoadDivisionMasterForm(Cell("Division ID"));
    else if (owner == u"CT")
        LoadContactMasterForm(Cell("Contact ID"), Cell("Division ID"));
    else if (owner == u"OM")
        DoOrderPopup(Cell("Order ID"), ::OpenMaster, true);
    else if (owner == u"OA")
        LoadAssignmentForm(Cell("Assignment ID"));
}

// ---- Menus

// Hits of other owners have the commands on these.
TJexPopupMenu &TfrmFennickResults::MenuOfHit()
{
    struct TOwner {
        const char *Letters;
        RecordKind Kind;
        const char *Key;
        std::function<bool(const QString &, int)> Run;
    };
    static const TOwner owners[] = {
        {"CM", RecordKind::Customer, "Customer ID", DoCustomerPopup},
        {"DV", RecordKind::Division, "Division ID", DoDivisionPopup},
        {"CT", RecordKind::Contact, "Contact ID", DoContactPopup},
        {"OM", RecordKind::Order, "Order ID", [](const QString &id, int tag) { return DoOrderPopup(id, tag, true); }},
        {"OA", RecordKind::Assignment, "Assignment ID", DoAssignmentPopup}};
    const auto owner = std::ranges::find_if(
        owners, [&](const TOwner &each) { return Cell("Owner Key") == QLatin1String(each.Letters); });
    if (owner == std::end(owners))
        return *popCandidate;
    TJexPopupMenu *&menu = FOwnerMenus[owner->Letters];
    if (!menu) {
        menu = new TJexPopupMenu(this);
        AddCommands(owner->Kind, *menu, [this, owner](int tag) { owner->Run(Cell(owner->Key), tag); });
        if (owner->Kind == RecordKind::Order)
            AddOrderCommands(*menu);
        AddSearchCommands(*menu);
    }
    return *menu;
}

void TfrmFennickResults::BeforeMenu()
{
    viewGridSQL->PopupMenu = popCandidate;
    const bool anyRow = viewGridSQL->GetRow() > 0;
    for (QAction *command : popCandidate->actions()) // the others are about a hit
        command->setVisible(anyRow || command == popCandidate->actions().last() ||
                            StringInArray(command->text(), {"Change Search", "New Search"}));
    if (!anyRow)
        return;
    viewGridSQL->PopupMenu = &MenuOfHit();
    const auto item = [this](const char *caption) { return viewGridSQL->PopupMenu->ItemByCaption(caption); };
    const QString type = Cell("Object Type");
    if (viewGridSQL->PopupMenu == popCandidate) {
        item("Select Candidate")->setText(Cell("Select") == u"1" ? "Unselect Candidate" : "Select Candidate");
        item("Edit Biography")->setVisible(type == u"BIO" && CanEditDocuments());
        popCandidate->actions().last()->setText(isMaximized() ? "Restore" : "Maximize");
        popCandidate->findChild<QAction *>("Email This")->setEnabled(!Cell("Email Address").isEmpty());
        for (QAction *command : popCandidate->findChildren<QAction *>())
            if (command->text() == u"All Selected Candidates")
                command->setEnabled(viewGridSQL->ColumnCheckCount("Select") > 0);
    }
    if (QAction *convert = item("Convert to Career Order"))
        convert->setVisible(!IsCareerOrder());
    item("View Attachment")->setVisible(type == u"ATT");
    item("Edit Resume")->setVisible(type.endsWith("RES") && CanEditDocuments());
    const bool isInLibrary = !FSearch.LibraryKey.isEmpty();
    const bool mayKeep = Allows("US03", stReadWriteChange);
    item("Add This Search")->setEnabled(mayKeep && !isInLibrary);
    item("Update This Search")->setEnabled(mayKeep && isInLibrary);
    item("Save As New Search")->setEnabled(mayKeep && isInLibrary);
}

// A hit's order has its type before its key.
void TfrmFennickResults::AddOrderCommands(TJexPopupMenu &menu)
{
    const auto order = [this] { return Cell("Order ID").mid(1); };
    menu.Add("Convert to Career Order", [order] {
        ConvertToCareerOrder(
            order(), db1->DoesTableRowExist("OrderMaster", Sql("Order_ID = ? AND Quantity_Active_Count > 0", order())));
    });
    AddOrderHistoryCommands(menu, order, [this] { return IsCareerOrder(); });
}

void TfrmFennickResults::EnableDisable()
{
    const auto anyMarked = [this](const char *address) {
        return MayOpen(TLoader::LoadMultipleEmailCandidateForm) &&
               std::ranges::any_of(viewGridSQL->TickedRows("Select"),
                                   [&](int row) { return !Cell(address, row).isEmpty(); });
    };
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    FMail->SetEnabled(anyMarked("Email Address"));
    FText->SetEnabled(anyMarked("SMS Email Address"));
    for (TMenuItem *item : FOfRows)
        item->SetEnabled(anyRow);
    for (TMenuItem *item : FOfEmployee)
        item->SetEnabled(anyRow && IsEmployee());
}

void TfrmFennickResults::SaveInLibrary(bool saveAs)
{
    const std::optional<QString> description = saveAs ? AskSearchDescription() : QString();
    if (!description)
        return;
    FSearch.LibraryKey = AddUpdateSearchLibrary(FSearchKey, FSearch, saveAs, *description);
    if (zOrez2)
        zOrez2->RefreshRecentFennicks();
}

// ---- Marks and rows

QStringList TfrmFennickResults::Marked(bool all) const
{
    QStringList employees;
    for (const int row : all ? viewGridSQL->TickedRows("Select") : std::vector{viewGridSQL->GetRow()})
        if (const QString id = row > 0 ? Cell("Employee ID", row) : QString(); !id.isEmpty() && !employees.contains(id))
            employees << id;
    return employees;
}

void TfrmFennickResults::MarkForMessages(const char *address, bool mark)
{
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        if (!Cell(address, row).isEmpty())
            viewGridSQL->Tick("Select", mark, row);
    EnableDisable();
}

void TfrmFennickResults::Send(bool asText, bool all)
{
    const char *const column = asText ? "SMS Email Address" : "Email Address";
    QStringList employees;
    bool any = false;
    for (const int row : all ? viewGridSQL->TickedRows("Select") : std::vector{viewGridSQL->GetRow()})
        if (const QString id = row > 0 ? Cell("Employee ID", row) : QString();
            !id.isEmpty() && !employees.contains(id) && (!asText || !Cell(column, row).isEmpty())) {
            employees << id;
            any = any || !Cell(column, row).isEmpty(); // the composer tells that some have none
        }
    if (!any)
        ShowMessageBox({.Text = asText ? "No employees have been selected"
                                : viewGridSQL->ColumnCheckCount("Select") > 0
                                    ? "None of the selected candidates have email addresses"
                                    : "No candidate has been selected"});
    else
        SendToCandidates(employees, asText);
}

// Out of this result alone: the people stay.
void TfrmFennickResults::RemoveRows(int first, int last, bool unmarkedOnly)
{
    if (first < 1)
        return;
    std::map<QString, QStringList> keys; // by the type of the hit
    for (int row = last; row >= first; --row)
        if (!unmarkedOnly || Cell("Select", row) != u"1")
            keys[Cell("Object Type", row)] << Cell("ObjectKey", row);
    Transaction transaction(*db1);
    for (const auto &[type, hits] : keys)
        for (const QString &list : BuildSQLInLists(hits))
            db1->ExecuteCommand(
                Sql("DELETE FROM WORK_FennickResults WHERE SearchKey = ? AND ObjectType = ? AND ObjectKey IN (",
                    FSearchKey, type) +
                list + ')');
    transaction.Commit();
    viewGridSQL->ReadAgain();
    viewGridSQL->SetRow(std::max(1, first - 1));
    ShowCount();
}

void TfrmFennickResults::Step(int by)
{
    const int count = viewGridSQL->GetRowCount();
    if (count > 0)
        viewGridSQL->SetRow((viewGridSQL->GetRow() - 1 + by + count) % count + 1);
}

void TfrmFennickResults::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift == Qt::NoModifier && (key == Qt::Key_F11 || key == Qt::Key_F12)) {
        Step(key == Qt::Key_F12 ? 1 : -1);
        key = 0;
    } else if (shift == Qt::NoModifier && key == Qt::Key_F5) {
        key = 0;
        GetQualifiedCandidates();
    } else if (key >= Qt::Key_F6 && key <= Qt::Key_F8) { // history and calendar, as the hit's menu has them
        BeforeMenu();
        const QKeySequence pressed(QKeyCombination(shift, Qt::Key(key)));
        for (QAction *command : viewGridSQL->PopupMenu->findChildren<QAction *>())
            if (key != 0 && command->shortcut() == pressed && command->isEnabled()) {
                key = 0;
                command->trigger();
            }
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

void TfrmFennickResults::FormClose(TCloseAction &action)
{
    TBaseOKCancelForm::FormClose(action);
    if (action != TCloseAction::None && Showing())
        db1->ExecuteCommand(Sql("DELETE FROM WORK_FennickResults WHERE SearchKey = ?", FSearchKey));
}
