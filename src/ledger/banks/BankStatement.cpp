#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "ledger/CheckbookCategories.h"
#include "ledger/banks/BankFiles.h"
#include "ledger/banks/FileField.h"
#include "ledger/banks/Selection.h"
#include "ledger/banks/Splits.h"
#include "ledger/banks/banks.h"
#include "ledger/ledger.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QFileInfo>
#include <QRegularExpression>

#include <map>

namespace
{
const QString CheckbookError = "Checkbook Error";
const QString NoCategory = "Checkbook category not found for this transaction type";

// The transactions that become entries: deposits, payments, and transfers between checkbooks.
struct Kind {
    const char *Type;
    bool IsDeposit, IsTransfer;
};
constexpr Kind Kinds[] = {
    {"171", true, false}, {"481", false, false}, {"275", true, true}, {"575", false, true}, {"699", false, false}};
const Kind &KindOf(const QString &type)
{
    return *std::ranges::find_if(Kinds, [&](const Kind &kind) { return type == QLatin1String(kind.Type); });
}
QStringList Types()
{
    QStringList types;
    for (const Kind &kind : Kinds)
        types << kind.Type;
    return types;
}

// As the checkbook has it.
Currency AmountOf(const TBankTransaction &line)
{
    return KindOf(line.Type).IsDeposit ? line.Amount : -line.Amount;
}
QString PayeeOf(const TBankTransaction &line)
{
    return ("BAI Transaction " + line.Type + " - " + line.Description).left(100).trimmed();
}

struct Found {
    QString Checkbook, Error;
};

// Several checkbooks may share a bank account; that of the corporate branch stands for them.
Found CheckbookOfAccount(const QString &account, const char *by)
{
    QStringList books = CheckbooksOfAccount(account);
    if (books.isEmpty())
        return {{}, QString("Checkbook not found using the %1 %2").arg(by, account)};
    if (books.size() == 1)
        return {books[0], {}};
    const QString corporate = db1->ConfigSysReadString(Setting::PEOCorporateBranch);
    books.removeIf([&](const QString &book) {
        return corporate.isEmpty() ||
               !db1->DoesTableRowExist("GL_CHECKBOOK", Sql("CheckbookKey = ? AND BranchKey = ?", book, corporate));
    });
    const QString several = QString("Multiple checkbooks found using the %1").arg(by);
    if (books.size() == 1)
        return {books[0], {}};
    return {{},
            books.isEmpty() ? several + ' ' + account
                            : QString("%1. Checkbooks %2 and %3 both have Bank Account Number %4 and Branch %5.")
                                  .arg(several, books[0], books[1], account, corporate)};
}

class TfrmBAIBankFileImport : public TBaseOKCancelForm
{
public:
    TfrmBAIBankFileImport() { SetScreenID("GL40"); }

    void Design() override;
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        gridFile->RefreshSQL(); // its columns
    }

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void Read();
    void Check();
    QSet<int> ImportedBefore() const;
    void StepToError(int by)
    {
        gridFile->StepToRow(by, [this](int row) { return Cell("Status", row) == u"<>"; });
    }
    const TBankTransaction &Transaction(int row) const { return FReport.Transactions[std::size_t(row) - 1]; }
    QString Cell(const char *column, int row) const { return gridFile->CellText(column, row); }
    QString CheckbookOf(int row) const
    {
        const QString found = Cell("Checkbook", row);
        return found == CheckbookError ? pdcbDefault->GetCDCode() : found;
    }

    TFileField FFile{*this, "pdeFile", "BAI File Path"};
    TJexCombo *pdcbDefault = Own<TJexCombo>("pdcbDefaultCheckbook");
    TJexGridSQL *gridFile = Own<TJexGridSQL>("gridFile");
    TJexPopupMenu *popOptions = Own<TJexPopupMenu>("popOptions");
    QLabel *lblErrors = Own<QLabel>("lblErrors"), *lblTotal = Own<QLabel>("lblTotal");
    TBankReport FReport;
    TGLCheckbookCategoryList FCategories;
    std::map<QString, int> FCategoryOfType;
    Currency FTotal;
    int FErrorCount = 0, FFileID = 0;
    bool FCategoryMissing = false;
    QSet<int> FLeftOut; // rows that were imported before
};

