#include "matching/Documents.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/ReadDocument.h"
#include "platform/forms/RichEdit.h"
#include "platform/system/WordProcessor.h"
#include "screens/shared/HistoryAttachment.h"
#include "screens/shared/LentDocument.h"
#include "screens/shared/RecordNames.h"

#include <QFileInfo>
#include <QTemporaryDir>

bool CanEditDocuments()
{
    return User.MSWordAccessOK && CheckWord();
}

QString TCandidateDocument::Rtf() const
{
    if (Kind == OlderResume) {
        const QTemporaryDir folder;
        const QString file = folder.filePath(QFileInfo(FileName).fileName());
        FetchAttachment(HistoryID, file, *db1);
        TRichEdit text;
        try {
            ReadDocument(file, text);
        } catch (const Exception &) { // a picture, a scan: there is nothing to show
            return {};
        }
        return text.RtfText();
    }
    TStoredProcedure get("JexEM_GET_RESUMEBIO");
    get.ParamByName("EmployeeKey").SetAsString(EmployeeID);
    get.ParamByName("ObjectType").SetAsString(Kind == Biography ? "BIO" : "ACTRES");
    get.Execute();
    return get.ParamByName("ResumeBIORTF").GetAsString();
}

void TCandidateDocument::Edit(const std::function<void()> &onStored) const
{
    if (!MayChange("EM01", "You don't have permission to change employees or their documents.") ||
        !CheckBranchSecurity("EM", EmployeeID))
        return;
    const QString of = Kind == Resume ? ResumeOf(EmployeeID) : "Document " + EmployeeID + HistoryID;
    if (TLentDocument::IsLent(of)) {
        ShowMessageBox({.Text = "You are already editing this document"});
        return;
    }
    const auto document =
        std::make_shared<TLentDocument>(Kind == OlderResume ? FileName
                                                            : (Kind == Resume ? "Resume of " : "Biography of ") +
                                                                  GetEmployeeFullName(EmployeeID) + ".rtf",
                                        of);
    if (Kind == OlderResume) {
        FetchAttachment(HistoryID, document->File, *db1);
    } else {
        TRichEdit text;
        text.SetRtfText(Rtf());
        text.SaveToFile(document->File);
    }
    document->Edit([=, *this, before = Rtf(), file = document->File](bool changed) {
        if (!changed)
            return;
        StoreForEmployee(EmployeeID, [&] {
            if (Rtf() != before)
                throw ENotAsShown(
                    "Someone else has changed this document while you were editing it, so yours was not stored.");
            Store(file);
        });
        Fire(onStored);
    });
}

void TCandidateDocument::Store(const QString &file) const
{
    if (Kind == OlderResume)
        return StoreAttachment(HistoryID, file, true, *db1);
    TRichEdit text;
    text.LoadFromFile(file);
    const bool isEmpty = text.PlainText().trimmed().isEmpty();
    const QString rtf = isEmpty ? QString() : text.RtfText(), plain = isEmpty ? QString() : RTFasTXT(text.PlainText());
    if (Kind == Biography) {
        db1->ExecuteCommand(Sql("UPDATE Biography SET BIO_RTF = ?, BIO_Text = ? WHERE Employee_ID = ?", OrNull(rtf),
                                OrNull(plain), EmployeeID));
        BiographyStartJob("1");
        return;
    }
    TStoredProcedure update("JexEM_UPDATERESUME");
    update.ParamByName("EmployeeID").SetAsString(EmployeeID);
    update.ParamByName("ResumeRTF").SetAsString(rtf);
    update.ParamByName("ResumeTXT").SetAsString(plain);
    update.Execute();
    ResumeStartJob("1");
}
