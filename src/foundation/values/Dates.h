#pragma once

#include "foundation/values/DateTime.h"

#include <QString>

// Reading, checking and counting of dates and times as entry fields hold them. Readers with a default never raise.

inline constexpr char MIN_DATE[] = "1/1/1900";
inline constexpr char MAX_DATE[] = "12/31/9999";
inline constexpr char INVALID_DATE[] = "1/1/1000";               // a default that marks an unreadable date
inline constexpr char MIN_VALID_DATA_DATE[] = "1/1/1920";        // the least date that the database computes
inline constexpr char NULL_DATE_TIME[] = "  /  /       :      "; // the texts of empty entry masks
inline constexpr char TRIMMED_NULL_DATE_TIME[] = "/  /       :";
inline constexpr char NULL_DATE[] = "  /  /    ";
inline constexpr char TRIMMED_NULL_DATE[] = "/  /";
inline constexpr char NULL_TIME[] = "  :     ";
inline constexpr char NULL_MONTHYEAR[] = "  /    ";

extern const char *const WeekDayNames[7]; // "Sunday" to "Saturday"

QDate JexStrToDate(const QString &text, QDate byDefault = {}); // also of a date with something behind it
DateTime JexStrToDateTime(const QString &text, const DateTime &byDefault = {});
QTime JexStrToTime(const QString &text, QTime byDefault = {});
QDate JexStrToDate2(const QString &text); // raises EConvertError
QDate NearDate(const QString &text);      // as JexStrToDate; without a year it is near today: in January, 12/26 is over
DateTime JexStrToDateTime2(const QString &text); // raises EConvertError

// Empty, unreadable or outside MIN_DATE to MAX_DATE.
bool InvalidDate(const QString &text, bool withTime = false);
bool ValidDateStr(const QString &text);
QTime TimeOfHalfDay(const QString &text); // "8:30 AM", "8: a", "14:30"; not "8:30", which may be either
int CompareDates(const QString &start, const QString &end); // 2: the end lies first; 0: same day; -1: later, or invalid
bool ValidMonthYear(const QString &text);                   // "mm/yyyy", or empty
QString YearMonthtoMonthYear(const QString &text);          // "2009-03" gives "3/2009"

QString YearMask();       // "9999": years have four digits
QString SystemDateMask(); // the entry mask of a date field

int DaysInMonth(int year, int month);

QDate DecDay(int count, QDate date);
QDate IncADay(QDate date);
DateTime IncTime(int minutes, const DateTime &when);
int CurrentYear();
QDate Today();
QDate Workday(QDate date); // this day, or the Monday after its weekend
QDate Bankday(QDate date); // this day, or the next one on which banks move money
QString TodayMMDDYYYY(const QString &format);
