#pragma once

#include <QDate>
#include <QString>
#include <gtest/gtest.h>

// Failed comparisons show texts and dates, not their bytes.

inline void PrintTo(const QString &text, std::ostream *out)
{
    *out << '"' << text.toStdString() << '"';
}

inline void PrintTo(QDate date, std::ostream *out)
{
    *out << date.toString(Qt::ISODate).toStdString();
}

inline void PrintTo(QTime time, std::ostream *out)
{
    *out << time.toString(Qt::ISODateWithMs).toStdString();
}
