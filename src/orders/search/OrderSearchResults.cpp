#include "orders/search/OrderSearchResults.h"

#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "orders/orders.h"
#include "orders/search/OrderSearchCriteria.h"
#include "platform/forms/Cursor.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
// A new search is named first.
void OpenOrderSearch(const QString &searchKey)
{
    if (!searchKey.isEmpty())
        return void(LoadOrderSearchResults(
            searchKey,
            db1->ExecuteCommand(Sql("SELECT SearchDescription FROM OrderSearches WHERE SearchKey = ?", searchKey))));
    if (g_wq.NewWindow() < 0)
        return;
    const auto dialog = MakeDialog<TfrmOrderSearchDescription>();
    if (dialog->ShowModal() != mrOk)
        return;
    LoadOrderSearchResults(dialog->SearchKey(), dialog->GetSearchDescription());
    // It finds nothing before it is told what to look for.
    if (auto *made =
            g_wq.FindForm<TfrmOrderSearchResults>([&](auto &open) { return open.SearchKey() == dialog->SearchKey(); }))
        made->SetCriteria();
}

const ScreenEntered Entered{{.Loader = TLoader::LoadOrderSearchResults,
                             .ScreenID = "OS02",
                             .Open = [](const TOpenRequest &request) { OpenOrderSearch(request.Key); },
                             .Sample = {.Key = "00000001"}}};

// Removed in one transaction. After a failure each by itself, so that as many as possible go.
int RowsTogether = 100;

const char *Orders(int count)
{
    return count == 1 ? "order" : "orders";
}
} // namespace

int LoadOrderSearchResults(const QString &searchKey, const QString &description)
{
    const auto *screen =
        OpenInQueue<TfrmOrderSearchResults>([&](auto &open) { return open.SearchKey() == searchKey; },
                                            [&](auto &made) { made.CreateID(searchKey, description); });
    return screen ? g_wq.IndexOfObject(screen) : -1;
}

TfrmOrderSearchResults::TfrmOrderSearchResults()
{
    SetScreenID("OS02");
    resize(Scaled(1200, this), Scaled(600, this));
    MakeMenus();
}

void TfrmOrderSearchResults::CreateID(const QString &searchKey, const QString &description)
{
    FSearchKey = searchKey;
    FSearchDescription = description.trimmed();
}

void TfrmOrderSearchResults::Design()
{
    viewGridSQL->SetJexSQLProcedure("GRID_vwOrderSearchResults");
    viewGridSQL->PopupMenu = popOrder;
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { BeforeMenu(); };
}

void TfrmOrderSearchResults::MakeMenus()
{
    popOrder->addSeparator();
    FMark = popOrder->Add("Current Order = Beginning of Selection Range", [this] { MarkBeginning(); });
    FMark->setShortcut(Qt::Key_F10);
    FRemoveRange =
        popOrder->Add("Remove From Beginning of Selection Range to Current Order", [this] { RemoveRange(); });
    FRemoveRange->setShortcut(Qt::Key_F12);

    const int last = mnuMain->IndexOf(FHelpMenuItem);
    mnuMain->Insert(last, "Set Criteria", 0, [this] { SetCriteria(); });
    mnuMain->Insert(last + 1, "Rename", 0, [this] { Rename(); });
    FRemove = mnuMain->Insert(last + 2, "Remove...");
    TMenuSection &remove = FRemove->AddSection();
    const auto row = [this] { return viewGridSQL->GetRow(); };
    remove.Add("Remove Current Order", 0, [=, this] { DeleteRange(row(), row()); });
    remove.Add("Remove from Current Order to Beginning", 0, [=, this] { DeleteRange(1, row()); });
    remove.Add("Remove from Current Order to End", 0, [=, this] { DeleteRange(row(), viewGridSQL->GetRowCount()); });
}

void TfrmOrderSearchResults::FormShow()
{
    TBaseViewGridForm::FormShow();
    ShowResults();
}

void TfrmOrderSearchResults::ShowResults()
{
    viewGridSQL->SaveCurrentRow({"Order ID"});
    viewGridSQL->SetJexSQLParameters(Sql("?", FSearchKey));
    viewGridSQL->ReadAgain();
    const int count = viewGridSQL->GetRowCount();
    const bool isStopped = viewGridSQL->Metrics().FIsStopped;
    SetTitle(QString(isStopped ? " The first %1 %2 that %3 this search - %4" : " %1 %2 %3 this search - %4")
                 .arg(FormatNumber(",0", count), Orders(count), count == 1 ? "matches" : "match", FSearchDescription));
}

void TfrmOrderSearchResults::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    FRemove->SetEnabled(viewGridSQL->GetRowCount() > 0 && HereIAm1->MaySave());
    mnuMain->MenuItemByCaption("Rename")->SetEnabled(HereIAm1->MaySave());
}

bool TfrmOrderSearchResults::IsCareer() const
{
    return IsCareerOrder(viewGridSQL->CellText("Order ID"));
}

void TfrmOrderSearchResults::mnuSelectClick()
{
    if (viewGridSQL->GetRow() > 0)
        OpenScreen(IsCareer() ? TLoader::LoadOrderCareerMasterForm : TLoader::LoadOrderMasterForm,
                   {.Key = viewGridSQL->CellText("Order ID")});
}

