#include "employees/Hooks.h"

namespace EmployeeHooks
{
std::function<QString(const QString &file, const QString &employeeId)> PrepareBackgroundRequest;
std::function<void(const QString &page, const QString &employeeId, const QString &name, bool isRequest)>
    ShowBackgroundPage;
std::function<void(const QString &employeeId, const std::function<void(const QString &status)> &then)> BackgroundStatus;
std::function<QString(const QString &text)> EncryptForOnboarding;
std::function<QString()> ChooseResumeFromMail;
} // namespace EmployeeHooks
