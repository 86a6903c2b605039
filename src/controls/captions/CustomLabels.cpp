#include "controls/captions/CustomLabels.h"

#include "controls/captions/CustomFields.h"
#include "controls/captions/LabelPassword.h"
#include "controls/layout/Colours.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Messages.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QTextStream>

TJexCustomLabelList LabelList;
std::function<void(CustomCaption &)> CustomizeCaption;

namespace
{
constexpr char Delimiter[] = "\",\"";
constexpr char ScreenHelp[] = "Help for The Screen"; // rows of this field belong to all groups
constexpr unsigned LabelsChangedMessage = 0xA06F;

QString InBraces(const QString &caption)
{
    return caption.startsWith('{') || caption.trimmed().isEmpty() ? caption : '{' + caption + '}';
}

QString WithoutBraces(const QString &caption)
{
    return caption.startsWith('{') && caption.endsWith('}') ? caption.mid(1, caption.size() - 2) : caption;
}

QString TrueFalse(const QString &bit)
{
    return TrueFalseString(bit == "1");
}

bool IsComment(const QString &line)
{
    return line.startsWith("; ") || line.startsWith("//") || line.startsWith("--");
}
} // namespace

QString ShownCaption(const QString &caption)
{
    static const QRegularExpression alone("(?<!&)&(?=\\s|$)");
    return QString(caption).replace(alone, "&&");
}

// --- The list ---

bool TJexCustomLabelList::Key::operator<(const Key &other) const
{
    const int order = Screen.compare(other.Screen, Qt::CaseInsensitive);
    return order < 0 || (order == 0 && Field.compare(other.Field, Qt::CaseInsensitive) < 0);
}

TJexCustomLabelList::Key TJexCustomLabelList::KeyOf(const QString &screen, const QString &field)
{
    return {screen.section('_', 0, 0), field};
}

void TJexCustomLabelList::SetGroupName(const QString &name)
{
    FGroupName = name.trimmed();
    if (FGroupName.compare(QLatin1String("DEFAULT"), Qt::CaseInsensitive) == 0)
        FGroupName.clear();
}

const TCustomLabel *TJexCustomLabelList::InstanceLabel(const QString &screen, const QString &field) const
{
    if (field.trimmed().isEmpty() || FLabels.empty())
        return nullptr;
    const auto found = FLabels.find(KeyOf(screen, field));
    return found == FLabels.end() ? nullptr : &found->second;
}

std::vector<const TCustomLabel *> TJexCustomLabelList::Labels() const
{
    std::vector<const TCustomLabel *> labels;
    for (const auto &[key, label] : FLabels)
        labels.push_back(&label);
    return labels;
}

void TJexCustomLabelList::AddLabel(const QString &screen, const QString &field, TCustomLabel label)
{
    label.ScreenName = screen;
    label.FieldName = field;
    FLabels.insert_or_assign(KeyOf(screen, field), std::move(label));
    FChanged.insert(KeyOf(screen, field));
    FLabelsChanged = true;
}

bool TJexCustomLabelList::DeleteLabel(const QString &screen, const QString &field)
{
    if (!FLabels.erase(KeyOf(screen, field)))
        return false;
    FChanged.insert(KeyOf(screen, field));
    FLabelsChanged = true;
    return true;
}

void TJexCustomLabelList::ChangeLabels(bool assigning)
{
    FAssigning = assigning;
    if (MainForm())
        PostMessage(MainForm(), LabelsChangedMessage);
}

// --- Table and file ---

QString TJexCustomLabelList::File(TJexDatabase *database) const
{
    const QString name = FileName.isEmpty() ? QString(DefaultFileName) : FileName;
    if (!QDir::isRelativePath(name) || !database)
        return name;
    return database->ReadWritePathConfigUserDSN() + name;
}

