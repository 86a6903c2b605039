#pragma once

#include "foundation/database/Database.h"
#include "support/ScreenTest.h"

#include <QTemporaryDir>

// A test with db1 connected to a local server of its own, in a folder that goes with the test. The database is empty:
// tests that need the program's tables derive from AgencyTest.
class DatabaseTest : public ScreenTest
{
protected:
    DatabaseTest();
    ~DatabaseTest() override;

    QString ConnectionString() const; // for further connections
    std::unique_ptr<TJexDatabase> Connect() const;

    // The texts of the errors and messages shown since the last call, one a line.
    QString TakeShown();
    // Runs the work: true when it ended with ESQLError.
    static bool Raises(const std::function<void()> &work);

    explicit DatabaseTest(const QString &database);
    QTemporaryDir FFolder;
    QString FDatabase;

private:
    QStringList FShown;
    std::unique_ptr<DatabaseLayer> FLayer;
};
