#pragma once

#include <QList>
#include <QRect>
#include <QString>

struct TWindowObject {
    quint32 WinHandle = 0;
    QString WinCaption;
    qint64 ProcessID = 0; // of the program that it belongs to
    bool IsVisible = false;
    bool IsIconic = false; // minimised
    QRect WindowRect;      // on the screen
};

// The windows of all programs at the moment when the list is made, lowest first. Empty where the desktop keeps them to
// itself.
class TWinList
{
public:
    TWinList();
    QList<TWindowObject> WindowLst;
};

void BringWindowToFront(const TWindowObject &window); // of any program
