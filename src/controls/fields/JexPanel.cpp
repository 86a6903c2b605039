#include "controls/fields/JexPanel.h"

#include "controls/captions/CustomLabels.h"
#include "controls/captions/JexCustomLabel.h"
#include "controls/layout/Colours.h"
#include "controls/layout/JexDef.h"
#include "controls/layout/JexStatusBar.h"
#include "foundation/values/Decimal.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"

#include <QApplication>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QFocusEvent>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPointer>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QToolButton>

namespace
{
// Boxes paint text only; the panel paints their ground and border.
const QPalette &BoxPalette()
{
    static const QPalette palette = [] {
        QPalette p = QApplication::palette();
        p.setColor(QPalette::Base, Qt::transparent);
        p.setColor(QPalette::Text, QColor(28, 32, 36));
        p.setColor(QPalette::Disabled, QPalette::Base, Qt::transparent);
        p.setColor(QPalette::Disabled, QPalette::Text, QColor(74, 70, 56));
        return p;
    }();
    return palette;
}

// A field that a message or another window took the focus from expects it back; it is left when another one of its
// window gets it.
std::map<const QWidget *, QPointer<TJexPanel>> LastEntered;
} // namespace

QString NumericSQLText(const QString &text)
{
    const QString number = text.trimmed();
    return Decimal::FromText(number) ? number : QuotedStr(number);
}

TJexPanel::TJexPanel(TJexFieldType type, QWidget *parent)
    : QWidget(parent), FLayout(new QHBoxLayout(this)), FJexType(type), FedtColor(BoxColours::Editable)
{
    FLayout->setContentsMargins(0, 0, 0, 0);
    FLayout->setSpacing(0);
    Clab = new TJexCustomLabel(this);
    Clab->OnClick = [this] { CaptionClicked(); };
    Clab->OnCustomise = [this] { Fire(CustomizeCaption, *this); };
    Clab->hide();
}

TJexPanel::~TJexPanel()
{
    if (FJexDef)
        FJexDef->Remove(this);
}

void TJexPanel::Watch(QWidget *part)
{
    part->installEventFilter(this);
    part->setPalette(BoxPalette());
    if (auto *line = qobject_cast<QLineEdit *>(part)) {
        constexpr int itsOwn = 2;
        line->setTextMargins(BoxTextMargin - itsOwn, 0, BoxTextMargin - itsOwn, 0);
    }
}

// --- Value ---

QString TJexPanel::GetSQLText() const
{
    const QString value = RawValue();
    if (A_JexNull && value.isEmpty())
        return QStringLiteral("NULL");
    if (!A_JexNumeric)
        return QuotedStr(value);
    return value.isEmpty() ? QStringLiteral("0") : NumericSQLText(value);
}

bool TJexPanel::GetDataValueChanged() const
{
    return (FWTOUsed && FWTOMEM) || CheckChange();
}

void TJexPanel::SetDataValueChanged(bool changed)
{
    FWTOUsed = true;
    FWTOMEM = changed;
}

QString TJexPanel::RequiredText() const
{
    return RawValue().trimmed();
}

QString TJexPanel::InvalidDataMessage() const
{
    const QString caption = GetLabel().trimmed();
    return QStringLiteral("Invalid data in ") + (caption.isEmpty() ? objectName() : caption);
}

QString TJexPanel::UpdateStatement(const QString &where) const
{
    QString statement = "UPDATE " + FTable + " SET " + FDBColumn + " = " + GetSQLText();
    if (!where.isEmpty()) {
        const bool begins =
            GetFirstToken(where.trimmed(), " ").compare(QLatin1String("where"), Qt::CaseInsensitive) == 0;
        statement += (begins ? " " : " WHERE ") + where;
    }
    return statement;
}

// --- Caption and rules ---

QString TJexPanel::GetLabel() const
{
    return Clab->Caption();
}

void TJexPanel::SetLabel(const QString &caption)
{
    FCurrentLabel = caption.trimmed().isEmpty() ? QString() : caption;
    if (FOriginalLabel.isEmpty())
        FOriginalLabel = FCurrentLabel;
    if (!Loading(this))
        ApplyCustomisation();
    Clab->SetCaption(FCurrentLabel);
    ArrangeColumn();
}

