// "Select Resume From Email": an attachment or the text of a message becomes the document of a résumé import.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "desktop/workstation/Workstation.h"
#include "employees/Hooks.h"
#include "foundation/services/Files.h"
#include "foundation/services/Paths.h"
#include "platform/forms/Cursor.h"
#include "platform/net/MailFolders.h"
#include "platform/system/IniFile.h"
#include "platform/system/SaveFile.h"
#include "screens/bases/BForm.h"
#include "screens/register/WindowQueue.h"

#include <QAction>
#include <QDir>
#include <QHeaderView>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QTreeWidget>

namespace
{
constexpr char Section[] = "DaxtraImp", Favourite[] = "outlook_favorite_folder";

// A name from outside names a file in a folder that holds nothing else: settings lie elsewhere.
QString FileFor(const QString &name)
{
    static const QRegularExpression notInNames("[\\x00-\\x1f\\\\/:*?\"<>|]"), dots("^[. ]+|[. ]+$");
    const QString plain = QString(name).replace(notInNames, "_").remove(dots);
    const QString folder = GetReadWritePathUser() + "mail/";
    QDir().mkpath(folder);
    DelOldFiles(folder, "*", 1);
    return folder + (plain.isEmpty() ? QString("Resume") : plain.right(100).remove(dots));
}

class TOutlookLookupForm : public TBForm
{
public:
    TOutlookLookupForm() : FMailbox(WorkStation.MailFoldersAddress, WorkStation.MailLogin, WorkStation.MailPassword) {}
    void Design() override;
    void FormShow() override;

    QString FsAttachmentFilePicked; // empty when nothing was picked

private:
    void ShowFolders();
    void ShowMessages();
    void ShowMessage();
    void Pick(const QString &name, const QByteArray &bytes);
    void PickText();
    void PickFile();
    void Offer(QWidget *over, TJexButton *import, const char *caption);
    bool eventFilter(QObject *watched, QEvent *event) override;

    const TMailbox FMailbox;
    TReadMail FMail; // the chosen message
    QTreeWidget *tvFolders = Own<QTreeWidget>("tvFolders"), *lvEmails = Own<QTreeWidget>("lvEmails");
    QPlainTextEdit *memoItem = Own<QPlainTextEdit>("memoItem");
    QListWidget *lvAttachments = Own<QListWidget>("lvAttachments");
    TJexCombo *NumberOfItemsToShow = Own<TJexCombo>("NumberOfItemsToShow");
    TJexButton *btnFile = Own<TJexButton>("btnFile"), *btnText = Own<TJexButton>("btnText"),
               *btnClose = Own<TJexButton>("btnClose");
};

void TOutlookLookupForm::Design()
{
    SetScreenID("UT01");
    SetCaption("Select Resume From Email");
    resize(Scaled(1020, this), Scaled(640, this));
    Page page(this);
    Page &left = page.Column(), &right = page.Column();
    left.Add(tvFolders);
    tvFolders->setHeaderHidden(true);
    tvFolders->setMaximumWidth(Scaled(280, this));
    right.Add(NumberOfItemsToShow, "Messages to Show").Items({"All", "25", "50", "100", "250"}).NoClear().NotSaved();
    NumberOfItemsToShow->BoxOnChange = [this] { ShowMessages(); };
    right.Add(lvEmails);
    lvEmails->setRootIsDecorated(false);
    lvEmails->setUniformRowHeights(true);
    lvEmails->setSortingEnabled(true);
    lvEmails->setHeaderLabels({"From", "Subject", "Received"});
    for (int column = 0; const int width : {160, 310, 140})
        lvEmails->setColumnWidth(column++, Scaled(width, this));
    right.Add(memoItem);
    memoItem->setReadOnly(true);
    right.Add(lvAttachments);
    lvAttachments->setMaximumHeight(Scaled(80, this));
    On(tvFolders, &QTreeWidget::currentItemChanged, [this] { ShowMessages(); });
    On(lvEmails, &QTreeWidget::currentItemChanged, [this] { ShowMessage(); });
    On(lvAttachments, &QListWidget::itemDoubleClicked, [this] { PickFile(); });

    Page &buttons = page.Buttons();
    buttons.Add(btnFile, "Import &Attachment as Resume").OnClick([this] { PickFile(); });
    buttons.Add(btnText, "Import &Message as Resume").OnClick([this] { PickText(); });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
    btnFile->setShortcut(Qt::CTRL | Qt::Key_A);
    btnText->setShortcut(Qt::CTRL | Qt::Key_M);
    SetCancelButton(btnClose);

    Offer(memoItem, btnText, "Import as Resume\tCtrl+M");
    Offer(lvAttachments, btnFile, "Import as Resume\tCtrl+A");
    auto *copy = new QAction("Copy", memoItem);
    On(copy, &QAction::triggered, [this] { memoItem->copy(); });
    memoItem->addAction(copy);
    memoItem->viewport()->installEventFilter(this);
}

// The buttons' work, where the message and its attachments are.
void TOutlookLookupForm::Offer(QWidget *over, TJexButton *import, const char *caption)
{
    auto *action = new QAction(caption, over);
    On(action, &QAction::triggered, [import] { import->click(); });
    over->addAction(action);
    over->setContextMenuPolicy(Qt::ActionsContextMenu);
}

bool TOutlookLookupForm::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == memoItem->viewport() && event->type() == QEvent::MouseButtonDblClick) {
        btnText->click();
        return true;
    }
    return TBForm::eventFilter(watched, event);
}

