#include "orders/master/OrderSkills.h"

#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Dossier.h"
#include "screens/shared/RecordNames.h"

static const ScreenEntered Entered{{.Loader = TLoader::LoadOrderSkillForm,
                                    .ScreenID = "OM03",
                                    .Open =
                                        [](const TOpenRequest &request) {
                                            OpenInQueue<TfrmOrderSkillCode>(
                                                [&](auto &open) { return open.OrderID() == request.Key; },
                                                [&](auto &made) { made.Open(request.Key); });
                                        },
                                    .Sample = {.Key = "00000047"}}};

static const TQualifications::Kind Skills{"GRID_vwOrderSkill", "skill", "Skill", ltSkillCode, "order"};

TfrmOrderSkillCode::TfrmOrderSkillCode() : Rows(*this, *viewGridSQL, Skills)
{
    HereIAm1->SetScreenID("OM03");
    FFormName = "frmOrderSkill";
    resize(Scaled(900, this), Scaled(520, this));
}

void TfrmOrderSkillCode::Design()
{
    SetCaption("Order Skill Code");
    Page page(Content());
    page.Add(pdeOrderID, "Order ID").Length(8).ReadOnly().NotSaved().Jump([this] { DoOrderPopup(FOrderID, 0); });
    page.Beside(lblOrder);
    page.Add(viewGridSQL);
    SetActiveControl(viewGridSQL);
    Rows.AddCommands(*MenuRegular->OptionsMenu(), [this] { bDeleteClick(); });
}

void TfrmOrderSkillCode::Open(const QString &orderId)
{
    FOrderID = FFormKey = orderId;
    pdeOrderID->setLEditText(orderId);
    GetOrderAssignSummary(orderId, *lblOrder);
    SetIDVariablesAndLockRow(orderId, orderId);
    SetButtons(true);
    Rows.Load(orderId);
}

void TfrmOrderSkillCode::FormShow()
{
    TBaseForm::FormShow();
    Rows.Show();
    if (!FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + lblOrder->text().section(',', 0, 0));
}

void TfrmOrderSkillCode::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables())
        return;
    SaveRows();
    Rows.Saved();
    FSavingSuccess = true;
    TBaseForm::bSaveClick();
}

void TfrmOrderSkillCode::SaveRows()
{
    Transaction transaction(*db1);
    db1->ExecuteCommand(Sql("DELETE FROM OrderSkill WHERE ORDER_ID = ?", FOrderID));
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return viewGridSQL->CellText(column, row); };
        if (!cell("Skill ID").isEmpty())
            db1->ExecuteCommand(Sql(
                "INSERT INTO OrderSkill (Skill_ID, ORDER_ID, Years_Experience, Actual_Job_Experience, Confidence, "
                "Comment) VALUES (?, ?, ?, ?, ?, ?)",
                cell("Skill ID"), FOrderID, OrNull(cell("Years")), cell("AJE").compare("Yes", Qt::CaseInsensitive) == 0,
                OrNull(cell("Confidence").section(' ', 0, 0)), OrNull(cell("Comment"))));
    }
    transaction.Commit();
}

void TfrmOrderSkillCode::bDeleteClick()
{
    if (Rows.IsEmpty() || !HereIAm1->MayDelete() || !Locked() || !MessageDelete())
        return;
    const WaitCursor wait;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM OrderSkill WHERE ORDER_ID = ?", FOrderID));
    Rows.Load(FOrderID);
}

void TfrmOrderSkillCode::bPrintClick()
{
    PrintDossier(FFormName, FFormKey);
}

void TfrmOrderSkillCode::bRefreshClick()
{
    if (!Rows.MayDiscard())
        return;
    Rows.Load(FOrderID);
    TBaseForm::bRefreshClick();
}
