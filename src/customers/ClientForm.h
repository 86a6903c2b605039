#pragma once

#include "screens/bases/RecordMaster.h"

class Page;

// What the record masters on the customer's side have besides: their customer's pages on the web.
class TClientForm : public TRecordMaster
{
public:
    TJexButton *btnLinkedInCompanyProfile = Own<TJexButton>("btnLinkedInCompanyProfile");

protected:
    TClientForm(const Kind &kind, std::span<const TCommandName> commands);
    virtual QString CustomerID() const = 0;
    void AddWebButtons(Page &page); // the customer's pages in the timesheet service and on LinkedIn
    void SearchLinkedIn(const QString &kind, const QString &words);
};
