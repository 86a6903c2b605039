#include "platform/forms/Application.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace
{
// The off-screen platform tells again and again what it has no screen for.
void PrintMessage(QtMsgType, const QMessageLogContext &, const QString &text)
{
    if (!text.contains(QLatin1String("does not support ")))
        fprintf(stderr, "%s\n", qUtf8Printable(text));
}
} // namespace

// Every test runs inside an application, so that any of them can make windows.
int main(int argc, char **argv)
{
    // Off-screen there is a screen all the same: one as people have it.
    if (const QByteArray platform = qgetenv("QT_QPA_PLATFORM"); platform.isEmpty() || platform == "offscreen")
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" KORVEL_SOURCE_DIR "/tests/support/screen.json");
    // The settings of whoever runs the tests stay as they are.
    const QTemporaryDir ownFiles;
    qputenv("XDG_DATA_HOME", ownFiles.path().toLocal8Bit());
    testing::InitGoogleTest(&argc, argv);
    qInstallMessageHandler(PrintMessage);
    Application application(argc, argv);
    return RUN_ALL_TESTS();
}
