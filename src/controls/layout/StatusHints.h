#pragma once

#include <QString>

// The hint that a field shows in the status bar while it has the focus; empty for a number without one.
QString StatusHint(int number);
// "Enter up to 20 characters", and that F2 offers choices.
QString LengthHint(int length, bool choices);
