#pragma once

#include <QStringList>

// After an unexpected error: asks what the user was doing. Closes by itself after half a minute, so that an unattended
// workstation goes on.
QStringList AskErrorDescription();
