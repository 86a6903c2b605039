#include "controls/layout/ScreenFields.h"

#include "controls/fields/JexCombo.h"
#include "controls/layout/JexLabel.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/user/User.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"

#include <set>

namespace
{
constexpr int GetFieldsCaller = 200; // named when the connection stays busy

bool Same(const QString &a, const QString &b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

template <class F> void ForEachField(ComponentOwner *screen, F work)
{
    for (TJexPanel *field : screen->All<TJexPanel>())
        work(*field);
}
} // namespace

bool GetFields(const QString &statement, const QString &tag, ComponentOwner *screen)
{
    const int number = JexStrToInt(tag);

    QStringList columns, values;
    TNamedRow answer;
    {
        TRow row(*db1, GetFieldsCaller);
        row.InitializeSQL(statement);
        answer = TNamedRow(row);
        for (int i = 1; i <= row.ColumnCount(); ++i)
            columns << row.GetColumnName(i).trimmed().toLower();
        if (row.MoveNext()) {
            answer.Read(row);
            for (int i = 1; i <= row.ColumnCount(); ++i)
                values << row.GetColumnData(i).trimmed();
        }
        row.Finish();
    }
    if (auto *keeper = dynamic_cast<KeepsWhatIsLoaded *>(screen->OwnerWidget()))
        keeper->KeepLoaded(statement, tag, answer);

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
            if (!answer.Found())
                field->LoadNoRecord();
            else if (column >= 0)
                LoadField(*field, values[column]);
        }
    }
    return !answer.Found();
}

void LoadField(TJexPanel &field, const QString &value)
{
    if (auto *combo = dynamic_cast<TJexCombo *>(&field))
        LoadCombo(*combo, value);
    else
        field.LoadValue(value);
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
    QStringList named(columns.begin(), columns.end());
    if (select)
        for (QString &column : named)
            column = User.Readable(table, column);
    const QString list = named.join(',');
    if (!select || list.isEmpty())
        return list;
    return " SELECT " + modifier + list + (table.isEmpty() ? QString() : " FROM " + table) + condition;
}

// --- Tables ---

void SetJexPanelDatabase(ComponentOwner *screen, TJexDatabase *database)
{
    ForEachField(screen, [=](TJexPanel &field) { field.SetDatabase(database); });
}

// --- Clearing and changes ---

void ClearChanges(ComponentOwner *screen)
{
    ForEachField(screen, [](TJexPanel &field) {
        field.ClearChange();
        field.SetDataValueChanged(false); // also one that was to be stored as it was
    });
}

QString FieldTexts(const ComponentOwner *screen)
{
    QString texts;
    for (const TJexPanel *field : screen->All<TJexPanel>())
        texts += field->GetSQLText() + '\n';
    return texts;
}

bool AnyChanges(ComponentOwner *screen)
{
    const auto fields = screen->All<TJexPanel>();
    const bool shown = !LabelList.Assigning(); // while captions are customised, hidden fields show too
    return std::any_of(fields.begin(), fields.end(), [shown](TJexPanel *field) {
        return field->A_IncludeWhenSave &&
               (field->GetDataValueChanged() ||
                (shown && field->Required() && Visible(field) && field->GetSQLText() == "NULL"));
    });
}

bool AnyChangesInsertModeOnly(ComponentOwner *screen)
{
    const auto fields = screen->All<TJexPanel>();
    return std::any_of(fields.begin(), fields.end(),
                       [](TJexPanel *field) { return field->A_IncludeWhenSave && field->GetDataValueChanged(); });
}

void SetChildrenRequired(QWidget *container, bool required)
{
    for (QObject *child : container->children())
        if (auto *field = dynamic_cast<TJexPanel *>(child))
            field->SetRequired(required);
}
