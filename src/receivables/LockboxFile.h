#pragma once

#include "foundation/values/Currency.h"

#include <QDate>
#include <QSet>
#include <QStringList>
#include <functional>
#include <vector>

class TNamedRow;

// What a bank reports of the checks that customers have sent to its lockbox, in lines of 80 characters.
struct LockboxDocument {
    int Line = 0;
    QString Key, Profile = {}; // an empty key: the check names no document
    Currency Amount = {};
    QStringList Problems = {};
};
struct LockboxCheck {
    int Line = 0;
    QString Lockbox, Batch; // the bank's
    Currency Amount;
    QString Number, RoutingNumber, Account;
    QString Checkbook, Customer, Profile; // whose money it is; empty: nobody knows
    QStringList Problems;                 // of the check as a whole
    std::vector<LockboxDocument> Documents;

    QString Reference() const; // by which it is known again when the file comes a second time
    bool HasProblems() const;
};

class LockboxFile
{
public:
    enum Layout { Standard, Harris };
    explicit LockboxFile(Layout layout) : FLayout(layout) {}

    // Reads and verifies. Raises Exception in words for the user when the file can't be taken at all. Whoever waits is
    // asked whether to go on without a check that can't be read, when the bank's total is another one, or when the end
    // is missing; otherwise nothing is taken.
    using Question = std::function<bool(const QString &question)>;
    void Read(const QString &path, const Question &goOn = {});
    const std::vector<LockboxCheck> &Checks() const { return FChecks; }
    QString Summary() const;
    int ProblemCount() const; // documents of checks that have one

    // Writes pending payments in one transaction. The standard layout leaves out checks with problems and fills the
    // given batch; the other opens a batch for each of the bank's, and keeps every check that wasn't imported before.
    void Save(const QString &batch, QDate date) const;

private:
    void ReadStandard(const QStringList &lines);
    void ReadHarris(const QStringList &lines);
    QStringList ReadableLines(QStringList lines, const Question &goOn);
    bool IsWhole(const QStringList &lines, const Question &goOn) const;
    void Verify();
    void VerifyDocuments();
    void VerifyDocument(LockboxDocument &document, const TNamedRow &known) const;
    void FindCustomers();
    static QSet<int> Imported(const std::vector<LockboxCheck> &checks); // the places of those that came before
    QStringList Statements(const LockboxCheck &check, const QString &payment, const QString &batch, QDate date) const;
    Layout FLayout;
    QString FPrefix, FStagingProfile;
    Currency FTrailer;     // what the bank says that it all comes to
    bool FLeftOut = false; // checks that can't be read
    std::vector<LockboxCheck> FChecks;
};
