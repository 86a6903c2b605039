#include "screens/bases/PutFields.h"

#include "controls/captions/CustomFields.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexPanel.h"
#include "controls/layout/JexLabel.h"
#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"
#include "screens/bases/BaseForm.h"

#include <QStringList>
#include <set>

namespace
{
bool IsOf(const QString &table, const QString &wanted)
{
    return table.compare(wanted, Qt::CaseInsensitive) == 0;
}

// A record that somebody has deleted meanwhile can't be saved.
constexpr char IfGone[] =
    "IF @@ROWCOUNT = 0 RAISERROR('This record no longer exists. Someone has deleted it, so your changes could not be saved.', "
    "16, 1)";

// One table's statement, gathered field by field.
struct Statement {
    QStringList Columns, Values;
    std::vector<TJexPanel *> Written;
};

QString KeyValue(const TKeyValue &key)
{
    return key.IsNumber ? NumericSQLText(key.Value) : SqlValue(key.Value).Text();
}

QString LabelValue(const TJexLabel &label)
{
    const QString text = label.GetCaption();
    if (label.A_JexNull && text.isEmpty())
        return "NULL";
    return label.A_JexNumeric ? NumericSQLText(text.isEmpty() ? QString("0") : text) : SqlValue(text).Text();
}

Statement Gather(TForm &form, const QString &table, int tag, bool insert)
{
    Statement statement;
    for (QObject *component : form.Components()) {
        if (tag && Tag(component) != tag)
            continue;
        if (auto *label = dynamic_cast<TJexLabel *>(component)) {
            if (insert && label->A_IncludeInSave && IsOf(label->GetJexTable(), table)) {
                statement.Columns << label->GetJexTColumn();
                statement.Values << LabelValue(*label);
            }
        } else if (auto *field = dynamic_cast<TJexPanel *>(component)) {
            if (!IsOf(field->GetJexTable(), table) || !field->A_IncludeWhenSave ||
                !(insert || field->GetDataValueChanged()))
                continue;
            const auto *radio = dynamic_cast<TJexRadioButton *>(field);
            if (radio && !radio->GetChecked())
                continue; // of a group the chosen one speaks
            statement.Columns << field->GetJexTColumn();
            statement.Values << (radio ? QString::number(radio->A_SelectValue) : field->GetSQLText());
            statement.Written.push_back(field);
        }
    }
    return statement;
}

QString InsertText(const QString &table, Statement statement, const TTableRecord &key)
{
    for (const TKeyValue &field : key)
        if (!IsOf(field.Name, "GEOLOCATIONKEY")) { // the server numbers those
            statement.Columns << field.Name;
            statement.Values << KeyValue(field);
        }
    return QString("INSERT INTO %1(%2) VALUES (%3)")
        .arg(SqlName(table).Text(), statement.Columns.join(u','), statement.Values.join(u','));
}

QString UpdateText(const QString &table, const Statement &statement, const TTableRecord &key)
{
    QStringList changes;
    for (int i = 0; i < statement.Columns.size(); ++i)
        changes << statement.Columns[i] + '=' + statement.Values[i];
    return "UPDATE " + SqlName(table).Text() + " SET " + changes.join(", ") + " WHERE " + WhereKey(key) + ' ' + IfGone;
}

std::set<QString> Tables(TForm &form, const QString &onlyTable)
{
    std::set<QString> tables;
    for (auto *field : form.All<TJexPanel>()) {
        const QString table = field->GetJexTable().toUpper();
        if (!table.isEmpty() && table != u"JEXCUSTOMFIELDS" &&
            (onlyTable.isEmpty() || IsOf(table, onlyTable.trimmed())))
            tables.insert(table);
    }
    return tables;
}

// The message that belongs to the failure: the errors of the server are collected, not shown by the connection. Without
// ARITHABORT it would store nothing in the place of a number that its column can't hold, and not say so.
QString RunCollecting(const QString &batch, QString *value)
{
    TMessageList errors;
    if (!db1->ExecuteCommandGetErrors("SET ARITHABORT ON " + batch + " SET ARITHABORT OFF", errors, value))
        return {};
    QStringList texts;
    for (const TMessageRecord &error : errors)
        texts << error.MessageString.trimmed();
    return texts.join(u'\n');
}

// The fields that an administrator has added to a record screen go with its own.
bool SaveCustomFieldsOf(TForm &form)
{
    const auto *record = dynamic_cast<TBaseForm *>(&form);
    if (!record)
        return true;
    try {
        SaveCustomFields(*db1, form, record->PrimaryID());
    } catch (const ESQLError &) {
        return false; // the error has been shown
    }
    return true;
}
} // namespace

QString WhereKey(const TTableRecord &key)
{
    QStringList conditions;
    for (const TKeyValue &field : key)
        conditions << field.Name + '=' + KeyValue(field);
    return conditions.join(" AND ");
}

bool TablePutFields(bool insert, const TTableRecord &key, TForm &form, const QString &onlyTable, int onlyTag,
                    QString *newKey)
{
    const std::set<QString> tables = Tables(form, onlyTable);
    if (tables.empty())
        return false;

    QStringList batch;
    std::vector<TJexPanel *> written;
    bool historyChanged = false;
    for (const QString &table : tables) {
        const Statement statement = Gather(form, table, onlyTag, insert);
        if (statement.Written.empty())
            continue;
        batch << (insert ? InsertText(table, statement, key) : UpdateText(table, statement, key));
        written.insert(written.end(), statement.Written.begin(), statement.Written.end());
        historyChanged |= insert && (table == u"ORDERASSIGNMENT" || table == u"ORDERCAREER");
    }
    if (batch.isEmpty())
        return SaveCustomFieldsOf(form);
    if (!insert && (key.empty() || key.front().Name.isEmpty() || key.front().Value.isEmpty()))
        return false;

    if (insert && newKey)
        batch << "SELECT CONVERT(int, SCOPE_IDENTITY())";
    const bool isWhole = !db1->InTransaction();
    Transaction transaction(*db1);
    if (const QString error = RunCollecting(batch.join(u' '), insert ? newKey : nullptr); !error.isEmpty()) {
        transaction.RollBack();
        ShowMessageBox({.Text = error, .Type = TMsgType::Error});
        return false;
    }
    if (!SaveCustomFieldsOf(form))
        return false;
    transaction.Commit();
    if (historyChanged)
        HistoryStartJob("1");

    if (isWhole)
        for (TJexPanel *field : written)
            field->ClearChange();
    return true;
}
