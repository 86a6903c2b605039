#pragma once

#include <QString>

class TJexDatabase;

// The administrator's own connection, for as long as the administration desktop is open. Users' logins may not write
// users, rights and settings.
extern TJexDatabase *dbadmin;

// What is done meanwhile goes through that connection: screens made in the block read and write as the administrator.
class AsAdministrator
{
public:
    AsAdministrator();
    ~AsAdministrator();
    AsAdministrator(const AsAdministrator &) = delete;
    AsAdministrator &operator=(const AsAdministrator &) = delete;
};

void LoadBranchesForm();
void LoadUserManagerForm();
void LoadSecurityGroupsForm();
