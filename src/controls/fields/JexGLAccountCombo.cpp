#include "controls/fields/JexGLAccountCombo.h"

#include "controls/Hooks.h"
#include "controls/fields/JexComboControl.h"
#include "controls/layout/JexHoverLabel.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"

#include <QKeyEvent>
#include <QToolButton>

TJexGLAccountCombo::TJexGLAccountCombo(QWidget *parent) : TJexCombo(parent), FDefaultLabel(new TJexHoverLabel(this))
{
    FDefaultLabel->SetLastColour(Qt::blue);
    FDefaultLabel->SetOnClick([this] { DefaultLabelClick(); });
    FDefaultLabel->hide();
    FDefaultLabel->installEventFilter(this); // it takes the focus in place of the box
    SetAfterBox(FDefaultLabel);
    SetCodes("GL_ACCOUNT", ioCodeDescription);
    SetOnLookup([] {});
    setlookup(true);
    LookupButton()->setToolTip("Account Override (F2)");
}

void TJexGLAccountCombo::Loaded()
{
    TJexCombo::Loaded();
    SetRequired(false);
    StatusMsgNumber = 41;
    FDefaultLabel->ChangeColor();
    LookupDefault();
}

void TJexGLAccountCombo::SetPostingID(const QString &posting)
{
    FPostingID = posting.trimmed();
    LookupDefault();
}

void TJexGLAccountCombo::FillCombo()
{
    TJexCombo::FillCombo();
    LookupDefault();
}

void TJexGLAccountCombo::LookupDefault()
{
    QString shown;
    if (Database() && !FPostingID.isEmpty()) {
        const QString account =
            Database()->ExecuteCommand(Sql("SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = ?", FPostingID));
        if (!account.isEmpty())
            shown = Database()->OKExecuteCommand(Sql("EXECUTE GL_ACCOUNT_SHOW ?", account));
    }
    FDefaultLabel->SetCaption(shown);
    ShowDefault();
}

void TJexGLAccountCombo::ShowDefault()
{
    const bool byDefault = !DefaultText().isEmpty() && IsDefault();
    if (byDefault)
        Box()->setCurrentIndex(-1);
    FDefaultLabel->setVisible(byDefault);
    Box()->setVisible(!byDefault);
    LookupButton()->setVisible(!byDefault);
    setFocusProxy(byDefault ? static_cast<QWidget *>(FDefaultLabel) : Box()); // else the tab key stops before the field
}

bool TJexGLAccountCombo::IsDefault() const
{
    return GetItemIndex() < 0 || GetDefaultCode() == GetCDCode();
}

QString TJexGLAccountCombo::DefaultText() const
{
    return FDefaultLabel->GetCaption();
}

QString TJexGLAccountCombo::GetDefaultCode() const
{
    return DefaultText().isEmpty() ? QString() : CodeOrDescription(DefaultText(), false);
}

QString TJexGLAccountCombo::GetAccount() const
{
    return AccountText(GetItemIndex() < 0 ? QString() : GetCDCode(), true);
}

void TJexGLAccountCombo::SetItemIndex(int index)
{
    TJexCombo::SetItemIndex(index);
    ShowDefault();
}

void TJexGLAccountCombo::SetOnLookup(Event lookup)
{
    TJexCombo::SetOnLookup(lookup ? Event([this] { DefaultLabelClick(); }) : Event());
}

void TJexGLAccountCombo::SetEn(bool enabled)
{
    TJexCombo::SetEn(enabled);
    SetEnabled(FDefaultLabel, enabled);
}

// The link answers the other keys itself.
bool TJexGLAccountCombo::KeyDown(QKeyEvent &key)
{
    return (FDefaultLabel->isHidden() || key.key() == Qt::Key_F2) && TJexCombo::KeyDown(key);
}

void TJexGLAccountCombo::DefaultLabelClick()
{
    if (ControlHooks::OverrideGLAccount)
        ControlHooks::OverrideGLAccount(*this);
}
