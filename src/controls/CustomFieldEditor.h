#pragma once

#include <QPoint>
#include <QString>
#include <functional>

// "Custom Field Editor": changes or deletes the definition of a user-defined field. True when it did.
bool EditCustomField(const QString &componentId);

// The same for a new one of a screen.
bool NewCustomField(const QString &screenId);

// While captions are being customised, a click on a user-defined field edits it and dragging moves it. The screen's
// refresh then makes its fields anew.
void SetRefreshProc(std::function<void()> refresh);