void TJexCustomLabelList::ReadJexScreenLabels(TJexDatabase &database)
{
    const QString file = File(&database);
    QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner);
    QFile::remove(file);

    // Without a caption of the group's own, a custom field has that of the default group: nothing else names it.
    const QString group = FGroupName.isEmpty() ? QStringLiteral("IS NULL") : " = " + QuotedStr(FGroupName);
    const std::vector<TNamedRow> rows =
        database.Rows("SELECT ScreenName, FieldName, Caption, FontColor, Visible, ReadOnly, HelpURL, "
                      "UserRequired, CASE WHEN Password IS NULL THEN '' ELSE '1' "
                      "END AS HasPassword from JexScreenLabels where (FieldName = 'Help for The Screen') "
                      "OR ((FieldName <> 'Help for The Screen') AND (LabelGroup " +
                      group +
                      ")) OR (LabelGroup IS NULL AND FieldName IN (SELECT ComponentID FROM JexCustomFieldDefinitions) "
                      "AND FieldName NOT IN (SELECT FieldName FROM JexScreenLabels WHERE LabelGroup " +
                      group + "))");
    FPassword.clear();
    FPasswordIsStored = false;
    if (rows.empty())
        return;

    QFile output(file);
    if (!output.open(QFile::WriteOnly)) {
        LogCmd("ReadJexScreenLabels rewrite: " + ShownGroupName() + ", " + file);
        return;
    }
    for (const TNamedRow &row : rows) {
        if (row.Text("ScreenName").compare(QLatin1String("PASSWORD"), Qt::CaseInsensitive) == 0 &&
            row.Text("FieldName").compare(QLatin1String("PASSWORD"), Qt::CaseInsensitive) == 0) {
            FPasswordIsStored = !row.Text("HasPassword").isEmpty();
            continue;
        }
        const QString caption = WithoutBraces(row.Text("Caption")).replace(Delimiter, "\", \"");
        const QStringList fields{row.Text("ScreenName"),
                                 row.Text("FieldName"),
                                 '{' + caption + '}',
                                 row.Text("FontColor"),
                                 TrueFalse(row.Text("Visible")),
                                 TrueFalse(row.Text("ReadOnly")),
                                 row.Text("HelpURL"),
                                 TrueFalse(row.Text("UserRequired"))};
        const QString line = QString('"' + fields.join(Delimiter) + "\",").remove('\r').remove('\n');
        if (output.write(line.toUtf8() + '\n') < 0)
            LogCmd("ReadJexScreenLabels WriteLn error: " + line);
    }
}

void TJexCustomLabelList::ReadFromFile(TJexDatabase *database)
{
    FLabels.clear();
    FChanged.clear();
    QFile input(File(database));
    if (!input.open(QFile::ReadOnly))
        return;
    QTextStream lines(&input);
    for (QString line; lines.readLineInto(&line);) {
        if (line.trimmed().isEmpty() || IsComment(line))
            continue;
        QStringList fields = line.split(Delimiter);
        const QString screen = fields[0].mid(1), field = fields.value(1);
        if (screen.isEmpty() || field.isEmpty())
            continue;
        TCustomLabel label;
        label.Caption = WithoutBraces(fields.value(2));
        label.Colour = ColourFromText(fields.value(3));
        label.Visible = TFYNtoBoolean(fields.value(4));
        label.ReadOnly = TFYNtoBoolean(fields.value(5));
        label.Required = TFYNtoBoolean(fields.value(7));
        label.ScreenName = screen;
        label.FieldName = field;
        FLabels.emplace(KeyOf(screen, field), std::move(label));
    }
    FLabelsChanged = false;
}

void TJexCustomLabelList::WriteJexScreenLabels(TJexDatabase &database)
{
    if (!FLabelsChanged)
        return;
    if (this == &LabelList && !Confirmed("The screen labels for the " + ShownGroupName() +
                                         " label group have changed.\r\rWould you like to save these changes?")) {
        ReadJexScreenLabels(database);
        ReadFromFile(&database);
        return;
    }
    const bool assigning = std::exchange(FAssigning, false);
    try {
        Save(database);
    } catch (...) {
        FAssigning = assigning; // the list stays marked as changed: it can be saved again
        throw;
    }
    FAssigning = assigning;
    FLabelsChanged = false;
    FChanged.clear();
    ReadJexScreenLabels(database);
}

