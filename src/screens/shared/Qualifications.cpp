#include "screens/shared/Qualifications.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseForm.h"
#include "screens/register/WindowQueue.h"

TQualifications::TQualifications(TBaseForm &screen, TJexGridSQL &grid, const Kind &kind)
    : FScreen(screen), FGrid(grid), FKind(kind)
{
    grid.SetJexSQLProcedure(kind.Procedure);
    grid.OnDblClick = [this] { Edit(); };
    grid.OnSQLDone = [this] { Saved(); };
}

void TQualifications::AddCommands(TMenuItem &options, const std::function<void()> &deleteAll)
{
    TMenuSection &section = options.AddSection();
    const auto add = [&](const char *caption, std::function<void()> command) {
        return section.Add(QString(caption).arg(FKind.Row), 0, std::move(command));
    };
    add("Add New %1", [this] { AddOne(); })->SetShortcut(Qt::Key_F4);
    add("Add Many %1s", [this] { AddMany(); })->SetShortcut(Qt::SHIFT | Qt::Key_F4);
    if (FKind.Codes == ltSkillCode)
        section.Add("Add Multi Skills", 0, [this] {
            PickSkills(FGrid);
            Show();
        });
    for (TMenuItem *item : {add("Delete Current %1", [this] { DeleteCurrent(); }), add("Delete All %1s", deleteAll),
                            add("Edit Current %1", [this] { Edit(); })})
        FOnRows.push_back(item);
}

void TQualifications::Load(const QString &ownerId)
{
    FGrid.SetSortAllowed(true);
    FGrid.SetJexSQLParameters(Sql("?", ownerId));
    FGrid.RefreshSQL();
    Show();
}

void TQualifications::Show()
{
    const int count = FGrid.GetRowCount();
    FScreen.StatusBar1->SetText(QString("%1 %2%3 on file").arg(count).arg(FKind.Name, count == 1 ? "" : "s"));
    for (TMenuItem *item : FOnRows)
        item->SetEnabled(count > 0);
}

bool TQualifications::Changed() const
{
    return FGrid.GridAsString() != FStored;
}

void TQualifications::Saved()
{
    FStored = FGrid.GridAsString();
}

bool TQualifications::MayDiscard() const
{
    return !Changed() ||
           MessageMSG3(
               QString("Refreshing will discard the changes that have been made\nto this %1's %2s.\n\nContinue?")
                   .arg(FKind.Owner, FKind.Name));
}

bool TQualifications::IsEmpty() const
{
    return FGrid.GetRowCount() == 0;
}

// ---- Rows

bool TQualifications::OfOrder() const
{
    return QLatin1String(FKind.Owner) == QLatin1String("order");
}

void TQualifications::Edit()
{
    if (IsEmpty())
        return;
    if (FKind.Codes == ltDOTCode)
        EditDOT(FGrid);
    else
        EditSkill(FGrid, OfOrder());
}

void TQualifications::AddOne()
{
    if (g_wq.NewWindow() < 0)
        return;
    FGrid.AddBlankRow(); // the dialog takes it away again when it stays empty
    Edit();
    Show();
}

void TQualifications::AddMany()
{
    AddManyCodes(FGrid, FKind.Codes, OfOrder());
    Show();
}

// Sorting loads the rows anew, and would bring it back.
void TQualifications::DeleteCurrent()
{
    FGrid.DeleteRow(FGrid.GetRow());
    FGrid.SetSortAllowed(false);
    Show();
}
