#pragma once

#include "screens/bases/BaseScrollForm.h"

class TStringGrid;

// "Receivable Summary": what a customer, or one billing profile, owes.
class TfrmReceivableSummary : public TBaseScrollForm
{
public:
    TfrmReceivableSummary();
    void CreateID(const QString &customerId, const QString &summaryId, bool ofProfile);

    void Design() override;
    void FormShow() override;

    TStringGrid *gridSummary = Own<TStringGrid>("gridSummary");

private:
    QString FCustomerID, FSummaryID;
    bool FOfProfile = false;
};
