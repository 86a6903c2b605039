#pragma once

#include <QString>

class TForm;

// Shows a page inside the program, floating or modal; one that is open already comes forward. What the plain view
// cannot show (scripts, logins) opens in the person's own browser by its button. Answers the screen, none for a modal
// one or when there is no room for another.
TForm *ShowWebBrowserForm(const QString &caption, const QString &address, bool modal = false);
