// "Populate/Export Resumes or Biographies": those of employees on file, from and to a folder. A file is named after its
// employee.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "employees/resumes/Resume.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Files.h"
#include "foundation/services/Paths.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Messages.h"
#include "platform/forms/ReadDocument.h"
#include "platform/forms/RichEdit.h"
#include "platform/system/SaveFile.h"
#include "screens/bases/BForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QListWidget>
#include <QMultiHash>
#include <QPlainTextEdit>
#include <QScopeGuard>

namespace
{
const QStringList Kinds = {"*.rtf", "*.doc", "*.docx", "*.txt"};

// What the files are. Each has its own place: a biography never takes that of a résumé.
struct TDocuments {
    const char *Name, *Table, *Procedure, *Output;
    const char *Import, *Export; // captions
};
constexpr TDocuments Resumes{"resume",    "Resume",          "JexEM_GET_ADDRESSANDRESUME",
                             "ResumeRTF", "&Import Resumes", "&Export Resumes"},
    Biographies{"biography", "Biography",           "JexEM_GET_ADDRESSANDBIO",
                "BIORTF",    "&Import Biographies", "&Export Biographies"};

class TfrmResIO : public TBForm
{
public:
    void Design() override;
    void FormShow() override;

private:
    void ListFiles();
    void NewFolder();
    void Import();
    void Export();
    QString EmployeeOf(const QString &file); // empty, after telling why, when there isn't exactly one
    void ImportFile(const QString &file, const QString &employee);
    QString MatchingColumn() const;
    bool HasField(); // else it is told
    const TDocuments &Documents() const { return rbBiographies->GetChecked() ? Biographies : Resumes; }
    void NameButtons();
    QString Folder() const { return pdeFolder->GetEditText(); }
    void Tell(const QString &message) { memoMessages->appendPlainText(message); }
    void TellCount(int files);
    void EnableField() { SetEnabled(pdnumField, rbUserDefined->GetChecked()); }

