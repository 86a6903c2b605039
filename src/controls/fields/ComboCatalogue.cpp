// What fills the drop-down fields: a lookup table's name stands for a list, often a filtered or combined one.
#include "controls/fields/JexCombo.h"

#include "controls/fields/JexComboControl.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"

#include <QHash>
#include <QSet>
#include <array>

namespace
{
constexpr char UserBranches[] = "(SELECT BranchKey FROM SecurityFilterUserBranches)";

bool Same(const QString &a, const char *b)
{
    return a.compare(QLatin1String(b), Qt::CaseInsensitive) == 0;
}

// A list: its statement, and the one that names the default item.
struct List {
    QString Statement;
    QString Default = {};
    bool Sorted = false;
    QString Otherwise = {}; // when the first gives nothing
};

// The lists that are one statement, whatever the field or the user. "" as table: the name itself.
struct SimpleList {
    const char *name;
    const char *item;
    const char *table;
    const char *condition = "";
    const char *order = "";
};

constexpr char CodeAndDescription[] = "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description)";

constexpr std::array SimpleLists{
    SimpleList{"ADMINISTRATIVE_PROCESSES", "RTRIM(process_id) + ' - ' + RTRIM(Description)", "", "", "Description"},
    SimpleList{"CONTACTEVENTMASTER", "UPPER(RTRIM(Event_ID)) + ' - ' + RTRIM(Description)", "", "", "Description"},
    SimpleList{"JOBBILLCODE", "UPPER(RTRIM(Billing_Code)) + ' - ' + RTRIM(Billing_description)", "", "IsVisible = 1",
               "Billing_Code"},
    SimpleList{"CODEPAYBILL", "Code + ' - ' + RTRIM(description)", "", "", "Description"},
    SimpleList{"CODEPAYBILLWITHOCCURRENCES", "Code + ' - ' + RTRIM(description)", "CodePayBill", "Occurrences > 0",
               "Description"},
    SimpleList{"CODEGEOSTATE", "StateCode + ' - ' + RTRIM(Description)", ""},
    SimpleList{"WCCODE", "WCCode + ' - ' + RTRIM(Description50)", "", "", "WCCode"},
    SimpleList{"PR_GREENSHADES_OPTION", "RTRIM(code) + ' - ' + RTRIM(Description)", "", "IsVisible = 1"},
    SimpleList{"CFG_USERPROFILE_ACTIVE", "RTRIM(User_ID) + ' - ' + RTRIM(First_Name) + ' ' + RTRIM(Last_Name)",
               "CFG_UserProfile", "Active = 1 AND IsVisible = 1", "User_ID"},
    SimpleList{"GL_ACCOUNT_CATEGORY",
               "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description) + '   [' + gl_closing_type + ']'", "", "", "Code"},
    SimpleList{"GL_CORPORATION", "dbo.fmt_corporation( corporation ) + ' - ' + Description", "", "", "Corporation"},
    SimpleList{"GL_DEPARTMENT", "dbo.fmt_department( department ) + ' - ' + Description", "", "", "Department"},
    SimpleList{"GL_JOURNAL_TYPE", CodeAndDescription, "", "", "Description"},
    SimpleList{"GL_BATCH_STATUS", CodeAndDescription, "", "", "Code"},
    SimpleList{"DAYOFWEEK", CodeAndDescription, "", "", "Code"},
    SimpleList{"GL_BATCH_FREQUENCY", CodeAndDescription, "", "", "Code"},
    SimpleList{"AR_DISTRIBUTION_TYPE", CodeAndDescription, "", "", "Code"},
    SimpleList{"AR_DISCOUNT_TYPE", CodeAndDescription, "", "", "Code"},
    SimpleList{"PR_DEDUCTION", "UPPER(RTRIM(DeductionKey)) + ' - ' + RTRIM(Description50)", "",
               "Classification = 'O' AND IsVisible = 1", "DeductionKey"},
    SimpleList{"PR_DEDUCTION_CLASSIFICATION", CodeAndDescription, "", "IsVisible = 1", "Code"},
    SimpleList{"COMPANY", "UPPER(RTRIM(CompanyKey)) + ' - ' + RTRIM(Description50)", "", "", "CompanyKey"},
    SimpleList{"SS_REPORT", "RTRIM(ReportKey) + ' - ' + RTRIM(Title1)", "PHYSICAL_OB_REPORT", "SQLCommand IS NOT NULL"},
    SimpleList{"HISTORYTEMPLATE", "CONVERT(VARCHAR(3), TemplateKey) + ' - ' + RTRIM(DescriptionShort)", "",
               "template_type = 'INV'"},
    SimpleList{"AR_INVOICE_DELIVERY_METHODS",
               "CONVERT(VARCHAR(3), delivery_method) + ' - ' + RTRIM(delivery_method_description)", ""},
    SimpleList{"CodePayBillNoACAFee", "Code + ' - ' + RTRIM(Description)", "CodePayBill", "is_aca_fee_related = 0",
               "Description"},
    SimpleList{"CodePayBillHourlyTypesOnlyBrevane", "RTRIM(Code) + ' - ' + RTRIM(Description)", "CodePayBill",
               "EarningsType IN ('RG', 'OT', 'DT')"},
    SimpleList{"VacSickPayoutCodes", "RTRIM(Code) + ' - ' + RTRIM(Description)", "CodePayBill", "EarningsType = 'MSC'"},
    SimpleList{"portal_site", "RTRIM(site_id) + ' - ' + RTRIM(Description)", ""},
};

// The lists whose default item is marked in their table.
struct DefaultedList {
    const char *name;
    const char *item;
    const char *table;
    const char *condition;
    const char *defaultItem;
};

constexpr char Code50[] = "RTRIM(code) + ' - ' + RTRIM(Description50)";

constexpr std::array DefaultedLists{
    DefaultedList{"CODESICK", "Code + ' - ' + RTRIM(description50)", "CodeSick", "", Code50},
    DefaultedList{"CODEVACATION", "Code + ' - ' + RTRIM(description50)", "CodeVacation", "", Code50},
    DefaultedList{"CODESICK_ACTIVE_ONLY", "Code + ' - ' + RTRIM(description50)", "CodeSick", "Inactive = 0", Code50},
    DefaultedList{"CODEVACATION_ACTIVE_ONLY", "Code + ' - ' + RTRIM(description50)", "CodeVacation", "Inactive = 0",
                  Code50},
    DefaultedList{"CODEPRCHECKHANDLING_VISIBLE_ONLY", "CONVERT(VARCHAR(15), code) + ' - ' + RTRIM(description)",
                  "CodePRCheckHandling", "IsVisible = 1", "RTRIM(code) + ' - ' + RTRIM(Description)"},
    DefaultedList{"CODEPRFILINGFED_W42019", "Code + ' - ' + RTRIM(Description)", "CodePRFilingFED",
                  "W42020_FederalTaxMethodOnly = 0", "RTRIM(Code) + ' - ' + RTRIM(Description)"},
    DefaultedList{"CODEPRFILINGFED_W42020", "Code + ' - ' + RTRIM(Description)", "CodePRFilingFED", "",
                  "RTRIM(Code) + ' - ' + RTRIM(Description)"},
};

// Lists of several tables, or with rows of their own.
struct WholeStatement {
    const char *name;
    const char *statement;
};

constexpr std::array WholeStatements{
    WholeStatement{"PR_TAX_GROUP_ALL",
                   "SELECT UPPER(RTRIM(PRTaxGroupKey)) + ' - ' + RTRIM(CompanyName1) FROM OfferedCompanies "
                   "UNION SELECT '(ALL) - All Tax Groups' ORDER BY 1"},
    WholeStatement{"PR_TAX_GROUP_ALL_COMBINED",
                   "SELECT UPPER(RTRIM(PRTaxGroupKey)) + ' - ' + RTRIM(CompanyName1) FROM OfferedCompanies "
                   "UNION SELECT '(ALL) - All Tax Groups' UNION SELECT '(CMB) - Combined Tax Group' ORDER BY 1"},
    WholeStatement{"PR_TAX_GROUP_COMBINED",
                   "SELECT UPPER(RTRIM(PRTaxGroupKey)) + ' - ' + RTRIM(CompanyName1) FROM OfferedCompanies "
                   "UNION SELECT '(CMB) - Combined Tax Group' ORDER BY 1"},
    WholeStatement{"ONBOARDING_STATUS_CODES",
                   "SELECT '* - (ALL)' UNION SELECT UPPER(RTRIM(onboarding_status_id)) + ' - ' + RTRIM(name) "
                   "FROM ONBOARDING_STATUS_CODES ORDER BY 1"},
    WholeStatement{"CFG_USERPROFILE", "EXECUTE JexCOMBO_CFG_USERPROFILE"},
    WholeStatement{"GL_ACCOUNT", "EXECUTE GL_ACCOUNT_LIST"},
    WholeStatement{"PR_DEDUCTION_EMPLOYEE_ARREARS",
                   "SELECT DISTINCT ARREARS.DEDUCTIONKEY + ' - ' + PR.Description50 "
                   "FROM PR_DEDUCTION_EMPLOYEE_ARREARS ARREARS, PR_DEDUCTION PR "
                   "WHERE ARREARS.DEDUCTIONKEY = PR.DEDUCTIONKEY UNION SELECT '(ALL) - All Deductions' ORDER BY 1"},
    WholeStatement{"CodePRLocal", "SELECT RTRIM(DeductionKey) + ' - ' + RTRIM(Description50) FROM PR_DEDUCTION "
                                  "WHERE IsVisible = 1 AND Classification LIKE 'L%' "
                                  "UNION SELECT RTRIM(Code) + ' - ' + RTRIM(Description) FROM CodePRLOCAL "
                                  "WHERE Code NOT IN (SELECT DeductionKey FROM PR_DEDUCTION "
                                  "WHERE IsVisible = 0 AND Classification LIKE 'L%')"},
    WholeStatement{"IMPORT_TC_PAYCODE_FORMAT", "SELECT RTRIM(Format_ID) + ' - ' + RTRIM(Format_Name) "
                                               "FROM IMPORT_TC_PAYCODE_FORMAT UNION SELECT '0 - (None)'"},
};

QString Select(const QString &item, const QString &table, const QString &condition = {}, const QString &order = {})
{
    QString statement = "SELECT " + item + " FROM " + table;
    if (!condition.isEmpty())
        statement += " WHERE " + condition;
    if (!order.isEmpty())
        statement += " ORDER BY " + order;
    return statement;
}

// "BATCH_TYPE AR", "GL_CHECKBOOK DD": the name's first word, and what follows it.
std::pair<QString, QString> FirstWord(const QString &name)
{
    return {name.section(' ', 0, 0), name.section(' ', 1).trimmed()};
}

QString BatchTypes(const QString &item, const QString &source)
{
    return Select(item, "BATCH_TYPE", "IsCreatable = 1 AND Source LIKE " + QuotedStr(source + "%"), "Description50");
}

QString VisibleBranches()
{
    return db1->UsingBranchSecurity()
               ? QStringLiteral("SELECT BRANCH.Branch_ID + ' - ' + RTRIM(BRANCH.Branch_Name) "
                                "FROM CFG_BranchProfile BRANCH, SecurityFilterUserBranches FILTER "
                                "WHERE BRANCH.Branch_ID = FILTER.BranchKey AND BRANCH.IsVisible = 1 ORDER BY 1")
               : QStringLiteral("SELECT RTRIM(BRANCH.Branch_ID) + ' - ' + RTRIM(BRANCH.Branch_Name) "
                                "FROM CFG_BranchProfile BRANCH WHERE BRANCH.IsVisible = 1 ORDER BY 1");
}

List HistoryEvents(const QString &keyType, bool withoutHealthCare)
{
    const QString kind = keyType.toUpper();
    QString condition = kind == "ALL"  ? QStringLiteral("CodeClass <> 'DND' AND CodeClass <> 'EM'")
                        : kind == "EM" ? QStringLiteral("CodeClass <> 'DND'")
                                       : "CodeClass = " + QuotedStr(keyType);
    if (withoutHealthCare) {
        condition +=
            " AND Code NOT IN (SELECT ValueString FROM JexSYSConfig WHERE ConfigKey LIKE 'Healthcare\\Events\\%')";
    } else {
        const QString event = db1->ConfigSysReadString(Setting::EmployeeACAClassificationUpdate);
        if (!event.isEmpty())
            condition += " AND Code <> " + QuotedStr(event);
    }
    const QString item = "RTRIM(code) + ' - ' + RTRIM(Description)";
    List list{Select(item, "IO_HISTORYEVENT", condition, "Description")};
    if (Same(db1->ConfigSysReadString(Setting::DefaultEventOK), "YES"))
        list.Default = Select(item, "IO_HISTORYEVENT", "IsDefault = 1");
    return list;
}

// The users that a funding role may be given to: those of the branch that a configuration key names, else all that this
// user may see.
List FundingUsers(const QString &configKey)
{
    const QString item = "RTRIM(USR.User_ID) + ' - ' + RTRIM(USR.First_Name) + ' ' + RTRIM(USR.Last_Name)";
    const QString users = "CFG_UserProfile USR";
    QString branch = db1->ConfigSysReadNamed(configKey);
    if (!branch.isEmpty())
        branch = db1->ExecuteCommand(Sql("SELECT branch_id FROM CFG_BranchProfile WHERE BRANCH_ID = ?", branch));
    QString condition = "USR.IsVisible = 1";
    if (!branch.isEmpty())
        condition += " AND USR.Branch_ID = " + QuotedStr(branch);
    else if (db1->UsingBranchSecurity() && db1->ConfigSysYesNo(Setting::AdvancedUserFilter))
        condition += QStringLiteral(" AND (USR.Branch_ID IN ") + UserBranches +
                     " OR USR.User_ID IN (SELECT UserKey FROM PHYSICAL_SS_BRANCH_PRIVILEGE "
                     "WHERE IsAccessList <> 0 AND BranchKey IN " +
                     UserBranches + "))";
    else if (db1->UsingBranchSecurity())
        condition += QStringLiteral(" AND USR.Branch_ID IN ") + UserBranches;
    return {Select(item, users, condition, "1")};
}

List CheckBooks(const QString &kind)
{
    QString condition = "IsVisible = 1";
    if (db1->UsingBranchSecurity())
        condition += QStringLiteral(" AND BranchKey IN ") + UserBranches;
    if (kind == "DD" || kind == "PC")
        condition += " AND ACH_ActivateDD = 1";
    return {Select("UPPER(RTRIM(CheckbookKey)) + ' - ' + RTRIM(Description50)", "CheckbookNames", condition,
                   "CheckbookKey")};
}

List TaxGroups()
{
    QString condition;
    if (db1->UsingBranchSecurity())
        condition = QStringLiteral("PRTaxGroupKey IN (SELECT DISTINCT PRTaxGroupKey FROM CFG_BRANCHPROFILE "
                                   "WHERE branch_id IN ") +
                    UserBranches + ")";
    return {Select("UPPER(RTRIM(PRTaxGroupKey)) + ' - ' + RTRIM(CompanyName1)", "OfferedCompanies", condition, "1")};
}

// What stands in a code table, all of it.
QString WholeTable(const QString &name)
{
    return Select("RTRIM(code) + ' - ' + RTRIM(description)", SqlName(name).Text(), {}, "Description");
}

QString WholeTableDescriptions(const QString &name)
{
    return Select("RTRIM(description), RTRIM(code)", SqlName(name).Text());
}

// The list of codes with descriptions that a lookup table's name stands for.
List FindList(const QString &name, const QString &keyType)
{
    const auto [first, rest] = FirstWord(name);
    if (Same(name, "IO_HISTORYEVENT") || Same(name, "IO_HISTORYEVENT_NOHC"))
        return HistoryEvents(keyType, !Same(name, "IO_HISTORYEVENT"));
    if (Same(name, "CFG_UserProfile Funding"))
        return FundingUsers(keyType);
    if (Same(name, "CFG_BRANCHPROFILE"))
        return {VisibleBranches()};
    if (Same(name, "PR_TAX_GROUP"))
        return TaxGroups();
    if (first == "BATCH_TYPE")
        return {BatchTypes("UPPER(RTRIM(Source)) + ' - ' + RTRIM(Description50)", rest)};
    if (first == "GL_CHECKBOOK")
        return CheckBooks(rest);
    if (Same(name, "CODEFIPS")) {
        if (keyType.isEmpty())
            return {};
        return {Select("RTRIM(code) + ' - ' + RTRIM(Description)", "CODEFIPS", "Code LIKE " + QuotedStr(keyType + "%"),
                       "Code")};
    }
    if (Same(name, "PR_DEDUCTION_CALCULATION"))
        return {Select("UPPER(RTRIM(CALC.CalculationKey)) + ' - ' + RTRIM(Description50)",
                       "PR_DEDUCTION_CALCULATION CALC, PR_DEDUCTION_CLASSIFICATION_CALCULATION CLASS",
                       "CALC.CalculationKey = CLASS.CalculationKey AND CLASS.Classification = " + QuotedStr(keyType),
                       "CALC.CalculationKey")};
    if (Same(name, "IO_INTERVIEWCATEGORY")) {
        const QString item = "RTRIM(code) + ' - ' + RTRIM(description)";
        return {Select(item, name), Select(item, name, "IsDefault = 1"), true};
    }
    if (Same(name, "CodePayBillHourlyTypesOnlyPlus"))
        return {.Statement = Select("RTRIM(PAYRCORD) + ' - ' + RTRIM(DSCRIPTN)", "DYNCLONE_UPR40600_UPR_SETP_Pay_Type",
                                    "PAYTYPE IN (1, 6, 7)"),
                .Otherwise =
                    Select("RTRIM(Code) + ' - ' + RTRIM(Description)", "CodePayBill", "is_aca_fee_related = 0")};
    for (const WholeStatement &list : WholeStatements)
        if (Same(name, list.name))
            return {list.statement};
    for (const DefaultedList &list : DefaultedLists)
        if (Same(name, list.name))
            return {Select(list.item, list.table, list.condition, "Code"),
                    Select(list.defaultItem, list.table, "IsDefault = 1")};
    for (const SimpleList &list : SimpleLists)
        if (Same(name, list.name))
            return {Select(list.item, *list.table ? list.table : list.name, list.condition, list.order)};
    return {WholeTable(name)};
}

// Descriptions alone; the code that the database stores stands behind each where the table has one.
QString DescriptionList(const QString &name, const QString &keyType)
{
    const auto [first, rest] = FirstWord(name);
    if (Same(name, "CODEFIPS"))
        return keyType.isEmpty() ? QString()
                                 : Select("RTRIM(Description), RTRIM(Code)", "CODEFIPS",
                                          "Code LIKE " + QuotedStr(keyType + "%"), "Code");
    if (Same(name, "GL_CHECKBOOK_CATEGORY"))
        return Select("RTRIM(Description), Code", name, "code > 0", "Description");
    if (Same(name, "GL_POSTING_DEFAULT"))
        return Select("distinct( category )", name,
                      db1->ConfigSysYesNo(Setting::BAIFileImportActive) ? QString()
                                                                        : QStringLiteral("Category not like 'Tarnel%'"),
                      "Category");
    if (Same(first, "BATCH_TYPE"))
        return BatchTypes("RTRIM(Description50), RTRIM(Source)", rest);
    if (Same(name, "AccountingSummaryAdjustmentReasons"))
        return Select("RTRIM(Reason), Reason_ID", name);
    return WholeTableDescriptions(name);
}

QStringList LabelGroups()
{
    QStringList groups = db1->GetOneColumn("SELECT distinct(LabelGroup) from JexScreenLabels order by LabelGroup", 1);
    const int nameless = int(groups.indexOf(QString()));
    if (nameless < 0)
        groups << "DEFAULT";
    else
        groups[nameless] = "DEFAULT";
    return groups;
}

// On a slow line each question counts: the lists of a form's fields come with one, which asks for what such forms have
// needed before. What they need besides, they ask for one by one.
class FormLists
{
public:
    explicit FormLists(const QString &form) : FForm(form), FOuter(std::exchange(Alive, this))
    {
        try {
            ReadAll(Needed.value(form));
        } catch (const Exception &) { // one of them is gone, or closed to this user
            FRows.clear();
        }
    }
    ~FormLists()
    {
        Needed[FForm] = FUsed.values();
        Alive = FOuter;
    }
    FormLists(const FormLists &) = delete;
    FormLists &operator=(const FormLists &) = delete;

