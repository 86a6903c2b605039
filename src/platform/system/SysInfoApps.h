#pragma once

#include <QString>

// The outside programs that the system works with. A program that is not installed is an empty text.
class TSysInfoApps
{
public:
    static QString WordProcessor(); // file names with their folders
    static QString Spreadsheet();

    static void ShowCalculator(); // the one that is open already, else a new one; or says that there is none
};
