#pragma once

#include <QList>
#include <QString>
#include <QUrl>

// Has the user's browser send a form to a page, as if it had been filled in there, and show what comes back. The form
// may hold passwords: it lies in no file, and is given out once, on this computer, to whoever knows its random address.
// Raises Exception when no browser starts.
void PostInBrowser(const QUrl &page, const QList<std::pair<QString, QString>> &fields);
