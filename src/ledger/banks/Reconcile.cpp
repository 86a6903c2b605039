#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "ledger/banks/Selection.h"
#include "ledger/banks/banks.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QListWidget>

#include <deque>

namespace
{
constexpr int KeysAtOnce = 500;

Currency Money(const QString &text)
{
    return Currency::FromText(text).value_or(Currency());
}

// 'OPER', 'PAYR': as the procedures want them.
QString Quoted(const QStringList &checkbooks)
{
    QStringList quoted;
    for (const QString &checkbook : checkbooks)
        quoted << QuotedStr(checkbook);
    return quoted.join(", ");
}

// What was reconciled until now in these checkbooks.
Currency ReconciledBalance(const QString &keys)
{
    return Money(db1->ExecuteCommand(
        "SELECT (SELECT ISNULL(SUM(CASE ReconcileStatus WHEN 'R' THEN Amount ELSE 0 END - CASE WHEN VoidDate IS NOT NULL "
        "AND ISNULL(VoidReconcileStatus, ReconcileStatus) = 'R' THEN Amount ELSE 0 END), 0) "
        "FROM GL_CHECKBOOK_REGISTER WHERE Type <> 'PR' AND CheckbookKey IN (" +
        keys +
        ")) + (SELECT ISNULL(SUM(CASE P.VoidReconcileStatus WHEN 'R' THEN P.PayAmount ELSE 0 END "
        "- CASE P.ReconcileStatus WHEN 'R' THEN P.PayAmount ELSE 0 END), 0) "
        "FROM REGISTER_PAYMENT P JOIN GL_CHECKBOOK_REGISTER R ON R.RegisterKey = P.CheckRegisterKey "
        "WHERE R.CheckbookKey IN (" +
        keys + "))"));
}

// "Select Checkbook": those of one bank account go together. When they are chosen already, only the ending balance can
// be changed.
class TfrmReconcileCheckbookSetup : public TBaseOKCancelForm
{
public:
    explicit TfrmReconcileCheckbookSetup(const QStringList &chosen = {}) : FChosen(chosen) { SetScreenID("GL26"); }
    QStringList Checkbooks() const
    {
        QStringList checked;
        for (int i = 0; i < lbxCheckbooks->count(); ++i)
            if (lbxCheckbooks->item(i)->checkState() == Qt::Checked)
                checked << lbxCheckbooks->item(i)->data(Qt::UserRole).toString();
        return checked;
    }
    Currency EndingBalance() const { return Currency(pdneEnding->GetValue()); }
    bool FBankFileMode = false;

