#pragma once

#include <QString>

// The hint that a field shows in the status bar while it has the focus; empty for a number without one.
QString StatusHint(int number);
// The number of "Enter up to N characters"; 0 when there is none for this length.
int StatusHintForLength(int length);
