#include "screens/lookups/CodeTree.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFile>
#include <QHeaderView>
#include <QRegularExpression>
#include <QTreeWidgetItemIterator>

namespace
{
struct Kind {
    TDialogLookupType Type;
    const char *File, *Name, *Caption, *Table;
};
const Kind kinds[] = {
    {ltDOTCode, "DOTCODE.INI", "DOT", "Dictionary of Occupational Titles (DOT) Lookup", "IO_DOTCode"},
    {ltSkillCode, "SKILLS.INI", "skill", "Skill Code Lookup", "IO_Skill"},
    {ltIndustryCode, "SIC.INI", "SIC", "Industry Code Lookup", "IO_IndustryCode"},
    {ltSOCCode, "SOC.INI", "SOC", "SOC Code Lookup", "IO_SOCCode"},
    {ltCredentialCode, "CREDENTIALS.INI", "credential", "Credential Code Lookup", "IO_Credential"},
    {ltAssignmentRequirements, "ASSIGNMENTREQUIREMENTS.INI", "assignment requirement", "Assignment Requirements Lookup",
     "IO_AssignmentRequirements"},
};

const Kind &KindOf(TDialogLookupType type)
{
    return *std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind &kind) { return kind.Type == type; });
}

// The lines of a local code file, whose name may be written in any letter case; none when it is missing.
std::optional<QStringList> CodeLines(const QString &name)
{
    const QDir folder(db1->ReadWritePathConfigUserDSN());
    const QStringList names = folder.entryList({name}, QDir::Files);
    QFile file(folder.filePath(names.value(0)));
    if (names.isEmpty() || !file.open(QIODevice::ReadOnly))
        return std::nullopt;
    return QString::fromUtf8(file.readAll()).remove(u'\r').split(u'\n', Qt::SkipEmptyParts);
}

// "0501 - Word processing": an item shows the code and what it means side by side.
QTreeWidgetItem *NewItem(const QString &text)
{
    const qsizetype at = text.indexOf(QLatin1String(" - "));
    return new QTreeWidgetItem(at < 0 ? QStringList{text.trimmed(), {}}
                                      : QStringList{text.left(at).trimmed(), text.mid(at + 3).trimmed()});
}

constexpr int titlesAreMissing = Qt::UserRole; // of a DOT group
} // namespace

std::optional<QList<QTreeWidgetItem *>> ReadCodeTree(TDialogLookupType type)
{
    const auto lines = CodeLines(KindOf(type).File);
    if (!lines)
        return std::nullopt;
    QList<QTreeWidgetItem *> roots, path; // the path leads to the item before
    for (const QString &line : *lines) {
        QTreeWidgetItem *item = NewItem(line);
        while (!path.isEmpty() && !item->text(0).startsWith(path.last()->text(0)))
            path.removeLast();
        if (path.isEmpty())
            roots << item;
        else
            path.last()->addChild(item);
        if (type == ltDOTCode && path.size() == 2) {
            item->setData(0, titlesAreMissing, true);
            item->setChildIndicatorPolicy(QTreeWidgetItem::ShowIndicator);
        }
        path << item;
    }
    return roots;
}

bool LookupCodeTree(TDialogLookupType type, TJexxEdit &code, QLabel *description)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const auto tree = MakeDialog<TDialogLookupOccupationalTitle>();
    if (!tree->Initialize(type, code.GetEditText()) || tree->ShowModal() != mrOk)
        return false;
    code.SetEditText(tree->Code());
    if (description)
        description->setText(tree->Description());
    return true;
}

void PickSkills(TJexGridSQL &grid)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto tree = MakeDialog<TDialogLookupOccupationalTitle>();
    if (tree->Initialize(ltSkillCode, {}, &grid))
        tree->ShowModal();
}

