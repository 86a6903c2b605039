#include "matching/criteria/AdvancedOptions.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "matching/criteria/AdvancedCriterion.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/CriterionText.h"

#include <QVBoxLayout>

TfrmQuillonAdvancedOptions::TfrmQuillonAdvancedOptions(const QString &match, const QString &orderId,
                                                       const QStringList &quickCriteria)
    : FMatch(match), FOrderID(orderId), FQuickCriteria(quickCriteria)
{
    SetScreenID("UM07");
    SetCaption("Quillon Advanced Options");
    resize(Scaled(860, this), Scaled(560, this));
    FSelectMenuItem->SetCaption("Save");
    FRefreshMenuItem->SetVisible(false);
    const int place = mnuMain->IndexOf(FPrintGridMenuItem);
    mnuMain->Insert(place, "Add Criteria", 0, [this] { AddCriterion(); })->SetShortcut(Qt::Key_F4);
    FEdit = mnuMain->Insert(place + 1, "Edit Criteria", 0, [this] { EditCriterion(); });
    FDelete = mnuMain->Insert(place + 2, "Delete Criteria", 0, [this] { DeleteCriterion(); });
    FDeleteAll = mnuMain->Insert(place + 3, "Delete All Criteria", 0, [this] { DeleteAllCriteria(); });
}

void TfrmQuillonAdvancedOptions::Design()
{
    auto *place = new QWidget(this);
    Page page(place);
    page.Group("Quick Criteria").Add(pdmQuickCriteria).ReadOnly().NotSaved().Lines(5).Wide();
    place->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    static_cast<QVBoxLayout *>(Content()->layout())->insertWidget(0, place);
    pdmQuickCriteria->SetMemoText(FQuickCriteria.join('\n'));
    viewGridSQL->SetJexSQLProcedure("GRID_vwCriteriaAdvanced");
    viewGridSQL->SetJexSQLParameters(Sql("?", FMatch));
    viewGridSQL->OnClick = [this] { EnableDisable(); };
}

void TfrmQuillonAdvancedOptions::FormShow()
{
    TBaseViewGridForm::FormShow();
    viewGridSQL->OnDblClick = [this] { EditCriterion(); };
    viewGridSQL->OnSQLDone = [this] { // also after a sort
        const std::map<QString, QString> own = CustomCriteriaNames();
        for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row) {
            LoadPrettyNames(row);
            if (const auto name = own.find(viewGridSQL->CellText("Column Key", row)); name != own.end())
                viewGridSQL->SetCellText("Label", name->second, row);
        }
        EnableDisable();
    };
    db1->ExecuteCommand(Sql("EXECUTE InitializeCriteriaWorkTable ?", FMatch));
    DoSearch();
}

void TfrmQuillonAdvancedOptions::DoSearch()
{
    viewGridSQL->SaveCurrentRow({"Sequence"});
    viewGridSQL->RefreshSQL();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 advanced %2 on file").arg(count).arg(count == 1 ? "criterion" : "criteria"));
}

void TfrmQuillonAdvancedOptions::LoadPrettyNames(int row)
{
    const auto cell = [&](const char *column) { return viewGridSQL->CellText(column, row); };
    const QString type = cell("Data Type").toUpper();
    viewGridSQL->SetCellText("Condition", ConditionText(cell("Condition Code"), type), row);
    viewGridSQL->SetCellText("Value", CriterionText(cell("Value"), type, cell("Lookup")), row);
}

QString TfrmQuillonAdvancedOptions::CurrentColumn() const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Column Key") : QString();
}

void TfrmQuillonAdvancedOptions::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    FSelectMenuItem->SetEnabled(true); // it saves
    for (TMenuItem *item : {FEdit, FDelete})
        item->SetEnabled(!CurrentColumn().isEmpty());
    FDeleteAll->SetEnabled(viewGridSQL->GetRowCount() > 0);
}

void TfrmQuillonAdvancedOptions::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const auto click = [&](TMenuItem *item) {
        key = 0;
        mnuMain->Click(item);
    };
    if (shift == Qt::NoModifier && key == Qt::Key_F9)
        return click(FSelectMenuItem);
    if (shift == Qt::NoModifier && IsEnter(key))
        return click(FEdit);
    if (shift == Qt::NoModifier && key == Qt::Key_Delete)
        return click(FDelete);
    TBaseViewGridForm::FormKeyDown(key, shift);
}

// ---- Changing them

void TfrmQuillonAdvancedOptions::AddCriterion()
{
    if (g_wq.NewWindow() >= 0 && MakeDialog<TfrmQuillonAdvancedCriteria>(FMatch, FOrderID)->ShowModal() == mrOk)
        DoSearch();
}

void TfrmQuillonAdvancedOptions::EditCriterion()
{
    if (!CurrentColumn().isEmpty() && g_wq.NewWindow() >= 0 &&
        MakeDialog<TfrmQuillonAdvancedCriteria>(FMatch, FOrderID, viewGridSQL->CellText("Sequence"), CurrentColumn())
                ->ShowModal() == mrOk)
        DoSearch();
}

void TfrmQuillonAdvancedOptions::DeleteCriterion()
{
    if (!Confirmed("Delete this criterion ?"))
        return;
    db1->ExecuteCommand(Sql("DELETE FROM WORK_QuillonCriteriaAdvance "
                            "WHERE QuillonKey = ? AND Column_ID = ? AND Sequence = ?",
                            FMatch, CurrentColumn(), viewGridSQL->CellText("Sequence")));
    DoSearch();
}

void TfrmQuillonAdvancedOptions::DeleteAllCriteria()
{
    if (!Confirmed("Delete all advanced criteria ?", mbNo))
        return;
    db1->ExecuteCommand(Sql("DELETE FROM WORK_QuillonCriteriaAdvance WHERE QuillonKey = ?", FMatch));
    DoSearch();
}

// ---- Saving

// A group of one is no choice: it can be required instead.
bool TfrmQuillonAdvancedOptions::GroupsAreComplete()
{
    bool complete = true;
    for (const QString &group : db1->GetOneColumn(
             Sql("SELECT Group_Number FROM WORK_QuillonCriteriaAdvance WHERE QuillonKey = ? AND Group_Number > 0 "
                 "GROUP BY Group_Number HAVING COUNT(*) = 1 ORDER BY Group_Number",
                 FMatch),
             1)) {
        if (Confirmed(
                QString(
                    "Group %1 advanced search has only one criterion.\nGroups must contain at least two criteria.\nWould you like to mark this criterion as required?\n")
                    .arg(group),
                mbNo))
            db1->ExecuteCommand(Sql("UPDATE WORK_QuillonCriteriaAdvance SET Group_Number = 0 "
                                    "WHERE QuillonKey = ? AND Group_Number = ?",
                                    FMatch, group));
        else
            complete = false;
    }
    return complete;
}

void TfrmQuillonAdvancedOptions::mnuSelectClick()
{
    if (!GroupsAreComplete())
        return DoSearch();
    db1->ExecuteCommand(Sql("EXECUTE SaveAdvancedCriteria ?", FMatch));
    TBaseViewGridForm::mnuSelectClick();
}