void TfrmBAIBankFileImport::Design()
{
    SetCaption("BAI File Import");
    resize(Scaled(1180, this), Scaled(640, this));
    mnuMain->Insert(2, "Options")->SetPopupMenu(popOptions);
    mnuMain->Insert(3, "Refresh", 0, [this] { Read(); });
    mnuMain->Insert(4, "Print Grid", 0, [this] { gridFile->PrintGridClick(); });
    popOptions->Add("Add checkbook category", [this] {
        const QString type = gridFile->GetRowCount() ? gridFile->CellText("Transaction") : QString();
        if (AddCheckbookCategory({}, "BAI Transaction " + type))
            Check();
    });
    popOptions
        ->Add("Manage checkbook categories",
              [this] {
                  OpenScreen(TLoader::LoadGLConfiguration, {.Context = "6", .Modal = true});
                  Check();
              })
        ->setEnabled(MayOpen(TLoader::LoadGLConfiguration));
    AddCopyRow(*popOptions, *gridFile);
    popOptions->Add("Show the supported type codes",
                    [] { ShowMessageBox({.Text = "Type codes that are currently supported\n" + Types().join('\n')}); });
    Page page(Content());
    FFile.Design(page, "BAI File", "Bank statements (*.bai *.txt)", [this] { Read(); });
    page.Add(pdcbDefault, "Default Checkbook").Codes("GL_CHECKBOOK").Width(280);
    Page &errors = page.Row();
    errors.New<TJexButton>("btnPreviousError", "Previous Error").OnClick([this] { StepToError(-1); });
    errors.New<TJexButton>("btnNextError", "Next Error").OnClick([this] { StepToError(1); });
    errors.Add(lblErrors);
    page.Add(gridFile);
    page.Add(lblTotal);
    gridFile->SetJexSQLProcedure("FORMAT_BAI_IMPORT");
    gridFile->PopupMenu = popOptions;
    mnuMain->SaveMenu()->SetEnabled(false);
}

void TfrmBAIBankFileImport::Read()
{
    const WaitCursor wait;
    FReport = {};
    try {
        FReport = ReadBankReport(FFile.Bytes(), Types());
    } catch (const Exception &error) {
        ShowMessageBox({.Text = QString("Error during import: \n\n") + error.what(), .Type = TMsgType::Error});
    }
    gridFile->SetRowCount(int(FReport.Transactions.size()));
    for (int row = 1; row <= gridFile->GetRowCount(); ++row) {
        const TBankTransaction &line = Transaction(row);
        const auto set = [&](const char *column, const QString &text) { gridFile->SetCellText(column, text, row); };
        set("Line", QString::number(line.Line));
        set("Transaction", line.Type);
        set("Funds", line.FundsType);
        set("Amount", JexFormatCurr(line.Amount));
        set("As Of", DateText(line.AsOf));
        set("Bank Reference", line.BankReference);
        set("Customer Reference", line.CustomerReference);
        set("Description", line.Description);
    }
    const int count = gridFile->GetRowCount();
    StatusBar1->SetText(QString("%1 %2 in the grid").arg(count).arg(count == 1 ? "record" : "records"));
    Check();
}