TDialogLookupOccupationalTitle::TDialogLookupOccupationalTitle(QWidget *parent) : TBaseOKCancelForm(parent)
{
    setMinimumSize(Scaled(420, this), Scaled(320, this));
    resize(Scaled(640, this), Scaled(600, this));
    mnuMain->SaveMenu()->SetCaption("Select");
    FSynchronize = mnuMain->Insert(2, "Synchronize<br>with the<br>Explore Tab", 0, [this] { Synchronize(); });
}

bool TDialogLookupOccupationalTitle::Initialize(TDialogLookupType type, const QString &code, TJexGridSQL *skills)
{
    FDialogType = type;
    FInitialCode = code.trimmed();
    FSkillGrid = skills;
    const Kind &kind = KindOf(type);
    SetCaption(skills ? "MultiSkill Code Selection" : kind.Caption);
    if (skills)
        mnuMain->MenuItemByCaption("Select")->SetVisible(false);
    pdcbAutoApply->SetStateWithNoEvent(skills);
    SetVisible(pdcbAutoApply, skills);

    const auto roots = ReadCodeTree(type);
    if (!roots) {
        const bool isNational = type == ltDOTCode || type == ltIndustryCode || type == ltSOCCode;
        ShowMessageBox(
            {.Text =
                 QString(
                     isNational
                         ? "%1 code file does not exist.\nIf you haven't done so recently, please login to Korvel again\nand check the \"Synchronize Workstation\" box on the login screen."
                         : "The %1 code file was not found.\nPlease resynchronize the workstation at the login screen.")
                     .arg(kind.Name),
             .Type = TMsgType::Error});
        return false;
    }
    TreeView1->addTopLevelItems(*roots);
    return true;
}

void TDialogLookupOccupationalTitle::Design()
{
    Page page(Content());
    page.Add(pageMain);
    page.Add(pdcbAutoApply, "Auto Apply").NotSaved();
    Page explore(tsExplore), find(tsFind);
    explore.Add(TreeView1);
    find.Add(dfFind, "&Containing Text").Length(50).NotSaved().Lookup([this] { Find(); }).OnChange([this] {
        ShowFound();
    });
    find.Add(lvFindResult);
    for (TCodeTree *list : {TreeView1, lvFindResult}) {
        list->setHeaderLabels({"Code", "Description"});
        list->header()->resizeSection(0, Scaled(170, this));
        list->setUniformRowHeights(true);
        list->setExpandsOnDoubleClick(false);
        On(list, &QTreeWidget::itemDoubleClicked, [this] { Choose(); });
        list->OnTyped = [this](const QString &typed) {
            pageMain->SetActivePage(tsFind);
            dfFind->SetFocus();
            dfFind->Box()->setText(typed);
        };
    }
    lvFindResult->setRootIsDecorated(false);
    On(TreeView1, &QTreeWidget::itemExpanded, [this](QTreeWidgetItem *item) { LoadTitles(*item); });
    pageMain->OnChange = [this] { FSynchronize->SetEnabled(pageMain->ActivePage() == tsFind); };
}

void TDialogLookupOccupationalTitle::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pageMain->SetActivePage(tsExplore);
    FSynchronize->SetEnabled(false);
    SelectCode(FInitialCode);
    if (!TreeView1->currentItem())
        TreeView1->setCurrentItem(TreeView1->topLevelItem(0));
    TreeView1->setFocus();
}

// The titles of an occupational group are read when they are needed: there are thousands.
void TDialogLookupOccupationalTitle::LoadTitles(QTreeWidgetItem &group)
{
    if (!group.data(0, titlesAreMissing).toBool())
        return;
    group.setData(0, titlesAreMissing, false);
    group.setChildIndicatorPolicy(QTreeWidgetItem::DontShowIndicatorWhenChildless);
    const QString section = group.text(0).left(3);
    bool within = false;
    for (const QString &line : CodeLines("DOTCODE" + section.left(1) + ".INI").value_or(QStringList())) {
        if (line.startsWith(u'['))
            within = line.trimmed() == u'[' + section + u']';
        else if (within)
            group.addChild(new QTreeWidgetItem({line.left(9), line.mid(10).trimmed()}));
    }
}

