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
    // Has db1 stand for a data source of the system, as after a login: further connections can be made like it. No two
    // tests share a name, for the driver manager remembers for a while what it has read of one.
    void UseDataSource();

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
