#pragma once

#include <QString>

// What candidates have written, or what was written of them.
struct TCandidateDocument {
    enum TKind { Resume, Biography, OlderResume } Kind = Resume; // the last lies with an entry of the history
    QString EmployeeID, HistoryID = {}, FileName = {};

    QString Rtf() const; // empty when there is none
    // Opens it in the word processor and stores what was changed there; true when something was. An empty text deletes
    // it. Asks for the right to change the employee first.
    bool Edit() const;

private:
    void Store(const QString &rtf, const QString &plain) const;
    [[noreturn]] void KeepAside(const QString &file) const;
};

bool CanEditDocuments(); // there is a word processor, and the user may use it
