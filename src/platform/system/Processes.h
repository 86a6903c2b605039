#pragma once

#include <QList>
#include <QStringList>
#include <functional>

// Other programs that run on this machine.

// The processes that run a program's file, whoever has started them; without this one.
QList<qint64> ProcessesOf(const QString &program);

// Asks another program of ours to close as if its user had closed the window: it may ask what to do with unsaved work.
void RequestClose(qint64 process);
void OnCloseRequest(std::function<void()> close); // what this program does then

bool RunsWith(const QString &argument); // some program was started with it

QStringList RunningProcesses(); // "name  id" each, by their names

void EndProcess(qint64 process); // at once, whatever it is doing

// Which process of another program has a file open, or one of a folder: one for each path, 0 for none. All open files
// are looked through once, however many paths there are; `Holds` looks at those of one process only.
QList<qint64> HoldersOf(const QStringList &paths);
bool Holds(qint64 process, const QString &path);

// A name that one program on this machine can hold at a time, whoever runs it: until it lets go, or ends.
class MachineGate
{
public:
    explicit MachineGate(const QString &name) : FName(name) {}
    ~MachineGate() { Release(); }
    MachineGate(const MachineGate &) = delete;
    MachineGate &operator=(const MachineGate &) = delete;

    bool Take(); // true also when it is held already
    void Release();
    bool Held() const { return FSocket >= 0; }
    static bool IsTaken(const QString &name) { return !MachineGate(name).Take(); }

private:
    QString FName;
    int FSocket = -1;
};

// Held by whoever waits to replace the programs of a folder, until they are replaced.
inline QString InstallationIn(const QString &programs)
{
    return QStringLiteral("Korvel Installing: ") + programs;
}
