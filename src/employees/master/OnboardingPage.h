#pragma once

#include "controls/fields/JexButton.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Shown.h"
#include "platform/forms/PageControl.h"

class TForm;
class QLabel;

// The paperwork of a new employee at the outside onboarding service: what was sent, what has come back.
class TOnboardingPage
{
public:
    TOnboardingPage(TForm &screen, TTabSheet *page);
    void Load(const QString &employeeId); // empty for a new employee

private:
    void Design(TTabSheet *sheet);
    void Update();
    void Submit();
    void SendFile(const char *procedure, const std::function<QString(const QString &text)> &encrypt);
    void Reset();
    void OpenDocument();

    TForm &FScreen;
    QString FEmployeeID;
    TShown FShown; // how far it is
    QLabel *JexOnboardingStatusLabel;
    TJexButton *FSubmit, *FReset;
    TPageControl *FPages;
    TTabSheet *FLog, *FFields, *FDocuments;
    TJexGridSQL *FLogGrid, *FFieldGrid, *FDocumentGrid;
};
