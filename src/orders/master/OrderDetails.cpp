#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/DetailFields.h"
#include "screens/shared/RecordNames.h"

// Details of orders: what they require of the people who are assigned, and how a career order is handled.
namespace
{
// Each order may be handled in its own way, but begins with that of its division.
void Supplement(TDetailForm &form, Page &page)
{
    DesignHiring(form, page);
    form.OnNew = [&form] {
        const QString division = form.DivisionID();
        if (!db1->DoesTableRowExist("DivisionCareerMaster", Sql("Division_ID = ?", division)))
            return;
        QStringList columns = JexPanelFieldNames(&form, "OrderCareerSupplement").split(',');
        columns.removeAll("Order_ID");
        GetFields(" SELECT " + columns.join(',') + Sql(" FROM DivisionCareerMaster WHERE Division_ID = ?", division),
                  {}, &form);
    };
}

const TDetailKind kinds[] = {
    {.Loader = TLoader::LoadOrderMasterAssignmentRequirementsForm,
     .ScreenID = "OM18",
     .Name = "frmOrdAssignReqs",
     .Table = "OrderMasterAssignmentRequirements",
     .Owner = "Order_ID",
     .CodeKey = "Assignment_Requirement",
     .Design = DesignRequirement},
    {.Loader = TLoader::LoadOrderCareerSupplement,
     .ScreenID = "OM07",
     .Name = "frmOrderCareerSupplement",
     .Table = "OrderCareerSupplement",
     .Owner = "Order_ID",
     .Design = Supplement,
     .Summary = GetOrderCareerSupplement},
};

const bool entered = EnterDetails(kinds);
} // namespace
