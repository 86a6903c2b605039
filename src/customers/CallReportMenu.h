#pragma once

#include "controls/JexPopupMenu.h"

class TJexGridSQL;
class TMenuItem;

// The commands on a sales call report in a list: the report, what the contact's division needs, and the file that the
// report can carry. The list has the columns "Attachment" (RESUME, ATTCHMNT or nothing) and "File Name".
class TCallReportMenu
{
public:
    TCallReportMenu(TJexPopupMenu &menu, TJexGridSQL &reports, TMenuItem &release);
    void Offer(bool ofOneContact);            // for the current row
    bool Viewing() const { return FViewing; } // a program has the file open

    std::function<void()> OnNew, OnOpen;

private:
    QString ID() const;
    QString DivisionID() const;
    void View();
    void Delete();
    void Add(bool asResume);
    void SaveAs();
    void Store(const QString &id, const QString &file, bool asResume);

    TJexPopupMenu &FMenu;
    TJexGridSQL &FReports;
    TMenuItem &FRelease;
    bool FViewing = false, FReleased = false;
};
