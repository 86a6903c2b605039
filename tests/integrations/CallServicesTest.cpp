#include "desktop/workstation/Workstation.h"
#include "matching/matching.h"
#include "screens/dialogs/AskFile.h"
#include "support/AgencyTest.h"

#include <QTemporaryDir>

class CallServices : public AgencyTest
{
protected:
    CallServices()
    {
        Replace(WorkStation, {});
        FExport = Stored("INSERT INTO EXPORT_LIST (FormatCode, QuillonKey) VALUES ('C05', '00000001') "
                         "INSERT INTO EXPORT_LIST_MEMBERSHIP (export_id, employee_id) "
                         "SELECT MAX(export_id), '00000004' FROM EXPORT_LIST SELECT MAX(export_id) FROM EXPORT_LIST");
    }
    bool Fetch(const char *password, const char *site)
    {
        WhenModal([=](TForm &login) {
            Type(&login, "pdedUserID", "ruth");
            Type(&login, "pdedPassword", password);
            if (!Control(&login, "pdedWebsite")->isVisible()) // it is known already
                Click(&login, "btnOptions");
            Type(&login, "pdedWebsite", site);
            Click(&login, "btnOK");
            if (login.Showing())
                Click(&login, "btnCancel");
        });
        return MatchingHooks::CallService({.Service = "C05", .Match = "00000001", .ExportID = FExport});
    }
    QString Result() { return Stored("SELECT MAX(call_result + ': ' + call_detail) FROM EXPORT_LIST_MEMBERSHIP"); }
    QString FExport;
};

TEST_F(CallServices, TheirLibraryBringsResultsAndNothingElse)
{
    EXPECT_TRUE(Fetch("s3cret", "calls.example"));
    EXPECT_EQ(Result(), "Accepted: It's fine; GO");
    EXPECT_EQ(WorkStation.CallEmAllLogin, "ruth");
    EXPECT_EQ(WorkStation.CallEmAllPassword, ""); // nobody asked to keep it

    const QString planned = Stored("SELECT COUNT(*) FROM Planner");
    EXPECT_FALSE(Fetch("s3cret", "evil.example"));
    EXPECT_TRUE(
        TakeMessages().startsWith("Error inserting into the database: the service's response would change more"));
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM Planner"), planned);
    EXPECT_EQ(Result(), "Accepted: It's fine; GO");

    Answer(mrYes);
    EXPECT_FALSE(Fetch("wrong", "calls.example"));
    const QString messages = TakeMessages();
    EXPECT_TRUE(messages.startsWith("Error getting call results into temporary file"));
    EXPECT_TRUE(messages.endsWith("ruth may not log in at calls.example"));
}

TEST_F(CallServices, ListsAndResultsAlsoGoByFiles)
{
    const QTemporaryDir folder;
    const QString list = folder.filePath("list.txt"), saved = folder.filePath("saved.txt");
    const auto write = [](const QString &name, const QByteArray &text) {
        QFile file(name);
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(text) == text.size());
    };
    write(list, "Ann,Lee,5035550100");
    Replace(ExportFileHook, [&](const QString &, const QString &) { return saved; });
    const MatchingHooks::TCallService upload{"C05", "00000001", FExport, list, "Monday"};
    WhenModal([&](TForm &login) { Click(&login, "btnFile"); });
    EXPECT_TRUE(MatchingHooks::CallService(upload));
    EXPECT_TRUE(QFile::exists(saved));

    const QString phone = Stored("SELECT dbo.DigitsOnly(ISNULL(NULLIF(MobilePhone, ''), Phone)) FROM EmployeeMaster "
                                 "WHERE Employee_ID = '00000004'");
    db1->ExecuteCommand("UPDATE EXPORT_LIST_MEMBERSHIP SET Phone = '" + phone +
                        "' UPDATE EmployeeMaster SET MobilePhone = '5035550188' WHERE Employee_ID = '00000004'");
    write(saved,
          "Phone Number,Call Status,Length\r\n1" + phone.toUtf8() + ",\"Yes, please\",0:40\r\n9995550000,No,0:02\r\n");
    WhenModal([&](TForm &login) { Click(&login, "btnFile"); });
    EXPECT_TRUE(MatchingHooks::CallService({.Service = "C05", .Match = "00000001", .ExportID = FExport}));
    EXPECT_EQ(Result(), "Yes, please: Length: 0:40");
    EXPECT_EQ(TakeMessages(), "Call results loaded: 1\nPhone numbers that are not on the list: 1");
}
