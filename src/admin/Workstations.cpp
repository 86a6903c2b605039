// What every workstation copies at its next login: the captions of the agency's own fields, the settings, and the words
// by which resumes are read.
#include "admin/admin.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/dialogs/StatusWindow.h"

namespace
{
constexpr char EndOfLine[] = "\r\n";

struct {
    bool Refresh = false, Validate = false, ResumeNames = false;
} Changed;

void StoreFile(const char *kind, const QString &text)
{
    TStoredProcedure store("JexSetBinaryFile");
    store.ParamByName("FileName").SetAsString(kind);
    store.ParamByName("BinaryImage").SetAsBytes(text.toUtf8());
    store.ParamByName("FileDateTime").SetAsDateTime(DateTime::Now());
    store.Execute();
}

// "Dravik Document": the text in front of the online application form.
class TfrmFormText : public TBaseOKCancelForm
{
public:
    TfrmFormText()
    {
        SetScreenID("AD01");
        SetTitle("Dravik Document");
    }
    void Design() override
    {
        resize(Scaled(820, this), Scaled(560, this));
        Page page(Content());
        page.Add(pdmText).Lines(26).Wide().StatusHint(0);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdmText->SetLMemoText(QString::fromUtf8(
            db1->GetBlobColumn(Sql("SELECT BinaryImage FROM CFG_SystemFile WHERE Extension = ?", Kind))));
    }

protected:
    bool Save() override
    {
        StoreFile(Kind, pdmText->GetMemoText());
        return true;
    }

private:
    static constexpr char Kind[] = "FORM.TXT";
    TJexxMemo *pdmText = Own<TJexxMemo>("pdmText");
};

QString Lines(const QList<QStringList> &settings)
{
    QString text;
    for (const QStringList &setting : settings)
        text += setting[0].trimmed() + u'=' + setting[1].trimmed() + EndOfLine;
    return text;
}

// Passwords of services stay in the database.
QString KeyLines(const QString &condition)
{
    return Lines(db1->GetRows("SELECT ConfigKey, ValueString FROM JexSysConfig "
                              "WHERE dbo.IsSecretKey(ConfigKey) = 0 AND ConfigKey " +
                              condition));
}

QString SettingsText()
{
    const QStringList names = db1->GetOneColumn("SELECT COLUMN_NAME FROM INFORMATION_SCHEMA.COLUMNS "
                                                "WHERE TABLE_NAME = 'CFG_Domain' AND COLUMN_NAME LIKE '%[_]UD[_]%' "
                                                "ORDER BY ORDINAL_POSITION",
                                                1);
    const QStringList values = db1->GetArrayString("SELECT Admin_Last_Update, Version, " + names.join(", ") +
                                                   " FROM CFG_Domain WHERE Domain_ID = 'DOMAIN'");
    QString text = QString("[Path]\r\nWorkstationDate=%1\r\nServerVersion=%2\r\n\r\n[CustomLabel]\r\n")
                       .arg(values[0].trimmed(), values[1].trimmed());
    for (int i = 0; i < names.size(); ++i)
        text += names[i] + u'=' + values[i + 2].trimmed() + EndOfLine;
    text += "\r\n[SystemConfiguration]\r\n" + KeyLines("NOT LIKE 'Korvel\\Visual\\Tab\\%'");
    for (const char *kind : {"Employee", "Customer", "Division", "Contact", "Order", "Assignment"})
        text += QString("\r\n[%1]\r\n").arg(kind) + KeyLines(QString("LIKE 'Korvel\\Visual\\Tab\\%1%'").arg(kind));
    return text;
}

// Names and streets by which a resume's parts are found.
void StoreResumeWords()
{
    for (const auto &[kind, type] : {std::pair("RLL", "LN"), std::pair("RLF", "F%"), std::pair("RLS", "AD")}) {
        const QStringList words = db1->GetOneColumn(Sql("SELECT Value FROM ResumeLex WHERE Type LIKE ?", type), 1);
        StoreFile(kind, words.join(u'/') + (words.isEmpty() ? "" : "/"));
    }
}

// What the settings of payroll and invoicing lack. Workstations get the new settings even when that can't be told.
QStringList Missing()
{
    QStringList missing;
    if (db1->ConfigSysReadString(Setting::PayrollType).compare("BREVANE", Qt::CaseInsensitive) == 0)
        for (const char *check : {"EXECUTE PR_SETTINGS_VALIDATE -1", "EXECUTE AR_SETTINGS_VALIDATE"})
            Guarded([&] { missing += db1->GetOneColumn(check, 1); });
    return missing;
}
} // namespace

void LoadFormTextForm()
{
    MakeDialog<TfrmFormText>()->ShowModal();
}

void WorkstationsChanged(bool validate)
{
    Changed.Refresh = true;
    Changed.Validate |= validate;
}

void ResumeNamesChanged()
{
    Changed.Refresh = Changed.ResumeNames = true;
}

void SynchronizeWorkstations()
{
    const auto changed = std::exchange(Changed, {});
    if (!changed.Refresh)
        return;
    const WaitCursor wait;
    std::optional<StatusWindow> status(std::in_place, "Korvel Administration", "Synchronizing Changes...");
    QStringList missing;
    if (changed.Validate)
        missing = Missing();
    db1->ExecuteCommand("EXECUTE EW_ADMIN_Update 'ALL'");
    StoreFile("INI", SettingsText());
    if (changed.ResumeNames)
        StoreResumeWords();
    db1->ExecuteCommand("EXECUTE JexConfigWriteString 'Dynamics\\IsSystemDirty', 'Yes'");
    status.reset();
    if (!missing.isEmpty())
        ShowText("These payroll and invoicing settings are still missing:\n\n" + Listed(missing), mtWarning);
}