void TOutlookLookupForm::FormShow()
{
    TBForm::FormShow();
    NumberOfItemsToShow->SelectItem("25");
    try {
        ShowFolders();
    } catch (const EMailFolders &error) {
        ShowMessageBox({.Text = error.Message(), .Type = TMsgType::Error});
    }
}

// ---- Folders, messages, one message

void TOutlookLookupForm::ShowFolders()
{
    const WaitCursor wait;
    const QString favourite = GetIniFileValue(WorkFile(), Section, Favourite);
    QTreeWidgetItem *chosen = nullptr;
    {
        const QSignalBlocker quiet(tvFolders);
        for (const TMailFolder &folder : FMailbox.Folders()) {
            QTreeWidgetItem *place = tvFolders->invisibleRootItem();
            for (const QString &name : folder.Names) {
                QTreeWidgetItem *next = nullptr;
                for (int child = 0; child < place->childCount() && !next; ++child)
                    if (place->child(child)->data(0, Qt::UserRole + 1) == name)
                        next = place->child(child);
                if (!next) {
                    next = new QTreeWidgetItem(place, {name});
                    next->setData(0, Qt::UserRole + 1, name);
                }
                place = next;
            }
            place->setData(0, Qt::UserRole, folder.Path);
            if (folder.Count > 0)
                place->setText(0, QString("%1 [%2]").arg(folder.Names.last()).arg(folder.Count));
            const bool isFavourite = folder.Names.last().compare(favourite, Qt::CaseInsensitive) == 0;
            if (isFavourite || (!chosen && folder.Path.compare("INBOX", Qt::CaseInsensitive) == 0))
                chosen = place;
        }
    }
    tvFolders->expandToDepth(0);
    tvFolders->setCurrentItem(chosen ? chosen : tvFolders->topLevelItem(0));
}

void TOutlookLookupForm::ShowMessages()
{
    const QTreeWidgetItem *folder = tvFolders->currentItem();
    {
        const QSignalBlocker quiet(lvEmails);
        lvEmails->clear();
        const QByteArray path = folder ? folder->data(0, Qt::UserRole).toByteArray() : QByteArray();
        const WaitCursor wait;
        const auto orMissing = [](const QString &text, const char *missing) { return text.isEmpty() ? missing : text; };
        QList<QTreeWidgetItem *> rows;
        if (!path.isEmpty())
            for (const TMailHead &head : FMailbox.Newest(path, NumberOfItemsToShow->GetEditText().toInt())) {
                rows << new QTreeWidgetItem(
                    {orMissing(head.From, "[from missing]"), orMissing(head.Subject, "[subject missing]"),
                     orMissing(head.Received.toString("yyyy/MM/dd HH:mm:ss"), "[date missing]")});
                rows.last()->setData(0, Qt::UserRole, head.UID);
            }
        lvEmails->addTopLevelItems(rows);
        lvEmails->sortByColumn(2, Qt::DescendingOrder);
    }
    ShowMessage();
}

void TOutlookLookupForm::ShowMessage()
{
    const QTreeWidgetItem *head = lvEmails->currentItem();
    FMail = {};
    if (head) {
        const WaitCursor wait;
        FMail = FMailbox.Read(tvFolders->currentItem()->data(0, Qt::UserRole).toByteArray(),
                              head->data(0, Qt::UserRole).toUInt());
    }
    constexpr qsizetype most = 100'000; // a text without blanks takes minutes to show
    memoItem->setPlainText(FMail.Text.left(most));
    lvAttachments->clear();
    for (const TMailFile &file : FMail.Files)
        lvAttachments->addItem(file.Name);
    lvAttachments->setCurrentRow(0);
    SetEnabled(btnFile, !FMail.Files.isEmpty());
    SetEnabled(btnText, !FMail.Text.trimmed().isEmpty());
}

// ---- Picking

void TOutlookLookupForm::Pick(const QString &name, const QByteArray &bytes)
{
    const QString file = FileFor(name);
    try {
        SaveFile(file, bytes);
        FsAttachmentFilePicked = file;
    } catch (const Exception &error) {
        ShowMessageBox(
            {.Text = "Problem encountered while saving attachment. Please inspect folder permissions and try again.\n" +
                     error.Message(),
             .Type = TMsgType::Information});
    }
    SetModalResult(FsAttachmentFilePicked.isEmpty() ? mrCancel : mrOk);
}

void TOutlookLookupForm::PickFile()
{
    if (lvAttachments->currentRow() < 0)
        return;
    SetIniFileValue(WorkFile(), Section, Favourite, tvFolders->currentItem()->data(0, Qt::UserRole + 1).toString());
    const TMailFile &file = FMail.Files[lvAttachments->currentRow()];
    Pick(file.Name, file.Bytes);
}

void TOutlookLookupForm::PickText()
{
    Pick(lvEmails->currentItem()->text(1).left(80) + ".txt", FMail.Text.toUtf8());
}

QString ChooseResumeFromMail()
{
    if (WorkStation.MailFoldersAddress.isEmpty()) {
        ShowMessageBox(
            {.Text =
                 "Your mailbox is not set up yet. Enter its address in Workstation Setup, under \"Mail and Calendar\".\n\n"
                 "You can also save an attachment and import it as a file."});
        return {};
    }
    if (g_wq.NewWindow() < 0)
        return {};
    const auto picker = MakeDialog<TOutlookLookupForm>();
    picker->ShowModal();
    return picker->FsAttachmentFilePicked;
}

const bool Offered = (EmployeeHooks::ChooseResumeFromMail = ChooseResumeFromMail, true);
} // namespace
