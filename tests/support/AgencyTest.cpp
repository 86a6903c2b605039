#include "support/AgencyTest.h"

#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "screens/register/ScreenSequence.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QLockFile>
#include <QProcess>
#include <algorithm>
#include <dlfcn.h>

namespace
{
const auto Build = QStringLiteral(KORVEL_BUILD_DIR), Tool = Build + QStringLiteral("/bin/korvel-database"),
           Driver = Build + QStringLiteral("/lib/libkorvelsql.so");

// What the database is made of: another one is needed as soon as any of it changes.
QString Origin()
{
    QStringList parts;
    const qint64 shift = qEnvironmentVariableIntValue("KORVEL_CLOCK_SHIFT"); // differs where a test begins at a moment
    const auto add = [&](const QFileInfo &file) {
        parts << file.filePath() + QString::number(file.lastModified().toMSecsSinceEpoch() - shift * 1000);
    };
    add(QFileInfo(Tool));
    add(QFileInfo(Driver));
    for (const char *folder : {"/database", "/resources/reports"}) {
        QDirIterator files(QLatin1StringView(KORVEL_SOURCE_DIR) + QLatin1StringView(folder), QDir::Files,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            files.next();
            add(files.fileInfo());
        }
    }
    std::ranges::sort(parts);
    return QString::fromLatin1(
        QCryptographicHash::hash(parts.join(u'\n').toUtf8(), QCryptographicHash::Md5).toHex().first(12));
}

void Copy(const QString &from, const QString &to)
{
    QDir().mkpath(to);
    for (const QString &name : QDir(from).entryList(QDir::Files))
        if (name != u"processes" && !QFile::copy(from + u'/' + name, to + u'/' + name))
            throw Exception(QStringLiteral("%1 cannot be copied to %2").arg(from + u'/' + name, to));
}
} // namespace

int RunDatabaseTool(const QString &folder, const QStringList &arguments, std::string *output, const char *database)
{
    QProcess tool;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert(QStringLiteral("KORVEL_PASSWORD"), QStringLiteral("Try-0ut"));
    tool.setProcessEnvironment(environment);
    tool.setProcessChannelMode(QProcess::MergedChannels);
    tool.start(Tool, QStringList{QStringLiteral("Driver=%1;Server=%2;UID=sa;Database=%3").arg(Driver, folder, database),
                                 QStringLiteral("--passwords"), folder + QStringLiteral("/first-passwords.txt")} +
                         arguments);
    tool.waitForFinished(-1);
    const QByteArray said = tool.readAll();
    if (output)
        *output = said.toStdString();
    return tool.exitStatus() == QProcess::NormalExit ? tool.exitCode() : -1;
}

void CopyAgency(const QString &folder)
{
    const QString all = Build + QStringLiteral("/test-agency/"), origin = Origin(),
                  original =
                      all + origin + qEnvironmentVariable("KORVEL_TEST_DAY").left(10); // its dates count from then
    QDir().mkpath(all);
    QLockFile lock(all + QStringLiteral("lock"));
    lock.setStaleLockTime(0);
    lock.lock(); // one test makes it, the others wait
    if (!QFile::exists(original)) {
        for (const QString &old : QDir(all).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
            if (!old.startsWith(origin))
                QDir(all + old).removeRecursively();
        const QString unfinished = original + QStringLiteral(".new");
        QDir().mkpath(unfinished);
        std::string said;
        if (RunDatabaseTool(unfinished, {QStringLiteral("--sample")}, &said) != 0)
            throw Exception(QStringLiteral("The sample agency cannot be made: ") + QString::fromStdString(said));
        if (!QDir().rename(unfinished, original))
            throw Exception(unfinished + QStringLiteral(" cannot be renamed"));
    }
    Copy(original, folder);
}

void MoveClock(qint64 seconds)
{
    static const auto move = reinterpret_cast<void (*)(long long)>(dlsym(RTLD_DEFAULT, "MoveClock"));
    if (seconds != 0)
        move(seconds);
}

AtNewYear::AtNewYear() : FMoved(QDateTime::currentDateTime().secsTo(QDateTime(QDate(2027, 1, 1), QTime::currentTime())))
{
    MoveClock(FMoved);
    qunsetenv("KORVEL_TEST_DAY");
    qputenv("KORVEL_CLOCK_SHIFT", QByteArray::number(FShift.toLongLong() + FMoved)); // for what the test starts
}

AtNewYear::~AtNewYear()
{
    MoveClock(-FMoved);
    qputenv("KORVEL_TEST_DAY", FDay);
    qputenv("KORVEL_CLOCK_SHIFT", FShift);
}

AgencyTest::AgencyTest() : DatabaseTest(QStringLiteral("korvel"))
{
    Replace(User, {});
    Replace(JexSecurityManager, {});
    ScreenInfo.ReadScreenIDs();
    User.ID = QStringLiteral("RUTH");
    User.ReadSettings(*db1);
    if (const QString user = qEnvironmentVariable("KORVEL_TEST_USER"); !user.isEmpty())
        LogIn(user);
}

AgencyTest::~AgencyTest()
{
    FreeForms();
}

QString AgencyTest::PasswordOf(const QString &user) const
{
    QFile file(FFolder.filePath(QStringLiteral("first-passwords.txt")));
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n'))
        if (line.section(u'\t', 0, 0) == user)
            return line.section(u'\t', 1);
    ADD_FAILURE() << "The agency has no user " << qPrintable(user);
    return {};
}

void AgencyTest::LogIn(const QString &user, const Rights &rights)
{
    if (!rights.empty()) {
        const auto server = Connect();
        server->ExecuteCommand(Sql("DELETE SECURITY_GROUP_MEMBER WHERE UserKey = ?", user));
        server->ExecuteCommand(Sql("INSERT SECURITY_GROUP (Name) VALUES ('Test') INSERT SECURITY_GROUP_MEMBER "
                                   "VALUES (@@IDENTITY, ?)",
                                   user));
        for (const auto &[object, level] : rights)
            server->ExecuteCommand(
                Sql("INSERT SECURITY_GROUP_OBJECT SELECT GroupKey, ?, ? FROM SECURITY_GROUP WHERE Name = 'Test'",
                    object, int(level)));
    }
    db1->FUserName = user;
    db1->DriverConnect(ConnectionString().replace(QStringLiteral("UID=sa;PWD=Try-0ut"),
                                                  QStringLiteral("UID=%1;PWD={%2}").arg(user, PasswordOf(user))));
    User = {};
    User.ID = user;
    User.ReadSettings(*db1);
    JexSecurityManager.Initialize(*db1);
}

QString AgencyTest::Save()
{
    Press(Qt::Key_F9);
    Serve();
    return TakeMessages();
}

QString AgencyTest::Stored(const QString &query)
{
    return db1->ExecuteCommand(query).trimmed();
}

QString AgencyTest::Stored(const char *column, const QString &key)
{
    const QString table = QString::fromLatin1(column).section(u'.', 0, 0);
    const QString first = db1->ExecuteCommand(
        Sql("SELECT COLUMN_NAME FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_NAME = ? AND ORDINAL_POSITION = 1", table));
    return Stored(Sql("SELECT ? FROM ? WHERE ? = ?", SqlName(QString::fromLatin1(column).section(u'.', 1)),
                      SqlName(table), SqlName(first), key));
}

void AgencyTest::Configure(const QString &key, const QString &value)
{
    db1->ExecuteCommand(Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = ? IF @@ROWCOUNT = 0 "
                            "INSERT JexSysConfig (ConfigKey, DataType, ValueString) VALUES (?, 'S', ?)",
                            value, key, key, value));
}
