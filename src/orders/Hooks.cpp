#include "orders/Hooks.h"

namespace OrderHooks
{
std::function<std::optional<QString>(const QString &billingProfile, const QString &customerId)> ChoosePurchaseOrder;
}
