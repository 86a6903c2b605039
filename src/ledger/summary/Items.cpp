#include "controls/fields/GLControls.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "ledger/summary/AdjustmentBatch.h"
#include "ledger/summary/Summary.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

bool IsSummaryFinalized(int department, QDate date)
{
    // Weeks run from Monday; a week is closed on its Friday.
    return date.isValid() && db1->DoesTableRowExist("ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING",
                                                    Sql("Department = ? AND FinalizationDate = ?", department,
                                                        date.addDays(Qt::Friday - date.dayOfWeek())));
}

int TransferReason(bool external)
{
    return db1
        ->ExecuteCommand(Sql("SELECT Reason_ID FROM AccountingSummaryAdjustmentReasons WHERE Reason_Code = ?",
                             external ? "EXTXFER" : "INTXFER"))
        .toInt();
}

namespace
{
// What adjustments and transfers have in common: the row, its amount, date, side and comment.
class SummaryItemForm : public TBaseOKCancelForm
{
public:
    int FItemID; // 0 until a new one is stored

protected:
    SummaryItemForm(const char *table, int item) : FItemID(item), FTable(table) {}

    void DesignAmount(Page &page)
    {
        page.Add(pdedDate, "Date", "Date").Required().OnChange([this] { ShowWarning(); });
        page.Add(pdneAmount, "Amount", "amount").Format(",0.00").Length(14).Required();
        page.Add(pdcbSide, "Transaction Type", "is_debit")
            .Codes({})
            .Items({"1 - Debit", "0 - Credit"})
            .NoClear()
            .Width(110)
            .OnClick([this] { SideChosen(); });
        page.NewBeside<TJexButton>("btnCalculator", "Calculator")
            .Hint("Show the calculator")
            .OnClick([] { TSysInfoApps::ShowCalculator(); })
            ->setFocusPolicy(Qt::ClickFocus);
    }
    void DesignComment(Page &page, const QString &standard)
    {
        page.Add(pdcbStandard, standard).NotSaved().Width(360).OnClick([this] {
            pdeComment->SetEditText(pdcbStandard->GetEditText());
            pdeComment->SetFocus();
        });
        page.Add(pdeComment, "Comment", "comment").Length(100).Width(360).Null();
        page.NewBeside<TJexButton>("btnClear", "Clear").OnClick([this] {
            pdeComment->SetEditText({});
            pdcbStandard->ClearItemIndex();
        });
    }
    void LoadItem()
    {
        pdcbStandard->FillComboCommand("SELECT Description FROM CodeAccountingSummaryComments ORDER BY Description");
        FWasNew = GetFields(JexPanelFieldNames(this, FTable, Sql("item_id = ?", FItemID), true), {}, this);
        if (FWasNew) {
            pdedDate->SelectToday();
            pdcbSide->SetItemIndex(0);
        }
        FBatch =
            int(ReadShown(Sql("SELECT batch_id AS [Ledger Batch] FROM ? WHERE item_id = ?", SqlName(FTable), FItemID))
                    .Number("Ledger Batch"));
    }
    bool AmountEntered(const char *message) // a negative one is entered again as a positive one
    {
        if (pdneAmount->GetValue() >= *Decimal::FromText("0.005"))
            return true;
        pdneAmount->SetValue(pdneAmount->GetValue().Abs());
        return Refuse(message, pdneAmount);
    }
    bool Save() override
    {
        QString item = QString::number(FItemID);
        if (!PutFields(FWasNew, FWasNew ? TTableRecord{} : TTableRecord{{"item_id", item, true}}, *this, &item))
            return false;
        FItemID = item.toInt();
        if (FBatch)
            MakeAdjustmentJournals(FBatch); // its journal entries follow at once
        return true;
    }
    virtual void ShowWarning() = 0; // too late for the summary of its week
    virtual void SideChosen() {}
    void Warn(QLabel &label, const TJexCombo &department, const char *item) const
    {
        label.setWordWrap(true);
        label.setText(
            IsSummaryFinalized(JexStrToInt(department.GetCDCode()), pdedDate->GetDate())
                ? QString(
                      "WARNING: Friday Night Process for this corporation and department has already been completed for this week. This %1 will not be part of the accounting summary report.")
                      .arg(item)
                : QString());
    }

