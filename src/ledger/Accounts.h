#pragma once

#include <QString>

// An account as fixed-width lists show it.
struct TGLAccount {
    QString AccountNumber, Category, Description;
    // The number at the right of its column, then description and category at the left of theirs.
    QString ListItem(int numberWidth, int descriptionWidth, int categoryWidth) const;
};
