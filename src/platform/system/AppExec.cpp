#include "platform/system/AppExec.h"

#include "platform/forms/Messages.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QProcess>
#include <QStandardPaths>
#include <csignal>
#include <memory>
#include <sys/resource.h>
#include <unistd.h>
#include <utility>

namespace
{
enum { NoExecution = -1, FileNotFound = 2, PathNotFound = 3, NotStarted = 5 };

// So that what it starts can be ended with it. A small document of a stranger may unpack to more than a computer has
// room for: the program ends then, and others go on.
void BeApart()
{
    constexpr rlim_t gigabyte = 1 << 30;
    constexpr rlimit memory{4 * gigabyte, 4 * gigabyte}, file{gigabyte, gigabyte};
    setsid();
    setrlimit(RLIMIT_DATA, &memory);
    setrlimit(RLIMIT_FSIZE, &file);
}

// With what it has started, where it leads a session of its own.
void End(QProcess *process)
{
    if (process->state() != QProcess::NotRunning) {
        kill(-pid_t(process->processId()), SIGKILL);
        process->kill();
        process->waitForFinished();
    }
    delete process;
}

} // namespace

void TAppExec::SetExePath(const QString &folder)
{
    FExePath = folder;
    const bool isRoot = FExePath.size() == 1 || (FExePath.size() == 3 && FExePath[1] == u':');
    if (!isRoot && (FExePath.endsWith(u'/') || FExePath.endsWith(u'\\')))
        FExePath.chop(1);
}

void TAppExec::Clear()
{
    ExeName.clear();
    FExePath.clear();
    ExeParams.clear();
    FErrNo = NoExecution;
}

void TAppExec::Execute()
{
    Start();
    if (Wait)
        Await();
}

void TAppExec::Start()
{
    FErrNo = 0;
    FExitCode = 0;
    const QString folder = ChangeDir ? FExePath : QString();
    if (!folder.isEmpty() && !QFileInfo(folder).isDir()) {
        FErrNo = PathNotFound;
        throw EAppExecChDir(GetErrorString());
    }

    auto process = std::make_unique<QProcess>();
    process->setProgram(ExeName);
    process->setArguments(ExeParams);
    process->setWorkingDirectory(folder);
    process->setProcessChannelMode(KeepOutput ? QProcess::ForwardedErrorChannel : QProcess::ForwardedChannels);
    if (!Wait && Input.isEmpty() && !Ended) {
        if (!process->startDetached())
            FailToStart();
        return;
    }
    if (TimeLimit > 0)
        process->setChildProcessModifier(BeApart);
    process->start();
    if (!process->waitForStarted(-1)) {
        FSystemMessage = process->errorString();
        FailToStart();
    }
    process->write(Input);
    process->closeWriteChannel();
    if (!Wait) {
        // Free, as one without input is: it goes on when this program ends.
        QObject::connect(process.get(), &QProcess::finished, process.get(), [process = process.get(), ended = Ended] {
            process->deleteLater();
            if (ended)
                Later(qApp, [ended, code = process->exitCode()] { ended(code); });
        });
        process.release()->waitForBytesWritten();
        return;
    }
    FProcess = {process.release(), End};
    FTime.start();
}

void TAppExec::Await()
{
    const std::shared_ptr<QProcess> process = std::exchange(FProcess, nullptr);
    while (process->state() != QProcess::NotRunning) {
        if (TimeLimit > 0 && FTime.elapsed() > TimeLimit * 1000LL)
            throw EAppExec(ExeName + QStringLiteral(" did not finish in time"));
        process->waitForFinished(20);
        ProcessMessages();
    }
    FExitCode = process->exitCode();
    Output = KeepOutput ? process->readAllStandardOutput() : QByteArray();
}

void TAppExec::FailToStart()
{
    const bool exists = QFileInfo::exists(ExeName) || !QStandardPaths::findExecutable(ExeName).isEmpty();
    FErrNo = exists ? NotStarted : FileNotFound;
    throw EAppExecWinExec(GetErrorString());
}

QString TAppExec::GetErrorString() const
{
    switch (FErrNo) {
    case 0:
        return {};
    case NoExecution:
        return QStringLiteral("No execution");
    case FileNotFound:
        return QStringLiteral("File '%1' was not found").arg(ExeName);
    case PathNotFound:
        return QStringLiteral("Path '%1' was not found").arg(FExePath);
    default:
        return QStringLiteral("'%1' could not be started. %2").arg(ExeName, FSystemMessage).trimmed();
    }
}
