#pragma once

#include <QString>

// The small code tables that drop-down fields offer. The workstation keeps them in a file of the connection's local
// folder; every login reads it into IOS (controls/fields/JexCombo.h).

void RebuildCodeLists(const QString &folder); // raises Exception when the file cannot be read
void FreeCodeLists();
