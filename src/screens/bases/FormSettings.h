#pragma once

#include "platform/forms/Form.h"

// Where a window stood and how large it was. A screen that is opened again and again comes up as it was left:
//
//     static TFormSettings Last; // for as long as the program runs
//     FormShow:  GetFormSettings(*this, Last);
//     FormClose: SaveFormSettings(*this, Last);
struct TFormSettings {
    QRect Place;
    TWindowState State = TWindowState::Normal;
};
void GetFormSettings(TForm &form, const TFormSettings &settings); // nothing while there are none
void SaveFormSettings(const TForm &form, TFormSettings &settings);
