#pragma once

#include <QString>

// The database administrator's password, in memory alone, for as long as the administration needs it.
void SetSAPassword(const QString &password);
QString GetSAPassword();
void ResetSAPassword();
