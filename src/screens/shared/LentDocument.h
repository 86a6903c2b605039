#pragma once

#include <QDateTime>
#include <QElapsedTimer>
#include <QString>
#include <QStringList>
#include <QTemporaryDir>
#include <functional>
#include <memory>

// A document of ours that the user reads or writes in another program. No screen waits for that program: he goes on
// working, and `closed` is called, between two events, when the document was closed there. By then the screen may be
// gone and the record changed or deleted, so `closed` looks at it anew, and raises when the text can't be stored.
//
//     const auto letter = std::make_shared<TLentDocument>("Welcome.rtf");
//     ... write letter->File
//     letter->Edit([=](bool changed) { ... read letter->File });
//
// What isn't stored is the user's own: a changed document without `closed`, one that couldn't be stored, and what he
// has saved beside it under other names. It goes to his Documents, and he is told. One that was left empty takes no
// other's place: there was no room to save it.
class TLentDocument : public std::enable_shared_from_this<TLentDocument>
{
public:
    using TClosed = std::function<void(bool changed)>;
    // `of` names what the document belongs to, where that must not be open twice.
    explicit TLentDocument(const QString &fileName, const QString &of = {});

    void Edit(TClosed closed = {});          // in the word processor
    void Open(TClosed closed = {});          // in the program for its kind
    std::shared_ptr<TLentDocument> OrLent(); // the same as it was opened before: two copies would both be changed
    void Release() { FClosed = {}; }         // it isn't stored any more
    bool IsWritten() const;                  // an office program has it open, not only one that shows it

    static bool IsLent(const QString &of);
    static QStringList Written();  // those in which somebody may still be writing
    static void AwaitAll();        // at the program's end: what is still being written is stored, too
    static void TakeUpAbandoned(); // at its start: what it had lent when it was broken off

private:
    QTemporaryDir FFolder; // its own: what lies there besides was saved by the user

public:
    const QString File;

private:
    void Lend(TClosed closed);
    static void FindHolders(bool ofAll);
    static void WatchAll();
    void Watch();
    bool Store(bool changed);
    void Return();
    bool Changed() const;
    bool IsEmptied() const;
    bool IsWatched() const { return FSinceOpened.isValid(); } // the word processor tells by itself when it closes one

    const QString FOf;
    QString FProblem; // why it couldn't be stored
    QByteArray FBefore;
    QDateTime FSavedAt;
    TClosed FClosed;
    QElapsedTimer FSinceOpened;
    qint64 FHolder = 0; // the process that has it open
    int FSeen = 0;      // how often in a row it was in use by a program
};

// Stores what was written for an employee. Raises when the right to do so was taken away meanwhile, or the employee
// deleted.
void StoreForEmployee(const QString &employeeId, const std::function<void()> &store);

inline QString ResumeOf(const QString &employeeId)
{
    return "Resume " + employeeId;
}
