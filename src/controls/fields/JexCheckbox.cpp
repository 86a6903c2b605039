#include "controls/fields/JexCheckbox.h"

#include "controls/captions/JexCustomLabel.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"

#include <QCheckBox>
#include <QKeyEvent>
#include <QPainter>
#include <QRadioButton>
#include <QSignalBlocker>
#include <QStyle>

namespace
{
constexpr int BoxWidth = 16;

// The letter of its caption, pressed with Alt, does what a click does, and at once: the next key may save.
class CaptionLetter : public QObject
{
public:
    explicit CaptionLetter(TJexToggle &field) : QObject(&field), FField(field) {}
    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() != QEvent::Shortcut || static_cast<QShortcutEvent *>(event)->isAmbiguous())
            return false;
        FField.GetEdt()->setFocus(Qt::ShortcutFocusReason);
        Guarded([this] { FField.CaptionClicked(); });
        return true;
    }

private:
    TJexToggle &FField;
};
} // namespace

TJexToggle::TJexToggle(TJexFieldType type, QAbstractButton *box, QWidget *parent) : TJexPanel(type, parent), FBox(box)
{
    A_JexNumeric = true;
    SetBox(box, BoxWidth);
    Clab->installEventFilter(new CaptionLetter(*this));
    // The box has changed by itself; now the screen is told. A radio button never goes out by a click.
    On(box, &QAbstractButton::clicked, [this] { SetChecked(JexType() == jexRadioButtonType || FBox->isChecked()); });
}

bool TJexToggle::GetChecked() const
{
    return FBox->isChecked();
}

void TJexToggle::SetStateWithNoEvent(bool checked)
{
    const QSignalBlocker silence(FBox);
    FBox->setChecked(checked);
}

void TJexToggle::SetChecked(bool checked)
{
    SetStateWithNoEvent(checked);
    const TForm *form = FormOf(this);
    if (FOnClick && (!form || (form->Showing() && !form->Reading))) {
        const Event click = std::exchange(FOnClick, nullptr); // a handler that sets the box is not called again
        try {
            click();
        } catch (...) {
            FOnClick = click;
            throw;
        }
        if (!FOnClick)
            FOnClick = click;
    }
}

void TJexToggle::SetLChecked(bool checked)
{
    SetChecked(checked);
    FOrigChecked = checked;
}

void TJexToggle::SetBoxIsReadOnly(bool readOnly)
{
    TJexPanel::SetBoxIsReadOnly(readOnly);
    SetEn(true); // a box that cannot be changed is switched off
}

bool TJexToggle::KeyDown(QKeyEvent &key)
{
    if (!IsEnter(key.key()))
        return false;
    ExitWork();
    return true;
}

void TJexToggle::CaptionClicked()
{
    if (GetEn() && !BoxIsReadOnly())
        LabelClick();
}

void TJexToggle::paintEvent(QPaintEvent *)
{
    if (!FBox->hasFocus())
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(palette().color(QPalette::Highlight));
    const QRectF inside = QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5); // a box at the edge has no room beside it
    painter.drawRoundedRect(QRectF(FBox->geometry()).adjusted(-1.5, 0.5, 1.5, -0.5).intersected(inside), 2, 2);
}

// --- Check box ---

TJexCheckbox::TJexCheckbox(QWidget *parent) : TJexToggle(JexCheckboxType, new QCheckBox, parent) {}

void TJexCheckbox::LoadNoRecord()
{
    SetStateWithNoEvent(false);
    SetOrigChecked(false);
}

void TJexCheckbox::LabelClick()
{
    FBox->setFocus(Qt::MouseFocusReason);
    SetStateWithNoEvent(!GetChecked());
    Fire(FOnClick);
}

// --- Radio button ---

TJexRadioButton::TJexRadioButton(QWidget *parent) : TJexToggle(jexRadioButtonType, new QRadioButton, parent)
{
    FBox->setAutoExclusive(false); // the group decides
}

void TJexRadioButton::LoadValue(const QString &text)
{
    SetLChecked(JexStrToInt(text) == A_SelectValue);
}

void TJexRadioButton::SetStateWithNoEvent(bool checked)
{
    if (checked)
        for (TJexRadioButton *button : Group()) {
            button->TJexToggle::SetStateWithNoEvent(false);
            // The tab key comes to the chosen one, and goes on from there.
            button->setFocusPolicy(button == this ? Qt::TabFocus : Qt::NoFocus);
            button->FBox->setFocusPolicy(button == this ? Qt::StrongFocus : Qt::ClickFocus);
        }
    TJexToggle::SetStateWithNoEvent(checked);
}

std::vector<TJexRadioButton *> TJexRadioButton::Group() const
{
    std::vector<TJexRadioButton *> group;
    for (QObject *sibling : parentWidget() ? parentWidget()->children() : QObjectList())
        if (auto *button = dynamic_cast<TJexRadioButton *>(sibling); button && button->GroupIndex == GroupIndex)
            group.push_back(button);
    return group;
}

bool TJexRadioButton::KeyDown(QKeyEvent &key)
{
    const bool next = key.key() == Qt::Key_Down || key.key() == Qt::Key_Right;
    const bool previous = key.key() == Qt::Key_Up || key.key() == Qt::Key_Left;
    if (!next && !previous)
        return TJexToggle::KeyDown(key);
    const auto group = Group();
    const int count = int(group.size()), own = int(std::find(group.begin(), group.end(), this) - group.begin());
    for (int step = 1; step < count; ++step) {
        TJexRadioButton *other = group[(own + (next ? step : count - step)) % count];
        if (other->GetEn() && other->isVisible()) {
            other->GetEdt()->setFocus(Qt::TabFocusReason);
            other->SetChecked(true);
            break;
        }
    }
    return true;
}

void SetRadioButtonsChanged(QWidget *group)
{
    for (QObject *child : group->children())
        if (auto *button = dynamic_cast<TJexRadioButton *>(child))
            button->SetOrigChecked(!button->GetChecked());
}