    TJexxDate *pdedDate = Own<TJexxDate>("pdedDate");
    TJexNumEdit *pdneAmount = Own<TJexNumEdit>("pdneAmount");
    TJexCombo *pdcbSide = Own<TJexCombo>("pdcbSide"), *pdcbStandard = Own<TJexCombo>("pdcbStandard");
    TJexxEdit *pdeComment = Own<TJexxEdit>("pdeComment");

private:
    const char *FTable;
    int FBatch = 0; // the ledger batch that it is in
};

class TfrmAccountingSummaryAdjustment : public SummaryItemForm
{
public:
    TfrmAccountingSummaryAdjustment(int item, const QString &corporation, const QString &department)
        : SummaryItemForm("GL_PENDING_TARNEL", item), FCorporation(corporation), FDepartment(department)
    {
        SetScreenID("PEO01");
    }
    void Design() override
    {
        SetCaption("Accounting Summary Adjustment");
        resize(Scaled(620, this), Scaled(560, this));
        Page page(Content(), "GL_PENDING_TARNEL");
        page.Add(pdcbCorporation, "Corporation", "Corporation")
            .Codes("GL_CORPORATION")
            .Required()
            .Width(300)
            .OnClick([this] { CorporationChosen(); });
        page.Add(pdcbDepartment, "Department", "department")
            .Codes("GL_DEPARTMENT")
            .Required()
            .Width(300)
            .OnClick([this] { ClientChosen(); });
        DesignAmount(page);
        page.Add(pdcbCost, "Client Cost", "is_reserve")
            .Codes({})
            .Items({"1 - Reserve", "0 - Profit"})
            .NoClear()
            .Width(110)
            .OnClick([this] { CostChosen(); });
        page.Add(pdcbReason, "Reason").Codes({}).Required().NotSaved().Width(300).OnClick([this] { ReasonChosen(); });
        page.Add(pdcbAccount, "Account", "account").Codes("GL_ACCOUNT").Required().Width(300);
        SearchesGLAccounts(*pdcbAccount);
        page.Add(pdeSubaccount, "Subaccount", "subaccount").Width(90).Null();
        page.Add(pdcbLine, "Line Number").Codes({}).NotSaved().Width(300).OnClick([this] { ShowAccount(); });
        page.Add(lblAccount);
        page.Unseen(pdeReason, "reason_id").Null();
        page.Unseen(pdeLine, "reserve_line").Null();
        page.Unseen(pdeReserve, "reserve_id").Null();
        DesignComment(page, "Standard");
        page.Add(lblWarning);
        mnuMain->Insert(2, "Reserve<br>Line Setup", 0, [this] {
            SetUpClientReserveLines(pdcbCorporation->GetCDCode(), pdcbDepartment->GetCDCode());
            ClientChosen();
        });
        InitializeGLControls(*this, *db1);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        LoadItem();
        const QString department = pdcbDepartment->GetCDCode();
        if (FWasNew) {
            FCorporation.isEmpty() ? pdcbCorporation->SetItemIndex(0) : pdcbCorporation->SelectCode(FCorporation);
            pdcbCost->SetItemIndex(0);
        }
        pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
        if (!FWasNew || !FDepartment.isEmpty())
            pdcbDepartment->SelectCode(FWasNew ? FDepartment : department);
        else
            pdcbDepartment->SetItemIndex(0);
        const bool hasProfit = db1->DoesTableRowExist("CodeAccountingSummaryClientReserve", "IsReserve = 0");
        SetEnabled(pdcbCost, hasProfit || !IsReserve());
        SetHint(pdcbCost,
                hasProfit ? "" : "Please set up a separate line for profit on the Master Reserve Lines screen");
        FillReasons();
        ClientChosen();
        if (!FWasNew)
            SelectReserveLine(*pdcbLine, FLines, pdeReserve->GetEditText().toInt());
        ShowAccount();
        SetEnabled(pdeSubaccount, !IsClientSubaccount());
        ClearChanges(this);
    }

protected:
    void ShowWarning() override { Warn(*lblWarning, *pdcbDepartment, "transaction"); }
    bool MayBeSaved() override
    {
        const TReserveLine *line = IsReserve() ? ReserveLineOf(*pdcbLine, FLines) : nullptr;
        if (!Reason())
            return Refuse("Please select a reason", pdcbReason);
        if (!AmountEntered("Please enter an amount"))
            return false;
        if (!IsReserve() && db1->DoesTableRowExist("AccountingSummaryAdjustmentReasons",
                                                   Sql("Reason_ID = ? AND Reason_Code = 'ACCSUMBOTH'", Reason()))) {
            pdcbCost->SetItemIndex(0);
            return Refuse(
                "Adjustments with this reason affects both pages of the accounting summary report. Therefore a reserve line is needed and the cost can't be profit. Please modify this adjustment and make the cost reserve.",
                pdcbLine);
        }
        if (IsReserve() && !line)
            return Refuse("Please choose a reserve line", pdcbLine);
        if (!IsReserve() && !db1->DoesTableRowExist("CodeAccountingSummaryClientReserve", "IsReserve = 0"))
            return Refuse("Please set up a reserve line for profit client cost\non the Master Reserve Lines screen",
                          pdcbCost);
        pdeReason->SetEditText(QString::number(Reason()));
        pdeLine->SetEditText(line ? QString::number(line->Line) : QString());
        pdeReserve->SetEditText(line ? QString::number(line->ReserveID) : QString());
        return true;
    }

private:
    bool IsReserve() const { return pdcbCost->GetCDCode() != u"0"; }
    int Reason() const { return pdcbReason->GetCDCode().toInt(); }
    bool IsClientSubaccount() const // the reason says so
    {
        return db1->DoesTableRowExist("AccountingSummaryAdjustmentReasons",
                                      Sql("Reason_ID = ? AND IsClientSubaccount = 1", Reason()));
    }
    void CorporationChosen()
    {
        pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
        pdcbDepartment->SetItemIndex(0);
        mnuMain->SaveMenu()->SetEnabled(pdcbDepartment->Count() > 0 && HereIAm1->MaySave());
        if (IsClientSubaccount()) {
            pdeSubaccount->SetEditText(pdcbCorporation->GetCDCode());
            CheckSubaccount(*pdeSubaccount);
        }
        if (pdcbDepartment->Count() == 0)
            Refuse(
                "No departments are associated with this corporation.\nPlease adjust your tax groups and branches to link this corporation with departments.",
                pdcbCorporation);
        ClientChosen();
    }
    void ClientChosen()
    {
        // Another client may have the same reserve in another place.
        const TReserveLine *line = ReserveLineOf(*pdcbLine, FLines);
        const int reserve = line ? line->ReserveID : 0;
        FLines = ReserveLinesFor(JexStrToInt(pdcbCorporation->GetCDCode()), JexStrToInt(pdcbDepartment->GetCDCode()));
        FillReserveLines(*pdcbLine, FLines);
        SelectReserveLine(*pdcbLine, FLines, reserve);
        if (pdcbLine->GetItemIndex() < 0)
            pdcbLine->SetItemIndex(0);
        ShowAccount();
        ShowWarning();
    }
    void FillReasons() // those that fit the cost; the chosen one stays when it does, also one of the system's own
    {
        const int reason = Reason() ? Reason() : pdeReason->GetEditText().toInt();
        pdcbReason->SetItems(db1->GetOneColumn(
            Sql("SELECT CAST(Reason_ID AS VARCHAR) + ' - ' + Reason FROM AccountingSummaryAdjustmentReasons "
                "WHERE ClientCost IN (?, 2) AND (IsJexOnly = 0 OR Reason_ID = ?) ORDER BY SortOrder, Reason",
                int(IsReserve()), reason),
            1));
        pdcbReason->SelectCode(QString::number(reason));
    }
    void CostChosen()
    {
        FillReasons();
        if (Reason())
            ReasonChosen();
        ShowAccount();
    }
    // The reason brings its account.
    void ReasonChosen()
    {
        const TNamedRow row = db1->Row(Sql("SELECT dbo.fmt_account(NULLIF(Account, 0), 0) AS Account, Subaccount, "
                                           "IsClientSubaccount FROM AccountingSummaryAdjustmentReasons "
                                           "WHERE Reason_ID = ?",
                                           Reason()));
        pdcbAccount->SelectCode(row.Text("Account"));
        const bool ofClient = row.Flag("IsClientSubaccount");
        pdeSubaccount->SetEditText(ofClient ? pdcbCorporation->GetCDCode() : row.Text("Subaccount"));
        CheckSubaccount(*pdeSubaccount);
        SetEnabled(pdeSubaccount, !ofClient);
    }
    void ShowAccount()
    {
        SetEnabled(pdcbLine, IsReserve());
        pdcbLine->SetRequired(IsReserve());
        const TReserveLine *line = ReserveLineOf(*pdcbLine, FLines);
        lblAccount->setText(IsReserve()
                                ? "Reserve Account:  " + (line ? line->AccountAndDescription : QString())
                                : "Profit Account:  " + db1->ExecuteCommand("SELECT dbo.fmt_account(account, 1) "
                                                                            "FROM CodeAccountingSummaryClientReserve "
                                                                            "WHERE IsReserve = 0"));
    }