    static QList<QStringList> Rows(const QString &statement)
    {
        if (!Alive)
            return db1->GetRows(statement);
        if (!Alive->FRows.contains(statement))
            Alive->FRows.insert(statement, db1->GetRows(statement));
        Alive->FUsed.insert(statement);
        return Alive->FRows.value(statement);
    }

    static QStringList Items(const QString &statement)
    {
        QStringList items;
        for (const QStringList &row : Rows(statement))
            items << row[0];
        return items;
    }

private:
    void ReadAll(const QStringList &statements)
    {
        if (statements.isEmpty())
            return;
        const QuietErrors quiet(*db1);
        TRow row(*db1);
        row.InitializeSQL(statements.join("; "));
        for (const QString &statement : statements) {
            while (row.ColumnCount() == 0 && row.MoreResults())
                ;
            QList<QStringList> &rows = FRows[statement];
            while (row.MoveNext())
                rows << row.GetColumnsData();
            row.MoreResults();
        }
        row.Finish();
    }

    static inline QHash<QString, QStringList> Needed; // by the forms' names
    static inline FormLists *Alive = nullptr;
    const QString FForm;
    FormLists *FOuter;
    QHash<QString, QList<QStringList>> FRows; // by their statements
    QSet<QString> FUsed;
};
} // namespace

