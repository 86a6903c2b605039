#pragma once

#include "foundation/values/Currency.h"

#include <QString>
#include <array>

// What people earn and customers pay for an hour: regular, overtime and double-time rates of orders, assignments and
// offers. The database works out what they cost and whether they earn enough.

// What the cost and the expected earnings of a rate depend on.
struct TRateContext {
    QString BillingProfile, Branch, BillingCode, WCCode;
    QString PayCode = {}; // of a further kind of pay; then the regular rates count alone
    bool operator==(const TRateContext &) const = default;
};
TRateContext RateContextOfOrder(const QString &orderId); // as it is stored

// By kind: regular, overtime, double time.
using TThreeRates = std::array<Currency, 3>;
struct TRates {
    TThreeRates Pay, Bill;
    bool operator==(const TRates &) const = default;
};

enum class TRateLight { Unknown, Good, Low, TooLow };
struct TRateResult {
    Currency Markup; // the factor from pay to bill
    Currency Margin; // in percent of the bill
    Currency Cost;
    TRateLight MarkupLight = TRateLight::Unknown, MarginLight = TRateLight::Unknown;
    QString Message;
};
std::array<TRateResult, 3> CalculateRates(const TRateContext &context, const TRates &rates);

// Markups are factors, margins percentages; 0: none is agreed.
struct TAgreedRates {
    TThreeRates Markup, Margin;
};
TAgreedRates AgreedWithCustomer(const TRateContext &context); // by the billing profile
TAgreedRates AgreedForBranch(const TRateContext &context);    // for the billing code
// What a bill must be for a cost to leave the margin; nothing when no bill can.
Currency BillForMargin(Currency cost, Currency margin);

// What to ask for such pay, by the agency's basis: markup or margin.
TThreeRates DefaultBillRates(const TRateContext &context, const TThreeRates &pay);

// Overtime and double time follow the regular pay by law.
TThreeRates PayFromRegular(Currency regular);