    TJexCombo *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"), *pdcbDepartment = Own<TJexCombo>("pdcbDepartment"),
              *pdcbCost = Own<TJexCombo>("pdcbClientCost"), *pdcbReason = Own<TJexCombo>("pdcbReason"),
              *pdcbAccount = Own<TJexCombo>("pdcbAccount"), *pdcbLine = Own<TJexCombo>("pdcbLine");
    TJexxEdit *pdeSubaccount = Own<TJexxEdit>("pdeSubaccount"), *pdeReason = Own<TJexxEdit>("pdeReasonID"),
              *pdeLine = Own<TJexxEdit>("pdeReserveLine"), *pdeReserve = Own<TJexxEdit>("pdeReserveID");
    QLabel *lblAccount = Own<QLabel>("lblAccount"), *lblWarning = Own<QLabel>("lblWarning");
    QString FCorporation, FDepartment; // of a new one
    TReserveLines FLines;
};

// Money of a client's reserve to another of its lines, or to another client.
class TfrmAccountingSummaryReserveTransfer : public SummaryItemForm
{
public:
    TfrmAccountingSummaryReserveTransfer(int item, bool external)
        : SummaryItemForm("GL_PENDING_TARNEL_TRANSFER", item), FExternal(external)
    {
        SetScreenID("PEO03");
    }
    void Design() override
    {
        SetCaption(FExternal ? "External Reserve Transfer" : "Internal Reserve Transfer");
        Page page(Content(), "GL_PENDING_TARNEL_TRANSFER");
        for (Side *side : {&FFrom, &FTo}) {
            const bool from = side == &FFrom;
            const QString name = from ? "From" : "To";
            Page &group = page.Group(' ' + name + ' ');
            side->Corporation =
                group
                    .New<TJexCombo>("pdcbCorporation" + name, "Transfer " + name + " Corporation", "Corporation" + name)
                    .Codes("GL_CORPORATION")
                    .Required()
                    .Width(300)
                    .OnClick([this, side] { CorporationChosen(*side); });
            side->Department = group.New<TJexCombo>("pdcbDepartment" + name, name + " Department", "Department" + name)
                                   .Codes("GL_DEPARTMENT")
                                   .Required()
                                   .Width(300)
                                   .OnClick([this, side] { ClientChosen(*side); });
            side->Line = group
                             .New<TJexCombo>("pdcbLine" + name, name + " Line (Credit)") // the longest label
                             .Codes({})
                             .Required()
                             .NotSaved()
                             .Width(300);
            side->LineID = Own<TJexxEdit>(("pdeLineID" + name).toLatin1().constData());
            group.Unseen(side->LineID, "LineID" + name);
            side->Warning = group.New<QLabel>("lblWarning" + name);
        }
        DesignAmount(page);
        page.Unseen(pdeExternal, "is_external");
        page.Unseen(pdeReason, "reason_id");
        DesignComment(page, "Standard Comments");
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        LoadItem();
        for (Side *side : {&FFrom, &FTo}) {
            const QString department = side->Department->GetCDCode();
            if (FWasNew)
                side->Corporation->SetItemIndex(side == &FTo && FExternal && side->Corporation->Count() > 1 ? 1 : 0);
            side->Department->DepartmentsForCorporation(side->Corporation->GetCDCode());
            FWasNew ? side->Department->SetItemIndex(0) : side->Department->SelectCode(department);
            ClientChosen(*side);
            SelectReserveLine(*side->Line, side->Lines, side->LineID->GetEditText().toInt());
        }
        SetEnabled(FTo.Corporation, FExternal);
        SideChosen();
        ClearChanges(this);
    }

protected:
    void ShowWarning() override
    {
        for (Side *side : {&FFrom, &FTo})
            Warn(*side->Warning, *side->Department, "transfer");
    }
    void SideChosen() override
    {
        const bool isDebit = pdcbSide->GetCDCode() != u"0";
        FFrom.Line->SetLabel(isDebit ? "From Line (Debit)" : "From Line (Credit)");
        FTo.Line->SetLabel(isDebit ? "To Line (Credit)" : "To Line (Debit)");
    }
    bool MayBeSaved() override
    {
        if (!AmountEntered("Please enter an amount to transfer"))
            return false;
        for (Side *side : {&FFrom, &FTo}) {
            const TReserveLine *line = ReserveLineOf(*side->Line, side->Lines);
            if (!line)
                return Refuse("Please choose a reserve line", side->Line);
            side->LineID->SetEditText(QString::number(line->ReserveID));
        }
        const auto same = [this](TJexCombo *Side::*field) {
            return (FFrom.*field)->GetCDCode() == (FTo.*field)->GetCDCode();
        };
        if (FExternal && same(&Side::Corporation)) {
            if (!Confirmed(
                    "The client being transferred to is the same as\nthe client being transferred from.\n\nWould you like to convert this transaction to an internal transfer?"))
                return false;
            FExternal = false;
        }
        if (!FExternal && same(&Side::Department) && same(&Side::Line))
            return Refuse("The from/to department and the from/to line\ncannot be the same in an internal transfer.",
                          FTo.Line);
        pdeExternal->SetEditText(FExternal ? "1" : "0");
        pdeReason->SetEditText(QString::number(TransferReason(FExternal)));
        return true;
    }

private:
    struct Side {
        TJexCombo *Corporation, *Department, *Line;
        TJexxEdit *LineID;
        QLabel *Warning;
        TReserveLines Lines;
    };
    void CorporationChosen(Side &side)
    {
        if (&side == &FTo && FExternal && FTo.Corporation->GetCDCode() == FFrom.Corporation->GetCDCode())
            FTo.Corporation->ClearItemIndex(); // it goes to another client
        side.Department->DepartmentsForCorporation(side.Corporation->GetCDCode());
        side.Department->SetItemIndex(0);
        ClientChosen(side);
        if (&side == &FFrom && !FExternal) { // it stays within the client
            FTo.Corporation->SetItemIndex(FFrom.Corporation->GetItemIndex());
            CorporationChosen(FTo);
        }
    }
    void ClientChosen(Side &side)
    {
        const TReserveLine *line = ReserveLineOf(*side.Line, side.Lines);
        const int reserve = line ? line->ReserveID : 0;
        side.Lines =
            ReserveLinesFor(JexStrToInt(side.Corporation->GetCDCode()), JexStrToInt(side.Department->GetCDCode()));
        FillReserveLines(*side.Line, side.Lines);
        SelectReserveLine(*side.Line, side.Lines, reserve);
        ShowWarning();
    }

    Side FFrom, FTo;
    TJexxEdit *pdeExternal = Own<TJexxEdit>("pdeExternal"), *pdeReason = Own<TJexxEdit>("pdeReasonID");
    bool FExternal;
};

template <class T, class... Arguments> int Edited(Arguments &&...arguments)
{
    if (g_wq.NewWindow() < 0)
        return 0;
    const auto dialog = MakeDialog<T>(std::forward<Arguments>(arguments)...);
    return dialog->ShowModal() == mrOk ? dialog->FItemID : 0;
}

// The context: 1 for a transfer to another client.
const ScreenEntered Transfer{
    {.Loader = TLoader::LoadAccountingSummaryTransfer,
     .ScreenID = "PEO03",
     .Open = [](const TOpenRequest &request) { EditReserveTransfer(0, request.Context == u"1"); },
     .Sample = {.Context = "0", .Modal = true},
     .Needs = SeesBooks}};
} // namespace

int EditAdjustment(int item, const QString &corporation, const QString &department)
{
    return Edited<TfrmAccountingSummaryAdjustment>(item, corporation, department);
}

int EditReserveTransfer(int item, bool external)
{
    return Edited<TfrmAccountingSummaryReserveTransfer>(item, external);
}