void TDialogLookupOccupationalTitle::SelectCode(const QString &code)
{
    if (code.isEmpty())
        return;
    for (QTreeWidgetItemIterator item(TreeView1); *item; ++item) {
        if ((*item)->data(0, titlesAreMissing).toBool() && code.startsWith((*item)->text(0)))
            LoadTitles(**item);
        if ((*item)->text(0).compare(code, Qt::CaseInsensitive) != 0)
            continue;
        TreeView1->setCurrentItem(*item);
        TreeView1->scrollToItem(*item, QAbstractItemView::PositionAtCenter);
        return;
    }
}

void TDialogLookupOccupationalTitle::ShowFound()
{
    const WaitCursor wait;
    const QString text = dfFind->GetEditText();
    QList<QTreeWidgetItem *> found;
    const auto add = [&](const QString &code, const QString &description) {
        if (!text.isEmpty() && (code + ' ' + description).contains(text, Qt::CaseInsensitive))
            found << new QTreeWidgetItem({code, description});
    };
    if (FDialogType == ltDOTCode)
        for (const QString &line : CodeLines("DOTCODEA.INI").value_or(QStringList()))
            add(line.section(u'\t', 0, 0), line.section(u'\t', 1));
    else
        for (QTreeWidgetItemIterator item(TreeView1); *item; ++item)
            add((*item)->text(0), (*item)->text(1));
    lvFindResult->clear();
    lvFindResult->addTopLevelItems(found);
    lvFindResult->setCurrentItem(found.value(0));
}

void TDialogLookupOccupationalTitle::Find()
{
    ShowFound();
    pageMain->SetActivePage(tsFind);
    lvFindResult->setFocus();
}

void TDialogLookupOccupationalTitle::Synchronize()
{
    const QTreeWidgetItem *item = lvFindResult->currentItem();
    if (pageMain->ActivePage() != tsFind || !item)
        return;
    SelectCode(item->text(0));
    pageMain->SetActivePage(tsExplore);
    TreeView1->setFocus();
}

bool TDialogLookupOccupationalTitle::Save()
{
    const QTreeWidgetItem *item = (pageMain->ActivePage() == tsFind ? lvFindResult : TreeView1)->currentItem();
    if (!item)
        return false;
    FCode = item->text(0);
    FDescription = item->text(1);
    if (FSkillGrid) {
        if (!FSkillGrid->SelectRow({"Skill ID"}, {FCode}))
            FSkillGrid->AddBlankRow();
        FSkillGrid->SetCellText("Skill ID", FCode);
        FSkillGrid->SetCellText("Skill Description", item->text(1));
    }
    return true;
}

// A double click or Enter.
void TDialogLookupOccupationalTitle::Choose()
{
    if (pdcbAutoApply->GetChecked())
        Save();
    else
        bSaveClick();
}

void TDialogLookupOccupationalTitle::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key);
    const bool typing = dfFind->isAncestorOf(ActiveControl());
    if (shift != Qt::NoModifier)
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    if (enter && typing)
        Find();
    else if (enter && lvFindResult->hasFocus())
        Choose();
    else if (QTreeWidgetItem *item = TreeView1->currentItem(); enter && TreeView1->hasFocus() && item) {
        const bool isGroup = item->childCount() > 0 || item->childIndicatorPolicy() == QTreeWidgetItem::ShowIndicator;
        isGroup ? item->setExpanded(!item->isExpanded()) : Choose();
    } else if (key == Qt::Key_F2) {
        pageMain->SetActivePage(tsFind);
        dfFind->SetFocus();
    } else if (key == Qt::Key_F3)
        Synchronize();
    else if (key == Qt::Key_F4)
        bExitClick();
    else if (key == Qt::Key_F5) {
        pageMain->SetActivePage(tsExplore);
        TreeView1->setFocus();
    } else if (key == Qt::Key_F9)
        bSaveClick();
    else
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    key = 0;
}
