#include "controls/layout/WindowLib.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "matching/matching.h"
#include "matching/search/Searches.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
// The searches that a user has saved.
class TfrmFennickLibrary : public TBaseViewGridForm
{
public:
    explicit TfrmFennickLibrary(const QString &userId = db1->FUserName) : FUserID(userId)
    {
        SetScreenID("US03");
        SetCaption("Fennick Library");
        resize(Scaled(760, this), Scaled(480, this));
        const int place = mnuMain->IndexOf(FPrintGridMenuItem);
        mnuMain->Insert(place, "New Search", 0, [this] {
            LoadFennickCriteriaForm();
            CloseList();
        });
        FDelete = mnuMain->Insert(place + 1, "Delete...");
        FDelete->AddSection().Add("Confirm", 0, [this] { Delete(); });
    }
    const QString &UserID() const { return FUserID; }

    void Design() override
    {
        viewGridSQL->SetJexSQLProcedure("GRID_vwFennickLibrary");
        viewGridSQL->SetJexSQLParameters(Sql("?", FUserID));
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        viewGridSQL->RefreshSQL();
    }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        FDelete->SetEnabled(viewGridSQL->GetRowCount() > 0 && HereIAm1->MayDelete());
    }
    void mnuSelectClick() override
    {
        TFennickSearch search = GetCriteriaFromLibrary(LibraryKey());
        search.LibraryKey = LibraryKey();
        const QString key = AddUpdateRecentSearch(search);
        AdjustRecentSearches();
        if (zOrez2)
            zOrez2->RefreshRecentFennicks();
        if (!key.isEmpty()) {
            ExecuteSearch(key); // after a failure the search can be changed there
            LoadResultsScreen(key, true);
        }
        CloseList();
    }

private:
    QString LibraryKey() const { return viewGridSQL->CellText("Library Key"); }
    void CloseList()
    {
        if (!Docked())
            Close();
    }
    void Delete()
    {
        const QString key = LibraryKey();
        if (!Confirmed("Delete this Fennick ?"))
            return;
        Transaction transaction(*db1);
        db1->ExecuteCommand(Sql("DELETE FROM FennickLibrary WHERE LibraryKey = ?", key));
        db1->ExecuteCommand(Sql("UPDATE FennickRecentSearches SET LibraryKey = NULL WHERE LibraryKey = ?", key));
        transaction.Commit();
        ShowMessageBox({.Text = "Delete successful"});
        viewGridSQL->RefreshSQL();
    }
    const QString FUserID;
    TMenuItem *FDelete;
};

const ScreenEntered Entered{{.Loader = TLoader::LoadFennickLibraryForm,
                             .ScreenID = "US03",
                             .Open = [](const TOpenRequest &) { LoadFennickLibraryForm(); }}};
} // namespace

void LoadFennickLibraryForm()
{
    OpenInQueue<TfrmFennickLibrary>([](auto &open) { return open.UserID() == db1->FUserName; }, [](auto &) {});
}
