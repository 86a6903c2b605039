// The texts that messages and history entries begin with.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "history/FieldPicker.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <QPlainTextEdit>
#include <QScopedValueRollback>

namespace
{
class TfrmSpecialWork : public TBaseOKCancelForm
{
public:
    TfrmSpecialWork()
    {
        SetScreenID("UT17");
        SetTitle("Configure History Templates");
        resize(Scaled(820, this), Scaled(640, this));
        mnuMain->SaveMenu()->SetCaption("&Update");
        FAdd = mnuMain->Insert(2, "&Add...", 0, [this] { Add(); });
        FDelete = mnuMain->Insert(3, "&Delete", 0, [this] { FChanged || IsNew() ? ShowRow() : Delete(); });
    }

    void Design() override
    {
        Page page(Content());
        page.Add(JexGridSQL1);
        JexGridSQL1->SetJexSQLProcedure("GRID_LIST_HISTORYTEMPLATES");
        JexGridSQL1->OnClick = [this] {
            if (MayLeave())
                ShowRow();
        };
        OnShownChanged = [this] { // what was typed stays; as a new one, when the template has been deleted
            const QScopedValueRollback nobodyClicks(JexGridSQL1->OnClick, std::function<void()>());
            JexGridSQL1->ReadAgain();
            if (!JexGridSQL1->SelectRow({"TemplateKey"}, {QString::number(FKey)}))
                FKey = -1;
            ShowCommands();
        };
        Page &fields = page.Group(" Template Information ");
        fields.Add(htDescription, "Description").Length(30).Required().OnChange([this] { Changed(); });
        fields.Add(pdcbTemplateType, "Template Type").Required().Codes("").OnChange([this] { Changed(); });
        fields.Add(pdcbEvent, "Default Event Code").KeyType("ALL").Codes("io_historyevent").OnChange([this] {
            Changed();
        });
        fields.Add(htSubject, "Subject").Length(254).Wide().OnChange([this] { Changed(); });
        fields.Add(htMemo, "Template").Lines(8).Wide().Required().StatusHint(59).OnChange([this] { Changed(); });
        htMemo->SetMaxLength(4096);
        fields.Add(btnInsert, "&Insert Field...").Hint("Insert a dollar field into the template").OnClick([this] {
            InsertField();
        });
        htMemo->A_OnLookup = [this] { InsertField(); }; // by the right mouse button
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbEvent->FillCombo();
        pdcbTemplateType->SetItems({"EMP - Employee", "INV - Invoice"});
        JexGridSQL1->RefreshSQL();
        ShowRow();
    }

    void FormClose(TCloseAction &action) override
    {
        if (MayLeave())
            TBaseOKCancelForm::FormClose(action);
        else
            action = TCloseAction::None;
    }

protected:
    // Another template of that name gives way, when the user wants it.
    bool MayBeSaved() override
    {
        const QString name = htDescription->GetEditText();
        FReplaced = db1->ExecuteCommand(
            Sql("SELECT TemplateKey FROM HistoryTemplate WHERE DescriptionShort = ? AND TemplateKey <> ?", name, FKey));
        if (FReplaced.isEmpty() ||
            ShowMessageBox({.Text = QString("Template description \"%1\" is already being used.\r"
                                            "Would you like to replace it with the current template?")
                                        .arg(name),
                            .Caption = "Duplicate Template Description",
                            .Type = TMsgType::Confirmation,
                            .Buttons = mbYes | mbNo,
                            .Default = mbNo}) == mrYes)
            return true;
        htDescription->SetFocus();
        return false;
    }
    bool Save() override
    {
        for (int row = 1; row <= JexGridSQL1->GetRowCount(); ++row) // another one may be clicked on
            if (JexGridSQL1->CellText("TemplateKey", row).toInt() == FKey)
                JexGridSQL1->ExpectAsShown({row});
        if (!FReplaced.isEmpty())
            db1->ExecuteCommand(Sql("DELETE FROM HistoryTemplate WHERE TemplateKey = ?", FReplaced.toInt()));
        TStoredProcedure store("HISTORY_TEMPLATE_UPDATE_BY_KEY");
        store.ParamByName("TemplateKey").SetAsInteger(FKey);
        store.ParamByName("DescriptionShort").SetAsString(htDescription->GetEditText());
        store.ParamByName("HistoryEvent").SetAsString(pdcbEvent->GetCDCode());
        store.ParamByName("HistorySubject").SetAsString(htSubject->GetEditText());
        store.ParamByName("TemplateText").SetAsString(htMemo->GetMemoText());
        store.ParamByName("template_type").SetAsString(pdcbTemplateType->GetCDCode());
        store.Execute();
        return true;
    }
    bool Finish() override // for the next one
    {
        FChanged = false;
        const QString name = htDescription->GetEditText();
        JexGridSQL1->RefreshSQL();
        JexGridSQL1->SelectRow({"Description"}, {name});
        ShowRow();
        StatusBar1->SetText(QString("Template \"%1\" has been saved to the database").arg(name));
        return false;
    }

private:
    bool IsNew() const { return FKey < 0; }

