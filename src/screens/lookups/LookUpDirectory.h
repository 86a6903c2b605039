#pragma once

#include "screens/bases/BaseOKCancelForm.h"

#include <QTreeView>

class QFileSystemModel;

// "Look Up Folder": picks a folder.
class TFormLookUpDirectory : public TBaseOKCancelForm
{
public:
    explicit TFormLookUpDirectory(QWidget *parent = nullptr);
    void Initialize(const QString &folder); // or a file, whose folder is opened
    QString GetDirectoryFolder() const;     // with a slash at its end; the first one unless a choice was made

    void Design() override;
    void FormShow() override;
    bool eventFilter(QObject *watched, QEvent *event) override;

    QTreeView *lbxDirectory = Own<QTreeView>("lbxDirectory");
    QLabel *lblDirectoryName = Own<QLabel>("lblDirectoryName");

private:
    QString Current() const;
    QFileSystemModel *FFolders;
    QString FInitialFolder;
};

QString LookUpDirectory(const QString &folder); // begins there; empty unless one was chosen
