#pragma once

#include "foundation/services/BatchTypes.h"

// The documents of an open batch, to add, edit and delete. A batch of receivables has no payable type, and the other
// way round.
void ShowPendingBatch(TEnumBatchType type, TEnumAPBatchType payableType, const QString &batch);
