#pragma once

#include "controls/fields/JexButton.h"

#include <QString>

class Page;
class QLabel;
class TForm;

// Besides regular, overtime and double time there are further kinds of pay: holidays, bonuses, travel. Orders and
// assignments can carry rates for them.

int NumberOfDefaultPayCodes();
// "2 Other Non-Zero Pay Codes": of the assignment, else of its order.
QString PayCodeCount(const QString &assignmentId, const QString &orderId, bool enabled = true);

// The button that opens their rates, with how many there are.
class TPayCodeButton
{
public:
    explicit TPayCodeButton(TForm &screen, bool ofVendor = false);
    void Design(Page &group);
    void Show(const QString &orderId, const QString &assignmentId = {}, bool allowed = true);

private:
    const bool FOfVendor;
    QString FOrderID, FAssignmentID;
    TJexButton *FButton;
    QLabel *FCount;
};