    QMultiHash<QString, QString> FByField; // employees by their user-defined field: no index finds them
    TJexxEdit *pdeFolder = Own<TJexxEdit>("pdeFolder");
    QListWidget *lbFiles = Own<QListWidget>("lbFiles");
    TJexRadioButton *rbResumes = Own<TJexRadioButton>("rbResumes"),
                    *rbBiographies = Own<TJexRadioButton>("rbBiographies"),
                    *rbEmployeeID = Own<TJexRadioButton>("rbEmployeeID"),
                    *rbUserDefined = Own<TJexRadioButton>("rbUserDefined");
    TJexNumEdit *pdnumField = Own<TJexNumEdit>("pdnumField");
    TJexButton *btnNewFolder = Own<TJexButton>("btnNewFolder"), *btnImport = Own<TJexButton>("btnImport"),
               *btnExport = Own<TJexButton>("btnExport"), *btnClose = Own<TJexButton>("btnClose");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    QPlainTextEdit *memoMessages = Own<QPlainTextEdit>("memoMessages");
};

void TfrmResIO::Design()
{
    SetScreenID("AD01");
    SetCaption("Populate/Export Resumes or Biographies");
    resize(Scaled(820, this), Scaled(620, this));
    Page page(ScrollingPlace());
    page.Add(pdeFolder, "Folder").Width(480).NotSaved().Lookup([this] {
        if (QString folder = Folder(); BrowseForPath(folder)) {
            pdeFolder->SetEditText(folder);
            ListFiles();
        }
    });
    pdeFolder->OnExit = [this] { ListFiles(); };
    page.Beside(btnNewFolder, "New &Folder ...").OnClick([this] { NewFolder(); });
    page.Column().Group(" Files ").Add(lbFiles);
    Page &right = page.Column();
    Page &type = right.Group(" Process Type ");
    type.Add(rbResumes, "Resumes").CaptionRight().InGroup(1).NotSaved().OnClick([this] { NameButtons(); });
    type.Add(rbBiographies, "Biographies").CaptionRight().InGroup(1).NotSaved().OnClick([this] { NameButtons(); });
    Page &match = right.Group(" Employee Record Matching ");
    match.Add(rbEmployeeID, "Match Records on Employee ID").CaptionRight().InGroup(2).NotSaved().OnClick([this] {
        EnableField();
    });
    match.Add(rbUserDefined, "Match Records on User-Defined Field")
        .CaptionRight()
        .InGroup(2)
        .NotSaved()
        .OnClick([this] { EnableField(); });
    match.Add(pdnumField, "Field Number").Kind(ntInteger).Length(1).NotSaved();
    page.Add(lblStatus);
    page.Group(" Messages ").Add(memoMessages);
    memoMessages->setReadOnly(true);
    Page &buttons = page.Buttons();
    buttons.Add(btnImport, "&Populate Resumes").Hint("Upload resumes from disk to database").OnClick([this] {
        Import();
    });
    buttons.Add(btnExport, "&Export Resumes").Hint("Download resumes from database to disk").OnClick([this] {
        Export();
    });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
    SetCancelButton(btnClose);
}

void TfrmResIO::FormShow()
{
    TBForm::FormShow();
    rbResumes->SetStateWithNoEvent(true);
    rbEmployeeID->SetStateWithNoEvent(true);
    pdnumField->SetValue(1);
    pdeFolder->SetEditText(PathDocuments());
    EnableField();
    ListFiles();
}

// ---- The folder

void TfrmResIO::ListFiles()
{
    lbFiles->clear();
    if (!Folder().isEmpty())
        lbFiles->addItems(QDir(Folder()).entryList(Kinds, QDir::Files, QDir::Name | QDir::IgnoreCase));
}

void TfrmResIO::NewFolder()
{
    const auto folder = AskText("Create New Directory", "Enter New Directory Path: ", Folder());
    if (!folder || folder->trimmed().isEmpty() || *folder == Folder())
        return;
    if (!QDir().mkpath(*folder)) {
        ShowMessageBox({.Text = "This folder could not be created:\n" + *folder, .Type = TMsgType::Error});
        return;
    }
    pdeFolder->SetEditText(*folder);
    ListFiles();
}

QString TfrmResIO::MatchingColumn() const
{
    return rbEmployeeID->GetChecked() ? QString("EMPLOYEE_ID")
                                      : QString("UserDefined%1").arg(pdnumField->GetEditText().toInt());
}

bool TfrmResIO::HasField()
{
    if (rbEmployeeID->GetChecked() ||
        !db1->ExecuteCommand(Sql("SELECT COL_LENGTH('EmployeeMaster', ?)", MatchingColumn())).isEmpty())
        return true;
    ShowMessageBox({.Text = "There is no user-defined field with this number.", .Type = TMsgType::Error});
    pdnumField->SetFocus();
    return false;
}

void TfrmResIO::NameButtons()
{
    const QString what = QString(Documents().Import).section(' ', 1).toLower();
    btnImport->setText(Documents().Import);
    btnExport->setText(Documents().Export);
    SetHint(btnImport, "Upload " + what + " from disk to database");
    SetHint(btnExport, "Download " + what + " from database to disk");
}

void TfrmResIO::TellCount(int files)
{
    const QString line(50, u'-');
    Tell(QString("\n%1\n%2 files processed\n%1").arg(line).arg(files));
    lblStatus->clear();
}

// ---- From the folder

void TfrmResIO::Import()
{
    if (!HasField())
        return;
    const WaitCursor wait;
    setEnabled(false);
    const auto again = qScopeGuard([this] { setEnabled(true); });
    FByField.clear();
    if (rbUserDefined->GetChecked())
        for (const QStringList &row : db1->GetRows(Sql("SELECT ?, EMPLOYEE_ID FROM EmployeeMaster WHERE ? > ''",
                                                       SqlName(MatchingColumn()), SqlName(MatchingColumn()))))
            FByField.insert(row[0].trimmed().toLower(), row[1]);
    int saved = 0;
    for (const QString &kind : Kinds)
        for (const QFileInfo &file : QDir(Folder()).entryInfoList({kind}, QDir::Files, QDir::Name)) {
            if (file.fileName().startsWith(u'$') || file.fileName().startsWith(u'~'))
                continue; // a word processor's own
            ProcessMessages();
            const QString path = file.filePath(), employee = EmployeeOf(path);
            if (employee.isEmpty())
                continue;
            lblStatus->setText("Saving: " + path);
            try {
                ImportFile(path, employee);
                ++saved;
                Tell(QString("Saved file %1 for employee %2").arg(path, employee));
            } catch (const Exception &error) {
                Tell(QString("Error inserting %1 into database for employee ID %2 for file %3\n%4")
                         .arg(Documents().Name, employee, path, error.Message()));
            }
        }
    TellCount(saved);
}

QString TfrmResIO::EmployeeOf(const QString &file)
{
    const QString value = QFileInfo(file).completeBaseName();
    const QStringList found =
        rbEmployeeID->GetChecked()
            ? db1->GetOneColumn(Sql("SELECT EMPLOYEE_ID FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", value), 1)
            : FByField.values(value.trimmed().toLower());
    if (found.size() == 1)
        return found.first();
    Tell(rbEmployeeID->GetChecked()
             ? QString("Employee ID %1 is not recognized as valid so file \"%2\" cannot be processed.").arg(value, file)
             : QString("%1 employees have a user-defined field value of \"%2\"\nso file \"%3\" cannot be imported.")
                   .arg(found.size())
                   .arg(value, file));
    return {};
}

// What is on file goes to the history, unless it is the same. A file without any text leaves the employee without one.
void TfrmResIO::ImportFile(const QString &file, const QString &employee)
{
    TRichEdit text;
    const bool isWord = QFileInfo(file).suffix().startsWith("doc", Qt::CaseInsensitive);
    if (!isWord)
        text.LoadFromFile(file);
    if (isWord || !text.PlainText().trimmed().isEmpty()) // it may be no text, whatever its name says
        ReadDocument(file, text);
    if (!text.RtfText().startsWith("{\\rtf"))
        text.document()->setModified(true); // a plain text is stored as rich text
    const QuietErrors told(*db1);           // in the messages
    Transaction transaction(*db1);
    const bool isBiography = &Documents() == &Biographies;
    const QString old = isBiography ? GetCurrentBiography(employee, db1) : GetCurrentResume(employee, db1);
    if (!old.isEmpty()) {
        const auto remove = qScopeGuard([&] { QFile::remove(old); });
        TRichEdit stored;
        stored.LoadFromFile(old);
        if (stored.RtfText() == text.RtfText()) // the folder comes again, with others
            return;
        if (!(isBiography ? SaveBiographyInHistory(employee, old, db1)
                          : SaveResumeInHistory(employee, old, rsFile, db1)))
            throw Exception(QString("The %1 on file could not be saved in the history.").arg(Documents().Name));
    }
    if (!isBiography)
        SaveResumeToDatabase(employee, text);
    else if (!old.isEmpty() || !text.PlainText().trimmed().isEmpty())
        SaveBiographyToDatabase(employee, text);
    transaction.Commit();
}

// ---- To the folder

void TfrmResIO::Export()
{
    if (!HasField())
        return;
    const WaitCursor wait;
    for (TJexButton *button : {btnImport, btnExport, btnClose})
        SetEnabled(button, false);
    const auto close = qScopeGuard([this] { SetEnabled(btnClose, true); });
    static const QRegularExpression notInNames("[\\\\/:*?\"<>|]");
    QHash<QString, QString> owners; // of the files, by name
    int count = 0;
    for (const QStringList &row :
         db1->GetRows(Sql("SELECT R.Employee_ID, E.? FROM ? R JOIN EmployeeMaster E ON E.EMPLOYEE_ID = R.Employee_ID "
                          "ORDER BY R.Employee_ID",
                          SqlName(MatchingColumn()), SqlName(Documents().Table)))) {
        if (row[1].trimmed().isEmpty())
            continue;
        ProcessMessages();
        TStoredProcedure read(Documents().Procedure);
        read.ParamByName("EmployeeID").SetAsString(row[0]);
        read.Execute();
        ++count;
        const QString text = read.ParamByName(Documents().Output).GetAsString();
        if (text.trimmed().isEmpty())
            continue;
        const QString name = row[1].trimmed().replace(notInNames, "_") + ".RTF";
        const QString owner = owners.value(name.toLower());
        if (!owner.isEmpty()) {
            Tell(QString("The %1 of employee %2 was not saved: %3 is that of employee %4, who has the same value.")
                     .arg(Documents().Name, row[0], name, owner));
            continue;
        }
        owners.insert(name.toLower(), row[0]);
        lblStatus->setText("Saving: " + name);
        SaveFile(QDir(Folder()).filePath(name), RtfFileContent(text.trimmed()) + "\r\n");
    }
    TellCount(count);
    ListFiles();
}

const ScreenEntered Entered{{.Loader = TLoader::LoadResumeFiles,
                             .ScreenID = "AD01",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmResIO>([](auto &) {}); },
                             .Sample = {.Key = {}, .Modal = true}}};
} // namespace
