#include "backoffice/timecards/Batches.h"

#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/MessageBox.h"

#include <QStringList>

TBatchStatus GetBatchStatus(int batchKey, bool payroll)
{
    const TNamedRow row = db1->Row(Sql(payroll ? "SELECT B.Code, B.Description FROM AIM_Batch A "
                                                 "JOIN CodeAIMTransferStatus B ON B.Code = A.PayrollStatus "
                                                 "WHERE A.BatchKey = ?"
                                               : "SELECT B.Code, B.Description FROM AIM_Batch A "
                                                 "JOIN CodeAIMTransferStatus B ON B.Code = A.BillingStatus "
                                                 "WHERE A.BatchKey = ?",
                                       batchKey));
    return {row.Text("Code"), row.Text("Description")};
}

void ChangeBatchStatus(int batchKey, const QString &newStatus, bool payroll)
{
    const QString description =
        db1->ExecuteCommand(Sql("SELECT Description FROM CodeAIMTransferStatus WHERE Code = ?", newStatus));
    if (GetBatchStatus(batchKey, payroll).Description.compare(description, Qt::CaseInsensitive) == 0)
        return;
    TStoredProcedure change("JexAIM_BatchChangeStatus");
    change.ParamByName("BatchKey").SetAsInteger(batchKey);
    change.ParamByName("NewStatus").SetAsString(newStatus);
    change.ParamByName("Module").SetAsString(payroll ? "PR" : "RM");
    change.Execute();
}

bool ProcessBatch(const QString &batchKey)
{
    db1->ExecuteCommand(Sql("EXECUTE JexAIM_BatchProof ?", batchKey.toInt()));
    if (NoProofPrint) // the errors are all that is looked at: none of a batch that is gone
        db1->ExecuteCommand("DELETE FROM AID_BatchError WHERE BatchKey NOT IN (SELECT BatchKey FROM AIM_Batch)");
    return db1->ExecuteCommand(Sql("SELECT PayrollStatus FROM AIM_Batch WHERE BatchKey = ?", batchKey.toInt())) == u"7";
}

bool IsTrackEditable(const QString &status)
{
    return QStringList{"N/A", "0", "7", "8"}.contains(status);
}

bool IsTrackEditable(const QString &status, const QString &other)
{
    return IsTrackEditable(status) || (status == u"1" && other != u"N/A" && IsTrackEditable(other));
}

bool MayApproveBatches(bool payroll)
{
    return Allows(payroll ? "ApproveTimecardPayroll" : "ApproveTimecardInvoicing") && User.IsPennonStatus &&
           db1->HasPrivilege("AIM-TIMESLIP-STATUS");
}

bool MayEditTimecards()
{
    return Allows("TC07", stReadWriteChange) && User.IsPennonEdit;
}

bool MayCheckOutBatches()
{
    return User.IsPennonEdit || User.IsPennonStatus || User.IsPayrollEdit || User.IsBillingEdit;
}

bool MayWriteTimecards(const char *screenId)
{
    return HasPermission(&TUser::IsPennonEdit) && MayChange(screenId, "You don't have permission to change timecards.");
}

bool IsTrackChangeable(const QString &status, bool payroll)
{
    return QStringList{"0", "1", "7", "8"}.contains(status) ||
           (payroll && status == u"351" && GLOBAL_PayrollType == u"ADP");
}

QString ApprovalRefusal(const TBatchTracks &batch, bool payroll, bool invoicing)
{
    if ((!payroll || batch.PayStatus == u"7") && (!invoicing || batch.BillStatus == u"7"))
        return {};
    const QString what = payroll && invoicing ? "payroll and invoicing"
                         : payroll            ? "payroll"
                                              : "invoicing",
                  start = "Batch " + batch.Key + " can't be approved for " + what + " because it ";
    if (payroll && batch.Type.compare(u"CAREER", Qt::CaseInsensitive) == 0)
        return start + "is a career batch. Please approve only for invoicing. ";
    return start + "has not been proofed or it has already been sent over to Brevane.";
}

QStringList BatchesToProcess(bool payroll)
{
    const QString process = payroll ? "payroll" : "invoicing";
    const QList<QStringList> batches =
        db1->GetRows(Sql(payroll ? "SELECT B.BatchKey, P.PRTaxGroupKey, ISNULL(B.CertifiedBatch, 0) FROM AIM_Batch B "
                                   "LEFT JOIN CFG_BranchProfile P ON P.Branch_ID = B.ProfitCenterKey "
                                   "WHERE B.PayrollStatus = '1' AND B.ApprovedForPayrollSPID = ? ORDER BY B.BatchKey"
                                 : "SELECT B.BatchKey, P.PRTaxGroupKey, 0 FROM AIM_Batch B "
                                   "LEFT JOIN CFG_BranchProfile P ON P.Branch_ID = B.ProfitCenterKey "
                                   "WHERE B.BillingStatus = '1' AND B.ApprovedForBillingSPID = ? ORDER BY B.BatchKey",
                         db1->GetHostID().toInt()));
    if (batches.isEmpty()) {
        ShowMessageBox(
            {.Text =
                 "There are no batches that are approved and checked out to you. \r\rPlease approve and check out the batches that you want to process\rbefore starting the " +
                 process + " process. To do this, check them in the list." +
                 (payroll
                      ? "\r\rTo calculate a payroll again, take it back first: in Print Checks, right-click the batch\r"
                        "and choose Rollback to Timecards."
                      : ""),
             .Type = TMsgType::Information});
        return {};
    }
    QStringList keys;
    for (const QStringList &batch : batches) {
        if (batch[1] != batches[0][1]) {
            ShowMessageBox(
                {.Text =
                     "Your system is configured to keep financial transactions separated by \rFederal ID.  " +
                     QString(payroll ? "Payroll" : "Invoicing") +
                     " can be calculated by individual payroll tax groups only. \r\rNot all of the batches that you have selected are for the same payroll tax group. \r\r" +
                     QString(payroll ? "Select" : "Please select") +
                     " batches from the same payroll tax group for processing at \rthe same time.",
                 .Type = TMsgType::Error});
            return {};
        }
        if (batch[2] != batches[0][2]) {
            ShowMessageBox(
                {.Text =
                     "Certified and non-certified payroll batches cannot be calculated at the same time. "
                     "\r\rPlease select batches that are all certified or all non-certified for processing at \rthe same time.",
                 .Type = TMsgType::Error});
            return {};
        }
        keys << batch[0];
    }
    return keys;
}
