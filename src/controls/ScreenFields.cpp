#include "controls/ScreenFields.h"

#include "controls/JexCombo.h"
#include "controls/JexLabel.h"
#include "controls/WindowLib.h"
#include "foundation/Database.h"
#include "foundation/Row.h"
#include "foundation/SqlText.h"
#include "foundation/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"

#include <array>
#include <set>

namespace
{
constexpr int GetFieldsCaller = 200; // named when the connection stays busy

bool Same(const QString &a, const QString &b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

// --- How a stored code is shown in a drop-down field ---

// The item of a code, by the lookup table's name. "" as table: the name itself.
struct ShownCode {
    const char *name;
    const char *item;
    const char *key;
    const char *table = "";
};

constexpr std::array ShownCodes{
    ShownCode{"CODEPRCHECKHANDLING_VISIBLE_ONLY", "RTRIM(Code) + ' - ' + RTRIM(Description)", "Code",
              "CodePRCheckHandling"},
    ShownCode{"CODEGEOSTATE", "RTRIM(StateCode) + ' - ' + RTRIM(Description)", "StateCode"},
    ShownCode{"WCCODE", "RTRIM(WCCode) + ' - ' + RTRIM(Description50)", "WCCode"},
    ShownCode{"PR_TAX_GROUP", "UPPER(RTRIM(PRTaxGroupKey)) + ' - ' + RTRIM(CompanyName1)", "PRTaxGroupKey"},
    ShownCode{"COMPANY", "UPPER(RTRIM(CompanyKey)) + ' - ' + RTRIM(Description50)", "CompanyKey"},
    ShownCode{"GL_CHECKBOOK", "UPPER(RTRIM(CheckbookKey)) + ' - ' + RTRIM(Description50)", "Checkbookkey"},
    ShownCode{"GL_DEPARTMENT", "dbo.fmt_department(department) + ' - ' + RTRIM(Description)", "department"},
    ShownCode{"GL_CORPORATION", "dbo.fmt_corporation(corporation) + ' - ' + RTRIM(Description)", "corporation"},
    ShownCode{"PR_DEDUCTION", "UPPER(RTRIM(DeductionKey)) + ' - ' + RTRIM(Description50)", "DeductionKey"},
    ShownCode{"PR_DEDUCTION_CALCULATION", "UPPER(RTRIM(CalculationKey)) + ' - ' + RTRIM(Description50)",
              "CalculationKey"},
    ShownCode{"AR_DISTRIBUTION_TYPE", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description)", "Code"},
    ShownCode{"AR_DISCOUNT_TYPE", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description)", "Code"},
    ShownCode{"CODESICK", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description50)", "Code"},
    ShownCode{"CODEVACATION", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description50)", "Code"},
    ShownCode{"CODESICK_ACTIVE_ONLY", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description50)", "Code", "CodeSick"},
    ShownCode{"CODEVACATION_ACTIVE_ONLY", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description50)", "Code", "CodeVacation"},
    ShownCode{"CODEPRFILINGFED_W42019", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description)", "Code", "CodePRFilingFED"},
    ShownCode{"CODEPRFILINGFED_W42020", "UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description)", "Code", "CodePRFilingFED"},
    ShownCode{"HISTORYTEMPLATE", "CONVERT(VARCHAR(4),TemplateKey) + ' - ' + RTRIM(DescriptionShort)", "TemplateKey"},
    ShownCode{"AR_INVOICE_DELIVERY_METHODS",
              "UPPER(RTRIM(delivery_method)) + ' - ' + RTRIM(delivery_method_description)", "delivery_method"},
};

constexpr std::array ShownAsStored{"CFG_BRANCHPROFILE", "CFG_USERPROFILE", "CFG_USERPROFILE FUNDING", "GL_ACCOUNT",
                                   "GL_ACCOUNT_CATEGORY"};

QString Lookup(const QString &item, const QString &table, const QString &key, const QString &value)
{
    return db1->ExecuteCommand(" SELECT " + item + " from " + table + " where " + key + " = " + QuotedStr(value))
        .trimmed();
}

QString CodeAndDescription(const QString &table, const QString &value)
{
    if (std::any_of(ShownAsStored.begin(), ShownAsStored.end(),
                    [&](const char *name) { return Same(table, QLatin1String(name)); }))
        return value;
    if (Same(table.section(' ', 0, 0), "BATCH_TYPE"))
        return Lookup("UPPER(RTRIM(Source)) + ' - ' + RTRIM(Description50)", "BATCH_TYPE", "Source", value);
    for (const ShownCode &shown : ShownCodes)
        if (Same(table, shown.name))
            return Lookup(shown.item, *shown.table ? shown.table : shown.name, shown.key, value);
    const bool event = table.contains(QLatin1String("IO_HISTORYEVENT"), Qt::CaseInsensitive);
    return Lookup("RTRIM(code) + ' - ' + RTRIM(Description)", event ? "IO_HistoryEvent" : SqlName(table).Text(), "Code",
                  value);
}

QString Description(const QString &table, const QString &value)
{
    if (Same(table.section(' ', 0, 0), "BATCH_TYPE"))
        return Lookup("RTRIM(Description50)", "BATCH_TYPE", "IsCreatable = 1 and Source", value);
    if (Same(table, "AccountingSummaryAdjustmentReasons"))
        return value.isEmpty() ? QString() : Lookup("RTRIM(Reason)", table, "Reason_ID", value);
    return Lookup("RTRIM(Description)", SqlName(table).Text(), "Code", value);
}

// The text of the item that stands for a stored code.
QString ShownText(const TJexCombo &field, const QString &value)
{
    const QString table = field.LookupTableName();
    switch (field.A_JexLookupType) {
    case ioNone:
        if (Same(table, "JexScreenLabels"))
            return value.isEmpty() ? QStringLiteral("DEFAULT") : value;
        return value; // the screen's own items, or text typed freely
    case ioCode:
        return value;
    case ioDescription:
        return Description(table, value);
    case ioFilingStatusDescription:
        return db1
            ->ExecuteCommand(Sql(" SELECT FilingStatus + ' - ' + RTRIM(Description) from ? where FilingStatus = ? "
                                 "AND TaxCode = ?",
                                 SqlName(table), value, field.KeyType()))
            .trimmed();
    case ioCodeDescription:
        break;
    }
    if (!table.isEmpty() && !Same(table, "CUSTOMITEMS"))
        return CodeAndDescription(table, value);
    for (const QString &item : field.GetItems())
        if (item.startsWith(value + " - "))
            return item;
    return {};
}

template <class F> void ForEachField(ComponentOwner *screen, F work)
{
    for (TJexPanel *field : screen->All<TJexPanel>())
        work(*field);
}
} // namespace

void LoadCombo(TJexCombo &field, const QString &value)
{
    // The list itself mostly knows the item: no way to the server then.
    const int known = field.IndexOfCode(value);
    QString text;
    if (known >= 0)
        text = field.GetItems()[known];
    else if (!value.isEmpty() || field.A_JexLookupType == ioNone)
        text = ShownText(field, value);
    field.SetLEditText(text);
    if (value.isEmpty() || field.GetItemIndex() >= 0 || !field.GetEditText().isEmpty())
        return;
    // A code that the list leaves out, because it is no longer in use or gone: the record keeps it all the same.
    field.AddInvisibleCodeToCombo(value);
    if (field.GetItemIndex() < 0) {
        field.AddItem(text.isEmpty() ? value : text, field.Count());
        field.SetLEditText(text.isEmpty() ? value : text);
    }
}

bool GetFields(const QString &statement, const QString &tag, ComponentOwner *screen)
{
    const int number = JexStrToInt(tag);

    QStringList columns, values;
    bool found = false;
    {
        TRow row(*db1, GetFieldsCaller);
        row.InitializeSQL(statement);
        for (int i = 1; i <= row.ColumnCount(); ++i)
            columns << row.GetColumnName(i).trimmed().toLower();
        found = row.MoveNext();
        for (int i = 1; found && i <= row.ColumnCount(); ++i)
            values << row.GetColumnData(i).trimmed();
        row.Finish();
    }

    const auto components = screen->Components(); // handlers of the fields may add to them
    for (QObject *component : components) {
        if (number < 0 && Tag(component) != -number)
            continue;
        if (auto *label = dynamic_cast<TJexLabel *>(component)) {
            const int column = int(columns.indexOf(label->GetJexTColumn().toLower()));
            if (!label->GetJexTColumn().isEmpty() && column >= 0)
                label->setLEditText(values.value(column));
        } else if (auto *field = dynamic_cast<TJexPanel *>(component)) {
            const int column = int(columns.indexOf(field->GetJexTColumn().toLower()));
            if (!found)
                field->LoadNoRecord();
            else if (auto *combo = dynamic_cast<TJexCombo *>(field); combo && column >= 0)
                LoadCombo(*combo, values[column]);
            else if (column >= 0)
                field->LoadValue(values[column]);
        }
    }
    return !found;
}

QString JexPanelFieldNames(ComponentOwner *screen, const QString &table, const QString &where, bool select,
                           const QString &modifier, TJexDatabase *test)
{
    const auto before = [](const QString &a, const QString &b) { return a.compare(b, Qt::CaseInsensitive) < 0; };
    std::set<QString, decltype(before)> columns(before);
    const auto collect = [&](const QString &itsTable, const QString &column) {
        if (!column.isEmpty() && Same(itsTable, table))
            columns.insert(column);
    };
    for (QObject *component : screen->Components())
        if (auto *label = dynamic_cast<TJexLabel *>(component))
            collect(label->GetJexTable(), label->GetJexTColumn());
        else if (auto *field = dynamic_cast<TJexPanel *>(component))
            collect(field->GetJexTable(), field->GetJexTColumn());

    const QString condition = where.isEmpty() ? QString() : " WHERE " + where;
    if (test && select) {
        const QuietErrors quiet(*test);
        std::erase_if(columns, [&](const QString &column) {
            try {
                return !test->ExecuteCommandBool(" SELECT " + column + " FROM " + table + condition);
            } catch (const ESQLError &) {
                return true;
            }
        });
    }
    const QString list = QStringList(columns.begin(), columns.end()).join(',');
    if (!select || list.isEmpty())
        return list;
    return " SELECT " + modifier + list + (table.isEmpty() ? QString() : " FROM " + table) + condition;
}

// --- Tables ---

void SetNewJexPanelTableName(ComponentOwner *screen, const QString &oldTable, const QString &newTable, bool lookup)
{
    const auto rename = [&](auto &component) {
        const QString table = lookup ? component.LookupTableName() : component.GetJexTable();
        if (!Same(table, oldTable))
            return;
        if (lookup)
            component.SetLookupTableName(newTable);
        else
            component.SetJexTable(newTable);
    };
    for (QObject *component : screen->Components())
        if (auto *label = dynamic_cast<TJexLabel *>(component))
            rename(*label);
        else if (auto *field = dynamic_cast<TJexPanel *>(component))
            rename(*field);
}

void SetJexPanelTableName(ComponentOwner *screen, const QString &table)
{
    ForEachField(screen, [&](TJexPanel &field) { field.SetJexTable(table); });
}

void SetJexPanelDatabase(ComponentOwner *screen, TJexDatabase *database)
{
    ForEachField(screen, [=](TJexPanel &field) { field.SetDatabase(database); });
}

// --- Clearing and changes ---

void ClearFields(ComponentOwner *screen, int tag)
{
    ForEachField(screen, [=](TJexPanel &field) {
        if (Tag(&field) != tag)
            return;
        if (auto *combo = dynamic_cast<TJexCombo *>(&field))
            combo->ClearItemIndex();
        else
            field.Clear();
    });
}

void ClearChanges(ComponentOwner *screen)
{
    ForEachField(screen, [](TJexPanel &field) { field.ClearChange(); });
}

void ClearChangeIfInvisible(ComponentOwner *screen)
{
    ForEachField(screen, [](TJexPanel &field) {
        if (ControlIsInvisible(&field))
            field.ClearChange();
    });
}

bool AnyChanges(ComponentOwner *screen)
{
    const auto fields = screen->All<TJexPanel>();
    return std::any_of(fields.begin(), fields.end(), [](TJexPanel *field) {
        return field->A_IncludeWhenSave &&
               (field->GetDataValueChanged() || (field->Required() && Visible(field) && field->GetSQLText() == "NULL"));
    });
}

bool AnyChangesInsertModeOnly(ComponentOwner *screen)
{
    const auto fields = screen->All<TJexPanel>();
    return std::any_of(fields.begin(), fields.end(),
                       [](TJexPanel *field) { return field->A_IncludeWhenSave && field->GetDataValueChanged(); });
}

void RequireIfEnabled(const std::vector<TJexPanel *> &fields)
{
    for (TJexPanel *field : fields)
        field->SetRequired(field->GetEn() && Visible(field));
}

void SetChildrenRequired(QWidget *container, bool required)
{
    for (QObject *child : container->children())
        if (auto *field = dynamic_cast<TJexPanel *>(child))
            field->SetRequired(required);
}

void AddPanelSQLText(QStringList &list, const std::vector<TJexPanel *> &fields)
{
    for (const TJexPanel *field : fields)
        list << field->GetSQLText();
}
