#pragma once

#include <QString>

class TJexDatabase;

// Copies of a database and, of a local server, its logins, as files in a folder that the server can write to.
// Colleagues may go on working meanwhile. Both raise when something fails; a file that was there already stays then.
void BackUp(TJexDatabase &database, const QString &name, const QString &folder);
void Restore(TJexDatabase &database, const QString &name, const QString &folder);
