#include "platform/forms/Application.h"

#include <QDateTime>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <unistd.h>

namespace
{
// The off-screen platform tells again and again what it has no screen for.
void PrintMessage(QtMsgType, const QMessageLogContext &, const QString &text)
{
    if (!text.contains(QLatin1String("does not support ")))
        fprintf(stderr, "%s\n", qUtf8Printable(text));
}

// The sample agency is made on the day of the tests, and they name days of the months around it: so it is the same day
// whenever they are run. KORVEL_TEST_DAY=2028-02-29 tries another one. Programs that a test starts have its clock.
void KeepTheDay(char **argv)
{
    if (qEnvironmentVariableIsSet("KORVEL_CLOCK_SHIFT"))
        return;
    const QDateTime now = QDateTime::currentDateTime();
    const QDate day = QDate::fromString(qEnvironmentVariable("KORVEL_TEST_DAY", "2027-01-01"), Qt::ISODate);
    const qint64 shift = now.secsTo(QDateTime(day, now.time()));
    qputenv("KORVEL_CLOCK_SHIFT", QByteArray::number(shift));
    if (shift == 0)
        return;
    const QByteArray others = qgetenv("LD_PRELOAD");
    qputenv("LD_PRELOAD", KORVEL_BUILD_DIR "/lib/libtest_clock.so" + (others.isEmpty() ? others : ':' + others));
    execv("/proc/self/exe", argv);
    perror("The tests can't be given their day");
}
} // namespace

// Every test runs inside an application, so that any of them can make windows.
int main(int argc, char **argv)
{
    KeepTheDay(argv);
    // Off-screen there is a screen all the same: one as people have it.
    if (const QByteArray platform = qgetenv("QT_QPA_PLATFORM"); platform.isEmpty() || platform == "offscreen")
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" KORVEL_SOURCE_DIR "/tests/support/screen.json");
    // What the program asks has to run on every SQL Server.
    qputenv("KORVELSQL_STRICT", "1");
    // The settings of whoever runs the tests stay as they are.
    const QTemporaryDir ownFiles;
    qputenv("XDG_DATA_HOME", ownFiles.path().toLocal8Bit());
    testing::InitGoogleTest(&argc, argv);
    qInstallMessageHandler(PrintMessage);
    Application application(argc, argv);
    return RUN_ALL_TESTS();
}
