#include "foundation/database/Parameter.h"

#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"

#include <QIODevice>

namespace
{
bool BeginsWithOneOf(const QString &text, QStringView letters)
{
    return !text.isEmpty() && letters.contains(text[0]);
}

Decimal ReadDecimal(const QString &text)
{
    const QString plain = QString(text).remove(u'$').remove(u',').trimmed();
    if (const auto number = Decimal::FromText(plain))
        return *number;
    bool valid = false;
    const double number = plain.toDouble(&valid); // "1.5E-7", as a server writes a float
    if (!valid)
        throw EConvertError(QStringLiteral("'%1' is not a valid number").arg(text));
    return Decimal::FromDouble(number);
}
} // namespace

TParameter::TParameter(const QString &name, TParameterType type, const QString &domain, int precision, TIOType ioType)
    : FParamName(name), FDomain(domain), FDataType(type), FPrecision(precision), FIOType(ioType)
{
}

void TParameter::Set(Value value)
{
    FValue = std::move(value);
    FChanged = true;
}

void TParameter::DataTypeError() const
{
    RaiseSQLError(QStringLiteral("Unsupported Data Type Conversion in parameter %1.").arg(FParamName));
}

void TParameter::RefuseBlob() const
{
    if (FDataType == ptBlob)
        RaiseSQLError(QStringLiteral("Invalid method call to BLOB parameter %1.").arg(FParamName));
}

bool TParameter::GetAsBoolean() const
{
    RefuseBlob();
    if (FDataType == ptMemo || FDataType == ptLockHandle)
        DataTypeError();
    if (GetIsNull())
        return false;
    if (const auto *text = std::get_if<QString>(&FValue))
        return BeginsWithOneOf(*text, u"TYty");
    return !GetAsDecimal().IsZero();
}

long long TParameter::GetAsInteger() const
{
    if (const auto *whole = std::get_if<long long>(&FValue))
        return *whole;
    if (FDataType == ptBoolean)
        DataTypeError();
    return GetAsDecimal().ToString().section(u'.', 0, 0).toLongLong();
}

Decimal TParameter::GetAsDecimal() const
{
    RefuseBlob();
    if (FDataType == ptMemo || FDataType == ptLockHandle)
        DataTypeError();
    if (const auto *text = std::get_if<QString>(&FValue))
        return Decimal::FromText(*text).value_or(Decimal());
    if (const auto *whole = std::get_if<long long>(&FValue))
        return *whole;
    if (const auto *flag = std::get_if<bool>(&FValue))
        return int(*flag);
    if (const auto *number = std::get_if<Decimal>(&FValue))
        return *number;
    if (const auto *when = std::get_if<DateTime>(&FValue)) // days since 30 December 1899, as spreadsheets count
        return Decimal(QDate(1899, 12, 30).daysTo(when->Date())) +
               Decimal(when->Time().msecsSinceStartOfDay()) / Decimal(86'400'000);
    return {};
}

DateTime TParameter::GetAsDateTime() const
{
    RefuseBlob();
    if (const auto *when = std::get_if<DateTime>(&FValue))
        return *when;
    if (const auto *text = std::get_if<QString>(&FValue); text && FDataType == ptString)
        return JexStrToDateTime(*text);
    if (GetIsNull() && !(FDataType == ptMemo || FDataType == ptLockHandle || FDataType == ptBoolean))
        return {};
    if (!IsWhole() && FDataType != ptFloat)
        DataTypeError();
    const Decimal days = GetAsDecimal();
    const long long whole = days.ToString().section(u'.', 0, 0).toLongLong();
    const long long minutes = ((days - Decimal(whole)).Abs() * Decimal(1440)).Rounded(0).ToString().toLongLong();
    return DateTime(QDate(1899, 12, 30).addDays(whole)).AddMinutes(minutes);
}

QString TParameter::GetAsString() const
{
    RefuseBlob();
    if (const auto *text = std::get_if<QString>(&FValue))
        return *text;
    if (const auto *whole = std::get_if<long long>(&FValue))
        return QString::number(*whole);
    if (const auto *flag = std::get_if<bool>(&FValue))
        return TrueFalseString(*flag);
    if (const auto *number = std::get_if<Decimal>(&FValue))
        return number->ToString();
    if (const auto *handle = std::get_if<TLockHandle>(&FValue))
        return BinaryToStr(QByteArray(reinterpret_cast<const char *>(handle->data()), qsizetype(handle->size())));
    if (const auto *when = std::get_if<DateTime>(&FValue)) {
        if (FDataType == ptDate)
            return DateText(when->Date());
        return FDataType == ptTime ? TimeText(when->Time()) : DateTimeText(*when);
    }
    return {};
}