void GetCombos(TForm *form)
{
    const FormLists lists(form->objectName());
    for (TJexCombo *field : form->All<TJexCombo>())
        field->FillCombo();
}

void TJexCombo::FillCombo()
{
    const QString table = LookupTableName();
    if (!table.isEmpty() && !Same(table, "CUSTOMITEMS"))
        FillFromCodeTable();
}

void TJexCombo::FillFromCodeTable()
{
    const QString table = LookupTableName();
    int byDefault = -1;
    if (A_JexLookupType == ioNone) {
        ReplaceItems(Same(table, "JexScreenLabels") ? LabelGroups() : QStringList());
    } else if (A_JexLookupType == ioCode) {
        ReplaceItems(FormLists::Items(Select("RTRIM(code)", SqlName(table).Text())));
        FIsWholeTable = true;
    } else if (A_JexLookupType == ioFilingStatusDescription) {
        ReplaceItems(FormLists::Items(Select("FilingStatus + ' - ' + RTRIM(Description)", SqlName(table).Text())));
    } else if (A_JexLookupType == ioDescription) {
        QStringList items;
        QList<QVariant> codes;
        const QString statement = DescriptionList(table, FKeyType);
        for (const QStringList &row : statement.isEmpty() ? QList<QStringList>() : FormLists::Rows(statement)) {
            items << row[0];
            codes << (row.size() > 1 ? QVariant(row[1]) : QVariant());
        }
        ReplaceItems(items, codes);
        FIsWholeTable = statement == WholeTableDescriptions(table);
    } else {
        if (FillFromCodeLists())
            return;
        const List list = FindList(table, FKeyType);
        QStringList items = list.Statement.isEmpty() ? QStringList() : FormLists::Items(list.Statement);
        if (items.isEmpty() && !list.Otherwise.isEmpty())
            items = FormLists::Items(list.Otherwise);
        const bool sorted = std::exchange(FSorted, FSorted || list.Sorted);
        ReplaceItems(items);
        FIsWholeTable = list.Statement == WholeTable(table);
        FSorted = sorted;
        if (!list.Default.isEmpty())
            byDefault = FBox->findText(FormLists::Items(list.Default).value(0), Qt::MatchFixedString);
    }
    SetItemIndex(byDefault);
    FDefaultItemIndex = byDefault;
}

// The workstation's own copy of a code table, which saves the way to the server.
bool TJexCombo::FillFromCodeLists()
{
    const QString table = LookupTableName().toUpper();
    const auto found = IOS.find(table);
    if ((IgnoreIOINI && !IgnoreSecurity) || table == "CFG_USERPROFILE" || table == "IO_HISTORYEVENT" ||
        found == IOS.end())
        return false;
    QStringList items;
    for (const QString &line : found->second.mid(1))
        if (line.startsWith("00001="))
            items << line.mid(6);
    if (table == "CFG_BRANCHPROFILE" && !IgnoreSecurity && db1->UsingBranchSecurity()) {
        const QStringList allowed = db1->GetOneColumn(VisibleBranches(), 1);
        items.removeIf([&](const QString &item) { return !allowed.contains(item, Qt::CaseInsensitive); });
    }
    ReplaceItems(items);
    const QString byDefault = found->second.value(0);
    FDefaultItemIndex = byDefault == "NO_DEFAULT" ? -1 : FBox->findText(byDefault.mid(6), Qt::MatchFixedString);
    SetItemIndex(FDefaultItemIndex);
    return true;
}
