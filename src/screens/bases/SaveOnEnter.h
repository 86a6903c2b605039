#pragma once

#include "controls/fields/JexxEdit.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"

#include <QKeyEvent>

// Enter in this field, the one that is usually typed last, saves the screen.
inline void SaveOnEnter(TJexxEdit &field, TJexSmoothMenu &menu)
{
    field.A_OnKeyDown = [&field, &menu](QKeyEvent &key) {
        if (IsEnter(key.key()))
            Later(&field, [&menu] { menu.Click(menu.SaveMenu()); });
    };
}
