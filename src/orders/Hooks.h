#pragma once

#include <QString>
#include <functional>
#include <optional>

// What the orders' screens need of the areas beside them, besides the screens that they open by the register. What is
// empty is disabled.
namespace OrderHooks
{
// Lets the user choose one of the purchase orders that are tracked for a billing profile.
extern std::function<std::optional<QString>(const QString &billingProfile, const QString &customerId)>
    ChoosePurchaseOrder;
} // namespace OrderHooks
