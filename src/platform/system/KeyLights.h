#pragma once

// Which lock keys are on. All off where the desktop doesn't tell.
struct KeyLights {
    bool CapsLock = false, NumLock = false, ScrollLock = false;
};
KeyLights ReadKeyLights();
