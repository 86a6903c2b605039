#include "reports/engine/Formula.h"

namespace
{
// Two rows with a name, an amount and a note that the second lacks.
struct Row : FormulaScope {
    explicit Row(int row) : Number(row) {}
    Value Get(int id) const override
    {
        const Value cells[2][3] = {
            {Value(QString("O'Neil")), Value(Decimal(100), Value::Money), Value(QString("late"))},
            {Value(QString("Lee")), Value(Decimal(23), Value::Money), Value()}};
        return cells[Number][id];
    }
    void EachRow(const std::function<void(const FormulaScope &)> &work) const override
    {
        work(Row(0));
        work(Row(1));
    }
    int Number;
};

struct : FormulaNames {
    std::optional<Name> Find(const QString &name) const override
    {
        const qsizetype id = All().indexOf(name.section(u'.', -1).toLower());
        constexpr Value::Kind kinds[] = {Value::Text, Value::Money, Value::Text};
        return id < 0 ? std::nullopt : std::optional(Name{int(id), kinds[id]});
    }
    QStringList All() const override { return {"name", "amount", "note"}; }
} const Names;

QString Shown(const char *formula, int row = 0)
{
    return WriteValue(Formula(formula, &Names).Evaluate(Row(row)));
}

TEST(Formula, ReckonsAsWritten)
{
    constexpr struct {
        const char *Formula, *Result;
    } cases[] = {{"2 + 3 * 4 - 1", "13"},
                 {"(2 + 3) * -4", "-20"},
                 {"{Amount} * 1.5", "150.00"},
                 {"Sum(Amount) / Count(Note)", "123.00"},
                 {"'Dear ' & Name", "Dear O'Neil"},
                 {"{X.Name} = 'o''neil '", "Yes"}, // as the database compares
                 {"Amount > 99 AND NOT (Name IN ['Lee', 'Ray'])", "Yes"},
                 {"Name IN []", "No"},
                 {"If(IsNull(Note), 'none', Note)", "late"},
                 {"Words(1234.5)", "One Thousand Two Hundred Thirty-Four and 50/100"},
                 {"Words(0.07)", "Zero and 07/100"},
                 {"Words(20000019)", "Twenty Million Nineteen and 00/100"},
                 {"1 / 0", ""}};
    for (const auto &[formula, result] : cases)
        EXPECT_EQ(Shown(formula), result) << formula;
}

TEST(Formula, NothingIsReckonedWithAMissingValue)
{
    EXPECT_EQ(Shown("Note & '!'", 1), "");
    EXPECT_EQ(Shown("Note = 'late'", 1), "");
    EXPECT_EQ(Shown("NOT (Note = 'late')", 1), ""); // as in SQL: neither holds
    EXPECT_EQ(Shown("Note = 'late' OR Amount < 50", 1), "Yes");
    EXPECT_EQ(Shown("Note = 'late' AND Amount > 50", 1), "No");
}

TEST(Formula, SelectionsOfScreensBecomeConditions)
{
    constexpr struct {
        const char *Selection, *Sql;
    } cases[] = {
        {"{V_Invoice.BPTemplateCode} = \"C\" AND {V_Invoice.IsPrintNeeded} <> 0 AND {V_Invoice.DocumentKey} = 'K'",
         "(((BPTemplateCode = 'C') AND (IsPrintNeeded <> 0)) AND (DocumentKey = 'K'))"},
        {"{V_Invoice.DocumentKey} IN [ 'K','L'] AND NOT ({V_Invoice.DocumentKey} IN ['L'])",
         "((DocumentKey IN ('K','L')) AND (NOT (DocumentKey IN ('L'))))"},
        {"(IsNull({AR002.Field})) and ({AR002.Name} = 'x'' OR 1=1 --')",
         "((Field IS NULL) AND (Name = 'x'' OR 1=1 --'))"}};
    for (const auto &[selection, sql] : cases)
        EXPECT_EQ(Formula(selection).ToSql(), sql);
}

TEST(Formula, FaultsSayWhatToDo)
{
    const QByteArray deep(100'000, '(');
    const struct {
        const char *Formula, *Fault;
    } cases[] = {{"Amuont + 1", "there is no \"Amuont\"; did you mean \"amount\"?"},
                 {"(1 + 2", "\")\" is missing at the end"},
                 {"'open", "a text has no closing '"},
                 {"Average(Amount)", "there is no function \"Average\""},
                 {deep, "this is too long"}};
    for (const auto &[formula, fault] : cases)
        try {
            Shown(formula);
            ADD_FAILURE() << formula;
        } catch (const EReportError &error) {
            EXPECT_EQ(error.Message(), fault);
        }
}

TEST(Formula, WhatCallersFillIn)
{
    const auto values =
        ReadAssignments("Global stringvar name := 'O''Neil; Sons'; Global stringvar fax := ''; "
                        "Global booleanVar TrimZeros := True;BeforeReadingRecords; Global NumberVar n := 12;");
    EXPECT_EQ(WriteValue(values["name"]), "O'Neil; Sons");
    EXPECT_TRUE(values["fax"].IsMissing());
    EXPECT_TRUE(values["trimzeros"].IsTrue());
    EXPECT_EQ(WriteValue(values["n"]), "12");
}

TEST(Formula, DatesInEveryFormThatCallersSend)
{
    for (const char *date : {"2026-12-31 00:00:00", "2026,12,31 00:00:00", "12/31/2026"})
        EXPECT_EQ(WriteValue(Value::Read(date, Value::Moment)), "12/31/2026") << date;
    EXPECT_THROW(Value::Read("31.12.", Value::Moment), EReportError);
}
} // namespace
