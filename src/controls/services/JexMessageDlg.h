#pragma once

#include "foundation/Messages.h"
#include "platform/forms/MessageBox.h"

#include <QStringList>
#include <functional>

// The messages of the database layer, and its errors with their source and number. Those of one call come in one
// window; the user pages through them.

// Answers the modal result of the button.
int DisplayJexMessage(const TMessageRecord &message, unsigned buttons = mbOK);
void JexMultiMessage(const TMessageList &messages);

// Reports the shown messages to the developers. Set by the main window; without it there is no Report button.
extern std::function<void(const QStringList &messages)> SPRProcedure;

// From now on the database layer shows its messages here. The start-up calls it.
void ShowDatabaseMessages();
