#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexHoverLabel.h"
#include "foundation/database/Shown.h"

class Page;
class TForm;
class TJexLinkEdit;

// The account of an employee or a contact at the web portal: who has none gets a letter with a registration code.
class TPortalAccount
{
public:
    enum Person { Employee, Contact };
    static void Welcome(Person person, const QString &id, const QString &site); // somebody new
    // The letter goes to the e-mail address; the record's owner signs it.
    TPortalAccount(TForm &screen, Person person, TJexLinkEdit &email, TJexCombo &owner);

    void Design(Page &group);
    void Show(const QString &id); // empty for a new record
    QString Site() const { return pdcmbWrenlowSiteID->GetCDCode(); }

    QLabel *lblRegistrationCode, *lblWebAccount;
    TJexCombo *pdcmbWrenlowSiteID;
    TJexButton *btnSendWelcomeLetter, *btnManageSettings;
    TJexHoverLabel *lblResetWebAccount;

private:
    void SendWelcomeLetter();
    void Reset();
    const struct TPortalPerson &FPerson;
    TJexLinkEdit &FEmail;
    TJexCombo &FOwner;
    QString FID;
    TShown FShown;
};
