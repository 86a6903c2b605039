#pragma once

#include <QStringList>

// The tip of the day: one of them at random, with buttons for others and the choice whether tips come at start-up.
void ShowTips(const QStringList &tips, const QString &caption = "Tip of the day");

QStringList ShippedTips(); // of the file Tips.ini beside the program
bool ShowTipsAtStartup();  // as this user has chosen
