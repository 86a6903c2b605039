#pragma once

#include <QString>

class TJexDatabase;

// Copies of a database and of the server's logins, as two files in a folder that the server can write to. Colleagues
// may go on working meanwhile. Both raise when something fails; a file that was there already stays then.
void BackUp(TJexDatabase &database, const QString &name, const QString &folder);
// The logins come back on a local server alone: SQL Server restores its own only when it was started for that.
void Restore(TJexDatabase &database, const QString &name, const QString &folder);
