#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/JexGroupBox.h"
#include "orders/assignments/RateFields.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <optional>

// Lets the user work out rates; none when they are to stay as they are.
std::optional<TRates> UseRateCalculator(const TRateContext &context, const TRates &rates);

// Works out pay from bill or bill from pay, by markups or margins: the customer's, the branch's, or typed ones.
class TFormRateCalculator : public TBaseOKCancelForm
{
public:
    TFormRateCalculator();
    void Initialize(const TRateContext &context, const TRates &rates);
    TRates Rates() const { return Boxes.Rates(); }

    void Design() override;
    void FormShow() override;

    TPageControl *pcCalculator = Own<TPageControl>("pcCalculator");
    TTabSheet *tsCalculator = Own<TTabSheet>("tsCalculator", pcCalculator, "Calculator"),
              *tsDetails = Own<TTabSheet>("tsDetails", pcCalculator, "Details");
    TRateBoxes Boxes;
    std::array<TJexNumEdit *, 3> Manual;

    TJexRadioButton *MethodMarkupManual = Own<TJexRadioButton>("MethodMarkupManual"),
                    *MethodMarkupCustomer = Own<TJexRadioButton>("MethodMarkupCustomer"),
                    *MethodMarkupBranch = Own<TJexRadioButton>("MethodMarkupBranch"),
                    *MethodMarginCustomer = Own<TJexRadioButton>("MethodMarginCustomer"),
                    *MethodMarginBranch = Own<TJexRadioButton>("MethodMarginBranch"),
                    *MethodMarginManual = Own<TJexRadioButton>("MethodMarginManual");
    TJexRadioButton *MethodPayOrCharge = Own<TJexRadioButton>("MethodPayOrCharge"),
                    *MethodBill = Own<TJexRadioButton>("MethodBill"),
                    *MethodManual = Own<TJexRadioButton>("MethodManual");
    TJexGroupBox *grpManual = Own<TJexGroupBox>("grpManual");

private:
    struct Results {
        QLabel *Markup, *Margin, *Earned, *Cost;
    };
    void DesignCalculator(class Page &page);
    void DesignDetails(class Page &page);
    QWidget *RateTable();
    void ShowDetails();
    bool ByMargin() const;
    TThreeRates Basis() const;
    void MethodChanged();
    void Recalculate();
    void FindPay(TRates &rates) const;
    void FindBill(TRates &rates) const;
    void ShowResults(const TRates &rates);

    TRateContext FContext;
    TAgreedRates FCustomer, FBranch;
    std::array<Results, 3> FResults;
    QLabel *lblMessage = Own<QLabel>("lblMessage"), *lblDetailMessage = Own<QLabel>("lblDetailMessage"),
           *lblProfile = Own<QLabel>("lblProfile"), *lblBranch = Own<QLabel>("lblBranch"),
           *lblJob = Own<QLabel>("lblJob"), *lblWC = Own<QLabel>("lblWC");
};