    void Design() override
    {
        SetCaption("Reconcile Checkbook - Select Checkbook");
        resize(Scaled(900, this), Scaled(460, this));
        mnuMain->SaveMenu()->SetCaption("Continue");
        FImport = mnuMain->Insert(2, "Import<br>Bank File...", 0, [this] {
            FBankFileMode = true;
            SetModalResult(mrOk);
        });
        Page page(Content());
        page.Add(lbxCheckbooks);
        page.Add(lblBeginning);
        page.Add(pdneEnding, "Ending Balance").Format(",0.00;-,0.00").Length(16);
        SetActiveControl(lbxCheckbooks);
        AddCheckMenu(*lbxCheckbooks, "Checkbooks");
        On(lbxCheckbooks, &QListWidget::itemChanged, [this](QListWidgetItem *item) { Checked(*item); });
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        QString filter;
        if (db1->UsingBranchSecurity())
            filter = " AND BranchKey IN (SELECT BranchKey FROM SecurityFilterUserBranches)";
        const std::vector<TNamedRow> rows =
            db1->Rows("SELECT UPPER(CheckbookKey) AS CheckbookKey, Description50, DD_AccountNumber "
                      "FROM GL_CHECKBOOK WHERE IsVisible = 1" +
                      filter + " ORDER BY CheckbookKey");
        QStringList names, branches, groups;
        for (const TNamedRow &row : rows) {
            const auto [branch, group] = CheckbookDetails(row.Text("CheckbookKey"));
            names << row.Text("CheckbookKey") + " - " + row.Text("Description50");
            branches << branch;
            groups << group;
        }
        Align(names);
        Align(branches);
        for (qsizetype i = 0; i < names.size(); ++i) {
            const TNamedRow &row = rows[std::size_t(i)];
            const QString checkbook = row.Text("CheckbookKey");
            auto *item = new QListWidgetItem(names[i] + branches[i] + groups[i]);
            item->setData(Qt::UserRole, checkbook);
            item->setData(Qt::UserRole + 1, row.Text("DD_AccountNumber"));
            item->setCheckState(FChosen.contains(checkbook, Qt::CaseInsensitive) ? Qt::Checked : Qt::Unchecked);
            lbxCheckbooks->addItem(item);
        }
        lbxCheckbooks->setCurrentRow(0);
        if (lbxCheckbooks->count() == 1)
            lbxCheckbooks->item(0)->setCheckState(Qt::Checked);
        ShowBalances();
        if (!FChosen.isEmpty()) {
            lbxCheckbooks->setEnabled(false);
            FImport->SetEnabled(false);
            SetControlFocus(pdneEnding);
        }
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (IsEnter(key) && pdneEnding->isAncestorOf(focusWidget()))
            key = 0;
        else
            TBaseOKCancelForm::FormKeyDown(key, shift);
    }

private:
    // Blanks behind each text, so that what follows stands in a column.
    void Align(QStringList &texts) const
    {
        const QFontMetrics font = lbxCheckbooks->fontMetrics();
        int widest = 0;
        for (const QString &text : texts)
            widest = std::max(widest, font.horizontalAdvance(text + "    "));
        for (QString &text : texts)
            while (font.horizontalAdvance(text) < widest)
                text += ' ';
    }
    void Checked(const QListWidgetItem &item)
    {
        if (std::exchange(FChecking, true))
            return;
        const QString account = item.data(Qt::UserRole + 1).toString();
        for (int i = 0; i < lbxCheckbooks->count() && item.checkState() == Qt::Checked && !account.isEmpty(); ++i)
            if (lbxCheckbooks->item(i)->data(Qt::UserRole + 1) == account)
                lbxCheckbooks->item(i)->setCheckState(Qt::Checked);
        FChecking = false;
        ShowBalances();
    }
    // The statement's is the amount that was entered last.
    void ShowBalances()
    {
        const QStringList chosen = Checkbooks();
        const QString keys = chosen.isEmpty() ? QString("''") : Quoted(chosen);
        lblBeginning->setText("Beginning Balance:   " + JexFormatCurr(ReconciledBalance(keys)));
        pdneEnding->SetValue(Money(db1->ExecuteCommand(
            "SELECT ISNULL(SUM(Statement_Amount), 0) FROM GL_CHECKBOOK WHERE CheckbookKey IN (" + keys + ")")));
        mnuMain->SaveMenu()->SetEnabled(!chosen.isEmpty());
        FImport->SetEnabled(!chosen.isEmpty());
    }

    QListWidget *lbxCheckbooks = Own<QListWidget>("lbxCheckbooks");
    QLabel *lblBeginning = Own<QLabel>("lblBeginningBalance");
    TJexNumEdit *pdneEnding = Own<TJexNumEdit>("pdneEndingBalance");
    TMenuItem *FImport;
    const QStringList FChosen;
    bool FChecking = false;
};

class TfrmReconcileCheckbook : public TBaseOKCancelForm
{
public:
    TfrmReconcileCheckbook(const QStringList &checkbooks, Currency ending)
        : FCheckbooks(checkbooks), FBeginning(ReconciledBalance(Quoted(checkbooks))), FEnding(ending)
    {
        SetScreenID("GL27");
    }

