#pragma once

#include "foundation/values/DateTime.h"
#include "foundation/values/Decimal.h"
#include "platform/Exception.h"

#include <QString>

// What is wrong with a report or its template, in words for the user.
class EReportError : public Exception
{
    using Exception::Exception;
};

// A value of a report: a field, a parameter, or what a formula makes of them.
struct Value {
    enum Kind : quint8 { Missing, YesNo, Number, Money, Moment, Text };

    Value() = default;
    Value(bool yes) : What(YesNo), Figure(yes ? 1 : 0) {}
    Value(Decimal figure, Kind kind = Number) : What(kind), Figure(figure) {}
    Value(const DateTime &when) : What(when.IsNull() ? Missing : Moment), When(when) {}
    Value(const QString &text) : What(Text), Letters(text) {}

    // As a text of the database or of a caller says it; an empty one is missing. Dates come as 1/31/2026, 2026-01-31 or
    // 2026,01,31, with or without a time.
    static Value Read(const QString &text, Kind kind);

    bool IsMissing() const { return What == Missing; }
    bool IsTrue() const { return What != Text && What != Missing && What != Moment && !Figure.IsZero(); }
    bool IsFigure() const { return What == Number || What == Money || What == YesNo; }

    Kind What = Missing;
    Decimal Figure;
    DateTime When;
    QString Letters;
};

// How a value is written. Auto: by its kind.
enum class Format { Auto, Date, Time, DateAndTime, Money, Hours, Rate, Number, Percent };

QString WriteValue(const Value &value, Format format = Format::Auto);
QString WriteValue(const Value &value, const QString &mask); // "000000", "mmmm d, yyyy"
QString AmountInWords(Decimal amount);                       // "One Thousand Two Hundred Three and 05/100"
