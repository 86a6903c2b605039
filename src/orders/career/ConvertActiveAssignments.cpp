#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "orders/career/Conversion.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"

namespace
{
// The people who work on a temporary order: for each one that is ticked a career order is made.
class TfrmConvertOrderWithActiveAssignments : public TBaseViewGridForm
{
public:
    explicit TfrmConvertOrderWithActiveAssignments(const QString &orderId) : FOrderID(orderId)
    {
        SetScreenID("OM14");
        resize(Scaled(560, this), Scaled(420, this));
        FSelectMenuItem->SetCaption("Save");
        FRefreshMenuItem->SetVisible(false);
        FPrintGridMenuItem->SetVisible(false);
        viewGridSQL->SetJexSQLProcedure("GRID_vwOrderConvertActiveAssignments");
    }

    QStringList Chosen() const { return TickedValues(*viewGridSQL, "Convert", "Assignment ID"); }

    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        SetCaption("Convert Temp Order with Active Assignments to Career Order");
        viewGridSQL->SetJexSQLParameters(Sql("?", FOrderID));
        viewGridSQL->RefreshSQL();
        const int count = viewGridSQL->GetRowCount();
        StatusBar1->SetText(QString("%1 active assignment%2 on file").arg(count).arg(count == 1 ? "" : "s"));
    }

    void EnableDisable() override { FSelectMenuItem->SetEnabled(!Chosen().isEmpty()); }
    void CheckboxEvent(bool, int, int) override { EnableDisable(); }
    void mnuSelectClick() override
    {
        if (!Chosen().isEmpty())
            TBaseViewGridForm::mnuSelectClick();
    }

private:
    const QString FOrderID;
};

const ScreenEntered Entered{{.Loader = TLoader::ConvertActiveAssignmentsToCareerOrders,
                             .ScreenID = "OM14",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (g_wq.NewWindow() < 0)
                                         return;
                                     const auto list = MakeDialog<TfrmConvertOrderWithActiveAssignments>(request.Key);
                                     if (list->ShowModal() == mrOk)
                                         for (const QString &assignment : list->Chosen())
                                             ConvertAssignmentToCareerOrder(assignment);
                                 },
                             .Sample = {.Key = "00000047", .Modal = true},
                             .Of = KeyOf("OM"),
                             .Level = stReadWriteChange}};
} // namespace
