#pragma once

#include <QString>
#include <functional>

// What the employees' screens need of outside services. The integrations fill them; what is empty is disabled.
namespace EmployeeHooks
{
// Background checks: writes the page of a new request and answers its batch, none after telling why not; shows such a
// page, or a report by its address; asks for the state while the user goes on, and hands it over ("COMPLETE
// https://..."), none after telling why not.
extern std::function<QString(const QString &file, const QString &employeeId)> PrepareBackgroundRequest;
extern std::function<void(const QString &page, const QString &employeeId, const QString &name, bool isRequest)>
    ShowBackgroundPage;
extern std::function<void(const QString &employeeId, const std::function<void(const QString &status)> &then)>
    BackgroundStatus;

// Encrypts a file for the onboarding service.
extern std::function<QString(const QString &text)> EncryptForOnboarding;

// Lets the user choose a résumé among his e-mail. Answers the file it was saved as; empty when he chose none.
extern std::function<QString()> ChooseResumeFromMail;
} // namespace EmployeeHooks
