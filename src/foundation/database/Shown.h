#pragma once

#include "foundation/database/NamedRow.h"
#include "platform/Exception.h"

#include <QElapsedTimer>
#include <vector>

class TJexDatabase;

// Between reading and acting a colleague voids, approves, prints, deletes. So what a decision rests on is compared with
// the database once more, in the transaction that acts on it. Dialogs do so by themselves for what their fields and
// chosen rows were loaded with (TBaseOKCancelForm), commands on rows of a list by Act. Whatever else was read:
//
//     TShown shown;
//     const TNamedRow batch = shown.Read(*db1, Sql("SELECT COUNT(*) AS Payments FROM ... WHERE batch_id = ?", batch));
//     if (!Confirmed(...))
//         return;
//     StoreInTransaction(*db1, [&](Transaction &) {
//         shown.Expect(*db1);
//         ...
//     });

// Somebody was quicker. Nothing was done, and the message says what has changed and, where that is known, by whom.
class ENotAsShown : public Exception
{
    using Exception::Exception;
};

// One value that isn't as it was shown, or the whole record.
struct TValueChanged {
    QString What = {}, Was = {}, Is = {};
    bool Gone = false, Come = false;
};
std::vector<TValueChanged> Changes(const TNamedRow &shown, const TNamedRow &now);
[[noreturn]] void RaiseNotAsShown(const std::vector<TValueChanged> &changes, const QString &who, const QString &advice);
inline constexpr char SeeItNow[] = "Nothing was done, and you see it now as it is. If that is right, please try again.";
inline constexpr char OpenItAgain[] = "Nothing was done. Please open it again to see it as it is.";

// Who has changed one of these records ("EM00000013") since then, as the audit trail knows it. Empty: it doesn't.
QString WhoHasChanged(TJexDatabase &database, const QStringList &records, const QElapsedTimer &since);

// What a transaction reads while this lives stays as it is until the transaction ends: nobody comes between the
// comparison and the deed. Where two compare the same thing at once, the server takes back one of them (EDeadlock).
class HoldWhatIsRead
{
public:
    explicit HoldWhatIsRead(TJexDatabase &database);
    ~HoldWhatIsRead();
    HoldWhatIsRead(const HoldWhatIsRead &) = delete;
    HoldWhatIsRead &operator=(const HoldWhatIsRead &) = delete;

private:
    TJexDatabase &FDatabase;
    bool FHolds;
};

// The same statement but for its values: it asks about another record.
bool SameQuestion(const QString &a, const QString &b);

class TShown
{
public:
    // The first row of a query; its columns carry the names that a user is told ("SELECT Amount AS [Check Amount]").
    TNamedRow Read(TJexDatabase &database, const QString &statement);
    void Forget() { FAnswers.clear(); }
    bool Empty() const { return FAnswers.empty(); }
    void Expect(TJexDatabase &database, const char *advice = OpenItAgain) const; // raises ENotAsShown

private:
    struct Answer {
        QString Statement;
        TNamedRow Row;
    };
    std::vector<Answer> FAnswers;
    QElapsedTimer FSince;
};
