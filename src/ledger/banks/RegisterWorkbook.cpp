#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "ledger/banks/FileField.h"
#include "ledger/banks/banks.h"
#include "platform/TextTable.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/Spreadsheet.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/dialogs/AskFile.h"
#include "screens/register/WindowQueue.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>

namespace
{
const QStringList Headers = {"Date",   "Chkbook",     "Branch", "Account", "Debit",
                             "Credit", "Description", "Amount", "Type",    "Item"};
enum Column { Date, Chkbook, Branch, Account, Debit, Credit, Description, Amount, Type, Item };

// Entries that an accountant has prepared in a spreadsheet, one a row.
class TfrmImportCheckbookRegisterFile : public TBaseOKCancelForm
{
public:
    TfrmImportCheckbookRegisterFile() { SetScreenID("GL43"); }

    void Design() override
    {
        SetCaption("Import File into Checkbook Register");
        resize(Scaled(1000, this), Scaled(520, this));
        mnuMain->SaveMenu()->SetCaption("Import");
        Page page(Content());
        FFile.Design(page, "Register File", "Excel Files (*.xlsx *.xls)", [this] { Read(); });
        page.Add(lblMessage);
        page.Add(gridCells);
        mnuMain->SaveMenu()->SetEnabled(false);
    }

protected:
    bool MayBeSaved() override
    {
        for (int row = 1; row < gridCells->RowCount(); ++row)
            if (const QString fault = FaultOf(row); !fault.isEmpty())
                return Refuse(fault, gridCells);
        FLeftOut = ImportedBefore();
        return AskAboutEarlier(FLeftOut, gridCells->RowCount() - 1,
                               QString("%L1 of these entries are in the checkbook register already, with the same "
                                       "date, payee and amount.")
                                   .arg(FLeftOut.size())) &&
               HasTurn();
    }
    bool Save() override;
    bool SavesAgain() const override { return false; } // not before this:
    bool RolledBack() override
    {
        EndTurn();
        return false;
    }
    bool Finish() override
    {
        EndTurn();
        return TBaseOKCancelForm::Finish();
    }

private:
    QString Cell(int column, int row) const { return gridCells->Cell(column, row).trimmed(); }
    QString BranchOf(int row) const
    {
        const QString branch = Cell(Branch, row);
        return branch.size() == 3 && !db1->DoesTableRowExist("CFG_BranchProfile", Sql("Branch_ID = ?", branch))
                   ? branch + "100"
                   : branch;
    }
    void Read();
    QString FaultOf(int row) const;
    QSet<int> ImportedBefore() const;
    bool HasTurn();
    void EndTurn()
    {
        lblMessage->clear();
        db1->ExecuteCommand("EXECUTE LOCK_RELEASE 'GL_CHECKBOOK_REGISTER_IMPORT_DATA', 'ALL'");
    }

    TFileField FFile{*this, "pdeFile", "Register File Path"};
    TStringGrid *gridCells = Own<TStringGrid>("gridCells");
    QLabel *lblMessage = Own<QLabel>("lblMessage");
    QSet<int> FLeftOut; // rows that are in the register already
};

void TfrmImportCheckbookRegisterFile::Read()
{
    const WaitCursor wait;
    gridCells->Clear();
    mnuMain->SaveMenu()->SetEnabled(false);
    lblMessage->setText("Reading the file ..."); // the first one takes a while
    const auto done = qScopeGuard([this] { lblMessage->clear(); });
    TextTable cells;
    bool fits = ReadWorksheet(FFile.Name(), {}, cells) && cells.ColCount() >= Headers.size();
    for (int i = 0; i < Headers.size() && fits; ++i) {
        const QString cell = cells.Cell(i, 0).trimmed();
        fits = (i == Date ? cell.left(4) : cell).compare(Headers[i], Qt::CaseInsensitive) == 0;
    }
    if (!fits) {
        FFile->SetEditText({});
        Refuse("Excel File chosen doesn't contain correct headers. Please double check the file.");
        return;
    }
    int rows = cells.RowCount();
    const auto isEmpty = [&](int row) {
        for (int column = 0; column < Headers.size(); ++column)
            if (!cells.Cell(column, row).trimmed().isEmpty())
                return false;
        return true;
    };
    while (rows > 1 && isEmpty(rows - 1)) // formatted rows behind the last one
        --rows;
    gridCells->SetColCount(int(Headers.size()));
    gridCells->SetRowCount(rows);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < Headers.size(); ++column)
            gridCells->SetCell(column, row, cells.Cell(column, row));
    gridCells->FitColumns();
    mnuMain->SaveMenu()->SetEnabled(rows > 1 && HereIAm1->MaySave());
}

