#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QTreeWidget>

class Page;

// The base of screens that keep something for skills: the agency's skills as a tree, a search in them, and the chosen
// one below.
class TSkillTreeForm : public TBForm
{
public:
    void FormShow() override; // closes when this workstation has no list of skills
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pcSkills = Own<TPageControl>("pcSkills");
    TTabSheet *tsExplore = Own<TTabSheet>("tsExplore", pcSkills, "Explore"),
              *tsFind = Own<TTabSheet>("tsFind", pcSkills, "Find");
    QTreeWidget *TreeView1 = Own<QTreeWidget>("TreeView1"), *lvFindResult = Own<QTreeWidget>("lvFindResult");
    TJexxEdit *dfFind = Own<TJexxEdit>("dfFind");
    TJexButton *btnSearch = Own<TJexButton>("btnSearch");
    QLabel *lblStatus = Own<QLabel>("lblStatus");

protected:
    void DesignSkills(Page &page, const char *find);
    virtual void SkillChosen() {}
    virtual void SkillDoubleClicked() {}
    void FocusSkills();           // where the next one is chosen
    QString FSkill, FDescription; // the chosen one

private:
    void Choose(const QTreeWidgetItem *item);
    void Find();
};
