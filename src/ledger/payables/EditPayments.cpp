#include "foundation/services/BatchTypes.h"
#include "ledger/payables/Payments.h"
#include "screens/register/ScreenRegister.h"

// Batches of payments have a screen for each kind; their batch is locked meanwhile by the caller.
static const ScreenEntered Entered{{.Loader = TLoader::EditPaymentBatch,
                                    .ScreenID = "EX04",
                                    .Open =
                                        [](const TOpenRequest &request) {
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
