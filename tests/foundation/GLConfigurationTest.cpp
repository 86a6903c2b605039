// The form of ledger account numbers.
#include "foundation/services/GLConfiguration.h"

#include "support/AgencyTest.h"

class GLConfigurationTest : public AgencyTest
{
};

TEST_F(GLConfigurationTest, IsReadWithinItsLimitsAndWrittenBack)
{
    db1->ExecuteCommand("UPDATE GL_CONFIGURATION "
                        "SET corporation_order = 0, corporation_length = 0, department_order = 9, "
                        "department_length = 25, account_length = 4, subaccount_length = 3, "
                        "separator_character = '''', pad_character = '', ar_sales_source = 'B'");
    GLConfiguration.ReadFromDatabase(*db1);
    EXPECT_EQ(GLConfiguration.Segments()[stCorporation].Order, 1);
    EXPECT_EQ(GLConfiguration.Segments()[stDepartment].Order, 4);
    EXPECT_EQ(GLConfiguration.CorporationLength(), 1);
    EXPECT_EQ(GLConfiguration.DepartmentLength(), 10);
    EXPECT_EQ(GLConfiguration.NullSubaccountNumber(), u"000");
    EXPECT_EQ(GLConfiguration.ARSalesSource, wsJobBillCodes);
    EXPECT_EQ(GLConfiguration.GetBatchStatusForPosting(), u"A");
    const std::pair<const char *, const char *> cases[] = {
        {"0", ""}, {"", ""}, {"abc", ""}, {"7", "0007"}, {"123456", "3456"}};
    for (const auto &[value, shown] : cases)
        EXPECT_EQ(GLConfiguration.DisplayedSegment(value, stAccount), QString(shown)) << value;

    GLConfiguration.PayrollWagesSource = wsJobBillCodes;
    GLConfiguration.SaveToDatabase();
    GLConfiguration.ReadFromDatabase(*db1);
    EXPECT_EQ(GLConfiguration.DepartmentLength(), 10);
    EXPECT_EQ(GLConfiguration.SeparatorCharacter, u'\'');
    EXPECT_EQ(GLConfiguration.PayrollWagesSource, wsJobBillCodes);
}
