#include "support/DatabaseTest.h"

#include "foundation/Hooks.h"
#include "support/AgencyTest.h"

#include <QFileInfo>

DatabaseTest::DatabaseTest() : DatabaseTest(QString()) {}

DatabaseTest::DatabaseTest(const QString &database) : FDatabase(database)
{
    Replace(Hooks::ShowMessage, [this](const TMessageRecord &message) { FShown << message.MessageString; });
    Replace(Hooks::ShowMessages, [this](const TMessageList &messages) {
        for (const TMessageRecord &message : messages)
            FShown << message.MessageString;
    });
    if (!database.isEmpty())
        CopyAgency(FFolder.path());
    FLayer = std::make_unique<DatabaseLayer>();
    db1->FUserName = QStringLiteral("sa");
    db1->DriverConnect(ConnectionString());
}

DatabaseTest::~DatabaseTest()
{
    FreeForms();
    FLayer.reset();
}

QString DatabaseTest::ConnectionString() const
{
    // Another server with an empty database can take the local one's place: "DRIVER=FreeTDS;SERVER=...;PORT=1433".
    QString server = qEnvironmentVariable("KORVEL_TEST_SERVER");
    if (server.isEmpty())
        server = QStringLiteral("DRIVER=%1/lib/libkorvelsql.so;SERVER=%2")
                     .arg(QStringLiteral(KORVEL_BUILD_DIR), FFolder.path());
    return server + QStringLiteral(";UID=sa;PWD=Try-0ut;DATABASE=%1;").arg(FDatabase);
}

std::unique_ptr<TJexDatabase> DatabaseTest::Connect() const
{
    auto database = std::make_unique<TJexDatabase>();
    database->FUserName = QStringLiteral("sa");
    database->DriverConnect(ConnectionString());
    return database;
}

void DatabaseTest::UseDataSource()
{
    db1->FDataSource = QFileInfo(FFolder.path()).fileName();
    db1->FPassword = QStringLiteral("Try-0ut");
    QFile sources(FFolder.filePath(QStringLiteral("odbc.ini")));
    ASSERT_TRUE(sources.open(QFile::WriteOnly));
    sources.write(QStringLiteral("[%1]\nDriver=%2/lib/libkorvelsql.so\nServer=%3\nDatabase=%4\n")
                      .arg(db1->FDataSource, QStringLiteral(KORVEL_BUILD_DIR), FFolder.path(), FDatabase)
                      .toUtf8());
    qputenv("ODBCINI", sources.fileName().toLocal8Bit());
}

QString DatabaseTest::TakeShown()
{
    return std::exchange(FShown, {}).join(u'\n');
}

bool DatabaseTest::Raises(const std::function<void()> &work)
{
    try {
        work();
    } catch (const ESQLError &) {
        return true;
    }
    return false;
}
