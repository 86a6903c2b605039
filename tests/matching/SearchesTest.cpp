// Full-text searches from the typed text to the hits.
#include "support/AgencyTest.h"

#include "foundation/database/SqlText.h"
#include "matching/search/Searches.h"

namespace
{
class Searches : public AgencyTest
{
protected:
    Searches()
    {
        for (const auto &[employee, text] : {std::pair("00000001", "TAX ACCOUNTANT, MANAGES AUDITS IN IT"),
                                             std::pair("00000002", "TAX CLERK AND PROJECT MANAGER"),
                                             std::pair("00000003", "ACCOUNTANT. LATER A LONG TIME WITHOUT ANY TAX"),
                                             std::pair("00000004", "WELDER")}) {
            db1->ExecuteCommand(Sql("DELETE FROM Resume WHERE Employee_ID = ?", employee));
            db1->ExecuteCommand(Sql("INSERT INTO Resume (Employee_ID, Resume_Text) VALUES (?, ?)", employee, text));
        }
        db1->ExecuteCommand("DELETE FROM Resume WHERE Employee_ID > '00000004'");
    }

    static QString Found(const QString &typed, TQueryForm form, const char *scope = "/ACTRES/")
    {
        const QString key = RunNewSearch({.PrettySearchText = typed, .SearchType = scope, .Form = form});
        return key.isEmpty() ? QString("nothing was run")
                             : db1->GetOneColumn(Sql("SELECT CONVERT(int, ObjectKey) FROM WORK_FennickResults "
                                                     "WHERE SearchKey = ? ORDER BY ObjectKey",
                                                     key),
                                                 1)
                                   .join(' ');
    }
};
} // namespace

TEST_F(Searches, FindWhatTheServersFullTextSearchWould)
{
    using enum TQueryForm;
    EXPECT_EQ(Found("tax accountant", Basic), "1 3");
    EXPECT_EQ(Found("tax -accountant", Basic), "2");
    EXPECT_EQ(Found("\"tax accountant\"", Basic), "1");
    EXPECT_EQ(Found("welder OR clerk", Advanced), "2 4");
    EXPECT_EQ(Found("tax AND NOT (audits OR clerk)", Advanced), "3");
    EXPECT_EQ(Found("accountant NEAR tax", Advanced), "1 3");
    EXPECT_EQ(Found("\"manag*\"", Advanced), "1 2");
    EXPECT_EQ(Found("IT", Basic), "1"); // a trade, and no word to ignore
    EXPECT_EQ(Found("managing", FreeText), "1");
}

TEST_F(Searches, LookOnlyAtThePeopleOfTheirScope)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Status = '2' WHERE Employee_ID = '00000001'");
    db1->ExecuteCommand("DELETE FROM EmployeeApplication WHERE Employee_ID IN ('00000001', '00000002', '00000003')");
    db1->ExecuteCommand("INSERT INTO EmployeeApplication (Employee_ID, Application_Date) "
                        "VALUES ('00000001', '20240630 17:00'), ('00000002', '20240701')");
    TSearchScope scope{.ActiveResumes = true};
    const auto found = [&] { return Found("tax", TQueryForm::Basic, qPrintable(scope.Text())); };
    scope.Status = "2";
    EXPECT_EQ(found(), "1");
    scope.Status.clear();
    scope.ByApplication = true;
    scope.AppliedTo = QDate(2024, 6, 30);
    EXPECT_EQ(scope.Text(), "/ACTRES//APPDATE:NULL:'06/30/2024'/");
    EXPECT_EQ(found(), "1");

    const TSearchScope read = TSearchScope::FromText("/ACTRES//BIO//APPDATE:'01/01/2024':NULL//STATUS='A'/");
    EXPECT_TRUE(read.ActiveResumes && read.Biographies && !read.Comments && !read.IsMixed());
    EXPECT_EQ(read.AppliedFrom, QDate(2024, 1, 1));
    EXPECT_FALSE(read.AppliedTo.isValid());
    EXPECT_EQ(read.Status, "A");
}

TEST_F(Searches, ReadStoredDocumentsAndKeepPayrollMatters)
{
    db1->ExecuteCommand("EXECUTE JexSetAttachment '00000001', 1, 'Old.rtf', 0x7B5C727466312053617820506C617965727D");
    db1->ExecuteCommand("UPDATE History SET Comment = 'Garnishment zebra', IsPayrollRelated = 1 "
                        "WHERE History_ID = '00000002'");
    EXPECT_EQ(Found("player", TQueryForm::Basic, "/ARCRES/"), "1");
    EXPECT_EQ(Found("zebra", TQueryForm::Basic, "/COM/"), "2"); // the administrator may see them
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsPayrollEdit = 0 WHERE User_ID = 'SA'");
    EXPECT_EQ(Found("zebra", TQueryForm::Basic, "/COM/"), ""); // who only looks at payroll may not
}

TEST_F(Searches, ThatFailLeaveNoTrace)
{
    EXPECT_EQ(Found("the", TQueryForm::Basic), "nothing was run");
    EXPECT_TRUE(TakeMessages().contains("only ignored words"));
    EXPECT_EQ(Found("tax AND AND clerk", TQueryForm::Advanced), "nothing was run");
    EXPECT_TRUE(TakeMessages().contains("not valid"));
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM FennickRecentSearches WHERE PrettySearchText LIKE 'tax AND%'"),
              "0");
}

TEST_F(Searches, KeepTheirHitsWhileTheyAreOpen)
{
    const QString open = RunNewSearch({.PrettySearchText = "tax", .SearchType = "/ACTRES/"});
    for (int i = 0; i < 21; ++i)
        Found(QString("welder %1").arg(i), TQueryForm::Basic);
    EXPECT_TRUE(db1->DoesTableRowExist("WORK_FennickResults", Sql("SearchKey = ?", open)));
    EXPECT_EQ(TakeMessages(), "");
    Found("welder OR clerk", TQueryForm::Basic);
    EXPECT_TRUE(TakeMessages().contains("choose Advanced"));
}

TEST_F(Searches, GoIntoTheLibraryAndComeBack)
{
    const TFennickSearch search{.PrettySearchText = "tax OR law", .SearchType = "/BIO/", .Form = TQueryForm::Advanced};
    const QString key = RunNewSearch(search);
    const QString entry = AddUpdateSearchLibrary(key, search, true, "Lawyers");
    const TFennickSearch read = GetCriteriaFromLibrary(entry);
    EXPECT_EQ(read.PrettySearchText, search.PrettySearchText);
    EXPECT_EQ(read.SearchType, search.SearchType);
    EXPECT_EQ(read.Form, search.Form);
    EXPECT_EQ(GetFennickCriteria(key).LibraryKey, entry);
    db1->ExecuteCommand(Sql("EXECUTE USER_HAND_OVER ?, 'OWEN'", db1->FUserName)); // nobody else sees it
    EXPECT_EQ(db1->GetOneColumn("EXECUTE GRID_vwFennickLibrary '1', 'OWEN'", 1), QStringList("Lawyers"));
}
