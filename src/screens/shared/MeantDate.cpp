#include "screens/shared/MeantDate.h"

#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/forms/MessageBox.h"

bool IsMeant(QDate date)
{
    return std::abs(Today().daysTo(date)) <= 31 ||
           Confirmed("The date is " + DateText(date) + ".\n\nIs that right?", mbNo);
}
