#pragma once

#include <QString>
#include <optional>

// How a grid column or a read-only field shows its text: the column names a domain ("MONEY", "PHONE", "YESNO" ...).
// "HIDDEN", "TBSELECT", "AVAILABLE" and an empty domain change nothing; "TBYESBLANK" only when check boxes are enabled.
// An unknown domain raises EAbort.
void DomainFormat(const QString &domain, QString &text);
void DomainFormatEx(const QString &domain, QString &text, bool enableCheckBox);

QString DomainFormatMoney(const QString &text);    // "$1,234.50"; raises EConvertError
QString DomainFormatPhone(const QString &text);    // "(503) 555-0100"
QString DomainFormatPhoneExt(const QString &text); // "(503) 555-0100 x12"
QString DomainFormatFloat2(const QString &text);   // "1,234.50"
QString DomainFormatUnits(const QString &text);    // "40.00", "21.375": what was paid for, to the last place
QString DomainFormatSSN(const QString &text);      // "123-45-6789"
QString DomainFormatNoBlank(const QString &text);  // "No" for 0, else empty
QString DomainFormatYesBlank(const QString &text); // "Yes" for another number than 0, else empty
QString DomainFormatYesNo(const QString &text);
QString DomainFormatNumber(const QString &text);
QString DomainFormatHideTime(const QString &text); // a day's last minute, 11:59 PM, means the day alone
QString DomainFormatTime(const QString &text);     // "04:05 PM"

// The digits of a telephone number as people write it, "+1 (503) 555-0100" or "503.555.0100": ten, or seven without the
// area code. None for anything else: an extension, a second number, one from abroad.
std::optional<QString> ReadPhone(const QString &text);
