#include "controls/fields/DateRange.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/ExecuteMany.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/values/Money.h"
#include "ledger/banks/Selection.h"
#include "ledger/banks/banks.h"
#include "payroll/payroll.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/bases/FormSettings.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

TCheckbookDetails CheckbookDetails(const QString &checkbook)
{
    const TNamedRow row =
        db1->Row(Sql("SELECT RTRIM(B.Branch_ID) + ' - ' + RTRIM(B.Branch_Name) AS Branch, "
                     "RTRIM(G.PRTaxGroupKey) + ' - ' + RTRIM(G.CompanyName1) AS Company FROM GL_CHECKBOOK K "
                     "LEFT JOIN CFG_BRANCHPROFILE B ON B.Branch_ID = K.BranchKey "
                     "LEFT JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey WHERE K.CheckbookKey = ?",
                     checkbook));
    return {row.Text("Branch"), row.Text("Company")};
}

QString RecentTexts(const char *column, int count, const char *entries)
{
    return QString("SELECT %1 "
                   "FROM (SELECT TOP %2 %1, MAX(checkdate) AS Latest FROM REGISTER_PAYEE "
                   "WHERE %3 AND %1 > '' AND checkdate > GETDATE() - 180 GROUP BY %1 ORDER BY Latest DESC) R "
                   "ORDER BY %1")
        .arg(QLatin1String(column))
        .arg(count)
        .arg(QLatin1String(entries));
}

int WriteRegister(const QString &fill, const QString &after)
{
    // A statement of its own leaves its tables with the connection, also when it fails.
    return db1
        ->ExecuteCommand("IF OBJECT_ID('tempdb..#register_entry') IS NOT NULL DROP TABLE #register_entry "
                         "IF OBJECT_ID('tempdb..#register_detail') IS NOT NULL DROP TABLE #register_detail "
                         "SELECT * INTO #register_entry FROM dbo.REGISTER_ENTRY SELECT * INTO #register_detail "
                         "FROM dbo.REGISTER_DETAIL " +
                         fill + " EXEC dbo.GL_REGISTER_ADD " + after +
                         " DECLARE @register_key int SELECT @register_key = MAX(RegisterKey) "
                         "FROM #register_entry DROP TABLE #register_entry DROP TABLE #register_detail "
                         "SELECT @register_key")
        .toInt();
}

namespace
{
const QString Payee = "Payee/Description";

class TfrmGLCheckbookEntryVoid : public TBaseOKCancelForm
{
public:
    TfrmGLCheckbookEntryVoid(int registerKey, const QString &entry, const QString &taxGroup, const QString &batch)
        : FRegisterKey(registerKey), FEntry(entry), FTaxGroup(taxGroup), FBatch(batch)
    {
        SetScreenID("GL25");
    }

    void Design() override
    {
        SetCaption("Void Checkbook Entry");
        resize(Scaled(480, this), Scaled(220, this));
        Page page(Content());
        page.New<QLabel>("lblEntry", FEntry);
        page.Add(pdeDate, "Void Date").Required();
        page.Add(pdmComment, "Comment").Length(100).Lines(2);
        pdeDate->SetDate(QDate::currentDate());
    }

protected:
    bool MayBeSaved() override
    {
        return pdeDate->GetDate().isValid() || Refuse("Please enter a valid void date", pdeDate);
    }
    bool Save() override
    {
        db1->ExecuteCommand(Sql("EXECUTE GL_VOID_WRAPPER ?, 'V', ?, ?", FRegisterKey, pdeDate->GetDate(),
                                pdmComment->GetMemoText().simplified()));
        return true;
    }
    void Saved() override;

private:
    TJexxDate *pdeDate = Own<TJexxDate>("pdeVoidDate");
    TJexxMemo *pdmComment = Own<TJexxMemo>("pdmComment");
    const int FRegisterKey;
    const QString FEntry, FTaxGroup, FBatch;
};

// What the payment had settled is open again, in its own book.
void TfrmGLCheckbookEntryVoid::Saved()
{
    ExecuteGLBatchPrepare({}, FTaxGroup, FBatch, btCMtoGL);
    const TNamedRow payment = db1->Row(Sql("SELECT P.document_id AS Received, R.AP_DOCUMENT_ID AS Paid "
                                           "FROM GL_CHECKBOOK_REGISTER R "
                                           "LEFT JOIN AR_PAYMENT P ON P.checkbook_register_id = R.RegisterKey "
                                           "WHERE R.RegisterKey = ?",
                                           FRegisterKey));
    for (const auto &[document, book] :
         {std::pair(payment.Text("Received"), btARtoGL), std::pair(payment.Text("Paid"), btAPtoGL)})
        if (!document.isEmpty())
            ExecuteGLBatchPrepare(document, {}, {}, book);
}

class TfrmGLCheckbookRegisterMoveEntries : public TBaseOKCancelForm
{
public:
    TfrmGLCheckbookRegisterMoveEntries() { SetScreenID("GL42"); }
    QString GetNewCheckbook() const { return pdcbCheckbook->GetCDCode(); }

