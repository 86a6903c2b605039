#include "screens/lookups/LookUpDirectory.h"

#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "foundation/services/Files.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/SmoothMenu.h"

#include <QEvent>
#include <QFileInfo>
#include <QFileSystemModel>

QString LookUpDirectory(const QString &folder)
{
    const auto dialog = MakeDialog<TFormLookUpDirectory>();
    dialog->Initialize(folder);
    return dialog->ShowModal() == mrOk ? dialog->GetDirectoryFolder() : QString();
}

TFormLookUpDirectory::TFormLookUpDirectory(QWidget *parent)
    : TBaseOKCancelForm(parent), FFolders(new QFileSystemModel(this))
{
    SetCaption("Look Up Folder");
    setMinimumSize(Scaled(450, this), Scaled(325, this));
    resize(Scaled(560, this), Scaled(480, this));
    mnuMain->SaveMenu()->SetCaption("Select");
    FFolders->setFilter(QDir::Dirs | QDir::NoDotAndDotDot | QDir::Drives);
    FFolders->setRootPath(QString());
}

void TFormLookUpDirectory::Design()
{
    Page page(Content());
    page.Add(lbxDirectory);
    page.Add(lblDirectoryName);
    lblDirectoryName->setWordWrap(true);
    lbxDirectory->setModel(FFolders);
    lbxDirectory->setHeaderHidden(true);
    for (int column = 1; column < FFolders->columnCount(); ++column)
        lbxDirectory->hideColumn(column);
    On(lbxDirectory->selectionModel(), &QItemSelectionModel::currentChanged,
       [this] { lblDirectoryName->setText("Selected: " + Current()); });
    lbxDirectory->setContextMenuPolicy(Qt::CustomContextMenu);
    On(lbxDirectory, &QWidget::customContextMenuRequested, [this](const QPoint &place) {
        TJexPopupMenu menu(this);
        menu.Add("Copy  [ " + Current() + " ]  to the Clipboard", [this] { CopyText(Current()); });
        menu.exec(lbxDirectory->viewport()->mapToGlobal(place));
    });
    lblDirectoryName->installEventFilter(this);
}

bool TFormLookUpDirectory::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == lblDirectoryName && event->type() == QEvent::MouseButtonDblClick)
        CopyText(Current());
    return TBaseOKCancelForm::eventFilter(watched, event);
}

void TFormLookUpDirectory::Initialize(const QString &folder)
{
    const QFileInfo info(folder);
    FInitialFolder = AddBackSlash(info.isDir() ? folder : info.path());
}

void TFormLookUpDirectory::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const QModelIndex index = FFolders->index(FInitialFolder);
    lbxDirectory->setCurrentIndex(index);
    lbxDirectory->scrollTo(index, QAbstractItemView::PositionAtCenter);
    lbxDirectory->setFocus();
}

QString TFormLookUpDirectory::Current() const
{
    const QString folder = FFolders->filePath(lbxDirectory->currentIndex());
    return folder.isEmpty() ? FInitialFolder : AddBackSlash(folder);
}

QString TFormLookUpDirectory::GetDirectoryFolder() const
{
    return ModalResult() == mrOk ? Current() : FInitialFolder;
}
