// The agency's own invoice layouts: a template file each, kept in the database for all workstations.
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Paths.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QFileDialog>
#include <QFileInfo>
#include <QLabel>

namespace
{
class TfrmInvoices : public TBaseOKCancelForm
{
public:
    TfrmInvoices()
    {
        SetScreenID("UT17");
        SetTitle("Manage Custom Invoicing Templates");
        resize(Scaled(820, this), Scaled(480, this));
        mnuMain->SaveMenu()->SetCaption("&Update");
        mnuMain->Insert(1, "&New", 0, [this] {
            if (MayLeave())
                Load(false);
        });
    }

    void Design() override
    {
        Page page(Content());
        page.Add(edtCode, "Identification").Length(8).Required().OnChange([this] { Changed(); });
        page.Add(edtDescription, "Description").Length(60).OnChange([this] { Changed(); });
        page.Add(edtFormat, "Invoice Format").Length(50).Required().OnChange([this] { Changed(); });
        page.Add(edtTemplate, "Form Description").Required().Width(220).Lookup([this] { ChooseFile(); }).OnExit([this] {
            const QString typed = QDir::fromNativeSeparators(edtTemplate->GetEditText());
            if (typed.contains(u'/')) // a path
                TakeFile(typed);
        });
        page.Beside(lblPath);
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("GRID_LIST_INVOICE_TEMPLATES");
        viewGridSQL->OnClick = [this] {
            if (MayLeave())
                Load(true);
        };
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        mnuMain->MenuItemByCaption("New")->SetEnabled(HereIAm1->MaySave());
        ShowAll();
    }

    void FormClose(TCloseAction &action) override
    {
        if (!MayLeave())
            action = TCloseAction::None;
        else
            TBaseOKCancelForm::FormClose(action);
    }

protected:
    bool MayBeSaved() override { return HasFile() && ReadFile(); }
    bool Save() override
    {
        const QString name = edtTemplate->GetEditText();
        db1->ExecuteCommand(
            Sql("EXECUTE INVOICE_TEMPLATE_STORE ?, ?, ?, ?, ?", edtCode->GetEditText(), edtDescription->GetEditText(),
                edtFormat->GetEditText(), name,
                QString::fromLatin1(QCryptographicHash::hash(FTemplate, QCryptographicHash::Md5).toHex())));
        TStoredProcedure load("JexUpLoad");
        load.ParamByName("OSFilename").SetAsString("INVOICING TEMPLATE:" + name + ".RPT");
        load.ParamByName("BinaryImage").SetAsBytes(FTemplate);
        load.Execute();
        db1->ExecuteCommand("EXECUTE JexWKS_MAKESERVERFILES");
        return true;
    }
    bool Finish() override // for the next one
    {
        ShowAll();
        lblPath->setText("Template Successfully Uploaded");
        return false;
    }

private:
    std::array<TJexxEdit *, 4> Fields() const { return {edtCode, edtDescription, edtTemplate, edtFormat}; }

    void ShowAll()
    {
        Load(false);
        viewGridSQL->RefreshSQL(); // which makes a row current
        Load(false);
    }

    void Load(bool row)
    {
        constexpr const char *columns[] = {"Identification", "Description", "Form Description", "Invoice Format"};
        for (std::size_t i = 0; i < Fields().size(); ++i)
            Fields()[i]->setLEditText(row ? viewGridSQL->CellText(columns[i]) : QString());
        FPath.clear();
        lblPath->clear();
        Changed();
    }

    void Changed()
    {
        const bool changed =
            !FPath.isEmpty() || std::ranges::any_of(Fields(), [](auto *field) { return field->CheckChange(); });
        mnuMain->SaveMenu()->SetEnabled(changed && HereIAm1->MaySave());
    }

    bool MayLeave()
    {
        if (!mnuMain->SaveMenu()->Enabled())
            return true;
        if (!Confirmed("Changes were made.  Save them before switching?"))
            return true;
        bSaveClick();
        return !mnuMain->SaveMenu()->Enabled();
    }

    void ChooseFile()
    {
        const QString path = QFileDialog::getOpenFileName(this, "Form Description", GetReadOnlyPathApplication(),
                                                          "Report template (*.rpt *.RPT);;Any File (*)");
        if (!path.isEmpty())
            TakeFile(path);
    }

    void TakeFile(const QString &path)
    {
        FPath = path;
        edtTemplate->SetEditText(QFileInfo(path).fileName().section(u'.', 0, 0).toUpper());
        lblPath->setText(path);
        Changed();
    }

    // A row is only stored together with its template.
    bool HasFile()
    {
        if (FPath.isEmpty() &&
            ShowMessageBox({.Text = "Please use the following file dialog to find the new template for uploading",
                            .Buttons = mbOK | mbCancel}) == mrOk)
            ChooseFile();
        if (!FPath.isEmpty() && !QFile::exists(FPath))
            return Refuse(
                "The template file \"" + FPath +
                "\" was not found.\n\nPlease make sure that the file is available at the specified location.");
        return !FPath.isEmpty();
    }

    bool ReadFile()
    {
        QFile file(FPath);
        if (!file.open(QFile::ReadOnly))
            return Refuse("The template file \"" + FPath + "\" could not be read.");
        FTemplate = file.readAll();
        if (const QString faults = TemplateFaults(*db1, QString::fromUtf8(FTemplate), QFileInfo(FPath).fileName());
            !faults.isEmpty())
            return Refuse("This template can't be used:\n\n" + faults);
        lblPath->setText("Uploading Invoicing template to database...");
        return true;
    }

    QString FPath; // of the file that was chosen
    QByteArray FTemplate;
    TJexxEdit *edtCode = Own<TJexxEdit>("edtCode"), *edtDescription = Own<TJexxEdit>("edtDescription"),
              *edtTemplate = Own<TJexxEdit>("edtTemplate"), *edtFormat = Own<TJexxEdit>("edtFormat");
    QLabel *lblPath = Own<QLabel>("lblPath");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
};

const ScreenEntered Entered{{.Loader = TLoader::ShowInvoiceTemplateForm,
                             .ScreenID = "UT17",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmInvoices>([](auto &) {}); }}};
} // namespace