// The first thing that is wrong with a row, in words for the user.
QString TfrmImportCheckbookRegisterFile::FaultOf(int row) const
{
    const auto fault = [&](Column column, const QString &rule, const char *what) {
        const QString value = column == Branch ? BranchOf(row) : Cell(column, row);
        return rule + (value.isEmpty() ? QString() : value + " is not " + what + '.') +
               QString("\n\nRow %1").arg(row + 1);
    };
    if (!db1->ExecuteCommandBool(Sql("SELECT ISDATE(?)", Cell(Date, row))).value_or("0").startsWith('1'))
        return fault(Date, "Date column in file must have valid dates. ", "a valid date");
    if (!db1->DoesTableRowExist("GL_CHECKBOOK", Sql("CheckbookKey = ?", Cell(Chkbook, row))))
        return fault(Chkbook, "Checkbook column in file must contain checkbooks that exist in Korvel. ",
                     "a valid checkbook");
    if (!db1->DoesTableRowExist("CFG_BranchProfile", Sql("Branch_ID = ?", BranchOf(row))))
        return fault(Branch, "Branch column in file must contain branches that exist in Korvel. ", "a valid branch");
    if (db1->DoesTableRowExist(
            "CFG_BranchProfile",
            Sql("Branch_ID = ? AND dbo.IsPeriodClosed(PRTaxGroupKey, ?, 'GL') = 1", BranchOf(row), Cell(Date, row))))
        return QString("The ledger is closed for %1.\n\nRow %2").arg(Cell(Date, row)).arg(row + 1);
    if (!db1->DoesTableRowExist("GL_ACCOUNT", Sql("CONVERT(varchar(30), Account) = ?", Cell(Account, row))))
        return fault(Account, "Account column in file must contain GL Accounts that exist in Korvel. ",
                     "a valid GL Account");
    if (!db1->DoesTableRowExist("GL_CHECKBOOK_CATEGORY",
                                Sql("CONVERT(varchar(30), Account) = ? AND Code > 0", Cell(Account, row))))
        return "GL Account - " + Cell(Account, row) + " must be assigned to a non-zero category.";
    for (const Column column : {Debit, Credit, Amount})
        if (const QString value = Cell(column, row); value.isEmpty() || !ReadNumber(value))
            return fault(column,
                         Headers[column] + (column == Amount ? "" : " Amount") +
                             " column in file must have valid numeric values. ",
                         "a numeric value");
    for (const Column column : {Description, Type})
        if (Cell(column, row).isEmpty())
            return Headers[column] + " column in file must contain a value. It can't be empty." +
                   QString("\n\nRow %1").arg(row + 1);
    return {};
}

QSet<int> TfrmImportCheckbookRegisterFile::ImportedBefore() const
{
    QSet<int> rows;
    QHash<QString, int> counts; // the same stamps may have been bought twice
    for (int row = 1; row < gridCells->RowCount(); ++row) {
        const auto amount = [&](Column column) { return Currency(ReadNumber(Cell(column, row)).value()); };
        const Currency debit = amount(Debit), credit = amount(Credit);
        const QString same = Sql("SELECT COUNT(*) FROM REGISTER_PAYEE "
                                 "WHERE CheckbookKey = ? AND checkdate = ? AND PAYEE = ? AND Amount = ? AND IsVoid = 0",
                                 Cell(Chkbook, row), Cell(Date, row), Cell(Description, row).left(100),
                                 debit.IsZero() && credit.IsZero() ? amount(Amount) : credit - debit);
        if (db1->ExecuteCommand(same).toInt() > counts[same]++)
            rows << row;
    }
    return rows;
}

// One import at a time: the staging table holds one file. False when the user doesn't wait any longer.
bool TfrmImportCheckbookRegisterFile::HasTurn()
{
    mnuMain->SaveMenu()->SetEnabled(false);
    while (db1->ExecuteCommand("EXECUTE LOCK_ACQUIRE 'GL_CHECKBOOK_REGISTER_IMPORT_DATA', 'ALL'") != u"1") {
        lblMessage->setText(
            "Another user is importing a file into the Checkbook register. Please wait until the other import is finished or click Close.");
        ServeTheUser(2000);
        if (!Showing() || ModalResult() != mrNone)
            return false;
    }
    mnuMain->SaveMenu()->SetEnabled(true);
    lblMessage->setText("Importing File ...");
    return true;
}

bool TfrmImportCheckbookRegisterFile::Save()
{
    QString statement = "DELETE FROM GL_CHECKBOOK_REGISTER_IMPORT_DATA ";
    for (int row = 1; row < gridCells->RowCount(); ++row) {
        if (FLeftOut.contains(row))
            continue;
        const auto amount = [&](Column column) { return Currency(ReadNumber(Cell(column, row)).value()); };
        const QString item = Cell(Item, row);
        statement +=
            SqlInsert("GL_CHECKBOOK_REGISTER_IMPORT_DATA", {{"CHECKDATE", Cell(Date, row)},
                                                            {"CHECKBOOKKEY", Cell(Chkbook, row)},
                                                            {"BRANCHKEY", BranchOf(row)},
                                                            {"GLACCOUNT", Cell(Account, row)},
                                                            {"DEBITAMOUNT", amount(Debit)},
                                                            {"CREDITAMOUNT", amount(Credit)},
                                                            {"DESC_PAYEE", Cell(Description, row)},
                                                            {"AMOUNT", amount(Amount)},
                                                            {"TYPE_MEMO", Cell(Type, row)},
                                                            {"ITEM", item.isEmpty() ? QString::number(row) : item},
                                                            {"is_counted", item.isEmpty()}});
    }
    db1->ExecuteCommand(statement);
    db1->ExecuteCommand(Sql("EXECUTE JexEXP_CHECKBOOK_REGISTER_IMPORT_FILE ?", QFileInfo(FFile.Name()).fileName()));
    return true;
}
} // namespace

void ImportRegisterWorkbook()
{
    if (OpenModalInQueue<TfrmImportCheckbookRegisterFile>([](auto &) {}) == mrOk)
        ShowMessageBox({.Text = "File was successfully imported into the Checkbook Register."});
}
