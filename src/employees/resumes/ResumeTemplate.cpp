#include "employees/resumes/ResumeTemplate.h"

#include "controls/fields/SpellCheck.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "employees/resumes/ResumeGenerator.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/RichEditor.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <algorithm>

namespace
{
QString FileOf(const QString &code)
{
    return "RESUME:" + code;
}

const ScreenEntered Entered({.Loader = TLoader::LoadResumeTemplateForm,
                             .ScreenID = "RE04",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenModalInQueue<TfrmResumeTemplate>(
                                         [&](auto &dialog) { dialog.Initialize(request.Key); });
                                 },
                             .Sample = {.Key = "STANDARD", .Modal = true}});
} // namespace

QString ReadResumeTemplate(const QString &code)
{
    TStoredProcedure read("JexConfigGetWorkstationFile");
    read.ParamByName("OSFilename").SetAsString(FileOf(code));
    read.Execute();
    const QByteArray text = read.ParamByName("BinaryImage").GetAsBytes();
    if (text.trimmed().isEmpty())
        throw Exception(
            QString("Error reading template: Unable to load the \"%1\" template from the database").arg(code));
    return QString::fromLatin1(text);
}

TfrmResumeTemplate::TfrmResumeTemplate()
{
    SetScreenID("RE04");
    setMinimumSize(Scaled(780, this), Scaled(580, this));
    CheckForChanges();
}

void TfrmResumeTemplate::Design()
{
    Page page(Content(), "CodeResumeTemplate");
    page.Add(pdedCode, "Code", "Code").Width(200).Required().StatusHint(73)->SetMaxLength(36);
    page.Add(pdedDescription, "Description", "Description").Width(300).Required().StatusHint(20)->SetMaxLength(50);
    page.Add(pdchkIsDefault, "Default", "IsDefault").Numeric();
    page.Add(btnEditTemplate, "Edit").Hint("Edit template").OnClick([this] { EditTemplate(); });
    page.Add(ResumeTemplateRTF);
    ResumeTemplateRTF->setReadOnly(true);
    ResumeTemplateRTF->OnDblClick = [this] { EditTemplate(); };
}

void TfrmResumeTemplate::Initialize(const QString &code)
{
    const bool isNew =
        GetFields(JexPanelFieldNames(this, "CodeResumeTemplate", Sql("Code = ?", code.trimmed()), true), {}, this);
    FCode = isNew ? QString() : code.trimmed();
    SetTitle(isNew ? "New Resume Template" : "Change Resume Template");
    if (isNew)
        ResumeTemplateRTF->SetRtf((ResumeTags().join("\n\n") + "\n\n" +
                                   db1->GetOneColumn("EXECUTE Jex_GetResumeGeneratorFields NULL", 1).join('\n'))
                                      .toLatin1());
    else // one whose text is lost can be given a new one
        Guarded([this] { ResumeTemplateRTF->SetRtfText(ReadResumeTemplate(FCode)); });
    ReadTime();
    OnShownChanged = [this] { ReadTime(); };
    // The only one is the default.
    if (db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM CodeResumeTemplate WHERE Code <> ?", FCode)) == u"0") {
        pdchkIsDefault->SetLChecked(true);
        SetEnabled(pdchkIsDefault, false);
    }
}

void TfrmResumeTemplate::ReadTime()
{
    ReadShown(Sql("SELECT CONVERT(varchar(19), FileDateTime, 120) AS [Last Change] FROM JexSysWorkstationFiles "
                  "WHERE OSFileName = ?",
                  FileOf(FCode)));
}

bool TfrmResumeTemplate::ChangesMade()
{
    return FTextChanged || AnyChangesInsertModeOnly(this);
}

void TfrmResumeTemplate::EditTemplate()
{
    FTextChanged |= EditRichText(*ResumeTemplateRTF, "Edit Resume Template", "Resume Template",
                                 [](TRichEdit &text) { CheckRichTextSpelling(text); });
}

// ---- Storing

bool TfrmResumeTemplate::MayBeSaved()
{
    const QString code = pdedCode->GetEditText();
    if (!std::ranges::all_of(code, [](QChar letter) { return letter.isLetterOrNumber(); }))
        return Refuse(
            QString("Resume code \"%1\" is not valid.\nPlease don't include any spaces or special characters.")
                .arg(code),
            pdedCode);
    if (code.compare(FCode, Qt::CaseInsensitive) == 0 ||
        !db1->DoesTableRowExist("CodeResumeTemplate", Sql("Code = ?", code)))
        return true;
    if (!Confirmed(
            QString("Resume code \"%1\" is already being used.\nOverwrite it with the current template ?").arg(code),
            mbNo, TMsgType::Warning))
        return false;
    FCode = code;
    return true;
}

bool TfrmResumeTemplate::Save()
{
    if (!FCode.isEmpty() && !ChangesMade())
        return true; // no workstation has to fetch it again
    const QString code = pdedCode->GetEditText(), description = pdedDescription->GetEditText();
    const bool isDefault = pdchkIsDefault->GetChecked();
    if (!db1->DoesTableRowExist("CodeResumeTemplate", Sql("Code = ?", FCode)))
        FCode.clear(); // deleted meanwhile: what was written is a new one
    if (isDefault)
        db1->ExecuteCommand("UPDATE CodeResumeTemplate SET IsDefault = 0");
    if (FCode.isEmpty())
        db1->ExecuteCommand(Sql("INSERT INTO CodeResumeTemplate (Code, Description, IsDefault) VALUES (?, ?, ?)", code,
                                description, isDefault));
    else
        db1->ExecuteCommand(Sql("UPDATE CodeResumeTemplate SET Code = ?, Description = ?, IsDefault = ? WHERE Code = ?",
                                code, description, isDefault, FCode));
    db1->ExecuteCommand(Sql("EXECUTE RESUME_TEMPLATE_STORE ?, ?", FileOf(code), FileOf(FCode)));
    TStoredProcedure write("JexUpLoad");
    write.ParamByName("OSFilename").SetAsString(FileOf(code));
    write.ParamByName("BinaryImage").SetAsBytes(ResumeTemplateRTF->Rtf());
    write.Execute();
    return true;
}