    void Design() override;
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        for (TMenuItem *command : FCommands)
            command->SetEnabled(HereIAm1->MaySave());
        if (HereIAm1->MaySave())
            StoreStatementAmount();
        Load();
    }
    void FormClose(TCloseAction &action) override;

private:
    void Load();
    void ShowBalances();
    bool SaveSelections(); // asks; false: cancelled
    void ApplySelections();
    void Apply(const char *table, const char *column, const char *key, const std::function<QString(int row)> &keyOf);
    void End(bool final);
    void ChangeEndingBalance();
    void StoreStatementAmount();
    Currency Amount(int row) const
    {
        return gridEntries->CellCurrency("Deposit Amount", row) - gridEntries->CellCurrency("Check Amount", row);
    }
    bool IsTicked(int row) const { return gridEntries->CellText("Select", row) == u"1"; }
    bool IsPayroll(int row) const { return gridEntries->CellText("Type", row) == u"PR"; }
    void TickWhere(const std::function<bool(int row)> &which);

    TJexGridSQL *gridEntries = Own<TJexGridSQL>("gridEntries");
    TJexPopupMenu *popEntries = Own<TJexPopupMenu>("popEntries");
    QLabel *lblBalances = Own<QLabel>("lblBalances"), *lblDifference = Own<QLabel>("lblDifference");
    TRangeSelection FRange;
    std::array<TMenuItem *, 3> FCommands; // that write
    const QStringList FCheckbooks;
    const Currency FBeginning;
    Currency FEnding, FDifference;
    bool FClosedByButton = false;
};

void TfrmReconcileCheckbook::Design()
{
    SetCaption("Reconcile Checkbook:  " + FCheckbooks.join(", "));
    resize(Scaled(1160, this), Scaled(700, this));
    mnuMain->Delete(mnuMain->SaveMenu());
    FCommands = {mnuMain->Insert(1, "&Finish Later", 0, [this] { End(false); }),
                 mnuMain->Insert(2, "Finali&ze", 0, [this] { End(true); }),
                 mnuMain->Insert(3, "Change<br>Ending<br>Balance", 0, [this] { ChangeEndingBalance(); })};
    FCommands[0]->SetShortcut(Qt::Key_F9); // as everywhere: what was entered is kept, and the screen closes
    FCommands[0]->SetHint("Saves the current selections; you can resume later");
    FCommands[1]->SetHint("Changes the cleared entries to reconciled status");
    mnuMain->Insert(4, "Refresh", 0, [this] {
        if (SaveSelections())
            Load();
    });
    Page page(Content());
    page.New<QLabel>(
        "lblInstructions",
        "Check off the entries that appear on the bank statement. Finish Later keeps your selections; Finalize marks them as reconciled.");
    page.Add(gridEntries);
    Page &balances = page.Row();
    balances.Add(lblBalances);
    balances.Add(lblDifference);
    HideZeroAmounts(*gridEntries);
    gridEntries->SetJexSQLProcedure("GRID_GL_CHECKBOOK_RECONCILE");
    gridEntries->SetJexSQLParameters(Sql("?", Quoted(FCheckbooks)));
    gridEntries->OnSQLDone = [this] { ShowBalances(); };
    gridEntries->AfterCheckboxEvent = [this](bool, int, int) { ShowBalances(); };
    FRange.Design(
        *gridEntries, *popEntries, "Select Row 1 to Cu&rrent", "Entry",
        [this](int row) { return gridEntries->CellText("Payee/Description", row); },
        [this](int row) { return Amount(row); }, [this] { ShowBalances(); });
    QAction *range = popEntries->ItemByCaption("Current Entry = ");
    popEntries->insertAction(range, popEntries->Add("Select &Voided Entries", [this] {
        TickWhere([this](int row) { return !gridEntries->CellText("Voided", row).isEmpty(); });
    }));
    popEntries->insertAction(range, popEntries->Add("Select &Direct Deposits", [this] {
        TickWhere([this](int row) { return gridEntries->CellText("Transaction Detail", row) == u"Direct Deposit"; });
    }));
    popEntries->Add("Show &Calculator", [] { TSysInfoApps::ShowCalculator(); });
    setContextMenuPolicy(Qt::CustomContextMenu); // also beside the list
    On(this, &QWidget::customContextMenuRequested,
       [this](const QPoint &at) { popEntries->Popup(mapToGlobal(at) + QPoint(5, 5)); });
    SetActiveControl(gridEntries);
}

