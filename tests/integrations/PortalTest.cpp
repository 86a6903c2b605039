#include "foundation/database/SqlText.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/PortalAccount.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QThreadPool>

class Portal : public AgencyTest
{
protected:
    static void Set(const char *key, const QString &value)
    {
        db1->ExecuteCommand(Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = ?", value, key));
    }
};

TEST_F(Portal, WelcomesPeopleWhoseOwnerIsThere)
{
    QByteArray asked;
    int status = 200;
    LoopbackServer server([&](const QByteArray &request) {
        asked = request;
        return LoopbackServer::Answer{"", status};
    });
    Set("Wrenlow\\UtilityURL", server.Address() + "/utility.asp");
    Set("Wrenlow\\UtilityPassword", "a&b");
    Set("Wrenlow\\site_id", "");
    db1->ExecuteCommand(
        "UPDATE EmployeeMaster SET UserOwner = (SELECT MIN(User_ID) FROM CFG_UserProfile WHERE Active = 1) "
        "WHERE Employee_ID = '00000004'");
    const auto welcome = [&](const char *context, const char *address) {
        asked.clear();
        OpenScreen(TLoader::SendEmployeeWelcomeLetter, {.Key = "00000004", .Context = context, .More = {"", address}});
        QThreadPool::globalInstance()->waitForDone(); // the user goes on meanwhile
        Serve();
    };
    welcome("", "ray@example.com");
    EXPECT_TRUE(asked.startsWith("POST /utility.asp"));
    EXPECT_TRUE(asked.contains("password=a%26b&option=candidate_welcome&candidate_id=00000004&email=ray%40example.com"))
        << asked.constData();
    EXPECT_EQ(TakeMessages(), "Welcome letter sent\n\nray@example.com");

    const TOpenRequest again{.Key = "00000004", .Context = "", .More = {"", "ray@example.com"}};
    OpenScreen(TLoader::SendEmployeeWelcomeLetter, again); // before the portal has answered
    OpenScreen(TLoader::SendEmployeeWelcomeLetter, again);
    EXPECT_TRUE(TakeMessages().startsWith("This has already been sent."));
    QThreadPool::globalInstance()->waitForDone();
    Serve();
    EXPECT_EQ(TakeMessages(), "Welcome letter sent\n\nray@example.com");

    asked.clear();
    welcome("NEW", "ray@example.com"); // not wanted for new ones
    EXPECT_TRUE(asked.isEmpty());

    Set("Wrenlow\\SendEmployeeWelcomeEmail", "Yes");
    welcome("NEW", "ray@example.com");
    EXPECT_TRUE(asked.contains("candidate_welcome"));
    EXPECT_EQ(TakeMessages(), "");

    asked.clear(); // who applied over the portal is registered there
    db1->ExecuteCommand("UPDATE EmployeeMaster SET WebAccount = 'ray' WHERE Employee_ID = '00000004'");
    TPortalAccount::Welcome(TPortalAccount::Employee, "00000004", {});
    QThreadPool::globalInstance()->waitForDone();
    EXPECT_TRUE(asked.isEmpty());

    welcome("", "");
    EXPECT_EQ(TakeMessages(), "No welcome letter sent.\n\nEmployee does not have a valid email address.");
    status = 500; // a refusal is no letter
    welcome("", "ray@example.com");
    EXPECT_TRUE(TakeMessages().startsWith("No welcome letter sent."));
}
