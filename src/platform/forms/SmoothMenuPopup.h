#pragma once
#include <QFrame>
#include <QPointer>
#include <functional>

class TJexSmoothMenu;
class TMenuItem;

// The panel with a top item's sections, beside the menu.
class MenuPopup : public QFrame
{
public:
    MenuPopup(TJexSmoothMenu *menu, TMenuItem *top, bool byKey);
    void Place(const QPoint &corner); // global position of its left top corner, if it fits there
    std::function<void()> OnClosed;

protected:
    void closeEvent(QCloseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    struct Entry {
        TMenuItem *item;
        QRect place;
        int column;
    };
    void Measure();
    void Click(TMenuItem *item);
    void Step(int step);
    void StepColumn(int step);
    TMenuItem *ItemAt(const QPoint &position) const;

    TJexSmoothMenu *FMenu;
    TMenuItem *FTop, *FHot = nullptr;
    bool FTakesKeys; // else they belong to the field with the focus, the mouse only rests here
    std::vector<Entry> FEntries;
    std::vector<std::pair<QString, QRect>> FHeadings;
};
