#include "matching/Documents.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Paths.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "platform/Exception.h"
#include "platform/forms/ReadDocument.h"
#include "platform/forms/RichEdit.h"
#include "platform/system/WordProcessor.h"
#include "screens/shared/HistoryAttachment.h"

#include <QDir>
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
    QTemporaryDir folder;
    const QString file = folder.filePath(Kind == OlderResume ? QFileInfo(FileName).fileName() : "Resume.rtf");
    TRichEdit text;
    if (Kind == OlderResume) {
        FetchAttachment(HistoryID, file, *db1);
    } else {
        text.SetRtfText(Rtf());
        text.SaveToFile(file);
    }
    const QByteArray before = Bytes(file);
    const QString stored = Rtf();
    EditWithWordProcessor(file);
    if (Bytes(file) == before)
        return false;
    const auto store = [&](Transaction &) {
        const HoldWhatIsRead hold(*db1);
        if (Rtf() != stored)
            KeepAside(file);
        if (Kind == OlderResume) {
            StoreAttachment(HistoryID, file, true, *db1);
            return true;
        }
        text.LoadFromFile(file);
        const bool isEmpty = text.PlainText().trimmed().isEmpty();
        Store(isEmpty ? QString() : text.RtfText(), isEmpty ? QString() : RTFasTXT(text.PlainText()));
        return true;
    };
    StoreEdited(folder, file, [&] { StoreInTransaction(*db1, store); });
    return true;
}

// A colleague has edited it at the same time: neither work is lost.
void TCandidateDocument::KeepAside(const QString &file) const
{
    const QString name =
        QString("%1 %2 %3")
            .arg(EmployeeID, FormatDateTime("yyyy-mm-dd hhnnss", DateTime::Now()), QFileInfo(file).fileName());
    for (const QString &folder : {PathDocuments(), QDir::tempPath()}) {
        const QString copy = QDir(folder).filePath(name);
        if (!QFile::copy(file, copy))
            continue;
        QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner);
        throw ENotAsShown("Somebody else has changed this document while you were editing it, so yours was not "
                          "stored. You find it in " +
                          copy);
    }
    throw ENotAsShown(
        "Somebody else has changed this document while you were editing it. Yours could neither be stored "
        "nor kept as a file.");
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
