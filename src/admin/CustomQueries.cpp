// "Custom Queries": statements that an administrator has written and that users run from a list. The answer goes into a
// text file, which the spreadsheet program or the text editor shows.
#include "admin/admin.h"
#include "controls/Hooks.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/AppExec.h"
#include "platform/system/OpenUrl.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/dialogs/StatusWindow.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <QFile>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QScopedValueRollback>

namespace
{
// ---- What a query answers

constexpr int PixelsOfACharacter = 10;

// Each line begins with a tab and has one in front of every value. Blanks fill the columns up, so that an editor shows
// them below each other. A comment of several lines stays in its row. In quotes, a spreadsheet keeps postal codes and
// record numbers with their zeros, long account numbers, and what only looks like a formula or a power (12E4).
QString OutputText(const TStringGrid &grid, TCustomQueryFormat format)
{
    static const QRegularExpression breaks("[\\r\\n\\t]+"), kept("^([=\"]|0\\d+$|\\d{16,}$|\\d+[Ee]\\d+$)");
    const bool bare = format == qfPlainTextNoHeaders;
    QString text;
    for (int row = bare ? 1 : 0; row < grid.RowCount(); ++row) {
        for (int column = 0; column < grid.ColCount(); ++column) {
            QString cell = grid.Cell(column, row);
            if (bare) {
                text += cell;
                continue;
            }
            cell.replace(breaks, " ");
            if (format == qfExcel) {
                cell = cell.trimmed();
                if (cell.contains(kept))
                    cell = u'"' + cell.replace(u'"', QLatin1String("\"\"")) + u'"';
            } else {
                text += QString(std::max(0, grid.ColWidth(column) / PixelsOfACharacter - int(cell.length())), u' ');
            }
            text += u'\t' + cell;
        }
        text += "\r\n";
    }
    return text;
}

void Show(const QString &fileName, TCustomQueryFormat format)
{
    if (format == qfExcel) {
        TAppExec program;
        program.ExeName = TSysInfoApps::Spreadsheet();
        if (!program.ExeName.endsWith(u"gnumeric")) // tabs part the columns, the text is UTF-8, quotes mean texts
            program.ExeParams << "--calc"
                              << "--infilter=Text - txt - csv (StarCalc):9,34,76,1,,0,true";
        program.ExeParams << fileName;
        program.Execute();
    } else if (!ShowTextFile(fileName)) {
        ShowMessageBox(
            {.Text = "There is no program for text files on this computer. The results are in\n" + fileName});
    }
}
} // namespace

void RunCustomQuery(const QString &title, const QString &query, TCustomQueryFormat format)
{
    if (format == qfExcel && TSysInfoApps::Spreadsheet().isEmpty())
        format = qfPlainText;
    std::optional<StatusWindow> status(std::in_place, title, "Gathering Information");
    TStringGrid grid;
    // By itself: what the statement sets, another database that it goes to or a transaction that it leaves open must
    // not stay with the connection that the whole program works on.
    {
        const auto end = qScopeGuard([] {
            const QuietErrors quiet(*db1);
            Guarded([] { db1->ExecuteCommand("IF @@TRANCOUNT > 0 ROLLBACK TRANSACTION"); });
        });
        db1->GetNRSetsToGrid(Sql("EXEC (?)", query), grid, format != qfPlainTextNoHeaders);
    }
    status->SetText("Outputting Results");
    QFile file(GetReadWritePathUser() + "CustomQuery.txt");
    if ((file.exists() && IsOpenElsewhere(file.fileName())) || !file.open(QFile::WriteOnly)) {
        status.reset();
        ShowMessageBox(
            {.Text =
                 "The Custom Query output file ('" + file.fileName() +
                 "') is busy.\n\nPlease close any external programs (such as Excel or Notepad) that\n"
                 "might be using this file before trying to run a query.\n\nYou may want to save the results of these programs into a different file\non your hard disk before continuing with another query.",
             .Type = TMsgType::Error});
        return;
    }
    QString text = OutputText(grid, format);
    if (format != qfPlainTextNoHeaders)
        text.prepend(title + " - " + DateTimeText(DateTime::Now()) + "\r\n\r\n");
    const bool written = file.write(text.toUtf8()) >= 0 && file.flush();
    file.close();
    status.reset();
    if (!written)
        throw Exception("The results could not be saved to " + file.fileName() + ":\n" + file.errorString());
    Show(file.fileName(), format);
}

