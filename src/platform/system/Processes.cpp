#include "platform/system/Processes.h"

#include "platform/forms/Handler.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSocketNotifier>

#include <climits>
#include <csignal>
#include <dirent.h>
#include <filesystem>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace
{
constexpr int closeSignal = SIGUSR1;
int CloseRequests = -1;

bool Runs(const std::filesystem::path &process, const QString &program)
{
    std::error_code error;
    const std::filesystem::path file = std::filesystem::read_symlink(process / "exe", error);
    if (error != std::errc::permission_denied)
        return !error && QString::fromStdString(file.string()) == program;
    // Another user's process shows its name alone.
    QFile command(QString::fromStdString((process / "cmdline").string()));
    return command.open(QIODevice::ReadOnly) &&
           QFileInfo(QString::fromLocal8Bit(command.readAll().split('\0').first())).fileName() ==
               QFileInfo(program).fileName();
}

std::string Whole(const QString &path)
{
    return QFile::encodeName(QFileInfo(path).canonicalFilePath()).toStdString();
}

bool IsWithin(std::string_view file, const std::string &path)
{
    return !path.empty() && file.starts_with(path) && (file.size() == path.size() || file[path.size()] == '/');
}

// By the links alone: to ask for the files behind them takes much longer.
void EachOpenFile(qint64 process, const std::function<void(std::string_view file)> &work)
{
    DIR *files = opendir(("/proc/" + std::to_string(process) + "/fd").c_str());
    if (!files) // another user's, or it has ended
        return;
    while (const dirent *handle = readdir(files)) {
        char name[PATH_MAX];
        if (const ssize_t length = readlinkat(dirfd(files), handle->d_name, name, sizeof name); length > 0)
            work({name, std::size_t(length)});
    }
    closedir(files);
}
} // namespace

QList<qint64> ProcessesOf(const QString &program)
{
    const QString file = QFileInfo(program).canonicalFilePath();
    QList<qint64> processes;
    std::error_code error;
    for (const auto &entry : std::filesystem::directory_iterator("/proc", error)) {
        const qint64 id = QString::fromStdString(entry.path().filename().string()).toLongLong();
        if (id > 0 && id != QCoreApplication::applicationPid() && Runs(entry.path(), file))
            processes << id;
    }
    return processes;
}

bool RunsWith(const QString &argument)
{
    for (const QString &id : QDir(QStringLiteral("/proc")).entryList({QStringLiteral("[0-9]*")}, QDir::Dirs)) {
        QFile command(QStringLiteral("/proc/%1/cmdline").arg(id));
        if (command.open(QIODevice::ReadOnly) && command.readAll().split('\0').contains(argument.toLocal8Bit()))
            return true;
    }
    return false;
}

QStringList RunningProcesses()
{
    QStringList processes;
    for (const QString &id : QDir(QStringLiteral("/proc")).entryList({QStringLiteral("[0-9]*")}, QDir::Dirs)) {
        QFile name(QStringLiteral("/proc/%1/comm").arg(id));
        if (name.open(QIODevice::ReadOnly))
            processes.append(QString::fromLocal8Bit(name.readLine().trimmed()).leftJustified(40) + u' ' + id);
    }
    processes.sort(Qt::CaseInsensitive);
    return processes;
}

void RequestClose(qint64 process)
{
    kill(pid_t(process), closeSignal);
}

void OnCloseRequest(std::function<void()> close)
{
    CloseRequests = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
    On(new QSocketNotifier(CloseRequests, QSocketNotifier::Read, QCoreApplication::instance()),
       &QSocketNotifier::activated, [close = std::move(close)] {
           eventfd_t count;
           eventfd_read(CloseRequests, &count);
           close();
       });
    std::signal(closeSignal, [](int) { eventfd_write(CloseRequests, 1); });
}

void EndProcess(qint64 process)
{
    kill(pid_t(process), SIGKILL);
}

QList<qint64> HoldersOf(const QStringList &paths)
{
    QList<qint64> holders(paths.size());
    std::vector<std::string> sought;
    for (const QString &path : paths)
        sought.push_back(Whole(path));
    if (!paths.isEmpty())
        for (const QString &id : QDir(QStringLiteral("/proc")).entryList({QStringLiteral("[0-9]*")}, QDir::Dirs))
            if (const qint64 process = id.toLongLong(); process != QCoreApplication::applicationPid())
                EachOpenFile(process, [&](std::string_view file) {
                    for (std::size_t i = 0; i < sought.size(); ++i)
                        if (IsWithin(file, sought[i]))
                            holders[qsizetype(i)] = process;
                });
    return holders;
}

bool Holds(qint64 process, const QString &path)
{
    bool holds = false;
    if (process > 0)
        EachOpenFile(process, [&, whole = Whole(path)](std::string_view file) { holds |= IsWithin(file, whole); });
    return holds;
}

// A socket without a file: the system forgets it with the program that holds it.
bool MachineGate::Take()
{
    if (Held())
        return true;
    sockaddr_un place{};
    place.sun_family = AF_UNIX;
    const QByteArray name = "korvel-" + QCryptographicHash::hash(FName.toUtf8(), QCryptographicHash::Sha1).toHex();
    std::copy(name.begin(), name.end(), place.sun_path + 1);
    FSocket = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(FSocket, reinterpret_cast<const sockaddr *>(&place),
             socklen_t(offsetof(sockaddr_un, sun_path) + 1 + std::size_t(name.size()))) != 0)
        Release();
    return Held();
}

void MachineGate::Release()
{
    if (Held())
        close(FSocket);
    FSocket = -1;
}
