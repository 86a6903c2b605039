#include "employees/Hooks.h"

namespace EmployeeHooks
{
std::function<QString(const QString &file, const QString &employeeId)> PrepareBackgroundRequest;
std::function<void(const QString &page, const QString &employeeId, const QString &name, bool isRequest)>
    ShowBackgroundPage;
std::function<QString(const QString &employeeId)> BackgroundStatus;
std::function<QString(const QString &text)> EncryptForOnboarding;
std::function<QString()> ChooseResumeFromMail;
} // namespace EmployeeHooks
