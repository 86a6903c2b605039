#include "foundation/values/Money.h"

#include "foundation/values/Formats.h"

namespace
{

std::optional<Currency> ReadTypedAmount(const QString &text)
{
    QString plain;
    for (const QChar c : text)
        if ((c >= u'0' && c <= u'9') || c == u'-' || c == u'.')
            plain += c;
    if (text.contains(u'(') && text.contains(u')') && !text.contains(u'-'))
        plain.prepend(u'-');
    const std::optional<Decimal> amount = Decimal::FromText(plain); // rounded once, from what was typed
    return amount ? Currency::FromText(amount->ToString(2)) : std::nullopt;
}

} // namespace

Currency JexStrToCurrency(const QString &text)
{
    return Currency::FromText(text).value_or(Currency());
}

Currency JexStrToCurr(const QString &text)
{
    return ReadTypedAmount(text).value_or(Currency());
}

QString CurrencyFormat(const QString &text, const QString &byDefault)
{
    const std::optional<Currency> amount = ReadTypedAmount(text);
    return amount ? JexFormatCurr(*amount) : byDefault;
}

QString JexFormatCurr(Currency value)
{
    return FormatNumber(QStringLiteral(",0.00"), value);
}

QString CurrencyText(const QString &text)
{
    return JexStrToCurr(text).ToString();
}

QString StripCurrencyFormat(const QString &text)
{
    QString plain = text;
    return plain.remove(u'$').remove(u',');
}

int CompareCurrency(Currency first, Currency second)
{
    return first == second ? 0 : first > second ? 1 : -1;
}
