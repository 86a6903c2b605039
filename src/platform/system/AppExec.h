#pragma once

#include "platform/Exception.h"

#include <QElapsedTimer>
#include <QStringList>
#include <functional>
#include <memory>

class QProcess;

class EAppExec : public Exception
{
    using Exception::Exception;
};
class EAppExecChDir : public EAppExec // the working folder cannot be entered
{
    using EAppExec::EAppExec;
};
class EAppExecWinExec : public EAppExec // the program cannot be started
{
    using EAppExec::EAppExec;
};

// Starts another program.
//
//     TAppExec program;
//     program.ExeName = "soffice";
//     program.ExeParams = {"--calc", file};    // each entry is one argument, as it is: no quotes are needed
//     program.Execute();
class TAppExec
{
public:
    QString ExeName;
    QStringList ExeParams;
    bool ChangeDir = true; // the program works in ExePath, when there is one
    bool Wait = false;     // Execute returns when the program has ended; the screen stays alive meanwhile
    std::function<void(int exitCode)> Ended; // of one that isn't waited for: called when it ends, between two events
    int TimeLimit = 0;       // seconds, of one that is waited for: then it is ended, and Execute raises EAppExec; such
                             // a program gets no more than 4 GB of memory
    QByteArray Input;        // for its standard input: a password may not stand on a command line
    bool KeepOutput = false; // of one that is waited for: what it writes comes into Output
    QByteArray Output;

    const QString &ExePath() const { return FExePath; }
    void SetExePath(const QString &folder); // without a slash at its end, unless it is a root
    void Clear();                           // name, folder and parameters

    void Execute();                            // raises one of the errors above
    void Start();                              // the first half of it: others can be started before the wait
    void Await();                              // the second half, where Wait is set
    int ErrNo() const { return FErrNo; }       // why the last start failed; 0: it did not, -1: none since Clear
    int ExitCode() const { return FExitCode; } // of the program that was waited for
    QString GetErrorString() const;            // the text of ErrNo; empty for 0

private:
    [[noreturn]] void FailToStart();

    std::shared_ptr<QProcess> FProcess; // the one that is waited for; given up, it ends
    QElapsedTimer FTime;
    QString FExePath, FSystemMessage;
    int FErrNo = 0;
    int FExitCode = 0;
};
