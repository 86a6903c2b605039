#pragma once

#include "foundation/user/LockHandles.h"
#include "foundation/values/Currency.h"
#include "foundation/values/DateTime.h"

#include <QByteArray>
#include <QString>
#include <variant>

class QIODevice;

enum TParameterType {
    ptString,
    ptSmallint,
    ptInteger,
    ptWord,
    ptBoolean,
    ptFloat, // money, decimal and float: held exactly, sent as text
    ptDate,
    ptTime,
    ptDateTime, // to the minute
    ptLockHandle,
    ptBlob,
    ptMemo
};
enum TIOType { itInput, itOutput, itInputOutput, itResult };

// One parameter of a stored procedure: a value of its type, or NULL. What a type cannot take or give is shown as an
// error and raised as ESQLError; a text that cannot be read as the type raises EConvertError.
class TParameter
{
public:
    TParameter(const QString &name, TParameterType type, const QString &domain = {}, int precision = 0,
               TIOType ioType = itInput);

    const QString &ParamName() const { return FParamName; }
    TParameterType DataType() const { return FDataType; }
    const QString &Domain() const { return FDomain; } // the server's name of the type
    int Precision() const { return FPrecision; }
    TIOType IOType() const { return FIOType; }

    bool GetIsNull() const { return std::holds_alternative<std::monostate>(FValue); }
    void SetNull() { Set({}); }
    bool Changed() const { return FChanged; } // since the last Execute
    void ResetChanged() { FChanged = false; }

    // NULL reads as false, 0, an empty text or a null date.
    bool GetAsBoolean() const;
    long long GetAsInteger() const;
    Decimal GetAsDecimal() const;
    Currency GetAsCurrency() const { return Currency(GetAsDecimal()); }
    double GetAsFloat() const { return GetAsDecimal().ToDouble(); } // to look at, not to calculate money
    DateTime GetAsDateTime() const;
    QDate GetAsDate() const { return GetAsDateTime().Date(); }
    QTime GetAsTime() const { return GetAsDateTime().Time(); }
    QString GetAsString() const;
    QByteArray GetAsBytes() const; // of a ptBlob

    void SetAsBoolean(bool value);
    void SetAsInteger(long long value);
    void SetAsWord(long long value) { SetAsInteger(value); }
    void SetAsSmallInt(long long value) { SetAsInteger(value); }
    void SetAsFloat(const Decimal &value);
    void SetAsDateTime(const DateTime &value);
    void SetAsDate(QDate value);            // the time of day stays
    void SetAsTime(QTime value);            // the day stays
    void SetAsString(const QString &value); // an empty text makes any parameter NULL
    void SetAsBytes(const QByteArray &value);
    void SetAsLockHandle(const TLockHandle &value);

    void LoadFromStream(QIODevice &stream); // from its start
    void SaveToStream(QIODevice &stream) const;

private:
    friend class TStoredProcedure;
    using Value = std::variant<std::monostate, QString, long long, bool, Decimal, DateTime, TLockHandle, QByteArray>;

    void Set(Value value);
    [[noreturn]] void DataTypeError() const;
    void RefuseBlob() const;
    bool IsText() const { return FDataType == ptString || FDataType == ptMemo; }
    bool IsWhole() const { return FDataType == ptSmallint || FDataType == ptInteger || FDataType == ptWord; }
    bool IsMoment() const { return FDataType == ptDate || FDataType == ptTime || FDataType == ptDateTime; }

    QString FParamName, FDomain;
    TParameterType FDataType;
    int FPrecision;
    TIOType FIOType;
    bool FChanged = false;
    Value FValue;
};