void TJexPanel::ApplyCustomisation()
{
    const TForm *form = FormOf(this);
    const TCustomLabel *custom = form ? LabelList.InstanceLabel(Name(form), objectName()) : nullptr;
    if (!custom)
        return;
    const bool keeps = objectName() == "lblStart" || objectName() == "lblEnd" || custom->IsColourOnly();
    Customise(*custom, keeps ? FCurrentLabel : custom->Caption);
}

void TJexPanel::Customise(const TCustomLabel &custom, const QString &caption)
{
    FCurrentLabel = caption;
    Clab->LastColour = custom.Colour;
    Clab->ChangeColor();
    SetHidden(this, !custom.Visible && !A_JexMustBeVisible);
    SetIsReadOnly(custom.ReadOnly);
    FUserDefinedRequired = custom.Required && (FUserDefinedRequired || !FRequired);
    SetRequired(custom.Required);
    FRelabeled = true;
}

void TJexPanel::ResetCustomisation()
{
    if (!FRelabeled)
        return;
    SetBoxIsReadOnly(false);
    SetEdtColor(BoxColours::Editable);
    SetIsReadOnly(false);
    SetHidden(this, false);
    Clab->LastColour = QColor();
    Clab->ChangeColor();
    FCurrentLabel = FOriginalLabel;
    RefreshCaption();
}

void TJexPanel::ChangeColor()
{
    Clab->ChangeColor();
}

void TJexPanel::RefreshCaption()
{
    Clab->SetCaption(FCurrentLabel);
    SetEn(FEnabled);
    ArrangeColumn();
}

void TJexPanel::SetRequired(bool required)
{
    FRequired = required;
    Clab->SetBold(required && !GetLabel().trimmed().isEmpty());
    ArrangeColumn();
}

void TJexPanel::MarkMissing(bool missing)
{
    if (MarkedMissing() == missing)
        return;
    QFont font = Clab->font();
    font.setItalic(missing);
    Clab->setFont(font);
    update();
}

bool TJexPanel::MarkedMissing() const
{
    return Clab->font().italic();
}

bool TJexPanel::TakesInput() const
{
    return !FIsReadOnly || LabelList.Assigning();
}

void TJexPanel::SetIsReadOnly(bool readOnly)
{
    FIsReadOnly = readOnly;
    const bool enabled = FEnabled; // a check box takes its own from the next line
    SetBoxIsReadOnly(readOnly);
    SetEn(enabled);
}

void TJexPanel::SetBoxIsReadOnly(bool readOnly)
{
    FBoxIsReadOnly = readOnly;
    if (cedt)
        cedt->setProperty("readOnly", readOnly); // all text boxes have it
    update();
}

void TJexPanel::SetEdtColor(const QColor &colour)
{
    FedtColor = colour;
    update();
}

bool TJexPanel::GetEn() const
{
    return cedt && cedt->isEnabledTo(this);
}

void TJexPanel::SetEn(bool enabled)
{
    FEnabled = enabled;
    const bool effective = enabled && MayBeEnabled();
    Clab->setEnabled(effective || LabelList.Assigning());
    for (QWidget *part : {cedt, FAfterBox, static_cast<QWidget *>(sbLookUp)})
        if (part)
            part->setEnabled(effective);
    setejump(enabled && MayJump()); // a record that is only read has its ways as well
    update();
}

// --- Lookup and jump ---

QToolButton *TJexPanel::MakeButton(const QString &icon, const QString &hint)
{
    auto *button = new QToolButton(this);
    button->setIcon(QIcon(":/controls/" + icon));
    button->setToolTip(hint);
    button->setAccessibleName(hint);
    button->setAutoRaise(true);
    button->setFocusPolicy(Qt::NoFocus);
    button->setEnabled(GetEn());
    return button;
}

void TJexPanel::setlookup(bool exists)
{
    if (exists == bool(sbLookUp))
        return;
    if (exists) {
        sbLookUp = MakeButton("lookup.svg", "Lookup (F2)");
        On(sbLookUp, &QToolButton::clicked, [this] { CallLookup(); });
    } else {
        delete std::exchange(sbLookUp, nullptr);
    }
    Arrange();
}

bool TJexPanel::getelookup() const
{
    return sbLookUp && sbLookUp->isEnabledTo(this);
}

