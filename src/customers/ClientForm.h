#pragma once

#include "screens/bases/RecordMaster.h"

class Page;

// What the record masters on the customer's side have besides: their customer's pages on the web.
class TClientForm : public TRecordMaster
{
public:
    void SetButtons(bool updateMode) override;

    TJexButton *btnLinkedInCompanyProfile = Own<TJexButton>("btnLinkedInCompanyProfile");

protected:
    explicit TClientForm(const Kind &kind);
    virtual QString CustomerID() const = 0;
    void AddWebButtons(Page &page); // the customer's pages in the timesheet service and on LinkedIn
    void SearchLinkedIn(const QString &kind, const QString &words);

private:
    QAction *FBillingSummary; // for customers with billing data alone
};
