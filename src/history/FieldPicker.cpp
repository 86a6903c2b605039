#include "history/FieldPicker.h"

#include "controls/grids/ListBoxTabs.h"
#include "controls/layout/Page.h"
#include "foundation/user/LoginSettings.h"
#include "history/MergeFields.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseOKCancelForm.h"

namespace
{
class TfrmDollar : public TBaseOKCancelForm
{
public:
    TfrmDollar()
    {
        SetTitle("Select Field");
        resize(Scaled(560, this), Scaled(480, this));
        mnuMain->SaveMenu()->SetCaption("OK");
    }

    void Design() override
    {
        Page page(Content());
        page.Add(lbxItems);
        lbxItems->SetTabsPix({500});
        lbxItems->setSortingEnabled(true);
        for (const TMergeField &field : MergeFields())
            if (field.IsOffered && !(HideDOTs && field.Name == u"OrderDOTCode"))
                lbxItems->addItem(field.Caption + '\t' + field.Name);
        On(lbxItems, &QListWidget::itemActivated, [this] { bSaveClick(); });
        SetActiveControl(lbxItems);
    }

    TListBoxTabs *lbxItems = Own<TListBoxTabs>("lbxItems");
};
} // namespace

QString ChooseMergeField()
{
    const auto dialog = MakeDialog<TfrmDollar>();
    const bool isChosen = dialog->ShowModal() == mrOk && dialog->lbxItems->currentItem();
    return isChosen ? "$$$" + dialog->lbxItems->currentItem()->text().section('\t', 1).trimmed() + "$$$" : QString();
}

static QString MergeFieldCaption(const QString &name)
{
    for (TMergeField &field : MergeFields())
        if (field.Name.compare(name, Qt::CaseInsensitive) == 0)
            return field.Caption.remove(" Master");
    return name;
}

QStringList MergeFieldCaptions(const QStringList &names)
{
    QStringList captions;
    for (const QString &name : names)
        captions << MergeFieldCaption(name);
    return captions;
}
