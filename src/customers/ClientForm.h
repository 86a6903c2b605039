#pragma once

#include "screens/bases/RecordMaster.h"
#include "screens/register/WindowQueue.h"

class Page;

// What the record masters on the customer's side have besides: their customer's pages on the web.
class TClientForm : public TRecordMaster
{
public:
    // Whose a new record is, before Open: a division's customer; a contact's division, and the employee who it also is.
    void BeginFor(const QStringList &owners) { FOwners = owners; }
    bool IsBegunFor(const QStringList &owners) const { return ID().isEmpty() && FOwners == owners; }

    TJexButton *btnLinkedInCompanyProfile = Own<TJexButton>("btnLinkedInCompanyProfile");

protected:
    // Related: what is deleted with the record, parted by commas.
    TClientForm(const Kind &kind, const char *related, std::span<const TCommandName> commands);
    virtual QString CustomerID() const = 0;
    bool MayBeDeleted() override;
    void AddWebButtons(Page &page); // the customer's pages in the timesheet service and on LinkedIn
    void SearchLinkedIn(const QString &kind, const QString &words);
    QStringList FOwners;

private:
    const char *const FRelated;
};

// Opens a record's master, or comes back to it; also to a new one of the same owners that nobody has saved yet.
template <class T> void OpenClient(const QString &id, const QStringList &owners = {})
{
    OpenInQueue<T>([&](T &open) { return id.isEmpty() ? open.IsBegunFor(owners) : open.IsOpenFor(id); },
                   [&](T &screen) {
                       screen.BeginFor(owners);
                       return screen.Open(id);
                   });
}
