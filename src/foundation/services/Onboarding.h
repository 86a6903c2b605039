#pragma once

#include <QString>

// The connection to the onboarding and timesheet services, as the login has read it from the configuration.
extern QString g_sZozuDudidAPIUserName, g_sZozuDudidAPIPassword; // of the timesheet service,
extern QString g_sZozuDudideeWebURL, g_sZozuDudidAPIKey;         // its address and the provider key
extern QString g_sZozuDudidHalvernURL, g_sZozuDudidHalvernUsername, g_sZozuDudidHalvernPassword;
extern QString g_sZozuDudidURL; // of the pages for people

void GetZozuDudidSystemInfo(); // reads them
bool EnableZozuDudidMenu();    // all are there: screens offer the services

// The code by which an employee or a contact registers at the web portal.
void CreateWrenlowRegistrationCode(bool employee, const QString &id);
