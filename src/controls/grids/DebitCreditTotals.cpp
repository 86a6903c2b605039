#include "controls/grids/DebitCreditTotals.h"

#include "controls/fields/JexNumEdit.h"
#include "foundation/values/DomainFormat.h"

#include <QLabel>

void ShowDebitCreditTotals(Currency debits, Currency credits, TJexNumEdit &debitTotal, TJexNumEdit &creditTotal,
                           QLabel &difference)
{
    debitTotal.SetLValue(debits);
    creditTotal.SetLValue(credits);
    const Currency gap = (debits - credits).Abs().RoundedToCents();
    difference.setText(DomainFormatMoney(gap.ToString()));

    QFont font = difference.font();
    font.setBold(!gap.IsZero());
    difference.setFont(font);
    QPalette palette = difference.palette();
    palette.setColor(QPalette::WindowText, gap.IsZero() ? Qt::black : Qt::red);
    difference.setPalette(palette);
}
