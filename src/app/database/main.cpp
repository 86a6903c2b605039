// korvel-database: makes a database, or brings an older one up to date.

#include "app/database/Backup.h"
#include "app/database/Logins.h"
#include "app/database/Upgrade.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/Logins.h"
#include "foundation/user/User.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QRegularExpression>
#include <QTextStream>
#include <iostream>
#include <termios.h>
#include <unistd.h>

namespace
{
QString ValueOf(const QString &connection, const char *names)
{
    const QRegularExpression part(
        QStringLiteral(R"((?:^|;)\s*(?:%1)\s*=\s*(\{(?:[^}]|\}\})*\}|[^;]*))").arg(QLatin1StringView(names)),
        QRegularExpression::CaseInsensitiveOption);
    QString value = part.match(connection).captured(1).trimmed();
    if (value.startsWith(u'{'))
        value = value.mid(1, value.size() - 2).replace(QStringLiteral("}}"), QStringLiteral("}"));
    return value;
}

QString AskPassword(const QString &user)
{
    std::cerr << "Password of " << user.toStdString() << ": " << std::flush;
    termios shown;
    tcgetattr(STDIN_FILENO, &shown);
    termios hidden = shown;
    hidden.c_lflag &= ~tcflag_t(ECHO);
    tcsetattr(STDIN_FILENO, TCSAFLUSH, &hidden);
    std::string password;
    std::getline(std::cin, password);
    tcsetattr(STDIN_FILENO, TCSAFLUSH, &shown);
    std::cerr << std::endl;
    return QString::fromStdString(password);
}

QString FindPassword(const QString &user, const PasswordFile &passwords)
{
    QString password = qEnvironmentVariable("KORVEL_PASSWORD");
    if (password.isEmpty())
        password = passwords.Find(user);
    if (password.isEmpty() && isatty(STDIN_FILENO))
        password = AskPassword(user);
    if (password.isEmpty()) { // a local server that is new takes it
        password = NewPassword();
        passwords.Add(user, password);
    }
    return password;
}

// The connection string with the password that it may lack.
QString Complete(QString connection, const PasswordFile &passwords)
{
    if (!connection.endsWith(u';'))
        connection += u';';
    const QString user = ValueOf(connection, "UID|User ID");
    if (!user.isEmpty() && ValueOf(connection, "PWD|Password").isEmpty())
        connection += "PWD=" + ConnectionValue(FindPassword(user, passwords)) + ';';
    return connection;
}

void ShowProgress(const QString &stage, int done, int all)
{
    static const bool isTerminal = isatty(STDOUT_FILENO);
    if (!isTerminal && done < all)
        return;
    std::cout << (isTerminal ? "\r" : "") << stage.leftJustified(12).toStdString() << done;
    if (done < all)
        std::cout << " of " << all << std::flush;
    else
        std::cout << "            " << std::endl;
}

int Run(const QCommandLineParser &arguments)
{
    const PasswordFile passwords(arguments.isSet(QStringLiteral("passwords"))
                                     ? arguments.value(QStringLiteral("passwords"))
                                     : GetReadWritePathUser() + QStringLiteral("first-passwords.txt"));
    const QString connection = Complete(arguments.positionalArguments().constFirst(), passwords);
    const QString name = ValueOf(connection, "Database|Initial Catalog");

    QElapsedTimer time;
    time.start();
    TJexDatabase database;
    database.FDisplayErrors = false;
    database.FQueryTimeout = 0;
    database.FNoLoginErrorDisplay = true;
    database.FAppName = QStringLiteral("korvel-database");
    if (!name.isEmpty()) { // it may not exist yet
        static const QRegularExpression part(QStringLiteral(R"((^|;)\s*(Database|Initial Catalog)\s*=[^;]*)"),
                                             QRegularExpression::CaseInsensitiveOption);
        database.DriverConnect(QString(connection).replace(part, QStringLiteral("\\1Database=master")), true);
        for (const auto &[option, work] : {std::pair("backup", &BackUp), std::pair("restore", &Restore)})
            if (const QString folder = arguments.value(QLatin1StringView(option)); !folder.isEmpty()) {
                work(database, name, folder);
                std::cout << "Done: " << option << ", " << QDir(folder).absolutePath().toStdString() << std::endl;
                return 0;
            }
        const QString quoted = QString(name).replace(u']', QStringLiteral("]]"));
        if (database
                .ExecuteCommand(QStringLiteral("SELECT name FROM master..sysdatabases WHERE name = '%1'")
                                    .arg(QString(name).replace(u'\'', QStringLiteral("''"))))
                .isEmpty())
            database.ExecuteCommand(QStringLiteral("CREATE DATABASE [%1]").arg(quoted));
        database.ExecuteCommand(QStringLiteral("USE [%1]").arg(quoted));
    } else {
        database.DriverConnect(connection, true);
    }
    if (!database.Active())
        throw Exception(QStringLiteral("This server or its driver is too old."));

    Upgrade upgrade(database, arguments.value(QStringLiteral("scripts")), ShowProgress);
    if (const QString reports = arguments.value(QStringLiteral("reports")); !reports.isEmpty()) {
        if (!QDir(reports).exists())
            throw Exception(QStringLiteral("The folder %1 does not exist.").arg(reports));
        upgrade.RunOwnReports(reports);
        std::cout << upgrade.Applied() << " new scripts and report templates." << std::endl;
        return 0;
    }
    TJexDatabase copied;
    if (const QString source = arguments.value(QStringLiteral("copy-from")); !source.isEmpty()) {
        copied.FDisplayErrors = false;
        copied.FQueryTimeout = 0;
        copied.DriverConnect(Complete(source, passwords), true);
    }
    upgrade.Run(arguments.isSet(QStringLiteral("sample")), copied.Connected() ? &copied : nullptr);
    const bool isToTry = arguments.isSet(QStringLiteral("sample")) || arguments.isSet(QStringLiteral("auto-login"));
    const int logins = MakeLogins(database, passwords, !isToTry);

    // So that the program logs one of them in by itself: korvel -AUTOLOGIN=file.
    if (const QString file = arguments.value(QStringLiteral("auto-login")); !file.isEmpty() && !QFile::exists(file)) {
        TUser first;
        first.ID = arguments.value(QStringLiteral("user"));
        first.Password = passwords.Find(first.ID);
        first.DataSourceName = ValueOf(connection, "DSN");
        CLOptions.AutoLoginFileName = file;
        CLOptions.WriteAutoLogin(first);
    }

    QTextStream out(stdout);
    if (upgrade.SampleLeftOut())
        out << "The sample data was not added because the database already has employees or customers.\n";
    if (upgrade.ReadersWait())
        out << "Lists may be slow while others are saving. Run this again when nobody is connected.\n";
    if (logins > 0)
        out << logins << " new logins: their first passwords are in " << passwords.Path() << "\n";
    out << "Database " << database.ExecuteCommand(QStringLiteral("SELECT DB_NAME()"))
        << " is up to date: " << upgrade.Applied() << " scripts applied in "
        << QString::number(double(time.elapsed()) / 1000, 'f', 1) << " seconds.\n";
    return 0;
}
} // namespace

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser arguments;
    arguments.setApplicationDescription(QStringLiteral(
        "Creates a Korvel database or updates an older one. No data is lost, and an interrupted run can be repeated.\nIf the connection string has no password, it is taken from KORVEL_PASSWORD or the file of first passwords, or you are asked for it."));
    arguments.addPositionalArgument(QStringLiteral("connection"),
                                    QStringLiteral("ODBC connection string: \"DSN=...;UID=sa;Database=korvel\""));
    arguments.addOption({QStringLiteral("sample"), QStringLiteral("Fill a new database with a made-up agency.")});
    arguments.addOption({QStringLiteral("passwords"),
                         QStringLiteral("File for the first passwords of new logins. Only its owner can read it."),
                         QStringLiteral("file")});
    arguments.addOption({QStringLiteral("auto-login"),
                         QStringLiteral("Create a login file for a user if there is none yet."),
                         QStringLiteral("file")});
    arguments.addOption({QStringLiteral("user"), QStringLiteral("User for the login file."), QStringLiteral("name"),
                         QStringLiteral("RUTH")});
    arguments.addOption({QStringLiteral("backup"),
                         QStringLiteral("Back up the database and the logins to a folder. Others can keep working."),
                         QStringLiteral("folder")});
    arguments.addOption({QStringLiteral("restore"), QStringLiteral("Replace the database with such a backup."),
                         QStringLiteral("folder")});
    arguments.addOption(
        {QStringLiteral("copy-from"),
         QStringLiteral("Copy all data of another database into a new one, to move an agency to another server."),
         QStringLiteral("connection")});
    arguments.addOption(
        {QStringLiteral("reports"),
         QStringLiteral(
             "Only install the agency's own reports from a folder: their templates and the scripts that create their procedures and their rows in CFG_Reports."),
         QStringLiteral("folder")});
    arguments.addOption({QStringLiteral("scripts"), QStringLiteral("Folder of the database's scripts."),
                         QStringLiteral("folder"), QStringLiteral(KORVEL_SCRIPTS)});
    arguments.addHelpOption();
    arguments.process(application);
    if (arguments.positionalArguments().size() != 1)
        arguments.showHelp(2);
    try {
        return Run(arguments);
    } catch (const std::exception &error) {
        std::cerr << std::endl << error.what() << std::endl;
        return 1;
    }
}
