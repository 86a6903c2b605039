#include "foundation/Hooks.h"

namespace Hooks
{
std::function<void(const TMessageList &)> ShowMessages;
std::function<void(const TMessageRecord &)> ShowMessage;
std::function<bool(const QString &name)> IsFormOpen;
std::function<QStringList(const QString &table)> CodeList;
std::function<void(const QString &failure)> ReportProblem;
std::function<void()> ConnectionReplaced;
} // namespace Hooks
