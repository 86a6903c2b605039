#pragma once

#include <QDate>
#include <QStringList>

// What somebody does with the program, as its screens send it. Tests take such steps by chance, in any order.
struct Step {
    const char *Name;
    const char *Offered; // records with what the step needs of them
    const char *Do;      // with their columns as variables; @day is one around the turn of the year
};

// The records that a step can take now, each as variables with their values.
QStringList Offered(const Step &step);
QString Statement(const Step &step, QDate day, const QString &record);
