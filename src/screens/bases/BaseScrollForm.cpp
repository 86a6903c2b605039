#include "screens/bases/BaseScrollForm.h"

#include "controls/Hooks.h"
#include "controls/captions/CustomLabels.h"
#include "controls/captions/LabelPassword.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/Visual.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "platform/forms/Activation.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessagesShown.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenSequence.h"

#include <QBoxLayout>
#include <QEvent>
#include <QLabel>
#include <QScrollArea>
#include <QScrollBar>
#include <QTimer>
#include <algorithm>

static constexpr QLatin1StringView SharedID("UT01"); // of the small dialogs, which have names of their own

TBaseScrollForm::TBaseScrollForm(QWidget *parent) : TBForm(parent)
{
    PlaceIn(*baseScrollBox);

    lblScreenID->setAlignment(Qt::AlignCenter);
    QPalette quiet = lblScreenID->palette();
    quiet.setColor(QPalette::WindowText, QColor(Look::Muted));
    lblScreenID->setPalette(quiet);
    lblScreenID->installEventFilter(this);
    pnlContext->setAutoFillBackground(true);
    pnlContext->setFixedHeight(Scaled(5, this));

    auto *left = new QVBoxLayout(pnlLeftMenu);
    left->setContentsMargins(0, 0, 0, 0);
    left->addStretch(1);
    left->addWidget(lblScreenID);
    left->addWidget(pnlContext);
    pnlLeftMenu->setAutoFillBackground(true);
    QPalette panel = pnlLeftMenu->palette();
    panel.setColor(QPalette::Window, QColor(Look::Panel));
    pnlLeftMenu->setPalette(panel);
    SetVisible(pnlLeftMenu, false); // until it has a menu

    auto *all = new QHBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->setSpacing(0);
    all->addWidget(pnlLeftMenu);
    auto *column = new QVBoxLayout;
    column->setSpacing(0);
    column->addWidget(baseScrollBox, 1);
    column->addWidget(StatusBar1);
    all->addLayout(column, 1);
}

QWidget *TBaseScrollForm::Content() const
{
    return baseScrollBox->widget();
}

void TBaseScrollForm::PlaceMenu(TJexSmoothMenu *menu)
{
    static_cast<QVBoxLayout *>(pnlLeftMenu->layout())->insertWidget(0, menu);
    SetVisible(pnlLeftMenu, true);
}

void TBaseScrollForm::SetScreenID(const QString &id)
{
    TBForm::SetScreenID(id);
    ShowID();
    SetScreenContext(id.left(2).toUpper());
}

// A long id goes into the hint.
void TBaseScrollForm::ShowID()
{
    const QString &id = GetScreenID();
    const bool isLong = id.size() > 9;
    lblScreenID->setText(isLong ? QString("MouseForID") : id);
    SetHint(lblScreenID, isLong ? id : QString());
    SetVisible(lblScreenID, id != SharedID);
    SetVisible(pnlContext, id != SharedID);
}

void TBaseScrollForm::SetScreenContext(const QString &letters)
{
    FScreenContext = letters;
    FJexContext = StringToJexContext(letters);

    static const std::pair<const char *, QColor TJexVisual::*> colours[] = {
        {"EM", &TJexVisual::FEmployeeColor},   {"TC", &TJexVisual::FEmployeeColor},
        {"CM", &TJexVisual::FCustomerColor},   {"BP", &TJexVisual::FCustomerColor},
        {"DV", &TJexVisual::FDivisionColor},   {"CT", &TJexVisual::FContactColor},
        {"CR", &TJexVisual::FContactColor},    {"OM", &TJexVisual::FOrderColor},
        {"UM", &TJexVisual::FOrderColor},      {"OA", &TJexVisual::FAssignmentColor},
        {"AV", &TJexVisual::FVendorColor},     {"AP", &TJexVisual::FVendorColor},
        {"PM", &TJexVisual::FAssignmentColor}, {"PS", &TJexVisual::FAssignmentColor}};
    for (const auto &[context, colour] : colours)
        if (letters == QLatin1String(context) && (Visual.*colour).isValid()) {
            QPalette palette = pnlContext->palette();
            palette.setColor(QPalette::Window, Visual.*colour);
            pnlContext->setPalette(palette);
        }
}

void TBaseScrollForm::FormCreate()
{
    TBForm::FormCreate();
    StatusBar1->CheckKeyToggle();
    StatusBar1->SetText({});
}

