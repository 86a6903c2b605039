#pragma once

#include <QString>

class TJexDatabase;

// Copies of a database and, of a local server, its logins, as files in a folder that the server can write to.
// Colleagues may go on working meanwhile. Both raise when something fails; a file that was there already stays then.
// A backup is first made of the database whose place is taken. Both answer the folder of the copy that they have made.
QString BackUp(TJexDatabase &database, const QString &name, const QString &folder);
QString Restore(TJexDatabase &database, const QString &name, const QString &folder);
