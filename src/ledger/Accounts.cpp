#include "ledger/Accounts.h"

#include "foundation/values/TextLib.h"

QString TGLAccount::ListItem(int numberWidth, int descriptionWidth, int categoryWidth) const
{
    return AccountNumber.left(numberWidth).rightJustified(numberWidth) + "   " +
           RightPad(Description, descriptionWidth) + "   " + RightPad(Category, categoryWidth);
}