    void Design() override
    {
        SetCaption("Move Checkbook Entries");
        resize(Scaled(480, this), Scaled(180, this));
        Page(Content()).Add(pdcbCheckbook, "New Checkbook").Codes("GL_CHECKBOOK").Required().Width(280);
    }

private:
    TJexCombo *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook");
};

class TfrmDeleteBAIImportFile : public TBaseViewGridForm
{
public:
    TfrmDeleteBAIImportFile() { SetScreenID("GL41"); }

    void Design() override
    {
        SetCaption("Delete BAI Import File");
        resize(Scaled(820, this), Scaled(420, this));
        Page(Content()).Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("GRID_LIST_BAI_IMPORT_FILE");
        viewGridSQL->PopupMenu = popGrid;
        AddCopyRow(*popGrid, *viewGridSQL);
        viewGridSQL->OnDblClick = [this] { mnuSelectClick(); };
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        viewGridSQL->RefreshSQL();
        EnableDisable();
    }
    void mnuSelectClick() override
    {
        const QString file = viewGridSQL->CellText("File ID");
        if (!MayChange("GL41"))
            return;
        if (!Confirmed(QString("Delete BAI import #%1 for file \"%2\" ?").arg(file, viewGridSQL->CellText("File Name")),
                       mbNo))
            return;
        Transaction transaction(*db1);
        db1->ExecuteCommand(Sql("EXECUTE BAI_FILE_DELETE ?", file.toInt()));
        transaction.Commit();
        TBaseViewGridForm::mnuSelectClick();
    }

private:
    TJexPopupMenu *popGrid = Own<TJexPopupMenu>("popGrid");
};

// The cash book of each bank account.
class TfrmGLCheckbookRegister : public TBaseViewGridForm
{
public:
    explicit TfrmGLCheckbookRegister(const QString &checkbook)
        : FShowBAI(db1->ConfigSysYesNo(Setting::BAIFileImportActive)), FCheckbook(checkbook)
    {
        SetScreenID("GL21");
    }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override
    {
        SaveFormSettings(*this, Last);
        TBaseViewGridForm::FormClose(action);
    }
    void EnableDisable() override;
    void mnuRefreshClick() override { Refresh(); }
    void mnuSelectClick() override { mnuMain->Click(FEdit); }

private:
    enum Mode { Regular, OfCheckbook, NotInLedger };
    void DesignMenu();
    Mode CurrentMode() const { return FShowBAI ? Mode(std::max(0, pdcbMode->GetItemIndex())) : Regular; }
    QString Checkbook() const { return pdcbCheckbook->GetCDCode(); }
    QString Cell(const char *column) const { return viewGridSQL->CellText(column); }
    int RegisterKey() const { return Cell("RegisterKey").toInt(); }
    QString AmountText() const
    {
        const Currency deposit = viewGridSQL->CellCurrency("Deposit Amount");
        return JexFormatCurr(deposit != Currency() ? deposit : viewGridSQL->CellCurrency("Check Amount"));
    }
    void CheckbookChosen();
    void ShowTotal();
    void Refresh();
    void ShowBalances();
    Currency BalanceAsOf(QDate date) const;
    void Add();
    void Edit();
    void Delete();
    void Void();
    void ResetToUnreconciled();
    void MoveSelected();
    // With the entry locked against others; one that is reconciled gets a warning first.
    template <class Work> void WithEntry(Work work)
    {
        if (Cell("Reconciled") == u"R")
            ShowMessageBox(
                {.Text =
                     "This checkbook register entry has already been reconciled.\nIf desired, you may right-click to unreconcile it.",
                 .Type = TMsgType::Warning});
        const RecordLock lock(*db1, "GL_CHECKBOOK", "Register Key " + Cell("RegisterKey"));
        if (StillAsShown(*viewGridSQL))
            work();
    }

