#include "platform/forms/PageControl.h"
#include "platform/Exception.h"
#include "platform/forms/FirstField.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QStackedWidget>
#include <QTabBar>
#include <QVBoxLayout>

TTabSheet::TTabSheet(TPageControl *pages, const QString &caption, QWidget *) : FPages(pages), FCaption(caption)
{
    pages->AddSheet(this);
}

TTabSheet::~TTabSheet()
{
    if (FPages)
        FPages->RemoveSheet(this);
}

void TTabSheet::SetCaption(const QString &caption)
{
    FCaption = caption;
    if (FPages)
        FPages->ShowTabs();
}

void TTabSheet::SetTabVisible(bool visible)
{
    FTabVisible = visible;
    if (FPages)
        FPages->ShowTabs();
}

void TTabSheet::SetOwnEnabled(bool enabled)
{
    setEnabled(enabled);
    if (FPages)
        FPages->ShowTabs();
}

int TTabSheet::PageIndex() const
{
    const auto &sheets = FPages->Pages();
    return int(std::find(sheets.begin(), sheets.end(), this) - sheets.begin());
}

TPageControl::TPageControl(QWidget *parent)
    : QWidget(parent), FTabs(new QTabBar(this)), FStack(new QStackedWidget(this))
{
    FTabs->setExpanding(false);
    FTabs->setDrawBase(false);
    FTabs->setUsesScrollButtons(true);
    FTabs->setElideMode(Qt::ElideNone);
    auto *layout = new QVBoxLayout(this);
    layout->setSpacing(0);
    layout->setContentsMargins(1, 0, 1, 1);
    layout->addWidget(FTabs);
    layout->addWidget(FStack, 1);
    connect(FTabs, &QTabBar::currentChanged, this, Handler([this](int tab) { TabChosen(tab); }));
}

TPageControl::~TPageControl()
{
    for (TTabSheet *sheet : FSheets)
        sheet->FPages = nullptr;
}

void TPageControl::AddSheet(TTabSheet *sheet)
{
    FSheets.push_back(sheet);
    FStack->addWidget(sheet);
    ShowTabs();
}

void TPageControl::RemoveSheet(TTabSheet *sheet)
{
    std::erase(FSheets, sheet);
    FStack->removeWidget(sheet);
    ShowTabs();
}

TTabSheet *TPageControl::SheetOfTab(int tab) const
{
    for (TTabSheet *sheet : FSheets)
        if (sheet->FTabVisible && tab-- == 0)
            return sheet;
    return nullptr;
}

int TPageControl::TabOf(const TTabSheet *sheet) const
{
    if (!sheet || !sheet->FTabVisible)
        return -1;
    int tab = 0;
    for (const TTabSheet *each : FSheets) {
        if (each == sheet)
            return tab;
        tab += each->FTabVisible;
    }
    return -1;
}

void TPageControl::ShowTabs()
{
    const QScopedValueRollback showing(FShowing, true);
    const int wanted = VisibleTabCount();
    while (FTabs->count() > wanted)
        FTabs->removeTab(FTabs->count() - 1);
    while (FTabs->count() < wanted)
        FTabs->addTab({});
    for (int tab = 0; tab < wanted; ++tab) {
        const TTabSheet *sheet = SheetOfTab(tab);
        if (FTabs->tabText(tab) != sheet->FCaption)
            FTabs->setTabText(tab, sheet->FCaption);
        FTabs->setTabEnabled(tab, sheet->OwnEnabled());
        FTabs->setTabToolTip(tab, sheet->toolTip());
    }
    // The page in front has lost its tab: its neighbour comes forward.
    if (TTabSheet *active = ActivePage(); active && !active->FTabVisible && FTabsVisible && wanted > 0) {
        int index = active->PageIndex();
        while (index >= 0 && !FSheets[std::size_t(index)]->FTabVisible)
            --index;
        FStack->setCurrentWidget(index < 0 ? SheetOfTab(0) : FSheets[std::size_t(index)]);
    }
    if (const int tab = TabOf(ActivePage()); tab >= 0)
        FTabs->setCurrentIndex(tab);
    FTabs->setVisible(FTabsVisible && wanted > 0);
}

