#pragma once

#include <functional>
#include <vector>

class TJexGridSQL;

// Does something with rows of a list as they stand there: the current one, or those that are named. In one transaction
// they are compared with what the list's procedure answers now, and then the deed is done:
//
//     if (Act(*viewGridSQL, [&] { db1->ExecuteCommand(Sql("EXECUTE AR_INVOICE_VOID ?", Cell("Doc Number"))); }))
//         ...
//
// False when nothing was done, because somebody was quicker or the database refused: the user has been told, and the
// list shows how it is now. After a deadlock the deed is done once more.
bool Act(TJexGridSQL &list, const std::function<void()> &deed);
bool Act(TJexGridSQL &list, const std::vector<int> &rows, const std::function<void()> &deed);
// Before a row leads to a dialog or a question: whether it is still as it stands there. If not, he is told in the same
// way.
bool StillAsShown(TJexGridSQL &list);
bool StillAsShown(TJexGridSQL &list, const std::vector<int> &rows);
