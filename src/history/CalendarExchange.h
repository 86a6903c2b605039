#pragma once

#include "history/Entries.h"

// Single appointments of the user's, right when they are made or deleted, as the workstation is set up. The user goes
// on meanwhile. (The whole exchange is DesktopHooks::SynchronizeOutlook.)
void AppointmentAdded(const QString &plannerKey, const TPlannedItem &item);
void AppointmentDeleted(const QString &plannerKey);
