#pragma once
#include "platform/forms/Component.h"
#include <QWidget>
#include <functional>

class QStackedWidget;
class QTabBar;
class TPageControl;

// A page of a page control: TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcMain, "Main");
// Its Visible and TabVisible are one setting: whether it can be reached by a tab.
class TTabSheet : public QWidget, public OwnSettings
{
public:
    TTabSheet(TPageControl *pages, const QString &caption, QWidget *owner = nullptr);
    ~TTabSheet() override;
    QString Caption() const { return FCaption; }
    void SetCaption(const QString &caption);
    bool TabVisible() const { return FTabVisible; }
    void SetTabVisible(bool visible);
    TPageControl *PageControl() const { return FPages; }
    int PageIndex() const;

    bool OwnVisible() const override { return FTabVisible; }
    void SetOwnVisible(bool visible) override { SetTabVisible(visible); }
    bool OwnEnabled() const override { return !testAttribute(Qt::WA_ForceDisabled); }
    void SetOwnEnabled(bool enabled) override;

private:
    friend class TPageControl;
    TPageControl *FPages;
    QString FCaption;
    bool FTabVisible = true;
};

// Pages behind tabs. A page whose tab is hidden can still be shown by the program.
class TPageControl : public QWidget
{
public:
    explicit TPageControl(QWidget *parent = nullptr);
    ~TPageControl() override;

    int PageCount() const { return int(FSheets.size()); }
    TTabSheet *Page(int index) const { return FSheets[std::size_t(index)]; }
    const std::vector<TTabSheet *> &Pages() const { return FSheets; }
    TTabSheet *ActivePage() const;
    void SetActivePage(TTabSheet *sheet);
    int ActivePageIndex() const;
    void SetActivePageIndex(int index);
    TTabSheet *PageByCaption(const QString &caption) const; // with a visible tab, without regard to case; else none
    int VisibleTabCount() const;

    void SetTabsVisible(bool visible); // the whole row of tabs
    QTabBar *TabBar() const { return FTabs; }
    bool TurnedBy(const QKeyEvent &event); // Ctrl+Tab and Ctrl+Shift+Tab walk through the tabs

    std::function<void()> OnChange;
    std::function<void(TTabSheet &next, bool &can)> OnChanging;

protected:
    void paintEvent(QPaintEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    friend class TTabSheet;
    void AddSheet(TTabSheet *sheet);
    void RemoveSheet(TTabSheet *sheet);
    void ShowTabs(); // the visible sheets' tabs, in order
    TTabSheet *SheetOfTab(int tab) const;
    int TabOf(const TTabSheet *sheet) const;
    void TabChosen(int tab);

    QTabBar *FTabs;
    QStackedWidget *FStack;
    std::vector<TTabSheet *> FSheets;
    bool FTabsVisible = true, FShowing = false;
};
using TAdvOfficePager = TPageControl;
using TAdvOfficePage = TTabSheet;
