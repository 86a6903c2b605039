#pragma once

#include "screens/shared/UnappliedSearch.h"

// Customers and their documents with unapplied cash; begins with the document that is looked for, if there is one.
FormPointer<TUnappliedSearch> MakeUnappliedSearch(const QString &document);
