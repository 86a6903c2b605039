#include "matching/Documents.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/ReadDocument.h"
#include "platform/forms/RichEdit.h"
#include "platform/system/WordProcessor.h"
#include "screens/shared/HistoryAttachment.h"

#include <QFileInfo>
#include <QTemporaryDir>

bool CanEditDocuments()
{
    return User.MSWordAccessOK && CheckWord();
}

static QByteArray Bytes(const QString &name)
{
    QFile file(name);
    if (!file.open(QFile::ReadOnly))
        throw Exception(QString("%1 could not be read: %2").arg(name, file.errorString()));
    return file.readAll();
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

// A folder for each edit: two documents that are open at once never meet.
bool TCandidateDocument::Edit() const
{
    if (!MayChange("EM01", "You don't have permission to change employees or their documents.") ||
        !CheckBranchSecurity("EM", EmployeeID))
        return false;
    const QTemporaryDir folder;
    const QString file = folder.filePath(Kind == OlderResume ? QFileInfo(FileName).fileName() : "Resume.rtf");
    TRichEdit text;
    if (Kind == OlderResume) {
        FetchAttachment(HistoryID, file, *db1);
    } else {
        text.SetRtfText(Rtf());
        text.SaveToFile(file);
    }
    const QByteArray before = Bytes(file);
    EditWithWordProcessor(file);
    if (Bytes(file) == before)
        return false;
    if (Kind == OlderResume) {
        StoreAttachment(HistoryID, file, true, *db1);
        return true;
    }
    text.LoadFromFile(file);
    const bool isEmpty = text.PlainText().trimmed().isEmpty();
    Store(isEmpty ? QString() : text.RtfText(), isEmpty ? QString() : RTFasTXT(text.PlainText()));
    return true;
}

void TCandidateDocument::Store(const QString &rtf, const QString &plain) const
{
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