    TJexCombo *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook"), *pdcbMode = Own<TJexCombo>("pdcbBAIProcessing");
    TDateRange *DateRange = Own<TDateRange>("DateRange");
    TJexxDate *pdeAsOf = Own<TJexxDate>("pdeBalanceAsOf");
    TJexButton *btnSearch = Own<TJexButton>("btnSearch"), *btnCalculate = Own<TJexButton>("btnCalculate");
    QLabel *lblDetails = Own<QLabel>("lblDetails"), *lblTotal = Own<QLabel>("lblTotalEntries"),
           *lblBalance = Own<QLabel>("lblBalance"), *lblWhyNot = Own<QLabel>("lblWhyNot");
    TJexPopupMenu *popOptions = Own<TJexPopupMenu>("popOptions"), *popGrid = Own<TJexPopupMenu>("popGrid");
    TMenuItem *FEdit, *FDelete, *FVoid;
    QAction *FMove = nullptr;
    const bool FShowBAI;
    const QString FCheckbook;
    inline static TFormSettings Last;
};

void TfrmGLCheckbookRegister::Design()
{
    SetCaption("Checkbook Register");
    resize(Scaled(1240, this), Scaled(720, this));
    DesignMenu();
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdcbCheckbook, "Checkbook").Codes("GL_CHECKBOOK").NoClear().Width(300).OnClick([this] {
        CheckbookChosen();
    });
    left.Add(lblDetails);
    left.Add(lblTotal);
    left.Add(pdcbMode, "BAI Processing")
        .Items({"Regular checkbook mode", "BAI entries in the selected date range in the selected checkbook",
                "All BAI entries not in the GL (automatic refresh)"})
        .NoClear()
        .Width(440)
        .OnClick([this] {
            viewGridSQL->SetJexSQLProcedure(CurrentMode() == Regular ? "GRID_GL_CHECKBOOK_REGISTER"
                                                                     : "GRID_GL_CHECKBOOK_REGISTER_BAI");
            if (CurrentMode() == NotInLedger)
                Refresh();
            else
                EnableDisable();
        });
    right.Add(DateRange);
    right.Add(btnSearch, "&Search").OnClick([this] {
        Refresh();
        if (viewGridSQL->GetRowCount() > 0)
            SetControlFocus(viewGridSQL);
    });
    page.Add(viewGridSQL);
    page.Add(lblWhyNot);
    lblWhyNot->setMinimumHeight(3 * lblWhyNot->fontMetrics().lineSpacing()); // or the grid would jump from row to row
    lblWhyNot->setAlignment(Qt::AlignTop);
    Page &balance = page.Row();
    balance.Add(pdeAsOf, "Balance as of").OnChange([this] { lblBalance->setText("(Not calculated)"); });
    balance.Add(btnCalculate, "Calculate").OnClick([this] {
        if (!pdeAsOf->GetDate().isValid())
            pdeAsOf->SetDate(QDate::currentDate());
        lblBalance->setText("=  $ " + JexFormatCurr(BalanceAsOf(pdeAsOf->GetDate())));
    });
    balance.Add(lblBalance);