RecordLock TfrmOrderSearchResults::Hold() const
{
    if (!db1->DoesTableRowExist("OrderSearches", Sql("SearchKey = ?", FSearchKey)))
        throw Exception("This order search has since been deleted.");
    return {*db1, "OrderSearch", FSearchKey};
}

void TfrmOrderSearchResults::SetCriteria()
{
    const RecordLock lock = Hold();
    if (OpenModalInQueue<TfrmOrderSearchCriteria>([this](auto &criteria) { criteria.CreateID(FSearchKey); }) == mrOk) {
        viewGridSQL->BeginAtTop();
        ShowResults();
    }
    g_wq.ShowForm(this);
}

void TfrmOrderSearchResults::Rename()
{
    const RecordLock lock = Hold();
    const auto dialog = MakeDialog<TfrmOrderSearchDescription>();
    dialog->CreateID(FSearchDescription, FSearchKey);
    if (dialog->ShowModal() != mrOk)
        return;
    FSearchDescription = dialog->GetSearchDescription();
    ShowResults();
    TellOpenScreens("OS02", FSearchKey);
}

// ---- Removing orders from the result

void TfrmOrderSearchResults::BeforeMenu()
{
    FOrderMenu.BeforeOpen();
    const int row = viewGridSQL->GetRow(), begin = viewGridSQL->MarkedRow();
    FMark->setEnabled(row > 0);
    FRemoveRange->setEnabled(row > 0 && begin > 0 && HereIAm1->MaySave());
    if (!FRemoveRange->isEnabled()) {
        FRemoveRange->setText("Remove From Beginning of Selection Range to Current Order");
        return;
    }
    const int count = std::abs(row - begin) + 1;
    FRemoveRange->setText(
        QString("Remove %1 %2 from  [%3]  to  [%4]  ")
            .arg(count)
            .arg(Orders(count), viewGridSQL->CellText("Order ID", begin), viewGridSQL->CellText("Order ID", row)));
}

void TfrmOrderSearchResults::MarkBeginning()
{
    viewGridSQL->Mark();
}

void TfrmOrderSearchResults::RemoveRange()
{
    if (const int begin = viewGridSQL->MarkedRow(); begin > 0)
        DeleteRange(begin, viewGridSQL->GetRow());
}

void TfrmOrderSearchResults::DeleteRange(int beginRow, int endRow)
{
    const int first = std::min(beginRow, endRow), last = std::max(beginRow, endRow);
    if (first < 1 || !HereIAm1->MaySave()) // F12 comes here as well
        return;
    std::vector<std::pair<QString, QString>> orders; // the rows may change meanwhile
    for (int row = first; row <= last; ++row)
        orders.emplace_back(viewGridSQL->CellText("Order Key", row), viewGridSQL->CellText("Job Description", row));
    {
        const WaitCursor wait;
        std::size_t next = 0;
        try {
            while (next < orders.size()) {
                Transaction transaction(*db1);
                for (int i = 0; i < RowsTogether && next < orders.size(); ++i, ++next)
                    db1->ExecuteCommand(Sql("DELETE FROM OrderSearchResults WHERE SearchKey = ? AND OrderKey = ?",
                                            FSearchKey, orders[next].first));
                transaction.Commit();
                ProcessMessages();
            }
        } catch (const ESQLError &) {
            RowsTogether = 1;
            ShowMessageBox({.Text = "Error deleting order " + orders[std::min(next, orders.size() - 1)].second +
                                    " from Order Search Result Table",
                            .Type = TMsgType::Error});
        }
    }
    ShowResults();
    viewGridSQL->SetRow(std::min(first, viewGridSQL->GetRowCount()));
}

void TfrmOrderSearchResults::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift != Qt::NoModifier || (key != Qt::Key_F10 && key != Qt::Key_F12))
        return TBaseViewGridForm::FormKeyDown(key, shift);
    key == Qt::Key_F10 ? MarkBeginning() : RemoveRange();
    key = 0;
}

// ---- The name of a search

TfrmOrderSearchDescription::TfrmOrderSearchDescription()
{
    SetCaption("Order Search Description");
    CheckForChanges();
}

void TfrmOrderSearchDescription::CreateID(const QString &description, const QString &searchKey)
{
    pdeDescription->setLEditText(description);
    FSearchKey = searchKey;
}

void TfrmOrderSearchDescription::Design()
{
    Page page(Content());
    page.Add(new QLabel, "Please enter a description for this order search");
    page.Add(pdeDescription, "&Description").Length(50);
}

void TfrmOrderSearchDescription::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift != Qt::NoModifier || !IsEnter(key))
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    key = 0;
    bSaveClick();
}

bool TfrmOrderSearchDescription::Save()
{
    const QString description = GetSearchDescription();
    if (description.isEmpty())
        return Refuse("Please enter a description", pdeDescription);
    if (!FSearchKey.isEmpty()) {
        db1->ExecuteCommand(
            Sql("UPDATE OrderSearches SET SearchDescription = ? WHERE SearchKey = ?", description, FSearchKey));
        return true;
    }
    db1->Assign(FSearchKey, db1->ExecuteCommand("EXEC FetchNextSequence OrderSearch"));
    db1->ExecuteCommand(
        Sql("INSERT INTO OrderSearches (SearchKey, SearchDescription, UserKey, Branch_ID) VALUES (?, ?, ?, ?)",
            FSearchKey, description, User.ID, User.branch_id));
    return true;
}
