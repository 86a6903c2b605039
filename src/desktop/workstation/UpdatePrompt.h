#pragma once

#include <QString>

// A new program is required: true when it is to be installed now. Other running copies of the program have been closed
// by then.
bool AskToInstallUpdate(const QString &laterCaption);

// On a terminal server the last user to leave makes room for the update.
void ShowWaitForUpdate();
