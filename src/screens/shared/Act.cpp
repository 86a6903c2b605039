#include "screens/shared/Act.h"

#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"

// Where it fails the user is told why, and sees how it is now.
static bool Told(TJexGridSQL &list, const std::function<void()> &work)
{
    if (Guarded(work))
        return true;
    Guarded([&] { list.ReadAgain(); });
    return false;
}

bool Act(TJexGridSQL &list, const std::function<void()> &deed)
{
    return list.GetRow() > 0 && Act(list, {list.GetRow()}, deed);
}

bool Act(TJexGridSQL &list, const std::vector<int> &rows, const std::function<void()> &deed)
{
    const WaitCursor wait;
    return Told(list, [&] {
        StoreInTransaction(*db1, [&](Transaction &) {
            list.ExpectAsShown(rows);
            deed();
            return true;
        });
    });
}

bool StillAsShown(TJexGridSQL &list)
{
    return StillAsShown(list, {list.GetRow()});
}

bool StillAsShown(TJexGridSQL &list, const std::vector<int> &rows)
{
    return Told(list, [&] { list.ExpectAsShown(rows); });
}
