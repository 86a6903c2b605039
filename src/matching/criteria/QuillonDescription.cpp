#include "matching/criteria/QuillonDescription.h"

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "matching/Matches.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmQuillonDescription : public TBaseOKCancelForm
{
public:
    TfrmQuillonDescription()
    {
        SetCaption("Quillon Description");
        CheckForChanges();
    }
    void Design() override
    {
        Page page(Content());
        page.Add(new QLabel, "Please enter a description for this Quillon");
        page.Add(pdeDescription, "Description").Length(50).Width(400).NotSaved();
    }
    bool MayBeSaved() override
    {
        if (pdeDescription->GetEditText().isEmpty())
            ShowMessageBox({.Text = "Please enter a description for this Quillon.", .Type = TMsgType::Error});
        return !pdeDescription->GetEditText().isEmpty();
    }
    bool Save() override
    {
        QuillonKey = NewQuillon(pdeDescription->GetEditText());
        return true;
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (shift == Qt::NoModifier && IsEnter(key))
            key = Qt::Key_F9;
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
    bool ChangesMade() override { return !pdeDescription->GetEditText().isEmpty(); }
    QString QuillonKey;

private:
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
};
} // namespace

QString MakeQuillon(const QString &orderId)
{
    if (!orderId.isEmpty())
        return InitializeQuillon(orderId, db1->ExecuteCommand(Sql("SELECT CONVERT(nvarchar(50), Job_Description) "
                                                                  "FROM OrderMaster WHERE Order_ID = ?",
                                                                  orderId)));
    if (g_wq.NewWindow() < 0)
        return {};
    const auto dialog = MakeDialog<TfrmQuillonDescription>();
    dialog->ShowModal();
    return dialog->QuillonKey;
}
