#pragma once

#include <QStringList>

class ComponentOwner;
class Page;
class TJexCheckbox;

// What users and roles have in common.

QStringList DefaultTabs(); // pages of the main window to begin with

// The rights of a user or of a role, a check box each, by the alphabet. A role keeps one of them under another name.
// Answers the one that makes an administrator.
TJexCheckbox *AddRights(Page &page, ComponentOwner &screen, const char *personalRole = "IsPersonalRoles");
