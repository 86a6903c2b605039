#include "backoffice/timecards/BatchHeader.h"

#include "backoffice/timecards/Batches.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"

TEditBrevaneBatchDlg::TEditBrevaneBatchDlg()
{
    SetScreenID("TC03");
}

void TEditBrevaneBatchDlg::Design()
{
    Page page(Content(), "AIM_Batch");
    for (TJexCombo *list : {pdcbType, pdcbPayrollStatus, pdcbBillingStatus})
        list->A_JexLookupType = ioCodeDescription;
    page.Add(pdcbType, "Batch Type", "BatchType")
        .Required()
        .Items({"C - Career", "I - Imported", "Q - Vessick", "T - Temp", "W - Orsel"})
        .OnChange([this] { TypeChanged(); });
    page.Add(pddtInvoiceDate, "Invoice Date", "InvoiceDate").Required().Disabled();
    page.Add(pdcbPayrollStatus, "Payroll Status", "PayrollStatus").Required().NoClear();
    page.Add(pdcbBillingStatus, "Billing Status", "BillingStatus").Required().NoClear();
    page.Add(pdcbBranch, "Branch", "ProfitCenterKey").Required().Codes("cfg_branchProfile").Sorted();
    page.Add(pdcbFrequency, "Frequency", "Frequency").Required().Codes("PR_TIMECARD_FREQUENCY").Sorted();
    page.Add(pdmeDescription, "Description", "Comment").Required().Length(50).Lines(2);
    pdmeDescription->A_OnKeyPress = [this](QKeyEvent &key) {
        if (IsEnter(key.key())) {
            key.accept();
            bSaveClick();
        }
    };
    page.Add(pdckCertified, "Certified", "CertifiedBatch").Numeric();
    SetVisible(pdckCertified, db1->ConfigSysYesNo(Setting::ShowCertifiedCheckbox));
    page.Unseen(pdneTranCount, "TransactionCount");
}

void TEditBrevaneBatchDlg::Initialize(int batchKey, const QString &batchType, bool canChangeBilling,
                                      bool canChangePayroll, bool vessick, TVessickData *data)
{
    FVessickData = data;
    SetBatchKey(batchKey);
    pdcbType->SelectCode(vessick ? "Q" : batchType.trimmed());
    if (pdcbType->GetCDCode() == u"C") {
        pdcbPayrollStatus->ClearItemIndex();
        SetVisible(pdcbPayrollStatus, false);
        pdcbPayrollStatus->SetRequired(false);
    }
    if (IsNew()) {
        User.SelectBranch(*pdcbBranch);
        pdcbFrequency->SelectDefault();
    }
    if (vessick) {
        TypeChanged();
        if (!data->FBranch.isEmpty()) { // as the last one
            pdcbBranch->SelectCode(data->FBranch);
            pdcbFrequency->SelectCode(data->FFrequency);
        }
        pdmeDescription->SetMemoText(data->FComment);
    }
    pdcbPayrollStatus->SetIsReadOnly(!canChangePayroll || !MayApproveBatches(true));
    pdcbBillingStatus->SetIsReadOnly(!canChangeBilling || !MayApproveBatches(false));
}

void TEditBrevaneBatchDlg::SetBatchKey(int batchKey)
{
    FBatchKey = batchKey;
    SetTitle(IsNew() ? QString("Create New Batch") : QString("Edit Batch %1").arg(batchKey));
    if (IsNew()) {
        pddtInvoiceDate->SetDate(Today());
        for (TJexCombo *status : {pdcbPayrollStatus, pdcbBillingStatus}) {
            status->SetItems({"0 - Editing"});
            status->SelectCode("0");
        }
        return;
    }
    const auto fill = [&](TJexCombo *status, const char *track) {
        QStringList items;
        for (const QStringList &row : db1->GetRows(Sql("EXECUTE JexAIM_BATCH_STATUS_ALLOWED ?, ?", batchKey, track)))
            items << row[0] + " - " + row[1];
        status->SetItems(items);
    };
    fill(pdcbPayrollStatus, "P");
    fill(pdcbBillingStatus, "B");
    GetFields(Sql("SELECT BatchType, InvoiceDate, PayrollStatus, BillingStatus, ProfitCenterKey, Frequency, Comment, "
                  "CertifiedBatch, TransactionCount FROM AIM_Batch WHERE BatchKey = ?",
                  batchKey),
              {}, this);
    pddtInvoiceDate->SetDate(Today()); // of each save: building invoices proposes it
    pdcbType->SetIsReadOnly(true);
    const bool isUsed =
        db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM AIM_Timecard WHERE BatchKey = ?", batchKey)) != u"0";
    pdcbBranch->SetIsReadOnly(isUsed); // its timecards belong to the branch
}

