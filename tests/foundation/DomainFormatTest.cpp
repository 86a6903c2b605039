#include "foundation/values/DomainFormat.h"
#include "platform/Exception.h"

TEST(DomainFormat, ShowsEachDomain)
{
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {"MONEY", "1234.5", "$1,234.50"},
        {"Money", "-12.345", "($12.35)"},
        {"MONEY", " ", "$0.00"},
        {"PHONE", "5035550100", "(503) 555-0100"},
        {"PHONE", "", ""},
        {"PHONE", "555-0100", "555-0100"},
        {"PHONEEXT", "503555010012", "(503) 555-0100 x12"},
        {"PHONEEXT5", "5035550100     ", "(503) 555-0100"},
        {"FLOAT2", "1234.5", "1,234.50"},
        {"FLOAT2", "", ""},
        {"UNITS", "1021.3750", "1,021.375"},
        {"UNITS", "40.0000", "40.00"},
        {"SSN", "123456789", "123-45-6789"},
        {"SSN", "", ""},
        {"NOBLANK", "0", "No"},
        {"NOBLANK", "1", ""},
        {"YESBLANK", "1", "Yes"},
        {"tbyesblank", "1", "Yes"},
        {"TBYESBLANK", "1", "1"},
        {"YESNO", "", "No"},
        {"NUMBER", " 12.5", "12"},
        {"HIDE235900", "1/2/2009 11:59:00 PM", "01/02/2009"},
        {"HIDE235900", "1/2/2009 11:58:00 PM", "1/2/2009 11:58:00 PM"},
        {"TIME", "1/2/2009 4:05:00 PM", "04:05 PM"},
        {"TIME", "1/2/2009", "12:00 AM"},
        {"MONTH", "2009-01", "1/2009"},
        {"MONTH", "", ""},
        {"HIDDEN", "x", "x"},
        {"DEVELOP", "x", "x"},
    };
    for (const auto &[domain, text, expected] : cases) {
        QString shown = text;
        DomainFormat(domain, shown);
        EXPECT_EQ(shown, expected) << domain << " " << text;
    }
    QString text = "1";
    DomainFormatEx("TBYESBLANK", text, true);
    EXPECT_EQ(text, "Yes");
    EXPECT_THROW(DomainFormat("MONY", text), EAbort);
    EXPECT_THROW(DomainFormatMoney("much"), EConvertError);
}
