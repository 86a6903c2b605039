#pragma once

#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/shared/HistoryAttachment.h"

#include <QRadioButton>
#include <QTextBrowser>

// "History View": all that has happened with one record, the latest first, and below the list all about the entry that
// is chosen. An entry's file is opened, added and removed here.
class TfrmHistoryView : public TBaseViewGridForm
{
public:
    TfrmHistoryView();
    // The context is the record's kind: "EM", "CM", "BP", "DV", "CT", "CR" (a sales call), "OM" or "OA".
    void Open(const QString &context, const QString &key, bool careerOrder);
    bool Shows(const QString &context, const QString &key) const;
    // Only resumes; choosing one hands over its file and closes the list.
    void ChooseResume(std::function<void(const QString &file)> onChosen);

    void Design() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void FormClose(TCloseAction &action) override;
    void mnuSelectClick() override; // a double click: the file, or the entry itself
    void mnuRefreshClick() override;
    void EnableDisable() override;

    TJexPopupMenu *popHistory = Own<TJexPopupMenu>("popHistory");
    QTextBrowser *memDetails = Own<QTextBrowser>("memDetails");
    QRadioButton *rbAllItems = Own<QRadioButton>("rbAllItems"), *rbAttachments = Own<QRadioButton>("rbAttachments"),
                 *rbResumes = Own<QRadioButton>("rbResumes");

private:
    bool OfSalesCall() const { return FContext == u"CR"; }
    QString HistoryID() const;
    QString ItemType() const;
    bool MaySeeFile() const;
    THistoryFile::TEntry Entry() const;
    void ShowDetails();
    void OfferCommands();
    void OfferRecords();
    void OfferFileCommands();
    void AddHistory();
    void EditHistory();
    void OpenFile();
    void RefreshAfter(bool changed);

    TMenuItem *FAdd, *FRelease, *FShowAll;
    THistoryFile FFile;
    QString FContext, FContextID;
    int FNewest = 1000; // so many entries are read at first
    bool FCareerOrder = false;
    std::function<void(const QString &file)> FOnResume;
};

// All that is known of an entry, as the text below the list. Nothing for one that this user may not see.
QString HistoryDetails(const QString &historyId);