void TJexCustomLabelList::Save(TJexDatabase &database)
{
    const SqlValue group = OrNull(FGroupName);
    const QString where = FGroupName.isEmpty() ? " WHERE LabelGroup IS NULL " : " WHERE LabelGroup = " + group.Text();

    Transaction transaction(database);
    for (const Key &key : FChanged) {
        const bool isHelp = key.Field.compare(QLatin1String(ScreenHelp), Qt::CaseInsensitive) == 0;
        if (isHelp && !FGroupName.isEmpty())
            continue; // the default group owns them
        const QString screen = key.Screen.left(ScreenLength), field = key.Field.left(FieldLength);
        const QString row = where + Sql(" and ScreenName = ? and FieldName = ?", screen, field);
        if (!isHelp)
            database.ExecuteCommand("DELETE FROM JexScreenLabels " + row);
        const auto changed = FLabels.find(key);
        if (changed == FLabels.end())
            continue;
        TCustomLabel &label = changed->second;
        label.Caption = label.Caption.left(CaptionLength);
        if (label.Caption.trimmed() == "(xx)")
            label.Caption.clear();
        const OrNull caption(InBraces(label.Caption));
        const QString colour = ColourToText(label.Colour);
        if (isHelp && !database.GetRows(" SELECT FieldName from JexScreenLabels " + row).isEmpty())
            database.ExecuteCommand(Sql("UPDATE JexScreenLabels "
                                        "SET Caption = ?, FontColor = ?, Visible = ?, ReadOnly = ?, UserRequired = ? ",
                                        caption, colour, label.Visible, label.ReadOnly, label.Required) +
                                    row);
        else
            database.ExecuteCommand(SqlInsert("JexScreenLabels", {{"ScreenName", screen},
                                                                  {"FieldName", field},
                                                                  {"Caption", caption},
                                                                  {"FontColor", colour},
                                                                  {"Visible", label.Visible},
                                                                  {"ReadOnly", label.ReadOnly},
                                                                  {"HelpURL", nullptr},
                                                                  {"UserRequired", label.Required},
                                                                  {"LabelGroup", group}}));
        // A custom field has its first name for everybody, unless its text says it all.
        if (!FGroupName.isEmpty() && !label.Caption.isEmpty())
            database.ExecuteCommand(
                Sql("INSERT INTO JexScreenLabels (ScreenName, FieldName, Caption, FontColor, Visible) "
                    "SELECT ?, ComponentID, ?, ?, 1 FROM JexCustomFieldDefinitions WHERE ComponentID = ? "
                    "AND ComponentType <> ? AND NOT EXISTS "
                    "(SELECT * FROM JexScreenLabels WHERE LabelGroup IS NULL AND FieldName = ComponentID)",
                    screen, caption, colour, field, QString::number(pctALabel)));
    }
    if (!FPassword.trimmed().isEmpty())
        StoreLabelPassword(database, FGroupName, FPassword.trimmed());
    transaction.Commit();
}

// --- Password ---

void TJexCustomLabelList::SetPassword(const QString &password)
{
    FPassword = password;
    FPasswordIsStored = false;
    FChanged.insert({"PASSWORD", "PASSWORD"}); // an empty one takes the protection away
    FLabelsChanged = true;
}

bool TJexCustomLabelList::PasswordMatches(TJexDatabase &database, const QString &typed) const
{
    if (!FPasswordIsStored)
        return typed == FPassword;
    const QString group =
        FGroupName.isEmpty() ? QStringLiteral("LabelGroup IS NULL") : "LabelGroup = " + QuotedStr(FGroupName);
    return database.ExecuteCommand(Sql("SELECT PWDCOMPARE(?, Password) FROM JexScreenLabels  WHERE ", typed) + group +
                                   " AND ScreenName = 'PASSWORD'  AND FieldName = 'PASSWORD'") == "1";
}

void CustomCaption::SetHidden(QWidget *control, bool hidden)
{
    if (std::exchange(FHidden, hidden) != hidden)
        SetVisible(control, !hidden);
}

// --- Open screens ---

static std::vector<CustomCaption *> CaptionsOf(TForm *form)
{
    return form ? form->All<CustomCaption>() : std::vector<CustomCaption *>();
}

void ChangeColors(TForm *form)
{
    for (CustomCaption *caption : CaptionsOf(form))
        caption->ChangeColor();
}

void RefreshCaptions(TForm *form)
{
    for (CustomCaption *caption : CaptionsOf(form))
        caption->RefreshCaption();
}

void ResetChangedLabels(TForm *form)
{
    for (CustomCaption *caption : CaptionsOf(form))
        caption->ResetCustomisation();
}
