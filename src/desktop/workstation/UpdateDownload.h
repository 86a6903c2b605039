#pragma once

#include <QFile>
#include <QSemaphore>
#include <memory>

class MachineGate;
class QThread;
class TJexDatabase;

// Another connection with a connection's login, for work beside it.
std::unique_ptr<TJexDatabase> OwnConnection(const TJexDatabase &like, const QString &appName);

// Copies a program package from the database into a folder, slice by slice over a connection of its own. What an
// earlier run has fetched isn't fetched again. The administrator sees how far each workstation is.
class UpdateDownload
{
public:
    UpdateDownload(const QString &package, const QString &folder); // raises Exception when the file can't be written
    ~UpdateDownload();

    bool Step(); // the next slice; true when the package is complete, under its own name
    int Percent() const;
    // Goes on by itself while the user works, with the pauses that are configured. The gate is held meanwhile.
    void Start(std::unique_ptr<MachineGate> gate);

private:
    void Log(const QString &state);
    int Pause() const;

    std::unique_ptr<TJexDatabase> FDatabase;
    QString FPackage, FFolder, FState;
    QFile FFile;
    qint64 FTotal = 0;
    std::unique_ptr<QThread> FThread;
    QSemaphore FStop;
};
