#include "admin/SkillTree.h"

#include "controls/layout/Page.h"
#include "platform/forms/Messages.h"
#include "screens/lookups/CodeTree.h"

#include <QHeaderView>
#include <QTreeWidgetItemIterator>

void TSkillTreeForm::DesignSkills(Page &page, const char *find)
{
    page.Add(pcSkills);
    page.Add(lblStatus);
    Page explore(tsExplore), search(tsFind);
    explore.Add(TreeView1);
    search.Add(dfFind, find).Length(50).Width(150).NotSaved();
    search.Row().Add(btnSearch, "&Search").OnClick([this] { Find(); });
    search.Add(lvFindResult);
    lvFindResult->setRootIsDecorated(false);
    for (QTreeWidget *list : {TreeView1, lvFindResult}) {
        list->setHeaderLabels({"Code", "Description"});
        list->header()->resizeSection(0, Scaled(130, this));
        list->setUniformRowHeights(true);
        list->setExpandsOnDoubleClick(false);
        On(list, &QTreeWidget::currentItemChanged, [this, list] { Choose(list->currentItem()); });
        On(list, &QTreeWidget::itemClicked, [this, list] { Choose(list->currentItem()); });
        On(list, &QTreeWidget::itemDoubleClicked, [this] { SkillDoubleClicked(); });
    }
}

void TSkillTreeForm::FormShow()
{
    TBForm::FormShow();
    if (const auto skills = ReadCodeTree(ltSkillCode)) {
        TreeView1->addTopLevelItems(*skills);
        TreeView1->setCurrentItem(TreeView1->topLevelItem(0));
        TreeView1->setFocus();
        return;
    }
    ShowMessageBox(
        {.Text = "The skill code file was not found.  Please resynchronize the workstation\rat the login screen.",
         .Type = TMsgType::Error});
    SetModalResult(mrCancel);
}

void TSkillTreeForm::Choose(const QTreeWidgetItem *item)
{
    if (!item)
        return;
    FSkill = item->text(0);
    FDescription = item->text(1);
    lblStatus->setText(FSkill + " - " + FDescription);
    SkillChosen();
}

void TSkillTreeForm::FocusSkills()
{
    (pcSkills->ActivePage() == tsFind ? lvFindResult : TreeView1)->setFocus();
}

void TSkillTreeForm::Find()
{
    const QString text = dfFind->GetEditText();
    QList<QTreeWidgetItem *> found;
    for (QTreeWidgetItemIterator item(TreeView1); *item && !text.isEmpty(); ++item)
        if (((*item)->text(0) + " - " + (*item)->text(1)).contains(text, Qt::CaseInsensitive))
            found << new QTreeWidgetItem({(*item)->text(0), (*item)->text(1)});
    lvFindResult->clear();
    lvFindResult->addTopLevelItems(found);
    lvFindResult->setCurrentItem(found.value(0));
    pcSkills->SetActivePage(tsFind);
}

void TSkillTreeForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key);
    if (enter && dfFind->isAncestorOf(ActiveControl()))
        Find();
    else if (enter && TreeView1->hasFocus() && TreeView1->currentItem())
        TreeView1->currentItem()->setExpanded(!TreeView1->currentItem()->isExpanded());
    else
        return TBForm::FormKeyDown(key, shift);
    key = 0;
}
