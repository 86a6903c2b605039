#pragma once

#include <QString>
#include <functional>
#include <map>
#include <memory>

class TJexDatabase;

// Whose file it is: a history entry and a planned item can each carry one, a document or a resume.
struct TAttachmentOf {
    TAttachmentOf(const QString &historyId) : Key(historyId) {}
    static TAttachmentOf PlannedItem(const QString &plannerKey)
    {
        TAttachmentOf item(plannerKey);
        item.IsPlanned = true;
        return item;
    }
    bool operator==(const TAttachmentOf &) const = default;
    QString Key;
    bool IsPlanned = false;
};
void StoreAttachment(const TAttachmentOf &of, const QString &file, bool isResume, TJexDatabase &database);
void FetchAttachment(const TAttachmentOf &of, const QString &file, TJexDatabase &database);
void DeleteAttachment(const TAttachmentOf &of, TJexDatabase &database);
QString AttachmentFolder(); // for QTemporaryDir: files of different entries may have one name

class TJexGridSQL;
class TLentDocument;
class TMenuItem;

// What a list of history entries offers for the file of an entry. Its file dialogs remember the screen's folder; the
// command "Release" is there while a program shows a file.
class THistoryFile
{
public:
    struct TEntry {
        QString HistoryID, FileName;
        bool IsResume = false;
    };
    THistoryFile(TJexGridSQL &list, const QString &screenId, TMenuItem &release);
    // The file's own program shows it. Whoever may change history has a changed file stored again, unless it was
    // released before: then it is the user's own.
    void View(const TEntry &entry);
    // To and from the current row. True when it was done.
    bool Add(const QString &historyId, bool asResume);
    bool Delete(const QString &historyId);
    void SaveAs(const TEntry &entry);

    std::function<void()> OnStored; // a file that was viewed has changed

private:
    TJexGridSQL &FList;
    QString FScreenID;
    TMenuItem &FRelease;
    std::map<QString, std::weak_ptr<TLentDocument>> FOpen; // by the entry
};