    SetVisible(pdcbMode, FShowBAI);
    HideZeroAmounts(*viewGridSQL);
    viewGridSQL->OnAfterReadGridINI = [this] {
        if (CurrentMode() != NotInLedger)
            viewGridSQL->HideColumn("Select"); // nothing can be moved
    };
    viewGridSQL->SetJexSQLProcedure("GRID_GL_CHECKBOOK_REGISTER");
    viewGridSQL->OnClick = [this] { EnableDisable(); };
    viewGridSQL->PopupMenu = popGrid;
    const QDate today = QDate::currentDate();
    DateRange->SetRange(today.addDays(-59), today);
    pdeAsOf->SetDate(today);
}

void TfrmGLCheckbookRegister::DesignMenu()
{
    mnuMain->Delete(FSelectMenuItem);
    FSelectMenuItem = mnuMain->Insert(1, "Add", 0, [this] { Add(); });
    FEdit = mnuMain->Insert(2, "Edit", 0, [this] { Edit(); });
    FDelete = mnuMain->Insert(3, "Delete", 0, [this] { Delete(); });
    FVoid = mnuMain->Insert(4, "Void", 0, [this] { Void(); });
    popOptions->Add("Import BAI file", [this] {
        ImportBankStatement();
        Refresh();
    });
    popOptions->Add("Import Excel file", [this] {
        ImportRegisterWorkbook();
        Refresh();
    });
    FMove = popOptions->Add("Move the selected entries to a different checkbook", [this] { MoveSelected(); });
    popOptions->Add("Delete BAI import...", [this] {
        OpenModalInQueue<TfrmDeleteBAIImportFile>([](auto &) {});
        Refresh();
    });
    if (FShowBAI)
        mnuMain->Insert(5, "Options")->SetPopupMenu(popOptions);

    QAction *slip = popGrid->Add("Print deposit report", [this] {
        PrintGLPaymentDepositReport(Cell("Batch ID"), pdcbCheckbook->GetEditText(), true,
                                    QDate::fromString(Cell("Date"), "M/d/yyyy"));
    });
    QAction *reset = popGrid->Add("Reset current entry to unreconciled", [this] { ResetToUnreconciled(); });
    QAction *copy = AddCopyRow(*popGrid, *viewGridSQL);
    popGrid->OnPopup = [=, this] {
        const bool any = viewGridSQL->GetRowCount() > 0;
        slip->setEnabled(any && Cell("Type") == u"AR");
        reset->setEnabled(any && Cell("Reconciled") == u"R" && HereIAm1->MaySave());
        copy->setEnabled(any);
    };
}

void TfrmGLCheckbookRegister::FormShow()
{
    TBaseViewGridForm::FormShow();
    GetFormSettings(*this, Last);
    viewGridSQL->OnSQLDone = [this] { ShowBalances(); }; // also after a sort
    pdcbMode->SetItemIndex(0);
    if (FCheckbook.isEmpty())
        pdcbCheckbook->SetItemIndex(0);
    else
        pdcbCheckbook->SelectCode(FCheckbook);
    CheckbookChosen();
}

void TfrmGLCheckbookRegister::CheckbookChosen()
{
    const auto [branch, group] = CheckbookDetails(Checkbook());
    lblDetails->setText(QString("Branch  %1\nTax Group  %2").arg(branch, group));
    ShowTotal();
    viewGridSQL->Clear(); // a busy checkbook takes a while: the user searches when the dates are right
    EnableDisable();
}

void TfrmGLCheckbookRegister::ShowTotal()
{
    lblTotal->setText(
        QString("%L1 Total Entries")
            .arg(db1->ExecuteCommand(
                        Sql("SELECT COUNT(*) + COUNT(VoidDate) FROM GL_CHECKBOOK_REGISTER WHERE CheckbookKey = ?",
                            Checkbook()))
                     .toInt()));
}

// ---- The entries

void TfrmGLCheckbookRegister::Refresh()
{
    const WaitCursor wait;
    const QString range = Sql("?, ?, ?", Checkbook(), DateRange->GetStartDate(), DateRange->GetEndDate());
    viewGridSQL->SetJexSQLParameters(CurrentMode() == Regular ? range
                                                              : range + ", " + QString::number(int(CurrentMode())));
    viewGridSQL->SaveCurrentRow({"RegisterKey", "Voided"});
    viewGridSQL->RefreshSQL();
    ShowTotal();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(
        count ? QString("%L1 %2%3")
                    .arg(count)
                    .arg(count == 1 ? "entry" : "entries", CurrentMode() == NotInLedger ? "" : " in this date range")
              : QString());
    EnableDisable();
}