void TJexPanel::setelookup(bool enabled)
{
    if (sbLookUp)
        sbLookUp->setEnabled(enabled);
}

void TJexPanel::SetJump(bool exists)
{
    if (exists == bool(sbJump))
        return;
    if (exists) {
        sbJump = MakeButton("jump.svg", "Jump (Ctrl+Enter)");
        setejump(GetEn() && MayJump());
        On(sbJump, &QToolButton::clicked, [this] { Fire(A_OnJump); });
    } else {
        delete std::exchange(sbJump, nullptr);
    }
    Arrange();
}

bool TJexPanel::getejump() const
{
    return sbJump && sbJump->isEnabledTo(this);
}

void TJexPanel::setejump(bool enabled)
{
    if (!sbJump)
        return;
    sbJump->setEnabled(enabled && !FJumpAlwaysDisabled);
    sbJump->setFocusPolicy(GetEn() ? Qt::NoFocus : Qt::TabFocus); // a disabled box takes no Ctrl+Enter
}

void TJexPanel::SetA_JexJumpAlwaysDisable(bool disabled)
{
    FJumpAlwaysDisabled = disabled;
    if (disabled)
        setejump(false);
}

// What has got a value, by the user or from another field, isn't missing any more.
static void UnmarkFilled(const QPointer<TJexPanel> &left)
{
    if (!left || !OwnerOf(left))
        return;
    for (TJexPanel *field : OwnerOf(left)->All<TJexPanel>())
        if (field->MarkedMissing() && field->ValidDataValue() && !field->RequiredText().trimmed().isEmpty())
            field->MarkMissing(false);
}

void TJexPanel::CallLookup()
{
    const QPointer<TJexPanel> here(this);
    Fire(A_OnLookup);
    UnmarkFilled(here);
}

void TJexPanel::CaptionClicked()
{
    if (GetEn())
        cedt->setFocus(Qt::MouseFocusReason);
}

// --- Focus ---

QString TJexPanel::HintText() const
{
    return StatusHint(StatusMsgNumber);
}

void TJexPanel::ShowStatus(const QString &text)
{
    if (TForm *form = FormOf(this); form && !FStatusBar)
        for (TJexStatusBar *bar : form->All<TJexStatusBar>())
            FStatusBar = bar;
    if (FStatusBar && FStatusBar->isVisible())
        FStatusBar->ShowHint(text);
    else if (toolTip() == FStatusTip) // a hint of the design stays
        setToolTip(FStatusTip = text);
}

void TJexPanel::SetFocus()
{
    SetVisible(this, true);
    SetEn(true);
    if (!cedt)
        return;
    cedt->setFocus(Qt::OtherFocusReason);
    const auto *list = qobject_cast<QComboBox *>(cedt);
    if (auto *line = list ? list->lineEdit() : qobject_cast<QLineEdit *>(cedt); line && line->inputMask().isEmpty())
        line->selectAll(); // what is typed replaces the text, as after the tab key
}

void TJexPanel::Enter()
{
    if (ValidDataValue()) // else the typing goes on
        FTextWhenEntered = TextInBox();
    ShowStatus(HintText());
    Fire(OnEnter);
}

void TJexPanel::Exit()
{
    SetTheStatus(0);
    const QPointer<TJexPanel> here(this);
    ExitWork();
    UnmarkFilled(here);
}

void TJexPanel::ExitWork()
{
    Fire(OnExit);
}

void TJexPanel::BoxEntered(bool byMouse)
{
    if (!byMouse)
        ScrollIntoView(this);
    if (!std::exchange(FEntered, true)) {
        std::erase_if(LastEntered, [](const auto &entry) { return !entry.second; });
        TJexPanel *before = std::exchange(LastEntered[window()], this);
        if (before && before->window() == window() && !before->isAncestorOf(this))
            before->BoxLeft();
        Guarded([this] { Enter(); });
    }
    update();
}

// Of two fields that are both wrong, one gets the focus back. The other, which loses it by that, isn't asked as well:
// it would take the focus back in turn, and so on for ever.
void TJexPanel::BoxLeft()
{
    static QPointer<TJexPanel> leaving;
    if (!std::exchange(FEntered, false))
        return;
    update();
    if (!TakesEvents(this) || (leaving && leaving->isAncestorOf(QApplication::focusWidget())))
        return;
    const QScopedValueRollback now(leaving, QPointer(this));
    Guarded([this] { Exit(); });
}

