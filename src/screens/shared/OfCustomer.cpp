#include "screens/shared/OfCustomer.h"

#include "controls/fields/JexxEdit.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

bool IsOfCustomer(const TJexxEditKey &key, const QString &customerId)
{
    const QString table = key.LookupTableName();
    const char *whose = table == u"ContactMaster"
                            ? "SELECT D.Customer_ID FROM ContactMaster C "
                              "JOIN DivisionMaster D ON D.Division_ID = C.Division_ID WHERE C.Contact_ID = ?"
                        : table == u"CustomerBillingProfile"
                            ? "SELECT CustomerKey FROM CustomerBillingProfile WHERE BillingProfileKey = ?"
                            : "SELECT Customer_ID FROM WorksiteSupplement WHERE Supplement_ID = ?";
    return key.GetEditText().isEmpty() ||
           db1->ExecuteCommand(Sql(whose, key.GetEditText())).trimmed() == customerId.trimmed();
}
