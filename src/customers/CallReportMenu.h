#pragma once

#include "controls/layout/JexPopupMenu.h"
#include "screens/shared/HistoryAttachment.h"

class TJexGridSQL;

// The commands on a sales call report in a list: the report, what the contact's division needs, and the file that the
// report can carry. The list has the columns "Attachment" (RESUME, ATTCHMNT or nothing) and "File Name".
class TCallReportMenu
{
public:
    TCallReportMenu(TJexPopupMenu &menu, TJexGridSQL &reports, TMenuItem &release);
    void Offer(bool ofOneContact); // for the current row

    std::function<void()> OnNew, OnOpen;

private:
    QString ID() const;
    QString DivisionID() const;
    THistoryFile::TEntry Entry() const;
    void RefreshAfter(bool changed);

    TJexPopupMenu &FMenu;
    TJexGridSQL &FReports;
    THistoryFile FFile;
};
