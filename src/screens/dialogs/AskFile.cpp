#include "screens/dialogs/AskFile.h"

#include "foundation/services/Paths.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/SysInfoFiles.h"

#include <QFileDialog>

std::function<QString(const QString &title, const QString &proposed)> ExportFileHook;

QString AskExportFile(QWidget *parent, const QString &title, const QString &kind, const QString &proposed)
{
    if (ExportFileHook)
        return ExportFileHook(title, proposed);
    QFileDialog dialog(parent, title);
    dialog.setNameFilters({kind, "All Files (*)"});
    dialog.setDefaultSuffix(kind.section("*.", 1).left(3));
    PrepStandardSaveDlg(dialog);
    dialog.selectFile(proposed);
    return TSysInfoFiles::AskFileToSave(dialog);
}

QString AskImportFile(QWidget *parent, const QString &title, const QString &kind)
{
    if (ExportFileHook)
        return ExportFileHook(title, {});
    QFileDialog dialog(parent, title);
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setNameFilters({kind, "All Files (*)"});
    PrepStandardOpenDlg(dialog, title);
    if (dialog.exec() != QDialog::Accepted)
        return {};
    RememberFileOpenDlgFolder(dialog, title);
    return dialog.selectedFiles().value(0);
}

bool AskAboutEarlier(QSet<int> &earlier, qsizetype allLines, const QString &text)
{
    if (earlier.isEmpty())
        return true;
    const bool anyOthers = allLines > earlier.size();
    const int answer = ShowMessageBox(
        {.Text = text + "\r\rImport them again?" + (anyOthers ? "\r\rAnswer No to import only the other lines." : ""),
         .Type = TMsgType::Warning,
         .Buttons = mbYes | mbNo | (anyOthers ? mbCancel : 0u),
         .Default = anyOthers ? mbCancel : mbNo}); // or one Enter too many brings them twice
    if (answer == mrYes)
        earlier.clear();
    return answer == mrYes || (answer == mrNo && anyOthers);
}
