#pragma once

#include <QPoint>
#include <QString>
#include <functional>

// "Custom Field Editor": changes or deletes the definition of a user-defined field that stands at a place, in pixels of
// the standard font. True when it did.
bool EditCustomField(const QString &componentId, QPoint place);

// The same for a new one of a screen.
bool NewCustomField(const QString &screenId);

// What makes the screen's fields anew after one was edited or moved on it.
void SetRefreshProc(std::function<void()> refresh);
