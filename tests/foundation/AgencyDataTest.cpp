#include "support/AgencyTest.h"

#include "foundation/Hooks.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/HereIAm.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"

#include <thread>

namespace
{
class AgencyData : public AgencyTest
{
protected:
    static void SetKey(const QString &key, const QString &value)
    {
        if (db1->ExecuteDeleteCommand(Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = ?", value, key)))
            db1->ExecuteCommand(Sql("INSERT INTO JexSysConfig (ConfigKey, ValueString) VALUES (?, ?)", key, value));
    }
    static QString Any(const char *column, const char *table)
    {
        return db1->ExecuteCommand(QStringLiteral("SELECT TOP 1 %1 FROM %2 WHERE %1 IS NOT NULL").arg(column, table));
    }
};

TEST_F(AgencyData, ConfigurationKeysAreRead)
{
    constexpr TSetting Try{"Korvel\\Try"};
    SetKey(Try, "a, b;c|d--e f");
    EXPECT_EQ(db1->ConfigSysValueList(Try), (QStringList{"A", "B", "C", "D", "EF"}));
    const std::pair<const char *, bool> cases[] = {{"1", true},  {"y", true},  {"True", true},
                                                   {"0", false}, {"N", false}, {"", false}};
    for (const auto &[value, yes] : cases) {
        SetKey(Try, value);
        EXPECT_EQ(db1->ConfigSysYesNo(Try), yes) << value;
    }
    EXPECT_EQ(db1->ConfigSysReadNamed("Korvel\\It's not there"), u"");
    EXPECT_EQ(db1->LoginMode(), lmSQL);
    EXPECT_FALSE(db1->TrainingDatabase());
}

TEST_F(AgencyData, ARecordIsLockedForOneWorkstation)
{
    const auto other = Connect();
    other->FUserName = "PAULA";
    {
        const RecordLock lock(*other, "EmployeeMaster", "1234");
        EXPECT_TRUE(Raises([] { db1->SQLCheckOut("EmployeeMaster", "1234", 0, 2); }));
        EXPECT_TRUE(TakeShown().startsWith("Employee number 1234 is in use by PAULA since "));
    }
    const TLockHandle mine = db1->SQLCheckOut("EmployeeMaster", "1234");
    EXPECT_EQ(db1->ExecuteCommand("SELECT User_ID FROM CFG_LOCK WHERE ID = '1234'"), u"sa");
    db1->SQLCheckIn(mine);
    db1->SQLCheckIn(mine); // given back already
    const TLockHandle whole = db1->SQLCheckOut("IMPORT_IIF", " ");
    EXPECT_EQ(db1->ExecuteCommand("SELECT ID FROM CFG_LOCK WHERE Table_Name = 'IMPORT_IIF'"), u"table");
    EXPECT_TRUE(Raises([&] { other->SQLCheckOut("IMPORT_IIF", ""); }));
    EXPECT_TRUE(TakeShown().startsWith("The import of hours is in use by sa since "));
    db1->SQLCheckIn(whole);

    // What a workstation has left behind when it died is free.
    db1->ExecuteCommand(
        "INSERT INTO CFG_LOCK VALUES ('99999', 'EmployeeMaster', '1234', 'R', 'PAULA', GETDATE(), NULL)");
    db1->SQLCheckIn(db1->SQLCheckOut("EmployeeMaster", "1234"));
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK"), u"0");
}

// Its number was that of a workstation that died, and a colleague is just freeing a record of that one.
TEST_F(AgencyData, ANewWorkstationIsKnownToBeThere)
{
    const auto workstation = Connect();
    const QString name = "Connection " + workstation->ExecuteCommand("SELECT @@SPID");
    db1->ExecuteCommand(Sql("EXECUTE sp_getapplock ?, 'Exclusive', 'Session'", name));
    std::thread connects([&] { workstation->ExecuteCommand("JexWKS_CLIENT_DBCONNECT"); });
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    db1->ExecuteCommand(Sql("EXECUTE sp_releaseapplock ?, 'Session'", name));
    connects.join();
    EXPECT_EQ(workstation->ExecuteCommand(Sql("SELECT APPLOCK_MODE('public', ?, 'Session')", name)), "Exclusive");
}

TEST_F(AgencyData, TheUserHasTheRightsOfTheProfile)
{
    db1->ExecuteCommand("UPDATE CFG_UserProfile "
                        "SET IsPayrollView = 1, IsPayrollEdit = 0, IsFullSSNVisible = 1, "
                        "DefaultRoleTab = 'Recruiting' WHERE USER_ID = 'NINA'");
    TUser nina;
    nina.ID = "NINA";
    nina.ReadSettings(*db1);
    EXPECT_TRUE(nina.Name.startsWith("Nina "));
    EXPECT_TRUE(nina.IsPayrollView && nina.IsSSNEdit && !nina.IsPayrollEdit);
    EXPECT_EQ(nina.DefaultRoleTab, u"Recruiting");

    nina.TwitterAccessToken = "t'1";
    nina.SaveTwitterConfigKeys(false);
    EXPECT_EQ(TakeShown(), u"This user is not authorized for Twitter access");
    nina.TwitterAccessSecret = nina.TwitterAuthorizationPin = "2";
    db1->ExecuteCommand("DELETE FROM JexSysConfig WHERE ConfigKey = 'Korvel\\Twitter\\AccessToken'");
    nina.SaveTwitterConfigKeys(false);
    EXPECT_EQ(TakeShown(), u"The Twitter config keys have been updated");
    TUser nobody;
    nobody.ID = "NOBODY";
    nobody.ReadSettings(*db1);
    EXPECT_EQ(nobody.Name + nobody.TwitterAccessToken, u"t'1"); // the agency's own
    EXPECT_FALSE(nobody.IsPayrollView || TwitterConfigurationEnabled);
}

TEST_F(AgencyData, ClassificationsCanBeRestricted)
{
    SetKey("Employee\\InactiveClassifications", "XX");
    SetKey("Employee\\ClassificationVsInactiveMsg", "%s is for inactive employees.");
    SetKey("Employee\\RestrictiveClassifications", "VIP");
    SetKey("Employee\\RestrictiveClassificationUsers", "Nina");
    TUser leo, nina;
    leo.ID = "LEO";
    nina.ID = "NINA";
    EXPECT_TRUE(leo.CheckEmployeeClassification("XX - Gone", true, *db1));
    EXPECT_EQ(TakeShown(), u"XX - Gone is for inactive employees.");
    EXPECT_FALSE(leo.CheckEmployeeClassification("XX - Gone", false, *db1));
    EXPECT_TRUE(leo.CheckEmployeeClassification("VIP - Star", true, *db1));
    EXPECT_EQ(TakeShown(), u"Your user ID does not have access to change this classification to VIP - Star.");
    EXPECT_FALSE(nina.CheckEmployeeClassification("VIP - Star", true, *db1));
}

TEST_F(AgencyData, CodesAndRecordsAreFound)
{
    EXPECT_EQ(GetCodeDescription("OR", "CodeGeoState"), u"Oregon");
    EXPECT_EQ(DescriptionToCode("Oregon", "CodeGeoState"), u"OR");
    const QString branch = Any("BRANCH_ID", "CFG_BranchProfile"), employee = Any("EMPLOYEE_ID", "EmployeeMaster");
    EXPECT_EQ(GetCodeDescription(branch, "cfg_branchprofile"),
              db1->ExecuteCommand(Sql("SELECT Branch_Name FROM CFG_BranchProfile WHERE BRANCH_ID = ?", branch)));
    EXPECT_TRUE(BranchIDToTaxGroup(branch).contains(" - "));
    EXPECT_TRUE(RecordExists(ctEmployee, employee));
    EXPECT_FALSE(RecordExists(ctDivision, "no' such"));
    EXPECT_FALSE(AnyBillingDataForCust(""));

    // Every question finds its tables and columns.
    const QString skill = Any("Code", "IO_Skill");
    EXPECT_EQ(GetCodeInfo(skill, "Skill"), GetCodeInfo("'" + skill + "'", "skill"));
    for (const char *type : {"Industry", "SOC", "DOT", "WCCode", "Supplement"})
        EXPECT_EQ(GetCodeInfo("no'such", type), u"");
    VendorIDToVendorName("1");
    EXPECT_EQ(TransactionCategoryCode(TransactionCategoryDescription(1)),
              TransactionCategoryDescription(1).isEmpty() ? 0 : 1);
    const QString place = Any("GeoLocationKey", "CodeGeoLocation");
    const AddressInfo info = GeoLocationKeyToAddressInfo(place);
    EXPECT_TRUE(AddressInfoText(info, "|").startsWith(info.City + ", " + info.StateCode + "|"));
    AddressIdToGeoLocationKey("1");
    CheckbookIDToBranchID("x");
    DefaultPaymentAddress("x");
    CorporationAndDepartmentFromBillingProfileKey("1");
    GetFirstLastAdvancedScheduleAssignmentDates(*db1, "1", "1");
    EmployeeHasPayrollHistory("1");
    EmployeeHasPayrollMaster(employee);
    AnyBillingDataForDiv("1");
    RemoveInactivesFromHotList();
    EXPECT_EQ(GetDefaultOrMin("IO_Skill"), db1->ExecuteCommand("SELECT MIN(Code) FROM IO_Skill"));
    Replace(Hooks::CodeList, [](const QString &) { return QStringList{"DEFAULT=B2 - Second", "A1"}; });
    EXPECT_EQ(GetDefaultOrMin("IO_Skill"), u"B2");
    EXPECT_EQ(TakeShown(), u"");
}

TEST_F(AgencyData, TheTimecardWeekEndsOnItsDay)
{
    const QDate today = QDate::currentDate();
    for (int day = 1; day <= 7; ++day) { // Sunday to Saturday
        SetKey("TimecardManager\\DayWeekending", QString::number(day));
        const QDate end = LastDayOfPreviousTimecardWeek();
        EXPECT_EQ(end.dayOfWeek() % 7 + 1, day);
        EXPECT_TRUE(end <= today && end > today.addDays(-7));
    }
}

TEST_F(AgencyData, BillingRoutinesShowRatesAndRanges)
{
    const QStringList rate = db1->GetArrayString("SELECT TOP 1 Billing_Code, Branch_ID FROM JobBillRate");
    db1->ExecuteCommand(
        Sql("UPDATE JobBillRate SET Pay_Rate_A = 1234.56 WHERE Billing_Code = ? AND Branch_ID = ?", rate[0], rate[1]));
    EXPECT_TRUE(GetBillingCodeAll(rate[0], rate[1]).contains("1234.56       Pay Rate A (PayGrade A)"));
    EXPECT_EQ(GetBillingCodeAll("none", rate[1]), u"");
    GetBillingCodeDescription(rate[0]);

    const QStringList stage = db1->GetArrayString("SELECT TOP 1 Code, probability_max FROM CodeOrderPipelineStage");
    EXPECT_FALSE(InvalidPipelineProbability(stage[1].toInt(), stage[0]));
    EXPECT_TRUE(InvalidPipelineProbability(stage[1].toInt() + 1, stage[0]));
    EXPECT_TRUE(TakeShown().startsWith("The probability entered ("));
}

TEST_F(AgencyData, BranchSecurityGuardsRecords)
{
    SetKey("Security\\BranchFilter", "BRANCH");
    const QString employee =
        db1->ExecuteCommand("SELECT TOP 1 EMPLOYEE_ID FROM EmployeeMaster WHERE branch_id IS NOT NULL");
    const bool listed =
        !db1->ExecuteCommand(Sql("SELECT BranchKey FROM SecurityFilterUserBranches "
                                 "WHERE BranchKey = (SELECT branch_id FROM EmployeeMaster WHERE EMPLOYEE_ID = ?)",
                                 employee))
             .isEmpty();
    EXPECT_EQ(CheckBranchSecurity("EM", employee), listed);
    EXPECT_EQ(TakeShown().isEmpty(), listed);
    for (const char *context : {"CBP", "DV", "CT", "OM", "OA", "??"})
        EXPECT_TRUE(CheckBranchSecurity(context, "no'such"));
    EXPECT_EQ(TakeShown(), u"");
}

TEST_F(AgencyData, RegistrationCodesNameThePerson)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET CreateDatetime = '11/9/2008' "
                        "WHERE EMPLOYEE_ID = (SELECT MIN(EMPLOYEE_ID) FROM EmployeeMaster)");
    const QString id = db1->ExecuteCommand("SELECT MIN(EMPLOYEE_ID) FROM EmployeeMaster");
    CreateWrenlowRegistrationCode(true, id);
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT WebRegistrationCode FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", id)),
              "E" + id.right(4) + "11-" + id.left(4) + "09-2008");
}

