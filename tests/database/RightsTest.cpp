// What users may not write, they can't write by any way: workstations install what lies in the database.
#include "support/AgencyTest.h"

#include "foundation/database/SqlText.h"

namespace
{
constexpr const char *Protected[] = {
    "JexSysWorkstationFiles", "JexSysConfig",   "CFG_CONFIGURATION",           "CFG_UserProfile",
    "CFG_SystemFile",         "SECURITY_GROUP", "SECURITY_GROUP_MEMBER",       "SECURITY_GROUP_OBJECT",
    "SECURITY_OBJECT",        "USERROLE",       "PHYSICAL_SS_BRANCH_PRIVILEGE"};

class Rights : public AgencyTest
{
protected:
    // A recruiter's own connection.
    std::unique_ptr<TJexDatabase> Recruiter()
    {
        db1->ExecuteCommand("ALTER LOGIN RUTH WITH PASSWORD = 'Re-cru1t'");
        auto own = std::make_unique<TJexDatabase>();
        own->FDisplayErrors = false;
        own->DriverConnect(ConnectionString().replace("UID=sa", "UID=RUTH").replace("PWD=Try-0ut", "PWD=Re-cru1t"),
                           true);
        return own;
    }
};
} // namespace

TEST_F(Rights, AUserWritesNoPackagesSettingsUsersOrRights)
{
    const auto own = Recruiter();
    ASSERT_TRUE(own->Active());
    for (const char *table : {"OSColumn", "QuillonColumn"}) // searches run what stands there
        EXPECT_TRUE(Raises([&] { own->ExecuteCommand(QString("UPDATE %1 SET JoinClause = ''").arg(table)); })) << table;
    for (const char *table : Protected)
        EXPECT_TRUE(Raises([&] { own->ExecuteCommand(QString("DELETE FROM dbo.%1 WHERE 1 = 0").arg(table)); }))
            << table;
    for (const char *statement :
         {"EXECUTE JexConfigWriteString 'Korvel\\BuildMin', '99-Z9'", "EXECUTE SECURITY_BRANCH_HELPER 'RUTH', '2', 1",
          "EXECUTE SECURITY_GROUP_HELPER 'USERADD', '(ALL)', 'RUTH'", "EXECUTE JexUpLoad '28-T0SETUP.EXE'",
          "EXECUTE BINARY_WSF_MERGE_ROW 'chunk', '28-T0SETUP.EXE', 0", "SELECT * FROM ServiceSecret",
          "UPDATE CFG_USERPROFILE_ACTIVE SET Code = 'X' WHERE 1 = 0"})
        EXPECT_TRUE(Raises([&] { own->ExecuteCommand(statement); })) << statement;
}

TEST_F(Rights, SecretsAreReadByTheProcedureAlone)
{
    db1->ExecuteCommand(
        "UPDATE JexSysConfig SET ValueString = 'portal-pw' WHERE ConfigKey = 'Wrenlow\\UtilityPassword' "
        "UPDATE CFG_UserProfile SET DataFrenzy_Password = 'own-pw', Title = 'Recruiter' "
        "WHERE User_ID IN ('RUTH', 'OWEN')");
    const auto own = Recruiter();
    EXPECT_EQ(own->ExecuteCommand("SELECT COUNT(*) FROM JexSysConfig WHERE ValueString LIKE '%-pw'"), "0");
    EXPECT_EQ(own->ExecuteCommand("SELECT COUNT(*) FROM CFG_UserProfile WHERE DataFrenzy_Password = 'own-pw'"), "0");
    EXPECT_EQ(own->ConfigSysReadNamed("Wrenlow\\UtilityPassword"), "portal-pw");
    EXPECT_EQ(own->ConfigSysReadNamed("CFG_UserProfile\\RUTH\\DataFrenzy_Password"), "own-pw");
    EXPECT_EQ(own->ConfigSysReadNamed("CFG_UserProfile\\OWEN\\DataFrenzy_Password"), "");
    // What a form stores unchanged stays, what it clears goes.
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET DataFrenzy_Password = DataFrenzy_Password WHERE User_ID = 'RUTH' "
                        "UPDATE JexSysConfig SET ValueString = '' WHERE ConfigKey = 'Wrenlow\\UtilityPassword'");
    EXPECT_EQ(own->ConfigSysReadNamed("CFG_UserProfile\\RUTH\\DataFrenzy_Password"), "own-pw");
    EXPECT_EQ(own->ConfigSysReadNamed("Wrenlow\\UtilityPassword"), "");
}
