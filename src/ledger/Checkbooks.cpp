#include "controls/fields/JexCombo.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "ledger/ledger.h"

void OfferCheckbooks(TJexCombo &field, const QString &list, const QString &type)
{
    QString checkbook = field.GetCDCode();
    field.SetCodes(list, ioCodeDescription);
    field.FillCombo();
    if (checkbook.isEmpty())
        checkbook = db1->ExecuteCommand(
            Sql("SELECT TOP 1 CheckbookKey FROM GL_CHECKBOOK_REGISTER WHERE Type = ? ORDER BY checkdate DESC", type));
    if (field.Count() == 1)
        field.SetItemIndex(0);
    else
        field.SelectCode(checkbook.trimmed());
}
