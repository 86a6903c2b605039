#include "foundation/services/BatchTypes.h"

#include <algorithm>
#include <span>

static int Place(std::span<const char *const> codes, const QString &code)
{
    const auto found = std::ranges::find_if(
        codes, [&](const char *one) { return code.compare(QLatin1String(one), Qt::CaseInsensitive) == 0; });
    return int(std::min<std::ptrdiff_t>(found - codes.begin(), std::ssize(codes) - 1));
}

TEnumBatchType BatchTypeCodeToBatchType(const QString &code)
{
    return TEnumBatchType(Place(BatchTypeStrings, code.trimmed()));
}

TEnumAPBatchType BatchTypeCodeToAPBatchType(const QString &code)
{
    return TEnumAPBatchType(Place(APBatchTypeStrings, code.trimmed()));
}

QString APDocumentCodeToDocumentDescription(const QString &code)
{
    const int place = Place(APDocumentType, code);
    return place < btAPUnknown || code == APDocumentType[btAPUnknown] ? APBatchTypeLabels[place] : "";
}