    void InsertField()
    {
        if (const QString field = ChooseMergeField(); !field.isEmpty())
            htMemo->Box()->insertPlainText(field);
        htMemo->SetFocus();
    }

    void Load(int key, const QStringList &values)
    {
        FKey = key;
        htDescription->setLEditText(values.value(0));
        htSubject->setLEditText(values.value(1));
        htMemo->SetLMemoText(values.value(2));
        pdcbEvent->SelectCode(values.value(3));
        pdcbTemplateType->SelectCode(values.value(4));
        FChanged = false;
        ShowCommands();
    }

    void ShowRow() // the current row
    {
        const auto cell = [this](const char *column) { return JexGridSQL1->CellText(column); };
        if (JexGridSQL1->GetRow() < 1)
            Load(-1, {"", "", "", "", "EMP"});
        else
            Load(cell("TemplateKey").toInt(),
                 {cell("Description"), cell("Subject"), cell("TemplateText"), cell("Event"), cell("Type")});
    }

    void Add()
    {
        if (FChanged &&
            !Confirmed(
                "This will clear out any changes you have made to the template.\r\n\r\nAre you sure you want to do this?",
                mbNo))
            return;
        Load(-1, {"", "", "", "", "EMP"});
        htDescription->SetFocus();
    }

    void Changed()
    {
        FChanged = true;
        ShowCommands();
    }

    void ShowCommands()
    {
        const bool mayChange = HereIAm1->MaySave();
        mnuMain->SaveMenu()->SetCaption(IsNew() ? "&Save" : "&Update");
        mnuMain->SaveMenu()->SetEnabled(mayChange && (FChanged || JexGridSQL1->GetRow() > 0));
        FAdd->SetEnabled(mayChange);
        const bool cancels = FChanged || IsNew();
        FDelete->SetCaption(cancels ? "&Cancel" : "&Delete");
        FDelete->SetEnabled(cancels || HereIAm1->MayDelete());
    }

    bool MayLeave()
    {
        if (!FChanged || !HereIAm1->MaySave() ||
            !Confirmed("Changes have been made to the current history template.\rWould you like to save the changes?",
                       mbYes, TMsgType::Warning))
            return true;
        bSaveClick();
        return !FChanged;
    }

    void Delete()
    {
        const QString name = htDescription->GetEditText();
        if (!Confirmed(QString("Delete history template \"%1\"?").arg(name)))
            return;
        Act(*JexGridSQL1,
            [this] { db1->ExecuteCommand(Sql("DELETE FROM HistoryTemplate WHERE TemplateKey = ?", FKey)); });
        JexGridSQL1->RefreshSQL();
        ShowRow();
    }

    int FKey = -1;
    QString FReplaced; // the key of another template of that name
    bool FChanged = false;
    TMenuItem *FAdd, *FDelete;
    TJexGridSQL *JexGridSQL1 = Own<TJexGridSQL>("JexGridSQL1");
    TJexxEdit *htDescription = Own<TJexxEdit>("htDescription"), *htSubject = Own<TJexxEdit>("htSubject");
    TJexxMemo *htMemo = Own<TJexxMemo>("htMemo");
    TJexCombo *pdcbEvent = Own<TJexCombo>("pdcbEvent"), *pdcbTemplateType = Own<TJexCombo>("pdcbTemplateType");
    TJexButton *btnInsert = Own<TJexButton>("btnInsert");
};

const ScreenEntered Entered{{.Loader = TLoader::ShowHistoryTemplateForm, .ScreenID = "UT17", .Open = [](const auto &) {
                                 OpenModalInQueue<TfrmSpecialWork>([](auto &) {});
                             }}};
} // namespace
