#include "screens/HistoryAttachment.h"

#include "foundation/Database.h"
#include "foundation/SqlText.h"
#include "foundation/StoredProcedure.h"
#include "platform/Exception.h"

#include <QFileInfo>
#include <QSaveFile>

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
