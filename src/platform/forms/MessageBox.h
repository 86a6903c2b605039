#pragma once
#include "platform/forms/Form.h"
#include <QString>
#include <functional>
#include <optional>

enum class TMsgType { Warning, Error, Information, Confirmation, Custom };

enum TMsgButton : unsigned {
    mbYes = 1,
    mbNo = 2,
    mbOK = 4,
    mbCancel = 8,
    mbAbort = 16,
    mbRetry = 32,
    mbIgnore = 64,
    mbAll = 128,
    mbNoToAll = 256,
    mbYesToAll = 512,
    mbHelp = 1024
};

// The one service for message boxes.
//     ShowMessageBox({.Text = "The file is empty.", .Type = TMsgType::Error});
struct TMessageBox {
    QString Text;
    QString Caption = {}; // empty: the program's name
    TMsgType Type = TMsgType::Information;
    unsigned Buttons = mbOK;
    unsigned Default = 0; // 0: the first button
};

// The button's modal result. Closing the box gives Cancel, else No, else OK. Within a transaction a box that only tells
// comes when the transaction is over; a question there is an error of the program.
int ShowMessageBox(const TMessageBox &box);

// A question; true for Yes. Where a slip of the finger would cost something, No is the default.
//     if (!Confirmed("Delete this row?", mbNo))
//         return;
bool Confirmed(const QString &question, TMsgButton byDefault = mbYes, TMsgType type = TMsgType::Confirmation);

// What a message names: a line for each, of many the first ones.
QString Listed(const QStringList &lines);

// Tests answer here instead of a person. Whoever shows messages in a window of its own asks this first.
extern std::function<std::optional<int>(const TMessageBox &box)> MessageBoxHook;

// One line of text from the user; nothing when cancelled.
std::optional<QString> AskText(const QString &caption, const QString &prompt, const QString &text = {});
extern std::function<std::optional<std::optional<QString>>(const QString &caption, const QString &prompt)> AskTextHook;
