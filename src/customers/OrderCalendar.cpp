#include "customers/OrderCalendar.h"

#include "controls/fields/JexButton.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Form.h"
#include "screens/register/ContextMenus.h"

namespace
{
constexpr QRgb Filled = qRgb(152, 251, 152), Unfilled = qRgb(255, 182, 193);

// Start, end, order, needed, assigned, short, position, and the division's or customer's name.
TPlannerItem ItemOf(const QStringList &row, const QString &whose)
{
    const bool isFilled = row[4].toInt() >= row[3].toInt();
    const DateTime start = JexStrToDateTime(row[0]), end = JexStrToDateTime(row[1]);
    const auto time = [](const DateTime &when) { return FormatDateTime("h:nn AM/PM", when); };
    return {.Start = start,
            .End = end,
            .Text = QString("%1/%2 %3\n%4 - %5\nOrder %6\n%7: %8")
                        .arg(row[4], row[3], row[6], time(start), time(end), row[2], whose, row[7]),
            .Colour = QColor(isFilled ? Filled : Unfilled),
            .Commands = {{"View Order " + row[2], [order = row[2]] { DoOrderPopup(order, OpenMaster); }}},
            .ComesFirst = !isFilled};
}
} // namespace

TOrderCalendar::TOrderCalendar(TForm &screen, TTabSheet *page, const char *procedure, const char *whose)
    : FPage(*page), FToday(*screen.Own<TJexButton>("btnToday")),
      FViews(screen, page, {{"Filled", Filled}, {"Unfilled", Unfilled}}, &FToday), FProcedure(procedure), FWhose(whose)
{
    FToday.setText("&Today");
    FToday.SetOnClick([this] { FViews.SelectDay(QDate::currentDate()); });
    page->PageControl()->OnChange = [this] { Read(); };
}

void TOrderCalendar::Load(const QString &ownerId)
{
    FOwnerID = ownerId;
    FRead = false;
    Read();
}

void TOrderCalendar::Read()
{
    if (FRead || FPage.PageControl()->ActivePage() != &FPage)
        return;
    FRead = true;
    std::vector<TPlannerItem> items;
    for (const QStringList &row : db1->GetRows(Sql("EXECUTE ? '1', ?", SqlName(FProcedure), FOwnerID)))
        items.push_back(ItemOf(row, FWhose));
    FViews.SetItems(items);
    FViews.ShowFirstShift();
}