Currency TfrmGLCheckbookRegister::BalanceAsOf(QDate date) const
{
    return Currency::FromText(
               db1->ExecuteCommand(Sql("SELECT ISNULL(SUM(CASE WHEN checkdate < DATEADD(day, 1, ?) THEN Amount ELSE 0 "
                                       "END - CASE WHEN VoidDate < DATEADD(day, 1, ?) THEN Amount ELSE 0 END), 0) "
                                       "FROM GL_CHECKBOOK_REGISTER WHERE CheckbookKey = ?",
                                       date, date, Checkbook())))
        .value_or(Currency());
}

void TfrmGLCheckbookRegister::ShowBalances()
{
    const bool byDate = viewGridSQL->IsSortedByColumn("Date", sdAscending, true), all = CurrentMode() == Regular;
    Currency balance = byDate && all ? BalanceAsOf(DateRange->GetStartDate().addDays(-1)) : Currency();
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row) {
        balance += viewGridSQL->CellCurrency("Deposit Amount", row) - viewGridSQL->CellCurrency("Check Amount", row);
        viewGridSQL->SetCellText("Balance",
                                 !byDate ? QString("(not sorted by date)")
                                 : all   ? JexFormatCurr(balance)
                                         : QString(),
                                 row);
    }
    SetEnabled(pdeAsOf, byDate);
    SetEnabled(btnCalculate, byDate);
    lblBalance->setText(byDate ? "(Not calculated)" : "The register must be sorted by date for this calculation");
}

void TfrmGLCheckbookRegister::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    if (TMenuItem *options = mnuMain->OptionsMenu())
        options->SetEnabled(true); // the first entries may come from a file
    const bool any = viewGridSQL->GetRowCount() > 0, may = HereIAm1->MaySave();
    const bool ofCheckbook = CurrentMode() != NotInLedger;
    FSelectMenuItem->SetEnabled(may && ofCheckbook && !Checkbook().isEmpty());
    QStringList reasons;
    if (any && Cell("IsPending") == u"1")
        reasons << "This entry cannot be edited or deleted because it is part of a pending batch";
    if (any && Cell("IsPosted") == u"1")
        reasons << "This entry cannot be edited or deleted because it has been posted";
    const bool taken = !reasons.isEmpty();
    for (const auto &[item, action] :
         {std::pair(FEdit, "Edit"), std::pair(FDelete, "Delete"), std::pair(FVoid, "Void")}) {
        const QByteArray column = QByteArray("btn") + action + "Enabled";
        const bool enabled = any && Cell(column) == u"1";
        item->SetEnabled(enabled && (item == FDelete ? HereIAm1->MayDelete() : may));
        if (any && !enabled && (!taken || item == FVoid))
            reasons << QString("%1 is enabled for %2").arg(action, Cell(column + "Text"));
    }
    lblWhyNot->setText(reasons.join('\n'));
    SetEnabled(pdcbCheckbook, ofCheckbook);
    SetEnabled(DateRange, ofCheckbook);
    SetEnabled(btnSearch, ofCheckbook);
    lblDetails->setVisible(ofCheckbook);
    FMove->setEnabled(!ofCheckbook && any && may);
}

// ---- What can be done with them

void TfrmGLCheckbookRegister::Add()
{
    const int made = EditRegisterEntry(0, Checkbook());
    if (made == 0)
        return;
    Refresh();
    viewGridSQL->SelectRow({"RegisterKey"}, {QString::number(made)});
}

void TfrmGLCheckbookRegister::Edit()
{
    const QString type = Cell("Type");
    WithEntry([&] {
        if (type == u"M" && EditRegisterEntry(RegisterKey(), Checkbook()))
            Refresh();
        else if (type == u"PR")
            LoadEmployeePayrollDetailsForm(db1->ExecuteCommand(Sql("SELECT EmployeeKey FROM REGISTER_PAYCHECK "
                                                                   "WHERE PRHistoryKey = ?",
                                                                   Cell("PRHistoryKey").toInt())),
                                           Cell("PRHistoryKey"), viewGridSQL->CellText(Payee) + " #" + Cell("Number"));
    });
}

