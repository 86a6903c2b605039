#pragma once

#include <QString>

// Plays a sound file while the program goes on; false when there is no such file or nothing here that plays it.
bool PlaySoundFile(const QString &fileName);