void TBaseScrollForm::FormShow()
{
    TBForm::FormShow();
    for (auto *menu : All<TJexSmoothMenu>())
        if (TMenuItem *options = menu->OptionsMenu(); options && options->HasSections())
            options->SetCaption("&Options");
    StatusBar1->CheckKeyToggle();
    StatusBar1->SetText({});
    StatusBar1->setSizeGripEnabled(!Docked());

    if (FEverShown || Docked())
        return;
    const QString caption = ScreenInfo.GetScreenCaption(GetScreenID());
    if (!caption.isEmpty() && !FHasTitle && GetScreenID() != SharedID)
        SetCaption(caption);
    FCaptionHeader = Caption();
    if (!testAttribute(Qt::WA_Resized)) { // a scroll area asks for no more than a part of its content
        adjustSize();
        resize(size() + (Content()->sizeHint() - baseScrollBox->sizeHint()).expandedTo({0, 0}));
    }
}

void TBaseScrollForm::SetTitle(const QString &title)
{
    SetCaption(title);
    FHasTitle = true;
}

void TBaseScrollForm::FitToContent()
{
    if (!std::exchange(FEverShown, true) && !Docked())
        WidenToContent();
}

// A screen opens with all columns and fields in sight, as far as the desktop allows.
void TBaseScrollForm::WidenToContent()
{
    // Each part remembers how wide its own parts were before the columns were known.
    const QList<QWidget *> parts = Content()->findChildren<QWidget *>();
    const auto measure = [](QWidget *part) {
        if (!part->layout())
            return;
        part->layout()->invalidate();
        part->layout()->activate();
    };
    std::for_each(parts.rbegin(), parts.rend(), measure);
    measure(Content());
    const QSize content = Content()->sizeHint();
    const int highest = screen()->availableGeometry().height() - style()->pixelMetric(QStyle::PM_TitleBarHeight);
    const bool scrolls = content.height() + StatusBar1->sizeHint().height() > std::min(height(), highest);
    const int wide = (Visible(pnlLeftMenu) ? pnlLeftMenu->sizeHint().width() : 0) + content.width() +
                     (scrolls ? baseScrollBox->verticalScrollBar()->sizeHint().width() : 0) +
                     2; // at 150 percent the window system rounds
    if (wide > width() && WindowState() == TWindowState::Normal)
        resize(wide, height());
}

void TBaseScrollForm::FormDestroy()
{
    try {
        const QuietErrors quiet(*db1);
        UnlockRow();
    } catch (const Exception &) {
        // The lock goes at the latest with this program run; the window goes now.
    }
    TBForm::FormDestroy();
}

bool TBaseScrollForm::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == lblScreenID && event->type() == QEvent::MouseButtonDblClick)
        Guarded([this] { ResetChangedLabelsWithPassword(this); });
    return TBForm::eventFilter(watched, event);
}

void TBaseScrollForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_CapsLock || key == Qt::Key_NumLock || key == Qt::Key_ScrollLock) {
        constexpr int untilReleased = 300; // milliseconds: some systems switch the lock off only then
        StatusBar1->CheckKeyToggle();
        QTimer::singleShot(untilReleased, StatusBar1, [bar = StatusBar1] { bar->CheckKeyToggle(); });
    } else if (key == Qt::Key_F1 && shift == Qt::NoModifier && ControlHooks::ShowHelp) {
        key = 0;
        ControlHooks::ShowHelp(Caption());
    } else {
        TBForm::FormKeyDown(key, shift);
    }
}

bool TBaseScrollForm::CommitEdit()
{
    QWidget *control = ActiveControl();
    if (!control || control == baseScrollBox || !control->isEnabled())
        return true;
    TJexPanel *field = nullptr;
    for (TJexPanel *panel : All<TJexPanel>())
        if (panel->isAncestorOf(control))
            field = panel;
    const bool changed = field && field->GetDataValueChanged();
    if (changed)
        ActivateNow(window()); // it may be closed from another one
    const int told = MessagesShown();
    baseScrollBox->setFocus();
    if (ActiveControl() == control)
        return false;
    control->setFocus();
    // A refused value that was put back to the stored one is no reason to save the rest and to close.
    return !(changed && MessagesShown() > told && !field->GetDataValueChanged());
}

bool TBaseScrollForm::ChangesMade()
{
    if (!FDontSetFocus && !CommitEdit())
        return true; // what was typed last
    return FWasNew || AnyChanges(this);
}

bool TBaseScrollForm::Refuse(const QString &why, QWidget *field)
{
    ShowMessageBox({.Text = why, .Type = TMsgType::Error});
    if (field)
        SetControlFocus(field);
    return false;
}

bool TBaseScrollForm::InitializeSaveVariables()
{
    if (Showing() && !HereIAm1->MaySave()) // taken away since it was shown
        return Refuse("You don't have permission to change this record.");
    if (!CommitEdit())
        return false;
    for (auto *key : All<TJexxEditKey>()) {
        if (key->IsValidKey() || key->IsOfClosedBranch()) // nobody types that: it has been there, or is a default
            continue;
        ShowMessageBox({.Text = key->InvalidKeyMessage(), .Type = TMsgType::Error});
        SetControlFocus(key);
        return false; // one at a time
    }
    return true;
}