QByteArray TParameter::GetAsBytes() const
{
    if (FDataType != ptBlob)
        DataTypeError();
    const auto *bytes = std::get_if<QByteArray>(&FValue);
    return bytes ? *bytes : QByteArray();
}

void TParameter::SetAsBoolean(bool value)
{
    RefuseBlob();
    if (FDataType != ptBoolean)
        DataTypeError();
    Set(value);
}

void TParameter::SetAsInteger(long long value)
{
    RefuseBlob();
    if (IsText())
        Set(QString::number(value));
    else if (IsWhole())
        Set(value);
    else if (FDataType == ptBoolean)
        Set(value != 0);
    else if (FDataType == ptFloat)
        Set(Decimal(value));
    else
        DataTypeError();
}

void TParameter::SetAsFloat(const Decimal &value)
{
    RefuseBlob();
    if (FDataType != ptFloat)
        DataTypeError();
    Set(value);
}

void TParameter::SetAsDateTime(const DateTime &value)
{
    RefuseBlob();
    if (!IsMoment())
        DataTypeError();
    if (value.IsNull())
        SetNull();
    else
        Set(DateTime(value.Date(), QTime(value.Time().hour(), value.Time().minute())));
}

void TParameter::SetAsDate(QDate value)
{
    const DateTime before = GetIsNull() ? DateTime() : GetAsDateTime();
    SetAsDateTime(before.IsNull() ? DateTime(value) : DateTime(value, before.Time()));
}

void TParameter::SetAsTime(QTime value)
{
    const DateTime before = GetIsNull() ? DateTime() : GetAsDateTime();
    SetAsDateTime(DateTime(before.IsNull() ? QDate(1899, 12, 30) : before.Date(), value));
}

void TParameter::SetAsString(const QString &value)
{
    RefuseBlob();
    if (value.isEmpty()) {
        SetNull();
        return;
    }
    switch (FDataType) {
    case ptString:
    case ptMemo:
        Set(value);
        break;
    case ptSmallint:
    case ptInteger:
    case ptWord: {
        bool valid = false;
        const long long whole = value.trimmed().toLongLong(&valid);
        if (!valid)
            throw EConvertError(QStringLiteral("'%1' is not a valid integer value").arg(value));
        Set(whole);
        break;
    }
    case ptBoolean:
        Set(BeginsWithOneOf(value, u"1TYty"));
        break;
    case ptFloat:
        Set(ReadDecimal(value));
        break;
    case ptDate:
        SetAsDateTime(DateTime(JexStrToDate2(value)));
        break;
    case ptTime: {
        const auto time = ReadTime(value);
        if (!time)
            throw EConvertError(QStringLiteral("'%1' is not a valid time").arg(value));
        SetAsTime(*time);
        break;
    }
    case ptDateTime:
        SetAsDateTime(JexStrToDateTime2(value));
        break;
    default:
        DataTypeError();
    }
}

void TParameter::SetAsBytes(const QByteArray &value)
{
    if (FDataType != ptBlob)
        DataTypeError();
    Set(value);
}

void TParameter::SetAsLockHandle(const TLockHandle &value)
{
    if (FDataType != ptLockHandle)
        DataTypeError();
    Set(value);
}

void TParameter::LoadFromStream(QIODevice &stream)
{
    constexpr qint64 megabyte = 1 << 20, most = 200 * megabyte; // a film takes ten times its size on its way
    if (stream.size() > most)
        throw Exception(QStringLiteral("This file has %L1 MB. Only files of up to %2 MB can be stored in Korvel.")
                            .arg(stream.size() / megabyte)
                            .arg(most / megabyte));
    stream.seek(0);
    const QByteArray bytes = stream.readAll();
    if (FDataType == ptBlob)
        Set(bytes);
    else
        SetAsString(QString::fromUtf8(bytes));
}

void TParameter::SaveToStream(QIODevice &stream) const
{
    const QByteArray bytes = FDataType == ptBlob ? GetAsBytes() : GetAsString().toUtf8();
    if (stream.write(bytes) != bytes.size())
        throw Exception(QStringLiteral("The data could not be saved: ") + stream.errorString());
}
