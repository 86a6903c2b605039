#include "controls/captions/LabelPassword.h"

#include "controls/captions/CustomLabels.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"

#include <QLabel>

namespace
{
class TfrmLblPass : public TForm
{
public:
    TfrmLblPass() { setObjectName("frmLblPass"); }

    void Design() override
    {
        const QString group = LabelList.GroupName();
        SetCaption(group.isEmpty() ? QStringLiteral("Password for the DEFAULT label group")
                                   : QStringLiteral("Label Group \"%1\" Password").arg(group));
        Page page(this);
        page.Add(pdePassword, "Label Group Password").Width(100).Password();
        page.Gap();
        Page &buttons = page.Buttons();
        buttons.Add(bOK, "&OK").OnClick([this] { Check(); });
        buttons.Add(bCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
        bOK->setDefault(true);
        SetCancelButton(bCancel);
        SetActiveControl(pdePassword->GetEdt());
    }

private:
    void Check()
    {
        const bool right = LabelList.PasswordMatches(*db1, pdePassword->GetEditText());
        if (!right)
            ShowMessageBox({.Text = "Invalid Password", .Type = TMsgType::Error});
        SetModalResult(right ? mrOk : mrCancel);
    }

    TJexxEdit *pdePassword = Own<TJexxEdit>("pdePassword");
    TJexButton *bOK = Own<TJexButton>("bOK");
    TJexButton *bCancel = Own<TJexButton>("bCancel");
};
} // namespace

void ResetChangedLabelsWithPassword(TForm *form)
{
    if (MakeDialog<TfrmLblPass>()->ShowModal() == mrOk)
        ResetChangedLabels(form);
}

namespace
{
class TTitle : public QLabel
{
public:
    using QLabel::QLabel;

private:
    void mouseReleaseEvent(QMouseEvent *event) override
    {
        if (event->button() == Qt::LeftButton)
            Guarded([this] { ResetChangedLabelsWithPassword(static_cast<TForm *>(window())); });
    }
};
} // namespace

void DesignTitle(Page &page, TForm &form)
{
    auto *title = form.Own<TTitle>("lblTitle");
    page.Add(title, form.Caption());
    QFont bold = title->font();
    bold.setBold(true);
    title->setFont(bold);
}

void StoreLabelPassword(TJexDatabase &database, const QString &group, const QString &password)
{
    const OrNull name(group);
    database.ExecuteCommand(
        "DELETE FROM JexScreenLabels WHERE ScreenName = 'PASSWORD' AND FieldName = 'PASSWORD' AND " +
        (group.isEmpty() ? QStringLiteral("LabelGroup IS NULL") : Sql("LabelGroup = ?", group)));
    database.ExecuteCommand(Sql("INSERT INTO JexScreenLabels(ScreenName, FieldName, Caption, FontColor, Visible, "
                                "ReadOnly, HelpURL, UserRequired, LabelGroup, Password) "
                                "VALUES('PASSWORD', 'PASSWORD', '', 'clWindowText', 0, 0, '', 0, ?, "
                                "CONVERT(VARBINARY(256), PWDENCRYPT(?)) )",
                                name, password));
}
