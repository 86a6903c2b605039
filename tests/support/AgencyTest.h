#pragma once

#include "support/DatabaseTest.h"

// A test with db1 on the sample agency: 200 employees, 40 customers, their orders, timecards, checks and invoices. Each
// test has a copy of its own, whose original is made once for each build.
class AgencyTest : public DatabaseTest
{
protected:
    AgencyTest() : DatabaseTest(QStringLiteral("korvel")) {}
};

// Copies the server with the sample agency into an empty folder. Its sa has the password that DatabaseTest uses.
void CopyAgency(const QString &folder);

// Runs korvel-database on a server's folder. The answer is its exit code; output takes what it said.
int RunDatabaseTool(const QString &folder, const QStringList &arguments, std::string *output = nullptr);
