#pragma once

#include <QString>
#include <functional>

// What candidates have written, or what was written of them.
struct TCandidateDocument {
    enum TKind { Resume, Biography, OlderResume } Kind = Resume; // the last lies with an entry of the history
    QString EmployeeID, HistoryID = {}, FileName = {};

    QString Rtf() const; // empty when there is none
    // Opens it in the word processor. What was changed there is stored when it is closed; an empty text deletes it.
    // Asks for the right to change the employee first.
    void Edit(const std::function<void()> &onStored = {}) const;

private:
    void Store(const QString &file) const;
};

bool CanEditDocuments(); // there is a word processor, and the user may use it
