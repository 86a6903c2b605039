#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BatchTypes.h"
#include "ledger/payables/Payments.h"
#include "platform/forms/MessageBox.h"
#include "screens/register/ScreenRegister.h"

bool TakesPayments(const QString &batch)
{
    return db1->DoesTableRowExist("Batch", Sql("BatchKey = ? AND Status = 'O'", batch.toInt()));
}

// Batches of payments have a screen for each kind; their batch is locked meanwhile by the caller.
static const ScreenEntered Entered{
    {.Loader = TLoader::EditPaymentBatch,
     .ScreenID = "EX04",
     .Open =
         [](const TOpenRequest &request) {
             if (!TakesPayments(request.Key))
                 return void(ShowMessageBox(
                     {.Text = "This batch has since been approved or deleted.", .Type = TMsgType::Error}));
             switch (BatchTypeCodeToAPBatchType(request.More.value(0))) {
             case btAPApplyUnapplied:
                 return ApplyUnappliedDocuments(request.Key);
             case btAPPayComputer:
                 return CreateComputerPayments(request.Key);
             case btAPPayManual:
                 return EnterManualPayment(request.Key);
             default:
                 return;
             }
         },
     .IsCommand = true}};
