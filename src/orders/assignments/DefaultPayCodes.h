#pragma once

#include "controls/fields/JexNumEdit.h"
#include "foundation/database/NamedRow.h"
#include "orders/assignments/Rates.h"
#include "screens/bases/BaseOKCancelForm.h"

// The rates of an order, an assignment or an offer for further kinds of pay: holidays, bonuses, travel.
class TfrmOMDefaultPayCodes : public TBaseOKCancelForm
{
public:
    struct Record {
        QString OrderID, AssignmentID; // without an assignment: those of the order
        bool OfVendor = false;         // what the vendor gets, in place of the employee's pay
        bool operator==(const Record &) const = default;
    };
    explicit TfrmOMDefaultPayCodes(const Record &record);
    const Record &Of() const { return FRecord; }

    void Design() override;
    void FormShow() override;

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;
    int AskToSave() override;

private:
    struct Code {
        QString Name, Description, SortOrder;
        TJexNumEdit *Pay, *Bill;
        QLabel *Markup, *Margin;
        Currency LastPay = {};
    };
    std::vector<TNamedRow> ReadCodes() const;
    void Load();
    void PayLeft(Code &code);
    void ShowRow(const Code &code) const;
    TRateContext Context(const Code &code) const;
    void Reset();
    void ShowRecord() const;
    bool OfOrder() const { return FRecord.AssignmentID.isEmpty(); }

    const Record FRecord;
    const bool FOfOffer; // there is no assignment yet
    TRateContext FContext;
    std::vector<Code> FCodes;
    QLabel *lblMessage = Own<QLabel>("lblMessage");
};

// When the record's own screen closes.
void ClosePayCodeRates(const QString &orderId, const QString &assignmentId = {});
