#pragma once

#include "screens/bases/BForm.h"

#include <QListWidget>
#include <functional>

class QAction;

class QListWidgetItem;
class QMenu;

// "Screen List": a small window that names the floating screens and lets the user go to, arrange, minimise or close
// them.
class TWindowList : public TForm
{
public:
    explicit TWindowList(QWidget *parent = nullptr);

    bool AddForm(TForm *form); // false when it was listed already; its caption is refreshed then
    void RemoveForm(TForm *form);
    bool NotInList(const TForm *form) const { return !ItemOf(form); }
    int Count() const;
    void MinimizeAll(bool restore = false); // the home button of the main window

    void FormShow() override;
    void FormDestroy() override;

    std::function<void(TForm &)> FOnAddForm, FOnRemoveForm;
    THereIAm *HereIAm1 = Own<THereIAm>("HereIAm1");

private:
    QListWidgetItem *ItemOf(const TForm *form) const;
    std::vector<TForm *> Selected() const;
    void ForSelected(const std::function<void(TForm &)> &command);
    void MakeMenu();
    void PrepareMenu();
    void Arrange();
    void GoTo();
    void CloseSelected();
    void SetHeight();

    QListWidget *lbxWindows = Own<QListWidget>("lbxWindows");
    QMenu *FMenu, *FSelectedMenu;
    QAction *FGoTo, *FSelectAll, *FAutoHeight, *FVertically;
    bool FBusy = false; // a command walks the list: no other one meanwhile
};

extern TWindowList *windowlist; // made at start-up
