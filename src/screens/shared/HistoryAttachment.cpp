#include "screens/shared/HistoryAttachment.h"

#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/SmoothMenu.h"

#include <QFileDialog>
#include <QFileInfo>
#include <QSaveFile>
#include <QScopedValueRollback>

void StoreHistoryAttachment(const QString &historyId, const QString &file, bool isResume, TJexDatabase &database)
{
    QFile source(file);
    if (!source.open(QFile::ReadOnly))
        throw Exception(QString("%1 can't be read: %2").arg(file, source.errorString()));
    const QString name = QFileInfo(file).fileName();
    TStoredProcedure store("JexSetAttachment", &database);
    store.ParamByName("History_ID").SetAsString(historyId);
    store.ParamByName("IsAttachResume").SetAsInteger(isResume);
    store.ParamByName("AttachType").SetAsString(name.contains(u'.') ? name : name + u'.');
    store.ParamByName("AttachBinary").SetAsBytes(source.readAll());
    store.Execute();
}

void FetchHistoryAttachment(const QString &historyId, const QString &file, TJexDatabase &database)
{
    TStoredProcedure fetch("JexGetAttachment", &database);
    fetch.ParamByName("History_ID").SetAsString(historyId);
    fetch.Execute();
    QSaveFile target(file);
    if (!target.open(QFile::WriteOnly) || target.write(fetch.ParamByName("AttachBinary").GetAsBytes()) < 0 ||
        !target.commit())
        throw Exception(QString("%1 can't be written: %2").arg(file, target.errorString()));
}

void DeleteHistoryAttachment(const QString &historyId, TJexDatabase &database)
{
    database.ExecuteCommand(
        Sql("UPDATE History SET AttachBinary = NULL, AttachType = NULL, IsAttachResume = NULL WHERE "
            "History_ID = ?",
            historyId));
}

THistoryFile::THistoryFile(QWidget &list, const QString &screenId, TMenuItem &release)
    : FList(list), FScreenID(screenId), FRelease(release)
{
    FRelease.OnClick = [this] { FReleased = true; };
    FRelease.SetVisible(false);
}

void THistoryFile::View(const TEntry &entry)
{
    const QString file = db1->ReadWritePathConfigUserDSN() + QFileInfo(entry.FileName).fileName();
    FetchHistoryAttachment(entry.HistoryID, file, *db1);
    const QScopedValueRollback viewing(FViewing, true);
    FReleased = false;
    const bool changed =
        OLEWithAcrobatXSupport(file, FReleased, [this](bool visible) { FRelease.SetVisible(visible); });
    if (FReleased)
        return;
    if (changed && User.IsHistoryDelete)
        StoreHistoryAttachment(entry.HistoryID, file, entry.IsResume, *db1);
    QFile::remove(file);
}

bool THistoryFile::Delete(const QString &historyId)
{
    if (!MessageMSG2("Delete this attachment?"))
        return false;
    DeleteHistoryAttachment(historyId, *db1);
    return true;
}

bool THistoryFile::Add(const QString &historyId, bool asResume)
{
    QFileDialog dialog(&FList, asResume ? "Add Resume" : "Add Attachment");
    const QString folder = FScreenID + (asResume ? "_B" : "_A");
    PrepStandardOpenDlg(dialog, folder);
    if (dialog.exec() != QDialog::Accepted)
        return false;
    RememberFileOpenDlgFolder(dialog, folder);
    const QString file = dialog.selectedFiles().first(), kind = QFileInfo(file).suffix().toUpper();
    if (asResume && kind != u"RTF" && kind != u"TXT") {
        asResume = false;
        if (!kind.isEmpty() &&
            !MessageMSG3(
                "The file you have selected to be added as a resume is the wrong type \nof file.  Resumes must be "
                "either RTF format or TXT format files.\n\nDo you want to save the file as an attachment to this "
                "history item \ninstead?"))
            return false;
    }
    StoreHistoryAttachment(historyId, file, asResume, *db1);
    return true;
}

void THistoryFile::SaveAs(const TEntry &entry)
{
    QFileDialog dialog(&FList, "Save Attachment");
    PrepStandardSaveDlg(dialog);
    dialog.selectFile(QFileInfo(entry.FileName).fileName());
    if (dialog.exec() == QDialog::Accepted)
        FetchHistoryAttachment(entry.HistoryID, dialog.selectedFiles().first(), *db1);
}