void TfrmReconcileCheckbook::Load()
{
    const WaitCursor wait;
    gridEntries->RefreshSQL();
    ShowBalances();
}

void TfrmReconcileCheckbook::TickWhere(const std::function<bool(int row)> &which)
{
    for (int row = 1; row <= gridEntries->GetRowCount(); ++row)
        if (which(row))
            gridEntries->SetCellText("Select", "1", row);
    ShowBalances();
}

void TfrmReconcileCheckbook::ShowBalances()
{
    Currency cleared;
    int ticked = 0;
    const int count = gridEntries->GetRowCount();
    for (int row = 1; row <= count; ++row)
        if (IsTicked(row)) {
            cleared += Amount(row);
            ++ticked;
        }
    FDifference = FEnding - FBeginning - cleared;
    lblBalances->setText(
        QString("Beginning Balance  %1      Currently Cleared  %2      Cleared Balance  %3      Ending Balance  %4")
            .arg(JexFormatCurr(FBeginning), JexFormatCurr(cleared), JexFormatCurr(FBeginning + cleared),
                 JexFormatCurr(FEnding)));
    lblDifference->setText("Difference  " + JexFormatCurr(FDifference));
    lblDifference->setStyleSheet(
        QString("font-weight: bold; color: %1").arg(FDifference == Currency() ? "#007000" : "#C00000"));
    StatusBar1->SetText(QString("  %L1 of %L2 %3 $ %4 %5 been marked \"cleared\"")
                            .arg(ticked)
                            .arg(count)
                            .arg(count == 1 ? "entry for" : "entries totaling",
                                 JexFormatCurr(cleared < Currency() ? -cleared : cleared),
                                 count == 1 ? "has" : "have"));
}

// ---- Keeping what was ticked

void TfrmReconcileCheckbook::Apply(const char *table, const char *column, const char *key,
                                   const std::function<QString(int row)> &keyOf)
{
    QStringList keys[2]; // not cleared, cleared
    const auto write = [&](int status) {
        if (keys[status].isEmpty())
            return;
        db1->ExecuteCommand(Sql("UPDATE ? SET ? = ? WHERE ? <> 'R' AND ? IN (", SqlName(table), SqlName(column),
                                status ? "C" : "N", SqlName(column), SqlName(key)) +
                            std::exchange(keys[status], {}).join(',') + ")");
    };
    for (int row = 1; row <= gridEntries->GetRowCount(); ++row) {
        const QString value = keyOf(row);
        const int status = IsTicked(row);
        if (value.toInt() <= 0 || gridEntries->CellText("ReconcileStatus", row) == (status ? u"C" : u"N"))
            continue;
        keys[status] << QString::number(value.toInt());
        if (keys[status].size() == KeysAtOnce)
            write(status);
    }
    write(0);
    write(1);
}

// Payroll is cleared payment by payment: a deposit by its own key, a check by its entry's. What was returned or void
// may be on another statement than what it takes back.
void TfrmReconcileCheckbook::ApplySelections()
{
    const WaitCursor wait;
    const auto comesBack = [this](int row) { return Amount(row) > Currency(); }; // of a void check
    Apply("GL_CHECKBOOK_REGISTER", "ReconcileStatus", "RegisterKey", [&](int row) {
        return IsPayroll(row) || gridEntries->CellText("ReturnKey", row).toInt() > 0
                   ? QString()
                   : gridEntries->CellText("RegisterKey", row);
    });
    Apply("GL_CHECKBOOK_REGISTER", "VoidReconcileStatus", "RegisterKey",
          [&](int row) { return gridEntries->CellText("ReturnKey", row); });
    Apply("REGISTER_PAYMENT", "ReconcileStatus", "PRPaidKey", [&](int row) {
        return IsPayroll(row) && !comesBack(row) ? gridEntries->CellText("PRPaidKey", row) : QString();
    });
    Apply("REGISTER_PAYMENT", "VoidReconcileStatus", "PRPaidKey", [&](int row) {
        return IsPayroll(row) && comesBack(row) ? gridEntries->CellText("PRPaidKey", row) : QString();
    });
}

