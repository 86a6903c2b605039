#include "matching/Matches.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Messages.h"
#include "screens/bases/BForm.h"

namespace
{
constexpr int DescriptionLength = 50;

// An order without a description gives its match the title of the position.
void InsertMatch(const QString &key, const QString &description, const QString &orderId)
{
    db1->ExecuteCommand(Sql(
        "INSERT INTO QuillonSearches (QuillonKey, QuillonDescription, UserKey, Branch_ID, OrderKey) "
        "SELECT ?, "
        "COALESCE(NULLIF(?, ''), "
        "(SELECT ISNULL(NULLIF(Position_Title, ''), 'Order ' + Order_ID) FROM OrderMaster WHERE Order_ID = ?)), ?, "
        "(SELECT branch_id FROM CFG_UserProfile WHERE User_ID = ?), ? "
        "WHERE NOT EXISTS (SELECT * FROM QuillonSearches WITH (UPDLOCK, HOLDLOCK) WHERE OrderKey = ?)",
        key, description.left(DescriptionLength), orderId, db1->FUserName, db1->FUserName, OrNull(orderId), orderId));
}

// The open lists of matches have a new one.
void TellOfNewMatch()
{
    AfterTransaction([] { TellOpenScreens("UM01", {}); });
}

void RemovePortion(const QString &match, const QList<TCandidate> &candidates)
{
    QStringList keys;
    for (const TCandidate &candidate : candidates)
        keys << candidate.EmployeeID;
    const QString who = " AND Employee_ID IN (" + BuildSQLInList(keys) + ')';
    Transaction transaction(*db1);
    for (const char *table : {"QuillonDetail", "QuillonColumnData"})
        db1->ExecuteCommand(Sql("DELETE FROM ? WHERE QuillonKey = ?", SqlName(table), match) + who);
    for (const TCandidate &candidate : candidates)
        NoteInTrail(match, "Removed Employee - " + candidate.Name + " (" + candidate.EmployeeID + ')');
    transaction.Commit();
}
} // namespace

bool MayChangeMatches()
{
    return MayChange("UM01", "You don't have permission to create or change Quillones.");
}

QString GetQuillonKeyFromOrder(const QString &orderId)
{
    return orderId.isEmpty()
               ? QString()
               : db1->ExecuteCommand(Sql("SELECT QuillonKey FROM QuillonSearches WHERE OrderKey = ?", orderId));
}

QString InitializeQuillon(const QString &orderId, const QString &description)
{
    const QString match = GetQuillonKeyFromOrder(orderId);
    return match.isEmpty() ? NewQuillon(description, orderId) : match;
}

QString NewQuillon(const QString &description, const QString &orderId)
{
    const QString key = db1->ExecuteCommand("EXECUTE FetchNextSequence Quillon");
    InsertMatch(key, description, orderId);
    TellOfNewMatch();
    return orderId.isEmpty() ? key : GetQuillonKeyFromOrder(orderId); // a colleague may have been faster
}

QString AssignQuillonKeyToOrder(const QString &match, const QString &orderId)
{
    if (GetQuillonKeyFromOrder(orderId) == match)
        return {};
    const QString user =
        db1->ExecuteCommand(Sql("SELECT User_ID FROM CFG_LOCK WHERE Table_Name = 'Quillon' AND ID = ?", match));
    if (user.isEmpty()) {
        db1->ExecuteCommand(Sql("EXECUTE JexOM_CopyQuillonToOrder ?, ?", match, orderId));
        TellOfNewMatch();
    }
    return user;
}

void AddCandidates(const QString &match, const QStringList &employees)
{
    if (match.isEmpty() || employees.isEmpty())
        return;
    Transaction transaction(*db1);
    for (const QString &list : BuildSQLInLists(employees))
        db1->ExecuteCommand(Sql("INSERT INTO QuillonDetail (QuillonKey, Employee_ID) SELECT ?, Employee_ID "
                                "FROM EmployeeMaster "
                                "WHERE Employee_ID NOT IN (SELECT Employee_ID FROM QuillonDetail WHERE QuillonKey = ?) "
                                "AND Employee_ID IN (",
                                match, match) +
                            list + ')');
    NoteInTrail(match, employees.size() == 1 ? employees.first() : QString("Added %1 Employees").arg(employees.size()));
    transaction.Commit();
}

void RemoveCandidates(const QString &match, const QList<TCandidate> &candidates)
{
    static int portion = 100;
    for (qsizetype removed = 0; removed < candidates.size();) {
        const QList<TCandidate> some = candidates.mid(removed, portion);
        try {
            std::optional<QuietErrors> quiet;
            if (some.size() > 1)
                quiet.emplace(*db1);
            RemovePortion(match, some);
            removed += some.size();
        } catch (const Exception &) {
            portion = 1; // one by one it turns out who can't be removed
            if (some.size() > 1)
                continue;
            ShowText("Error deleting employee " + some.first().Name + " from the Quillon temp tables", mtError);
            throw;
        }
    }
}

void NoteInTrail(const QString &match, const QString &action)
{
    db1->ExecuteCommand(Sql("EXECUTE JexUM_INSERT_AUDIT_TRAIL ?, ?", match, action.left(255)));
}
