#include "support/VirtualDisplay.h"

#include <QDir>
#include <QElapsedTimer>
#include <QStandardPaths>
#include <QThread>

static constexpr int Patience = 60'000; // for what a busy computer starts

VirtualDisplay::VirtualDisplay() : Environment(QProcessEnvironment::systemEnvironment())
{
    Environment.remove("QT_QPA_PLATFORM");
}

VirtualDisplay::~VirtualDisplay()
{
    for (QProcess *process : {&FManager, &FDisplay}) {
        process->kill();
        process->waitForFinished();
    }
}

QString VirtualDisplay::Missing()
{
    for (const char *tool : {"Xvfb", "openbox", "xdotool", "import"})
        if (QStandardPaths::findExecutable(tool).isEmpty())
            return tool;
    return {};
}

// The server tells the number of the display that it has found free. It must not begin anew when a program has left it
// and no other is there yet: that would end a window manager that is just starting.
bool VirtualDisplay::Start()
{
    FDisplay.start("Xvfb",
                   {"-displayfd", "1", "-screen", "0", "1280x800x24", "-dpi", "96", "-nolisten", "tcp", "-noreset"});
    QByteArray number;
    while (!number.contains('\n')) {
        if (!FDisplay.waitForReadyRead(Patience))
            return false;
        number += FDisplay.readAllStandardOutput();
    }
    Environment.insert("DISPLAY", ':' + QString::fromLatin1(number).trimmed());
    FManager.setProcessEnvironment(Environment);
    FManager.start("openbox", QStringList());
    // A window that comes while the manager is still starting may never be shown.
    QElapsedTimer time;
    for (time.start(); time.elapsed() < Patience; QThread::msleep(50))
        if (Tool("xprop", {"-root", "_NET_SUPPORTING_WM_CHECK"}).contains("window id"))
            return true;
    return false;
}

QString VirtualDisplay::Tool(const QString &program, const QStringList &arguments) const
{
    QProcess tool;
    tool.setProcessEnvironment(Environment);
    tool.start(program, arguments);
    tool.waitForFinished();
    return QString::fromUtf8(tool.readAllStandardOutput());
}

bool VirtualDisplay::Window(const QString &title) const
{
    QElapsedTimer time;
    for (time.start(); time.elapsed() < Patience; QThread::msleep(50))
        if (!Tool("xdotool", {"search", "--onlyvisible", "--name", title}).isEmpty()) {
            QThread::msleep(500);
            return true;
        }
    Picture("run-stopped");
    return false;
}

QString VirtualDisplay::ActiveWindow() const
{
    return Tool("xdotool", {"getactivewindow"}).trimmed();
}

QString VirtualDisplay::Title(const QString &window) const
{
    return Tool("xdotool", {"getwindowname", window}).trimmed();
}

void VirtualDisplay::Keys(const QStringList &keys) const
{
    Tool("xdotool", QStringList{"key", "--delay", "60"} + keys);
    QThread::msleep(300);
}

void VirtualDisplay::Type(const QString &text, const QStringList &then) const
{
    Tool("xdotool", {"type", "--delay", "30", text});
    if (!then.isEmpty())
        Keys(then);
}

void VirtualDisplay::Click(int x, int y) const
{
    Tool("xdotool", {"mousemove", QString::number(x), QString::number(y), "click", "1"});
    QThread::msleep(300);
}

void VirtualDisplay::Picture(const QString &name) const
{
    QDir().mkpath(KORVEL_BUILD_DIR "/pictures");
    Tool("import", {"-window", "root", KORVEL_BUILD_DIR "/pictures/" + name + ".png"});
}
