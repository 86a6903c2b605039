#include "orders/assignments/Rates.h"

#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"

namespace
{
const Currency Whole = 100; // percent

TRateLight LightOf(const QString &letter)
{
    return letter == u"G"   ? TRateLight::Good
           : letter == u"Y" ? TRateLight::Low
           : letter == u"R" ? TRateLight::TooLow
                            : TRateLight::Unknown;
}

QString RateText(Currency rate)
{
    return rate.Abs().ToString();
}

QString Command(const TRateContext &context, const TRates &rates)
{
    const QString job =
        Sql("?, ?, ?, ?, ''", context.BillingProfile, context.Branch, context.BillingCode, context.WCCode);
    if (!context.PayCode.isEmpty())
        return "EXECUTE PAYBILL_RATE_CALCULATOR_PAYCODE " + job + Sql(", ?, ", context.PayCode) +
               RateText(rates.Pay[0]) + ", " + RateText(rates.Bill[0]);
    QString command = "EXECUTE PAYBILL_RATE_CALCULATOR NULL, " + job;
    for (std::size_t kind = 0; kind < rates.Pay.size(); ++kind)
        command += ", " + RateText(rates.Pay[kind]) + ", " + RateText(rates.Bill[kind]);
    return command;
}

TAgreedRates ReadAgreed(const QString &statement)
{
    const QStringList row = db1->GetArrayString(statement);
    TAgreedRates agreed;
    for (int kind = 0; kind < 3; ++kind) {
        agreed.Markup[std::size_t(kind)] = JexStrToCurrency(row.value(kind));
        agreed.Margin[std::size_t(kind)] = JexStrToCurrency(row.value(3 + kind));
    }
    return agreed;
}
} // namespace

TRateContext RateContextOfOrder(const QString &orderId)
{
    const TNamedRow order = db1->Row(
        Sql("SELECT BillingProfileKey, branch_id, Billing_Code, WCCode FROM OrderMaster WHERE Order_ID = ?", orderId));
    return {order.Text("BillingProfileKey"), order.Text("branch_id"), order.Text("Billing_Code"), order.Text("WCCode")};
}

std::array<TRateResult, 3> CalculateRates(const TRateContext &context, const TRates &rates)
{
    std::array<TRateResult, 3> results;
    if (!db1->Active())
        return results;
    for (const TNamedRow &row : db1->Rows(Command(context, rates)))
        results.at(std::size_t(row.Number("Kind") - 1)) = {row.Money("Markup"),
                                                           row.Money("Margin"),
                                                           row.Money("Cost"),
                                                           LightOf(row.Text("MarkupJudgement")),
                                                           LightOf(row.Text("MarginJudgement")),
                                                           row.Text("Message")};
    return results;
}

TAgreedRates AgreedWithCustomer(const TRateContext &context)
{
    return ReadAgreed(Sql("SELECT MarkupRG, MarkupOT, MarkupDT, MarginRG, MarginOT, MarginDT "
                          "FROM CustomerBillingProfile WHERE BillingProfileKey = ?",
                          context.BillingProfile));
}

TAgreedRates AgreedForBranch(const TRateContext &context)
{
    return ReadAgreed(Sql("SELECT MarkupRG, MarkupOT, MarkupDT, MarginRG, MarginOT, MarginDT FROM JobBillRate "
                          "WHERE Branch_ID = ? AND Billing_Code = ?",
                          context.Branch, context.BillingCode));
}

Currency BillForMargin(Currency cost, Currency margin)
{
    return margin < Whole ? cost * Whole.ToDecimal() / (Whole - margin).ToDecimal() : Currency();
}

TThreeRates DefaultBillRates(const TRateContext &context, const TThreeRates &pay)
{
    const bool byMarkup = GLOBAL_RateBasis == u"MARKUP";
    const TAgreedRates customer = AgreedWithCustomer(context), branch = AgreedForBranch(context);
    const auto costs = byMarkup ? std::array<TRateResult, 3>() : CalculateRates(context, {pay, {}});
    const auto agreed = [](Currency ofCustomer, Currency ofBranch) {
        return ofCustomer.IsZero() ? ofBranch : ofCustomer;
    };
    TThreeRates bill;
    for (std::size_t kind = 0; kind < bill.size(); ++kind)
        bill[kind] = byMarkup ? pay[kind] * agreed(customer.Markup[kind], branch.Markup[kind]).ToDecimal()
                              : BillForMargin(costs[kind].Cost, agreed(customer.Margin[kind], branch.Margin[kind]));
    return bill;
}

TThreeRates PayFromRegular(Currency regular)
{
    return {regular, regular * Decimal(3) / 2, regular * Decimal(2)};
}