// Finds the checkbook and the category of each transaction.
void TfrmBAIBankFileImport::Check()
{
    FErrorCount = 0;
    FCategoryMissing = false;
    FTotal = Currency();
    FCategories.ReadFromDatabase(*db1);
    FCategoryOfType.clear();
    for (const TGLCheckbookCategory &category : FCategories.Categories())
        if (const auto code = category.BAITransactionCode())
            FCategoryOfType.try_emplace(QString::number(*code), category.Code);
    for (int row = 1; row <= gridFile->GetRowCount(); ++row) {
        const TBankTransaction &line = Transaction(row);
        QStringList errors;
        const auto show = [&](const char *column, const Found &found) {
            gridFile->SetCellText(column, found.Error.isEmpty() ? found.Checkbook : CheckbookError, row);
            if (!found.Error.isEmpty())
                errors << found.Error;
        };
        show("Checkbook", CheckbookOfAccount(line.Account, "customer account number"));
        if (KindOf(line.Type).IsTransfer) {
            static const QRegularExpression other("DDA ACCT *(\\w+)");
            show("Offset Checkbook",
                 CheckbookOfAccount(other.match(line.Description).captured(1), "checkbook's bank account number"));
        }
        if (!FCategoryOfType.contains(line.Type)) {
            errors << NoCategory;
            FCategoryMissing = true;
        }
        gridFile->SetCellText("Errors", errors.join(", "), row);
        gridFile->SetCellText("Status", errors.isEmpty() ? "" : "<>", row);
        FErrorCount += !errors.isEmpty();
        FTotal += line.Amount;
    }
    gridFile->SetUnedited(); // it is the file's
    for (const char *step : {"btnPreviousError", "btnNextError"})
        SetEnabled(Find<TJexButton>(step), FErrorCount > 0);
    lblErrors->setText(
        FErrorCount == 0
            ? QString()
            : QString("%1 items will use the default checkbook.%2")
                  .arg(FErrorCount)
                  .arg(FCategoryMissing ? "  Please define checkbook categories for the indicated transactions." : ""));
    lblTotal->setText(gridFile->GetRowCount() > 1
                          ? "Total amount to add to the checkbook register: $" + JexFormatCurr(FTotal)
                          : QString());
    pdcbDefault->SetRequired(FErrorCount > 0);
    mnuMain->SaveMenu()->SetEnabled(gridFile->GetRowCount() > 0);
}

// The rows that an earlier import made entries of: a statement that is downloaded later may have more. Somebody may
// have given an entry another payee since.
QSet<int> TfrmBAIBankFileImport::ImportedBefore() const
{
    static const QRegularExpression changed("(?!BAI Transaction ).*");
    const auto [first, last] = std::ranges::minmax(FReport.Transactions, {}, &TBankTransaction::AsOf);
    std::map<std::tuple<QString, QDate, Currency>, QStringList> payees;
    for (const TNamedRow &entry :
         db1->Rows(Sql("SELECT R.CheckbookKey, R.checkdate, R.Amount, R.PAYEE FROM BAI_IMPORT_FILE_REGISTER F "
                       "JOIN REGISTER_PAYEE R ON R.RegisterKey = F.gl_checkbook_register_registerkey "
                       "WHERE R.IsVoid = 0 AND R.checkdate BETWEEN ? AND ?",
                       first.AsOf, last.AsOf)))
        payees[{entry.Text("CheckbookKey"), entry.Date("checkdate"), entry.Money("Amount")}] << entry.Text("PAYEE");
    QSet<int> rows;
    const auto findIn = [&](QStringList &same, int row, bool mayBeChanged) {
        const qsizetype exact = same.indexOf(PayeeOf(Transaction(row))),
                        found = exact < 0 && mayBeChanged ? same.indexOf(changed) : exact;
        if (found < 0)
            return false;
        same.removeAt(found);
        rows << row;
        return true;
    };
    const auto mayBeOf = [](const QString &checkbook, const QString &account) { // another bank charges the same fee
        const QString own = BareAccount(
            db1->ExecuteCommand(Sql("SELECT DD_AccountNumber FROM GL_CHECKBOOK WHERE CheckbookKey = ?", checkbook)));
        return own.isEmpty() || own == BareAccount(account);
    };
    std::vector<int> moved; // what went to the default checkbook may be in its own since
    for (int row = 1; row <= gridFile->GetRowCount(); ++row)
        if (const TBankTransaction &line = Transaction(row);
            !findIn(payees[{CheckbookOf(row), line.AsOf, AmountOf(line)}], row, true) &&
            Cell("Checkbook", row) == CheckbookError)
            moved.push_back(row);
    for (const int row : moved)
        std::ranges::any_of(payees, [&](auto &entries) {
            const auto &[checkbook, day, amount] = entries.first;
            return day == Transaction(row).AsOf && amount == AmountOf(Transaction(row)) &&
                   mayBeOf(checkbook, Transaction(row).Account) && findIn(entries.second, row, false);
        });
    return rows;
}

