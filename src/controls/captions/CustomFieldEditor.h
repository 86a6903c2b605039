#pragma once

#include <QPoint>
#include <QString>
#include <functional>

// "Custom Field Editor": changes or deletes the definition of a user-defined field. True when it did.
bool EditCustomField(const QString &componentId);

// The same for a new one of a screen.
bool NewCustomField(const QString &screenId);

// What makes the screen's fields anew after one was edited or moved on it.
void SetRefreshProc(std::function<void()> refresh);
