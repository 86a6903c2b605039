#pragma once

#include "controls/fields/JexButton.h"
#include "controls/grids/JexGridSQL.h"

class TForm;
class TTabSheet;

// The background checks of an employee at the outside service: requests, their state and their reports.
class TBackgroundPage
{
public:
    TBackgroundPage(TForm &screen, TTabSheet *page);
    void Load(const QString &employeeId); // empty for a new employee

    std::function<QString()> EmployeeName;

private:
    void Design(TTabSheet *page);
    void RefreshGrid();
    void EnableButtons();
    void AskForStatus(const QString &batch, const std::function<void()> &then = {});
    void SendRequest();
    void GetResults();
    void ViewResults();
    void DebugGetResults();
    void Delete();
    QString CurrentBatch() const { return gridBackgroundCheckRequests->CellText("Batch"); }

    TForm &FScreen;
    QString FEmployeeID;
    TJexGridSQL *gridBackgroundCheckRequests;
    TJexButton *FSend, *FGetResults, *FView, *FDebug;
};