void TfrmGLCheckbookRegister::Delete()
{
    WithEntry([&] {
        if (!Confirmed(QString("Delete the current checkbook register entry\n\"%1\"\nfor $%2 ?")
                           .arg(viewGridSQL->CellText(Payee), AmountText()),
                       mbNo))
            return;
        Act(*viewGridSQL, [this] {
            db1->ExecuteCommand(Sql("EXECUTE GL_VOID_WRAPPER ?, 'D', ?, NULL", RegisterKey(),
                                    QDate::fromString(Cell("Date"), "M/d/yyyy")));
        });
        Refresh();
    });
}

void TfrmGLCheckbookRegister::Void()
{
    WithEntry([&] {
        const int result = Cell("Type") == u"PR"
                               ? VoidPaycheck(Cell("PRHistoryKey").toInt(), false)
                               : OpenModalInQueue<TfrmGLCheckbookEntryVoid>(
                                     [](auto &) {}, RegisterKey(), viewGridSQL->CellText(Payee) + "   $" + AmountText(),
                                     Cell("TAXGROUP"), Cell("Batch ID"));
        if (result == mrOk)
            Refresh();
    });
}

void TfrmGLCheckbookRegister::ResetToUnreconciled()
{
    const int key = RegisterKey();
    if (db1->DoesTableRowExist("BAI_IMPORT_FILE_REGISTER", Sql("gl_checkbook_register_registerkey = ?", key)) &&
        !Confirmed("This entry is from a BAI import file.\n\nContinue with unreconciling?", mbNo, TMsgType::Warning))
        return;
    Act(*viewGridSQL, [key] {
        db1->ExecuteCommand(Sql("UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'N', "
                                "VoidReconcileStatus = CASE WHEN VoidReconcileStatus IS NOT NULL THEN 'N' END "
                                "WHERE RegisterKey = ? "
                                "UPDATE REGISTER_PAYMENT SET ReconcileStatus = 'N', "
                                "VoidReconcileStatus = CASE WHEN VoidReconcileStatus IS NOT NULL THEN 'N' END "
                                "WHERE CheckRegisterKey = ?",
                                key, key));
    });
    Refresh();
}

void TfrmGLCheckbookRegister::MoveSelected()
{
    const int count = viewGridSQL->GetRowCount() ? viewGridSQL->ColumnCheckCount("Select") : 0;
    if (count == 0) {
        ShowMessageBox({.Text = "Please select one or more items to move"});
        return;
    }
    QString checkbook;
    {
        const auto dialog = MakeDialog<TfrmGLCheckbookRegisterMoveEntries>();
        if (dialog->ShowModal() != mrOk)
            return;
        checkbook = dialog->GetNewCheckbook();
    }
    if (!Confirmed(QString("Move the %1 selected entries to checkbook %2 ?").arg(count).arg(checkbook)))
        return;
    const std::vector<int> rows = viewGridSQL->TickedRows("Select");
    Act(*viewGridSQL, rows, [&] {
        QStringList moves;
        for (const int row : rows)
            moves << Sql("EXECUTE GL_REGISTER_MOVE ?, ?", viewGridSQL->CellText("RegisterKey", row).toInt(), checkbook);
        ExecuteMany(*db1, moves);
    });
    Refresh();
}

const ScreenEntered Entered{{.Loader = TLoader::LoadCheckbookRegister,
                             .ScreenID = "GL21",
                             .Open =
                                 [](const TOpenRequest &) {
                                     if (!db1->DoesTableRowExist("GL_CHECKBOOK", "IsVisible = 1"))
                                         ShowMessageBox({.Text = "No checkbooks were found"});
                                     else
                                         OpenModalInQueue<TfrmGLCheckbookRegister>([](auto &) {}, QString());
                                 },
                             .Sample = {.Modal = true},
                             .Needs = SeesBooks}};
} // namespace