// --- Rights on screens ---

class Screen : public TForm
{
public:
    THereIAm *HereIAm1 = Own<THereIAm>("HereIAm1");
    QWidget *bSave = Own<QWidget>("bSave");
    QWidget *bDelete = Own<QWidget>("bDelete");
    bool Loaded = false;
    void FormShow() override { Loaded = true; }

protected:
    void RunFormShow() override
    {
        HereIAm1->MyFormShow([this] { FormShow(); });
    }
};

TEST_F(AgencyData, ScreensOpenAccordingToTheRights)
{
    db1->ExecuteCommand("DROP PROCEDURE SECURITY_GET_OBJECTS");
    db1->ExecuteCommand(
        "CREATE PROCEDURE SECURITY_GET_OBJECTS AS SET NOCOUNT ON SELECT 'EM01,3' UNION ALL SELECT 'EM01,0' "
        "UNION ALL SELECT 'EM02,1' UNION ALL SELECT 'EM03,2' UNION ALL SELECT 'EM04,3' UNION ALL SELECT 'UT01,2' "
        "UNION ALL SELECT 'GRIDPRINT,x'");
    JexSecurityManager.Initialize(*db1);
    struct {
        const char *Id;
        bool Opens, Saves, Deletes;
    } const cases[] = {{"em01", true, true, true},    {"EM02", true, true, false},   {"EM03", true, false, false},
                       {"EM04", false, false, false}, {"EM99", false, false, false}, {"UT01", true, true, true}};
    for (const auto &expected : cases) {
        auto *screen = MakeForm<Screen>();
        screen->HereIAm1->SetScreenID(expected.Id);
        screen->Show();
        EXPECT_EQ(screen->Loaded, expected.Opens) << expected.Id;
        EXPECT_EQ(screen->Showing(), expected.Opens) << expected.Id;
        EXPECT_EQ(TakeShown().isEmpty(), expected.Opens) << expected.Id;
        if (expected.Opens) {
            EXPECT_EQ(Visible(screen->bSave), expected.Saves) << expected.Id;
            EXPECT_EQ(Visible(screen->bDelete), expected.Deletes) << expected.Id;
        }
        screen->Free();
        EXPECT_EQ(MayDelete(expected.Id), expected.Deletes) << expected.Id;
        EXPECT_EQ(TakeShown().isEmpty(), expected.Deletes) << expected.Id;
    }
    EXPECT_EQ(JexSecurityManager.GetObjSecurity("GridPrint"), stNoAccess);
    EXPECT_FALSE(JexSecurityManager.HasObjectSecurity("EM04"));
    JexSecurityManager = {};
}

} // namespace
