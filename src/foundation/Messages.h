#pragma once

#include <QList>
#include <QString>

// What the message dialog shows: a message of the program or an error of the database.
enum TMessageType { mtWarning, mtError, mtInformation, mtConfirmation, mtCustom };

struct TMessageRecord {
    QString MessageString; // line feeds separate the lines
    QString Caption;       // the window's caption while the message is shown
    QString Source;        // where it comes from
    int Number = 0;        // for errors of the database its own number
    TMessageType MsgType = mtWarning;
    bool ShowSPR = false; // the user may report it
};

using TMessageList = QList<TMessageRecord>;

// Shows one message; in a program without windows it goes to standard error.
void ShowText(const QString &text, TMessageType type, const QString &caption = {});