namespace
{
// ---- A query

class TfrmQueryAE : public TBaseOKCancelForm
{
public:
    explicit TfrmQueryAE(const QString &query) : FQueryID(query)
    {
        SetScreenID("UT11");
        SetTitle(QString(query.isEmpty() ? "Add" : "Edit") + " a Custom Query");
    }
    void Design() override
    {
        resize(Scaled(820, this), Scaled(520, this));
        Page page(Content(), "CustomQueries");
        page.New<TJexxEdit>("pdeDescription", "Description", "QueryDescription").Length(50).Wide().Required();
        page.New<TJexxMemo>("pdmQuery", "SQL", "TheQuery").StatusHint(0).Lines(18).Wide().Required();
        page.New<TJexCheckbox>("pdckPublic", "&Public", "IsPublic");
        page.Add(pdcbFormat, "&Format", "Format").Codes("CodeQueryFormat").NoClear().Required().Width(220);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FWasNew =
            GetFields(JexPanelFieldNames(this, "CustomQueries", Sql("Query_ID = ?", FQueryID.toInt()), true), {}, this);
        if (FWasNew)
            pdcbFormat->SelectDefault();
    }
    const QString &QueryID() const { return FQueryID; }

protected:
    bool MayBeSaved() override { return User.IsAdministrator && MayChange(GetScreenID()); }
    bool Save() override
    {
        const QScopedValueRollback unlogged(SERVER_ADMIN_LOGGING, QString()); // the text is nobody's history
        TTableRecord key;
        if (!FWasNew)
            key = {{"Query_ID", FQueryID, true}};
        return TablePutFields(FWasNew, key, *this, "CustomQueries", 0, &FQueryID);
    }

private:
    QString FQueryID; // empty: a new one
    TJexCombo *pdcbFormat = Own<TJexCombo>("pdcbFormat");
};

// ---- The list

class TfrmselQuery : public TBaseScrollForm
{
public:
    TfrmselQuery();
    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TJexRadioButton *rbEdit = Own<TJexRadioButton>("rbEdit"), *rbExecute = Own<TJexRadioButton>("rbExecute");

private:
    QString QueryID() const { return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Query ID") : QString(); }
    void ShowQueries(const QString &current);
    void ShowMode();
    void Edit(const QString &query);
    void Delete();
    void Execute();
    TMenuItem *FAdd, *FEdit, *FDelete, *FExecute;

    // For the rest of the run.
    static inline QString LastQuery;
    static inline bool LastWasEdit = false;
};

TfrmselQuery::TfrmselQuery()
{
    SetScreenID("UT12");
    SetTitle("Custom Queries");
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
    FAdd = mnuMain->Add("&Add", 0, [this] { Edit({}); });
    FEdit = mnuMain->Add("&Edit", 0, [this] { Edit(QueryID()); });
    FDelete = mnuMain->Add("Delete...", 0, [this] { Delete(); });
    FExecute = mnuMain->Add("Execute &Query", 0, [this] { Execute(); });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
}

void TfrmselQuery::Design()
{
    resize(Scaled(760, this), Scaled(520, this));
    Page page(Content());
    page.Add(viewGridSQL);
    Page &choice = page.Row();
    choice.Add(rbEdit, "Double Clic&k to Edit").CaptionRight().NotSaved();
    choice.Add(rbExecute, "Double Click to Execu&te").CaptionRight().NotSaved();
    viewGridSQL->SetJexSQLProcedure("GRID_CUSTOMQUERIES");
    viewGridSQL->SetJexSQLParameters(Sql("?", db1->FUserName));
    viewGridSQL->OnClick = [this] { ShowMode(); };
    viewGridSQL->OnDblClick = [this] { mnuMain->Click(rbEdit->GetChecked() ? FEdit : FExecute); };
}

void TfrmselQuery::FormShow()
{
    TBaseScrollForm::FormShow();
    for (TMenuItem *item : {FAdd, FEdit, FDelete})
        item->SetVisible(User.IsAdministrator);
    SetVisible(rbEdit, User.IsAdministrator);
    (LastWasEdit && User.IsAdministrator ? rbEdit : rbExecute)->SetStateWithNoEvent(true);
    ShowQueries(LastQuery);
    viewGridSQL->setFocus();
}

void TfrmselQuery::ShowQueries(const QString &current)
{
    viewGridSQL->RefreshSQL();
    if (!current.isEmpty())
        viewGridSQL->SelectRow({"Query ID"}, {current});
    ShowMode();
}

void TfrmselQuery::ShowMode()
{
    const bool any = !QueryID().isEmpty();
    FAdd->SetEnabled(User.IsAdministrator && HereIAm1->MaySave());
    FEdit->SetEnabled(any && User.IsAdministrator && HereIAm1->MaySave());
    FDelete->SetEnabled(any && User.IsAdministrator && HereIAm1->MayDelete());
    FExecute->SetEnabled(any);
}

void TfrmselQuery::Edit(const QString &query)
{
    const auto dialog = MakeDialog<TfrmQueryAE>(query);
    if (dialog->ShowModal() == mrOk)
        ShowQueries(dialog->QueryID());
}

void TfrmselQuery::Delete()
{
    if (!Confirmed("Delete query \"" + viewGridSQL->CellText("Description") + "\" ?"))
        return;
    Act(*viewGridSQL,
        [this] { db1->ExecuteCommand(Sql("DELETE FROM CustomQueries WHERE Query_ID = ?", QueryID().toInt())); });
    ShowQueries({});
}

void TfrmselQuery::Execute()
{
    const TNamedRow query =
        db1->Row(Sql("SELECT TheQuery, Format FROM CustomQueries WHERE Query_ID = ?", QueryID().toInt()));
    const int format = query.Text("Format").toInt();
    RunCustomQuery(viewGridSQL->CellText("Description"), query.Text("TheQuery"),
                   format == qfUnknown ? qfPlainText : TCustomQueryFormat(format));
}

void TfrmselQuery::FormClose(TCloseAction &action)
{
    LastQuery = QueryID();
    LastWasEdit = rbEdit->GetChecked();
    TBaseScrollForm::FormClose(action);
}

void TfrmselQuery::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key != Qt::Key_F9 || shift)
        return TBaseScrollForm::FormKeyDown(key, shift);
    key = 0;
    mnuMain->Click(FExecute);
}

const ScreenEntered Entered{{.Loader = TLoader::ShowCustomQueryForm,
                             .ScreenID = "UT12",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmselQuery>([](auto &) {}); },
                             .Sample = {.Modal = true}}};
} // namespace
