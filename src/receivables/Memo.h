#pragma once

#include "foundation/services/BatchTypes.h"

// Credit or debit memos of an open batch: the one to change, or new ones, one after the other.
void EnterMemos(TEnumBatchType type, const QString &document, const QString &batch);