TTabSheet *TPageControl::ActivePage() const
{
    return dynamic_cast<TTabSheet *>(FStack->currentWidget());
}

int TPageControl::ActivePageIndex() const
{
    return ActivePage() ? ActivePage()->PageIndex() : -1;
}

void TPageControl::SetActivePageIndex(int index)
{
    if (index >= 0 && index < PageCount())
        SetActivePage(FSheets[std::size_t(index)]);
}

void TPageControl::SetActivePage(TTabSheet *sheet)
{
    if (!sheet || sheet->FPages != this || sheet == ActivePage())
        return;
    {
        const QScopedValueRollback showing(FShowing, true);
        FStack->setCurrentWidget(sheet);
        if (const int tab = TabOf(sheet); tab >= 0)
            FTabs->setCurrentIndex(tab);
    }
    // The keys have come along. They never begin on a command: Enter would run it unasked.
    if (const QWidget *reached = window()->focusWidget();
        qobject_cast<const QPushButton *>(reached) && sheet->isAncestorOf(reached)) {
        QWidget *first = FirstField(*sheet);
        (first ? first : FTabs)->setFocus();
    }
    Fire(OnChange);
}

void TPageControl::TabChosen(int tab)
{
    TTabSheet *sheet = SheetOfTab(tab);
    if (FShowing || !sheet || sheet == ActivePage())
        return;
    bool can = true;
    Fire(OnChanging, *sheet, can);
    if (!can)
        return ShowTabs(); // back to the tab of the page in front
    SetActivePage(sheet);
    // A click on the tab has left the keys with the ground that the pages stand on, or they have come back to where
    // they were. What is typed next replaces the text, as after the tab key.
    QWidget *reached = window()->focusWidget();
    if (!reached || reached->isAncestorOf(this))
        reached = FirstField(*sheet);
    if (reached && sheet->isAncestorOf(reached))
        reached->setFocus(Qt::TabFocusReason);
    if (auto *line = qobject_cast<QLineEdit *>(reached); line && sheet->isAncestorOf(line))
        line->selectAll();
}

bool TPageControl::TurnedBy(const QKeyEvent &event)
{
    const bool back = event.key() == Qt::Key_Backtab;
    const int count = FTabs->count();
    if (count < 2 || !FTabsVisible || !(back || event.key() == Qt::Key_Tab) ||
        !(event.modifiers() & Qt::ControlModifier))
        return false;
    // Pages within a page are left behind their last one.
    bool isWithin = false;
    for (const QWidget *around = parentWidget(); around && !isWithin; around = around->parentWidget())
        isWithin = dynamic_cast<const TPageControl *>(around);
    int tab = FTabs->currentIndex();
    do {
        if (isWithin && tab == (back ? 0 : count - 1))
            return false;
        tab = (tab + (back ? count - 1 : 1)) % count;
    } while (!FTabs->isTabEnabled(tab) && tab != FTabs->currentIndex());
    FTabs->setCurrentIndex(tab);
    return true;
}

void TPageControl::keyPressEvent(QKeyEvent *event)
{
    if (!TurnedBy(*event))
        QWidget::keyPressEvent(event);
}

TTabSheet *TPageControl::PageByCaption(const QString &caption) const
{
    for (TTabSheet *sheet : FSheets)
        if (sheet->FTabVisible && QString(sheet->FCaption).remove('&').compare(caption, Qt::CaseInsensitive) == 0)
            return sheet;
    return nullptr;
}

int TPageControl::VisibleTabCount() const
{
    return int(std::count_if(FSheets.begin(), FSheets.end(), [](auto *sheet) { return sheet->FTabVisible; }));
}

void TPageControl::SetTabsVisible(bool visible)
{
    FTabsVisible = visible;
    ShowTabs();
}

void TPageControl::paintEvent(QPaintEvent *)
{
    if (!FTabs->isVisibleTo(this))
        return;
    QPainter painter(this);
    painter.fillRect(FTabs->geometry().adjusted(-1, 0, width(), 0), QColor(Look::Panel));
    painter.setPen(QColor(Look::Line));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
    painter.drawLine(0, FTabs->geometry().bottom(), width(), FTabs->geometry().bottom());
}