void TEditBrevaneBatchDlg::FormShow()
{
    TBaseOKCancelForm::FormShow();
    for (TJexPanel *field :
         std::initializer_list<TJexPanel *>{pdcbType, pdcbPayrollStatus, pdcbBillingStatus, pdcbBranch, pdcbFrequency})
        if (field->OwnEnabled() && Visible(field)) {
            field->SetFocus();
            break;
        }
    FFormerType = pdcbType->GetCDCode();
}

// ---- Placements are invoiced with a pay code of their own

QString CareerCodeFault()
{
    const QString key = Setting::PayCodeCareer, code = db1->ConfigSysReadString(Setting::PayCodeCareer);
    const QString
        start = "The default Career Order Paycode has not been set up correctly \r\nin Korvel Administration.\r\n\r\n",
        how =
            "Have the System Administrator use the IO Table Editor option on the \r\nKorvel Administration Fields menu to set the correct value for ",
        where = "Select the \r\nPay/Bill Definitions table and set the " + (code.isEmpty() ? "code's" : code) +
                " entry to have 1 occurrence.";
    if (code.isEmpty())
        return start +
               "No Career billing code has been selected\r\n\r\nA career order batch cannot be created until this code has been \r\nset up correctly.  The configuration key is '" +
               key +
               "'.\r\n\r\nHave the System Administrator use the System Configuration option on \r\nthe Korvel Administration menu to set this code.  Then make sure to\r\nh" +
               how.mid(1) + "the code.  " + where;
    if (db1->ExecuteCommand(Sql("SELECT Occurrences from CodePayBill where Code = ?", code)).toInt() > 0)
        return {};
    return start + "The selected Career billing code: " + code +
           "\r\nwill not be visible when entering career billing timecards since\r\nit is set to have 0 occurrences in a timecard.\r\n\r\n" +
           "A Career order batch cannot be created until this code has been \r\nset up to have at least 1 occurrence.\r\n\r\n" +
           how + "this code.  " + where;
}

void TEditBrevaneBatchDlg::TypeChanged()
{
    const QString type = pdcbType->GetCDCode();
    const bool isCareer = type == u"C";
    if (isCareer)
        if (const QString fault = CareerCodeFault(); !fault.isEmpty()) {
            ShowMessageBox({.Text = fault, .Type = TMsgType::Error});
            pdcbType->SelectCode(FFormerType);
            return;
        }
    FFormerType = type;
    pdcbPayrollStatus->SetRequired(!isCareer);
    if (isCareer) {
        pdcbPayrollStatus->ClearItemIndex();
        pdcbFrequency->SelectCode("W");
    } else if (IsNew()) {
        pdcbPayrollStatus->SelectCode("0");
    }
    pdcbFrequency->SetIsReadOnly(isCareer);
}

// ---- Save

bool TEditBrevaneBatchDlg::Save()
{
    const bool isCareer = pdcbType->GetCDCode() == u"C";
    FVessickBatch = pdcbType->GetCDCode() == u"Q";
    if (!IsNew()) {
        if (!isCareer)
            ChangeBatchStatus(FBatchKey, pdcbPayrollStatus->GetCDCode(), true);
        ChangeBatchStatus(FBatchKey, pdcbBillingStatus->GetCDCode(), false);
    }
    if (FVessickBatch && FVessickData) {
        FVessickData->FInvoiceDate = pddtInvoiceDate->GetEditText();
        FVessickData->FBranch = pdcbBranch->GetCDCode();
        FVessickData->FFrequency = pdcbFrequency->GetCDCode();
        FVessickData->FComment = pdmeDescription->GetMemoText();
    }
    TStoredProcedure save("JexAIM_BatchMaintain");
    save.NullAll();
    save.ParamByName("BatchKey").SetAsInteger(std::max(FBatchKey, 0));
    save.ParamByName("InvoiceDate").SetAsDateTime(pddtInvoiceDate->GetDate());
    save.ParamByName("Comment").SetAsString(pdmeDescription->GetMemoText());
    save.ParamByName("BatchType").SetAsString(FVessickBatch ? "T" : pdcbType->GetCDCode());
    save.ParamByName("PayrollStatus").SetAsString(pdcbPayrollStatus->GetCDCode());
    save.ParamByName("BillingStatus").SetAsString(pdcbBillingStatus->GetCDCode());
    if (IsNew())
        save.ParamByName("LastWeekEnding").SetAsDateTime(LastDayOfPreviousTimecardWeek());
    save.ParamByName("CreateUser").SetAsString(User.ID);
    save.ParamByName("ProfitCenterKey").SetAsString(pdcbBranch->GetCDCode());
    save.ParamByName("Frequency").SetAsString(pdcbFrequency->GetCDCode());
    save.ParamByName("TransactionCount").SetAsInteger(int(pdneTranCount->GetValue().ToDouble()));
    save.ParamByName("CertifiedBatch").SetAsString(pdckCertified->GetChecked() ? "1" : "0");
    save.Execute();
    db1->Assign(FBatchKey, int(save.ParamByName("BatchKey").GetAsInteger()));
    return true;
}
