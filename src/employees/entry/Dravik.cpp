#include "employees/entry/Dravik.h"

#include "controls/layout/Page.h"
#include "employees/entry/EmpASAP.h"
#include "foundation/services/Files.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/system/AppExec.h"
#include "platform/system/EncryptedIniFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QFileDialog>
#include <QScopeGuard>

static const ScreenEntered ImportEntered{{.Loader = TLoader::ImportDravikDiskette,
                                          .ScreenID = "EN01",
                                          .Open = [](const TOpenRequest &) { ImportDravikDiskette(); },
                                          .Sample = {.Modal = true}}};
static const ScreenEntered BuildEntered{{.Loader = TLoader::BuildDravikDiskette,
                                         .ScreenID = "EN01",
                                         .Open = [](const TOpenRequest &) { BuildDravikDiskette(); },
                                         .IsCommand = true}};

static QString ChooseResponseFile()
{
    for (const char *onDiskette : {"A:/Dravik.r", "B:/Dravik.r"})
        if (FileExists(onDiskette))
            return onDiskette;
    const auto dialog = MakeDialog<TfrmDravikPath>();
    return dialog->ShowModal() == mrOk ? dialog->File() : QString();
}

// For support. The file holds a social security number: it goes with the message.
static void ShowPlainAnswers(TEncryptedIniFile &answers)
{
    const QString name = GetReadWritePathUser() + "Decoded_Dravik";
    answers.ExportFile(name);
    const auto remove = qScopeGuard([&] { QFile::remove(name); });
    ShowMessageBox({.Text = QString("You can read the answers in\n\n%1\n\nuntil you close this message.").arg(name)});
}

void ImportDravikDiskette()
{
    const QString name = ChooseResponseFile();
    if (name.isEmpty())
        return;
    const WaitCursor wait;
    TEncryptedIniFile answers(name);
    if (CLOptions.ExportDravik)
        ShowPlainAnswers(answers);
    if (auto *screen =
            OpenInQueue<TfrmEmpASAP>([](auto &) { return false; }, [](auto &made) { made.CreateEmployeeFromLookup(); }))
        screen->DisplayInfoFromDravik(answers);
}

void BuildDravikDiskette()
{
    TAppExec builder;
    builder.ExeName = GetReadOnlyPathApplication() + "DravikDiskette";
    builder.ExeParams = {User.DataSourceName, User.ID};
    builder.Input = User.Password.toUtf8() + '\n'; // a command line can be read by others
    builder.Execute();
}

TfrmDravikPath::TfrmDravikPath()
{
    SetScreenID("EN01");
    setMinimumSize(Scaled(520, this), Scaled(220, this));
}

void TfrmDravikPath::Design()
{
    SetCaption("Online Application");
    Page page(Content());
    auto *text = Own<QLabel>("lblText");
    page.Add(text, "Please enter the path of the directory where the Dravik response file (Dravik.r) is located.");
    text->setWordWrap(true);
    page.Add(ePath, "Path").NotSaved().Wide().Lookup([this] { Browse(); });
    ePath->setLEditText("A:\\");
}

void TfrmDravikPath::Browse()
{
    QFileDialog dialog(this, "Response File");
    dialog.setNameFilters({"Dravik Files (*.r)", "Any File (*.*)"});
    dialog.setDefaultSuffix("r");
    PrepStandardOpenDlg(dialog, "EN01");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, "EN01");
    ePath->SetEditText(dialog.selectedFiles().first());
}

// The folder, or the file itself.
bool TfrmDravikPath::MayBeSaved()
{
    const QString path = ePath->GetEditText();
    const QString file = QFileInfo(path).isDir() || path.endsWith('\\') ? AddBackSlash(path) + "Dravik.r" : path;
    if (path.isEmpty() || !FileExists(file))
        return Refuse("Error opening file Dravik.r", ePath);
    FFile = file;
    return true;
}
