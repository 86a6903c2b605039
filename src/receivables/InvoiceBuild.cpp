#include "receivables/InvoiceBuild.h"

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "receivables/receivables.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/MeantDate.h"

#include <QRadioButton>

namespace
{
// What a build has made, before anything is final.
class TfrmInvoicePreview : public TBaseOKCancelForm
{
public:
    explicit TfrmInvoicePreview(const QString &batch)
    {
        SetScreenID("EX02");
        CheckForChanges();
        FBatchID = batch;
    }

    void Design() override
    {
        SetCaption("Invoice Preview");
        resize(Scaled(1180, this), Scaled(600, this));
        mnuMain->CloseMenu()->SetCaption("Reject");
        mnuMain->SaveMenu()->SetCaption("Approve");
        mnuMain->Insert(2, "Invoice Build<br>Report", 0, [this] { Report(); });
        Page page(Content());
        page.Add(pdcbPrinter, "Print To").Required();
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("GRID_INVOICE_PREVIEW_INVOICES");
        viewGridSQL->SetJexSQLParameters(Sql("?", FBatchID.toInt()));
        SetActiveControl(viewGridSQL);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FillPrinterCombo(*pdcbPrinter);
        const WaitCursor wait;
        viewGridSQL->RefreshSQL();
    }
    bool ChangesMade() override { return true; } // the batch is approved or rejected, never left open

protected:
    bool Save() override
    {
        db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_APPROVE ?", FBatchID.toInt()));
        return true;
    }
    void Saved() override { ExecuteGLBatchPrepare({}, {}, FBatchID, btARtoGL); }
    bool SavesAgain() const override { return false; } // not before this:
    bool RolledBack() override
    {
        db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_BUILD_ROLLBACK ?", FBatchID.toInt()));
        CloseWithoutAsking();
        return false;
    }
    int AskToSave() override
    {
        if (!Confirmed("Cancelling will force you to rebuild your invoices.\n\nAre you sure you want to cancel?", mbNo))
            return mrCancel;
        db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_REJECT ?", FBatchID.toInt()));
        return mrNo;
    }

private:
    void Report()
    {
        TJexReport report("ARAVCAP.RPT", "Invoice Build Report for Batch " + FBatchID);
        report.SetParams(0, FBatchID);
        report.FCurrentPrinter = pdcbPrinter->GetEditText();
        report.PrintToWindow();
    }

    TJexCombo *pdcbPrinter = Own<TJexCombo>("pdcbPrinter");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    QString FBatchID;
};

class TfrmInvoiceBuild : public TBaseOKCancelForm
{
public:
    TfrmInvoiceBuild() { SetScreenID("EX01"); }

    void Design() override
    {
        SetCaption("Build Invoices");
        mnuMain->SaveMenu()->SetCaption("Build");
        Page page(Content());
        page.Add(pdeInvoiceDate, "Invoice Date").Required();
        Page &options = page.Group(" Options ");
        options.Add(rbBuild, "Build Invoices ");
        options.Add(rbApprove, "Build and Approve Invoices");
        rbBuild->setChecked(true);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdeInvoiceDate->SetDate(Date("SELECT CONVERT(varchar(10), MAX(InvoiceDate), 120) FROM AIM_Batch "
                                     "WHERE BillingStatus = '1' AND ApprovedForBillingSPID = @@SPID"));
        if (db1->ConfigSysYesNo(Setting::PEOActivate))
            CalculateInvoiceDateBaseOnTaxGroup();
        SetActiveControl(pdeInvoiceDate->OwnEnabled() ? static_cast<QWidget *>(pdeInvoiceDate) : rbBuild);
    }

    void bSaveClick() override
    {
        if (pdeInvoiceDate->GetDate().isValid())
            TBaseOKCancelForm::bSaveClick();
        else
            Refuse("Please enter an invoice date before building.", pdeInvoiceDate);
    }

protected:
    // What is built must be approved or rejected at once, in a window of its own.
    bool MayBeSaved() override
    {
        return IsMeant(pdeInvoiceDate->GetDate()) &&
               (rbApprove->isChecked() || g_wq.NewWindow() > 0 ||
                Refuse("Too many windows are open to show the invoices. Please close some of them first.", rbBuild));
    }
    // The database builds in a transaction of its own. What it refuses, as the day of a closed month, can be changed.
    bool Finish() override
    {
        const WaitCursor wait;
        QString batch;
        try {
            batch = db1->ExecuteCommand(
                Sql("EXECUTE AR_INVOICE_BUILD ?, ?", pdeInvoiceDate->GetDate(), rbApprove->isChecked()));
        } catch (const ESQLError &) { // it was told
            return !db1->DoesTableRowExist("AIM_Batch", "BillingStatus = '1' AND ApprovedForBillingSPID = @@SPID");
        }
        if (!db1->DoesTableRowExist("AR_INVOICE_DETAIL", Sql("BatchKey = ?", batch.toInt())))
            ShowMessageBox({.Text = "There is nothing to bill on these timecards. Their batches are finished."});
        else if (!rbApprove->isChecked())
            OpenModalInQueue<TfrmInvoicePreview>([](auto &) {}, batch);
        return true;
    }

private:
    static QDate Date(const QString &statement)
    {
        return QDate::fromString(db1->ExecuteCommand(statement).left(10), Qt::ISODate);
    }
    void CalculateInvoiceDateBaseOnTaxGroup()
    {
        const QDate date = Date("EXECUTE AR_FUNDING_GET_INVOICE_BUILD_DATE");
        if (date >= QDate(1920, 1, 1)) {
            pdeInvoiceDate->SetDate(date);
            SetEnabled(pdeInvoiceDate, false);
            return;
        }
        pdeInvoiceDate->SetDate({});
        ShowMessageBox(
            {.Text =
                 "Unable to calculate the invoice date.\nPlease check the settings in the Invoicing section\nof the Manage Departments screen.",
             .Type = TMsgType::Error});
    }

    TJexxDate *pdeInvoiceDate = Own<TJexxDate>("pdeInvoiceDate");
    QRadioButton *rbBuild = Own<QRadioButton>("rbBuild"), *rbApprove = Own<QRadioButton>("rbApprove");
};
} // namespace

void BuildInvoices()
{
    if (HasPermission(&TUser::IsBillingEdit) &&
        db1->ExecuteCommand("SELECT COUNT(*) FROM AIM_Batch "
                            "WHERE BillingStatus = '1' AND ApprovedForBillingSPID = @@SPID") != u"0")
        OpenModalInQueue<TfrmInvoiceBuild>([](auto &) {});
}
