#pragma once

class TForm;

// Gives a screen its own captions back, once the password of the user's label group was typed.
void ResetChangedLabelsWithPassword(TForm *form);
