#include "foundation/database/KeyFieldList.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/StringGrid.h"

TEST(KeyFieldList, WritesStatements)
{
    TKeyFieldList record(3, "EmployeeSkill");
    *record.GetKeyFieldAtIndex(1) = {"EMPLOYEE_ID", "=", QuotedStr("O'1")};
    *record.GetKeyFieldAtIndex(3) = {"SEQ", ">=", "2"};
    EXPECT_EQ(record.GetKeyFieldAtIndex(4), nullptr);
    EXPECT_EQ(record.SelectStatement(), " SELECT * FROM EmployeeSkill WHERE EMPLOYEE_ID='O''1' AND SEQ>=2");
    EXPECT_EQ(record.NonNullProperty(true), "EMPLOYEE_ID, SEQ");

    record.AddFieldNamesAndValues({"Skill", "Years"}, {"'C++'", "NULL"});
    EXPECT_EQ(record.InsertStatement(), "INSERT INTO EmployeeSkill (Skill, Years) VALUES ('C++', NULL)");
    EXPECT_EQ(record.UpdateStatement("Other"),
              "UPDATE Other SET Skill='C++', Years=NULL WHERE EMPLOYEE_ID='O''1' AND SEQ>=2");
    record.Reset();
    EXPECT_EQ(record.NonNullProperty(false), "");
}

TEST(KeyFieldList, FindsItsRow)
{
    TStringGrid grid;
    grid.SetColCount(4);
    grid.SetRowTexts(0, {"", "Employee_ID", "Name", "SEQ"});
    grid.AddRow({"", "1", "O'Brien", "1"});
    const int row = grid.AddRow({"", "1", "o'brien", "2"});

    TKeyFieldList record(3);
    *record.GetKeyFieldAtIndex(1) = {"NAME", "=", QuotedStr("O'Brien")};
    *record.GetKeyFieldAtIndex(2) = {"seq", "=", "2"};
    *record.GetKeyFieldAtIndex(3) = {"unknown", "=", "7"};
    EXPECT_EQ(record.FindRow(grid), row);
    EXPECT_EQ(record.WhereClause(), "NAME='O''Brien' AND seq=2 AND unknown=7") << "searching changes nothing";
    record.GetKeyFieldAtIndex(2)->FValue = "3";
    EXPECT_EQ(record.FindRow(grid), -1);
}