bool TfrmBAIBankFileImport::MayBeSaved()
{
    if (gridFile->GetRowCount() == 0)
        return false;
    if (FCategoryMissing)
        return Refuse("Please define a checkbook category for each of the transactions which are tagged\nwith the \"" +
                      NoCategory + "\" message.");
    FLeftOut = ImportedBefore();
    if (FLeftOut.size() == gridFile->GetRowCount())
        return Refuse("All of these transactions have already been imported.");
    FTotal = Currency();
    for (int row = 1; row <= gridFile->GetRowCount(); ++row)
        if (!FLeftOut.contains(row))
            FTotal += Transaction(row).Amount;
    FFileID = db1->ExecuteCommand("EXEC NEXTKEYINTEGER 'BAI_IMPORT_FILE'").toInt();
    return Confirmed(
        QString("This is BAI import number %L1 totaling $%2.\nContinue ?").arg(FFileID).arg(FTotal.ToString()) +
        (FLeftOut.isEmpty()
             ? QString()
             : QString("\n\nLeft out, because they have already been imported: %L1.").arg(FLeftOut.size())));
}

bool TfrmBAIBankFileImport::Save()
{
    db1->ExecuteCommand(SqlInsert("BAI_IMPORT_FILE", {{"file_id", FFileID},
                                                      {"file_name", QFileInfo(FFile.Name()).fileName()},
                                                      {"file_header", FReport.Header.left(255)},
                                                      {"file_trailer", FReport.Trailer.left(255)},
                                                      {"record_count", FReport.Lines},
                                                      {"total_amount", FTotal},
                                                      {"create_datetime", SqlCode("GETDATE()")},
                                                      {"create_user", User.ID}}));
    QString statement = "DECLARE @batch int "
                        "EXEC BATCH_ADD_OUTPUT NULL, 'INVOICE-BUILD', 'Add GL Manual Check', @batch OUTPUT "
                        "UPDATE Batch SET Status = 'C' WHERE BatchKey = @batch ";
    for (int row = 1; row <= gridFile->GetRowCount(); ++row) {
        if (FLeftOut.contains(row))
            continue;
        const TBankTransaction &line = Transaction(row);
        statement +=
            SqlInsert("#register_entry",
                      {{"entry_id", row},
                       {"CheckbookKey", SqlCode("K.CheckbookKey")},
                       {"Type", "M"},
                       {"checkdate", line.AsOf},
                       {"CheckNumber", QString("BAI-%1-%2").arg(FFileID).arg(line.Line).left(15)},
                       {"PAYEE", PayeeOf(line)},
                       {"Amount", AmountOf(line)},
                       {"BatchKey", SqlCode("@batch")},
                       {"TAX_GROUP", SqlCode("B.PRTaxGroupKey")},
                       {"branch_id", SqlCode("K.BranchKey")}},
                      Sql("FROM GL_CHECKBOOK K "
                          "LEFT JOIN CFG_BRANCHPROFILE B ON B.Branch_ID = K.BranchKey WHERE K.CheckbookKey = ?",
                          CheckbookOf(row)));
        statement += Sql("INSERT INTO #register_detail (entry_id, branch_id, Category, Amount) "
                         "SELECT entry_id, branch_id, ?, Amount FROM #register_entry WHERE entry_id = ? ",
                         FCategoryOfType.at(line.Type), row);
    }
    WriteRegister(statement, Sql("INSERT INTO BAI_IMPORT_FILE_REGISTER (bai_import_file_file_id, "
                                 "gl_checkbook_register_registerkey) SELECT ?, RegisterKey FROM #register_entry",
                                 FFileID));
    return true;
}
} // namespace

void ImportBankStatement()
{
    OpenModalInQueue<TfrmBAIBankFileImport>([](auto &) {});
}