bool TfrmReconcileCheckbook::SaveSelections()
{
    if (gridEntries->GetRowCount() == 0 || !HereIAm1->MaySave())
        return true;
    const int answer = ShowMessageBox({.Text = "Save the current \"cleared\" and \"not cleared\" selections?",
                                       .Type = TMsgType::Confirmation,
                                       .Buttons = mbYes | mbNo | mbCancel});
    if (answer == mrYes)
        StoreAsShown([this](Transaction &) { return ApplySelections(), true; });
    return answer != mrCancel;
}

void TfrmReconcileCheckbook::End(bool final)
{
    ShowBalances();
    if (final && FDifference != Currency() &&
        !Confirmed(
            QString(
                "There is a difference of $ %1 between the cleared balance\nand the ending balance.\n\nWould you like to finalize anyway ?")
                .arg(JexFormatCurr(FDifference < Currency() ? -FDifference : FDifference)),
            mbNo, TMsgType::Warning))
        return;
    StoreAsShown([&](Transaction &) { // unless a colleague has voided what is ticked
        ApplySelections();
        db1->ExecuteCommand(Sql("EXECUTE GL_FINISH_RECONCILE ?, ?", Quoted(FCheckbooks), final));
        return true;
    });
    FClosedByButton = true;
    CloseWithoutAsking();
}

void TfrmReconcileCheckbook::FormClose(TCloseAction &action)
{
    if (Showing() && !FClosedByButton && !SaveSelections()) {
        action = TCloseAction::None;
        return;
    }
    TBaseOKCancelForm::FormClose(action);
}

// ---- The statement's balance

void TfrmReconcileCheckbook::ChangeEndingBalance()
{
    const auto setup = MakeDialog<TfrmReconcileCheckbookSetup>(FCheckbooks);
    if (setup->ShowModal() != mrOk)
        return;
    FEnding = setup->EndingBalance();
    StoreStatementAmount();
    ShowBalances();
}

// The first checkbook keeps it for all of the account.
void TfrmReconcileCheckbook::StoreStatementAmount()
{
    db1->ExecuteCommand(Sql("UPDATE GL_CHECKBOOK SET Statement_Amount = CASE WHEN CheckbookKey = ? THEN ? ELSE 0 END "
                            "WHERE CheckbookKey IN (",
                            FCheckbooks.first(), FEnding) +
                        Quoted(FCheckbooks) + ")");
}

void Reconcile(const TOpenRequest &)
{
    if (!db1->DoesTableRowExist("GL_CHECKBOOK", "IsVisible = 1")) {
        ShowMessageBox({.Text = "No checkbooks were found"});
        return;
    }
    if (g_wq.NewWindow() < 0)
        return;
    QStringList checkbooks;
    Currency ending;
    bool fromFile = false;
    {
        const auto setup = MakeDialog<TfrmReconcileCheckbookSetup>();
        if (setup->ShowModal() != mrOk)
            return;
        checkbooks = setup->Checkbooks();
        ending = setup->EndingBalance();
        fromFile = setup->FBankFileMode;
    }
    std::deque<RecordLock> locks; // nobody else reconciles from here on
    for (const QString &checkbook : checkbooks)
        locks.emplace_back(*db1, "GL_CHECKBOOK", QuotedStr(checkbook));
    if (fromFile && !ImportPaidChecks(checkbooks))
        return;
    OpenModalInQueue<TfrmReconcileCheckbook>([](auto &) {}, checkbooks, ending);
}

const ScreenEntered Entered{{.Loader = TLoader::LoadReconcileCheckbook,
                             .ScreenID = "GL26",
                             .Open = Reconcile,
                             .Sample = {.Modal = true},
                             .Needs = SeesBooks}};
} // namespace
