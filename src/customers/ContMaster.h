#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/fields/JexxPhone.h"
#include "controls/grids/JexGridSQL.h"
#include "customers/AddressFields.h"
#include "customers/ClientForm.h"
#include "platform/forms/PageControl.h"
#include "screens/dialogs/Approval.h"
#include "screens/shared/PortalAccount.h"

// The contact master: a person at a customer's division.
class TfrmContMaster : public TClientForm, public TAddressFields
{
public:
    TfrmContMaster();
    void RefreshNextDate(); // of the next planned call

    void Design() override;
    void SetButtons(bool updateMode) override;
    void bCalendarClick() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pcContact = Own<TPageControl>("pcContact");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcContact, "Main"),
              *tsAdditional = Own<TTabSheet>("tsAdditional", pcContact, "Additional"),
              *tsTasks = Own<TTabSheet>("tsTasks", pcContact, "Tasks"),
              *tsInternet = Own<TTabSheet>("tsInternet", pcContact, "Internet");

    TJexxEditKey *pdeDivision = Own<TJexxEditKey>("pdeDivision");
    QLabel *lblDivision = Own<QLabel>("lblDivision");
    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation"), *pdeFirstName = Own<TJexxEdit>("pdeFirstName"),
              *pdeMiddleName = Own<TJexxEdit>("pdeMiddleName"), *pdeLastName = Own<TJexxEdit>("pdeLastName"),
              *pdeSuffix = Own<TJexxEdit>("pdeSuffix"), *pdeNickname = Own<TJexxEdit>("pdeNickname"),
              *pdeTitle = Own<TJexxEdit>("pdeTitle"), *pdeMailStop = Own<TJexxEdit>("pdeMailStop");
    TJexMaskEdit *pdeBirthday = Own<TJexMaskEdit>("pdeBirthday"); // month and day
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone"), *pdmeMobile = Own<TJexxPhone>("pdmeMobile");
    TJexxEdit *pdeExtension = Own<TJexxEdit>("pdeExtension");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");
    TJexCombo *pdcbBestCallTime = Own<TJexCombo>("pdcbBestCallTime"),
              *pdcbAutoPlanning = Own<TJexCombo>("pdcbAutoPlanning"), *pdcbOwner = Own<TJexCombo>("pdcbOwner");
    QLabel *lblNextDate = Own<QLabel>("lblNextDate");
    TJexCheckbox *pdckPrimary = Own<TJexCheckbox>("pdckPrimary"), *pdckHidden = Own<TJexCheckbox>("pdckHidden");
    TJexCheckbox *pdcbIsApproved = Own<TJexCheckbox>("pdcbIsApproved");
    TJexxDate *pdmeApprovalPending = Own<TJexxDate>("pdmeApprovalPending");
    TJexxEdit *pdeApprovalPendingType = Own<TJexxEdit>("pdeApprovalPendingType");
    TJexxEditKey *pdeAlternateApprover = Own<TJexxEditKey>("pdeAlternateApprover"); // of timecards
    QLabel *lblAlternateApprover = Own<QLabel>("lblAlternateApprover");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL"); // tasks and appointments
    TJexPopupMenu *popTasks = Own<TJexPopupMenu>("popTasks");

    TJexCombo *pdcbSource = Own<TJexCombo>("pdcbSource");
    TJexxDate *pdeSourceDate = Own<TJexxDate>("pdeSourceDate");
    TJexxEdit *pdeSourceComment = Own<TJexxEdit>("pdeSourceComment");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2"),
              *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxMemo *pdmProfile = Own<TJexxMemo>("pdmProfile");

    TJexLinkEdit *pdeEmail = Own<TJexLinkEdit>("pdeEmail"), *pdeEmail2 = Own<TJexLinkEdit>("pdeEmail2"),
                 *pdeWWW = Own<TJexLinkEdit>("pdeWWW");
    TJexxEdit *pdeEmail3 = Own<TJexxEdit>("pdeEmail3"), *pdeEmail3Label = Own<TJexxEdit>("pdeEmail3Label"),
              *pdeEmail4 = Own<TJexxEdit>("pdeEmail4"), *pdeEmail4Label = Own<TJexxEdit>("pdeEmail4Label");
    TJexxEdit *pdePERSON_ID = Own<TJexxEdit>("pdePERSON_ID"); // the employee who the contact also is

    TPortalAccount Portal{*this, TPortalAccount::Contact, *pdeEmail, *pdcbOwner};
    QLabel *lblInternetID = Own<QLabel>("lblInternetID");

protected:
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    void Saved(bool isNew) override;
    bool DeleteRecord() override;
    void Deleted() override { TellWhatStays(false); }
    QString RecordName() const override { return pdeFirstName->GetEditText() + ' ' + pdeLastName->GetEditText(); }
    QString CustomerID() const override;
    bool IsHandedDown(const TJexPanel &field) const override;
    QString MailAddress() const override { return pdeEmail->GetEditText(); }

private:
    void DesignMainPage(Page &page);
    void DesignAdditionalPage(Page &page);
    void DesignTasksPage(Page &page);
    void DesignInternetPage(Page &page);
    void TakeFromEmployee();
    QString EmployeeID() const; // who the contact also is; empty: nobody

    void DivisionExit();
    void TakeAddressOfDivision();
    void LookupDivision();
    bool MayMoveTo(const QString &division);

    void CreateAsEmployee();
    void OpenTask(TLoader loader, const char *mode = "");
    void OfferTaskCommands();
    void LeavePortal();
    void OfferPortal();
    QStringList InvoicedProfiles() const;
    void TellWhatStays(bool hasLeft);

    TApproval FApproval{*pdcbIsApproved, *pdmeApprovalPending, *pdeApprovalPendingType};
    QString FEmployeeID, FLastValidDivisionID;
    QString FFormerCustomer;               // whom the contact leaves with this save
    bool FHides = false, FReturns = false; // with this save
    QStringList FInvoiced;                 // billing profiles whose invoices go to who leaves
    TMenuItem *FEmployee;
    QAction *FCreateAsEmployee;
};
