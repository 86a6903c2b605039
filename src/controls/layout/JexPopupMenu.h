#pragma once

#include <QMenu>
#include <functional>

// The pop-up menu of every screen: its items are Qt's actions.
//
//     auto *menu = new TJexPopupMenu(box);
//     menu->Add("&Today", [this] { GotoToday(); });
//     menu->Popup(pos);
class TJexPopupMenu : public QMenu
{
public:
    explicit TJexPopupMenu(QWidget *parent = nullptr);

    QAction *Add(const QString &caption, std::function<void()> onClick, const QString &name = {});
    void Popup(const QPoint &screenPosition); // asks OnPopup first
    std::function<void()> OnPopup;            // the place to enable and disable items

    QAction *ItemByCaption(const QString &part) const; // the first whose caption contains it, in any letter case

    // Takes over the items of another menu: separators always, others unless there is one of the same caption. Inserted
    // at the same places or appended; with a handler of its own in place of the items'.
    void AddMenuItems(const QMenu &source, bool insert, std::function<void(QAction &)> onClick = {});
    QAction *CopiedMenuItem(const QAction &item) const; // the one of its name, else of its caption
    void EnableDisableItems(bool enable);

protected:
    void keyPressEvent(QKeyEvent *event) override;
};