void TJexPanel::FocusLost(Qt::FocusReason reason)
{
    update(); // also when another window comes: a box with a frame for the focus loses all of it
    const QWidget *next = QApplication::focusWidget();
    if (reason == Qt::ActiveWindowFocusReason) { // the window may come back with the focus elsewhere
        auto back = std::make_shared<QMetaObject::Connection>();
        *back = connect(qApp, &QApplication::focusChanged, this, [this, back](QWidget *, QWidget *now) {
            if (!now || now->window() != window())
                return;
            disconnect(*back);
            if (!isAncestorOf(now))
                BoxLeft();
        });
    } else if (reason != Qt::PopupFocusReason && reason != Qt::MenuBarFocusReason && !(next && isAncestorOf(next))) {
        BoxLeft();
        if (reason == Qt::MouseFocusReason && isAncestorOf(window()->focusWidget()))
            EndClick();
    }
}

void TJexPanel::EndClick()
{
    class Filter : public QObject
    {
        bool eventFilter(QObject *, QEvent *event) override
        {
            return event->type() == QEvent::MouseButtonPress || event->type() == QEvent::ContextMenu;
        }
    };
    auto *filter = new Filter;
    qApp->installEventFilter(filter);
    QMetaObject::invokeMethod(
        filter, [filter] { delete filter; }, Qt::QueuedConnection);
}

bool TJexPanel::KeyPressed(QKeyEvent &key)
{
    if (key.key() == Qt::Key_Escape) // of a search, whose screen didn't want it
        Restore();
    if (IsEnter(key.key()) && key.modifiers() & Qt::ControlModifier && getejump()) {
        Fire(A_OnJump);
        return true;
    }
    if (KeyDown(key))
        return true;
    if (key.key() != Qt::Key_F2 || !getelookup())
        return false;
    CallLookup();
    return true;
}

bool TJexPanel::eventFilter(QObject *part, QEvent *event)
{
    bool done = false;
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
        update(); // the border stands around the part
        break;
    case QEvent::FocusIn:
        BoxEntered(static_cast<QFocusEvent *>(event)->reason() == Qt::MouseFocusReason);
        break;
    case QEvent::FocusOut:
        FocusLost(static_cast<QFocusEvent *>(event)->reason());
        break;
    case QEvent::KeyPress:
        if (TakesInput())
            Guarded([&] { done = KeyPressed(*static_cast<QKeyEvent *>(event)); });
        break;
    case QEvent::ContextMenu:
        if (MayBeEnabled())
            Guarded([&] { done = RightClick(static_cast<QContextMenuEvent *>(event)->globalPos()); });
        break;
    default:
        break;
    }
    return done || QWidget::eventFilter(part, event);
}

// What was typed now. A search isn't stored and nothing to lose: there Escape closes at once.
bool TJexPanel::TakeEscape()
{
    if (!A_IncludeWhenSave || BoxIsReadOnly() || !TakesInput() || !CheckChange() || TextInBox() == FTextWhenEntered)
        return false;
    if (IsOfRecord() || !qobject_cast<QLineEdit *>(cedt) || !cedt->setProperty("text", FTextWhenEntered))
        Restore();
    FTextWhenEntered = TextInBox();
    return true;
}

QString TJexPanel::TextInBox() const
{
    for (const char *name : {"plainText", "currentText", "text"}) // of the several kinds of boxes
        if (const QVariant text = cedt->property(name); text.isValid())
            return text.toString();
    QString texts; // of a date and its time; as it stands there, for half a date has no value yet
    for (const QLineEdit *line : cedt->findChildren<QLineEdit *>())
        texts += line->text() + u'\n';
    return texts;
}

void TJexPanel::Loaded()
{
    ApplyCustomisation();
    RefreshCaption();
    ChangeColor();
    // "PostalCodePlus" stands beside another box, without a caption: a screen reader says what it is.
    static const QRegularExpression wordBegins("(?<=[a-z])(?=[A-Z])|_");
    if (cedt && FCurrentLabel.isEmpty() && cedt->accessibleName().isEmpty())
        cedt->setAccessibleName(QString(FDBColumn).replace(wordBegins, " "));
}
