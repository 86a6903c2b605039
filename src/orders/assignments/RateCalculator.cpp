#include "orders/assignments/RateCalculator.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "screens/register/WindowQueue.h"

#include <QGridLayout>

std::optional<TRates> UseRateCalculator(const TRateContext &context, const TRates &rates)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto calculator = MakeDialog<TFormRateCalculator>();
    calculator->Initialize(context, rates);
    return calculator->ShowModal() == mrOk ? std::optional(calculator->Rates()) : std::nullopt;
}

TFormRateCalculator::TFormRateCalculator()
{
    SetCaption("Rate Calculator");
    const auto own = [this](std::array<TJexNumEdit *, 3> &fields, const char *name) {
        static constexpr const char *kinds[] = {"RG", "OT", "DT"};
        for (std::size_t kind = 0; kind < fields.size(); ++kind)
            fields[kind] = Own<TJexNumEdit>(QByteArray(name).replace("%", kinds[kind]).constData());
    };
    own(Boxes.Pay, "Rate%Pay");
    own(Boxes.Bill, "Rate%Bill");
    own(Manual, "Manual%");
    for (Results &results : FResults)
        results = {new QLabel, new QLabel, new QLabel, new QLabel};
}

// ---- Design

void TFormRateCalculator::Design()
{
    resize(Scaled(920, this), Scaled(580, this));
    Page screen(Content());
    screen.Add(pcCalculator);
    Page calculator(tsCalculator), details(tsDetails);
    DesignCalculator(calculator);
    DesignDetails(details);
}

void TFormRateCalculator::DesignCalculator(Page &page)
{
    page.Group(" Calculation Results ").Add(RateTable());
    Page &basis = page.Column(), &calculation = page.Column();
    const auto choice = [this](Page &group, TJexRadioButton *button, const char *caption, int index) {
        group.Add(button, caption).CaptionRight().InGroup(index).OnClick([this, index] {
            if (index == 1) // a markup is no margin
                for (TJexNumEdit *typed : Manual)
                    typed->SetValue(0);
            MethodChanged();
        });
    };
    Page &method = basis.Group(" 1) Calculation Method ");
    choice(method, MethodMarkupManual, "Manually-entered markups", 1);
    choice(method, MethodMarkupCustomer, "Based on customer billing profile markups", 1);
    choice(method, MethodMarkupBranch, "Based on branch markups", 1);
    choice(method, MethodMarginCustomer, "Based on customer billing profile margins", 1);
    choice(method, MethodMarginBranch, "Based on branch margins", 1);
    choice(method, MethodMarginManual, "Manually-entered margins", 1);
    Page &select = calculation.Group(" 2) Select Calculation ");
    choice(select, MethodPayOrCharge, "Calculate Pay Rates", 2);
    choice(select, MethodBill, "Calculate Bill Rates", 2);
    choice(select, MethodManual, "Manually Enter Rates", 2);
    Page &manual = calculation.Group(grpManual, " 3) Enter Markup Rates ");
    static constexpr const char *captions[] = {"Regular", "Overtime", "Double"};
    for (std::size_t kind = 0; kind < Manual.size(); ++kind)
        manual.Add(Manual[kind], captions[kind])
            .Kind(ntFloat)
            .Rounding(To0001)
            .Format(",0.0000;-,0.0000")
            .Width(80)
            .OnExit([this] { Recalculate(); });
    page.Add(lblMessage);
}

// A row for each kind of rate: what is typed, and what follows from it.
QWidget *TFormRateCalculator::RateTable()
{
    auto *table = new QWidget;
    auto *cells = new QGridLayout(table);
    cells->setContentsMargins(0, 0, 0, 0);
    cells->setHorizontalSpacing(Scaled(18, this));
    static constexpr const char *headings[] = {
        "", "Pay", "Bill", "Markup", "Estimated Margin (%)", "Estimated Margin ($)", "Estimated Cost"};
    for (int column = 0; column < int(std::size(headings)); ++column)
        cells->addWidget(new QLabel(headings[column]), 0, column, column ? Qt::AlignRight : Qt::AlignLeft);
    static constexpr const char *kinds[] = {"Regular", "Overtime", "Double"};
    for (std::size_t kind = 0; kind < Boxes.Pay.size(); ++kind) {
        const int row = int(kind) + 1;
        cells->addWidget(new QLabel(kinds[kind]), row, 0);
        int column = 1;
        for (TJexNumEdit *field : {Boxes.Pay[kind], Boxes.Bill[kind]}) {
            field->SetDisplayFormat(",0.00;-,0.00");
            field->SetEditControlWidth(90);
            field->OnExit = [this] { Recalculate(); };
            cells->addWidget(field, row, column++, Qt::AlignRight);
        }
        const Results &results = FResults[kind];
        for (QLabel *label : {results.Markup, results.Margin, results.Earned, results.Cost})
            cells->addWidget(label, row, column++, Qt::AlignRight | Qt::AlignVCenter);
    }
    cells->setColumnStretch(int(std::size(headings)), 1);
    return table;
}

void TFormRateCalculator::DesignDetails(Page &page)
{
    page.Group(" Customer Billing Profile ").Add(lblProfile);
    page.Group(" Branch / Profit Center ").Add(lblBranch);
    Page &job = page.Group(" Job and Worker Compensation ");
    job.Add(lblJob);
    job.Add(lblWC);
    page.Group(" Messages ").Add(lblDetailMessage);
}

// ---- Loading

void TFormRateCalculator::Initialize(const TRateContext &context, const TRates &rates)
{
    FContext = context;
    FCustomer = AgreedWithCustomer(context);
    FBranch = AgreedForBranch(context);
    Boxes.ShowRates(rates);
    MethodMarkupManual->SetChecked(true);
    MethodManual->SetChecked(true);
    ShowDetails();
    MethodChanged();
    // Where the agency derives all rates from the regular one, the calculator only informs.
    mnuMain->SaveMenu()->SetVisible(GLOBAL_RateBasisOT.IsZero() && GLOBAL_RateBasisDT.IsZero());
}

void TFormRateCalculator::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Boxes.Pay[0]->SetFocus();
}

void TFormRateCalculator::ShowDetails()
{
    const auto agreed = [](const char *name, const TThreeRates &rates) {
        return QString("%1 - Regular : %2, Overtime : %3, Double : %4")
            .arg(name, rates[0].ToString(4), rates[1].ToString(4), rates[2].ToString(4));
    };
    const auto known = [](const QString &text) { return text.trimmed().isEmpty() ? QString("(Unknown)") : text; };
    const TNamedRow profile =
        db1->Row(Sql("SELECT RTRIM(P.ProfileDescription) + ' / ' + RTRIM(C.Customer_Name) AS Name, P.MarkupComment, "
                     "P.MarginComment "
                     "FROM CustomerBillingProfile P JOIN CustomerMaster C ON C.Customer_ID = P.CustomerKey "
                     "WHERE P.BillingProfileKey = ?",
                     FContext.BillingProfile));
    const auto comment = [&](const char *column) {
        const QString text = profile.Text(column);
        return '\n' + (text.isEmpty() ? QString("No Comments") : text) + '\n';
    };
    lblProfile->setText(known(profile.Text("Name")) + '\n' + agreed("Markup", FCustomer.Markup) +
                        comment("MarkupComment") + agreed("Margin", FCustomer.Margin) +
                        comment("MarginComment").chopped(1));
    const TNamedRow branch = db1->Row(
        Sql("SELECT Branch_Name, Gross_Profit_Estimator FROM CFG_BranchProfile WHERE Branch_ID = ?", FContext.Branch));
    lblBranch->setText(known(branch.Text("Branch_Name")) +
                       " / Estimator : " + JexStrToCurrency(branch.Text("Gross_Profit_Estimator")).ToString(4));
    const TNamedRow job = db1->Row(Sql("SELECT J.Billing_Description, R.MarginWARN FROM JobBillCode J "
                                       "LEFT JOIN JobBillRate R ON R.Billing_Code = J.Billing_Code AND R.Branch_ID = ? "
                                       "WHERE J.Billing_Code = ?",
                                       FContext.Branch, FContext.BillingCode));
    lblJob->setText(FContext.BillingCode + " - " + known(job.Text("Billing_Description")) + '\n' +
                    agreed("Markup", FBranch.Markup) + '\n' + agreed("Margin", FBranch.Margin) +
                    ", Warning : " + JexStrToCurrency(job.Text("MarginWARN")).ToString(4));
    const TNamedRow insurance = db1->Row(Sql("EXECUTE WC_DETAIL_DISPLAY ?, ?", FContext.WCCode, FContext.Branch));
    lblWC->setText(known(insurance.Text("Code")) + '\n' + known(insurance.Text("Rate")));
}

// ---- Calculating

bool TFormRateCalculator::ByMargin() const
{
    return MethodMarginCustomer->GetChecked() || MethodMarginBranch->GetChecked() || MethodMarginManual->GetChecked();
}

TThreeRates TFormRateCalculator::Basis() const
{
    if (MethodMarkupCustomer->GetChecked() || MethodMarginCustomer->GetChecked())
        return ByMargin() ? FCustomer.Margin : FCustomer.Markup;
    if (MethodMarkupBranch->GetChecked() || MethodMarginBranch->GetChecked())
        return ByMargin() ? FBranch.Margin : FBranch.Markup;
    TThreeRates typed;
    for (std::size_t kind = 0; kind < typed.size(); ++kind)
        typed[kind] = Currency(Manual[kind]->GetValue());
    return typed;
}

void TFormRateCalculator::MethodChanged()
{
    if (MethodPayOrCharge->GetChecked() && ByMargin()) {
        ShowMessageBox({.Text = "Calculating pay rate from bill rate based on margin is not supported."});
        MethodManual->SetChecked(true);
        MethodMarginManual->SetChecked(true);
    }
    const bool all = MethodManual->GetChecked(),
               manual = MethodMarkupManual->GetChecked() || MethodMarginManual->GetChecked();
    for (std::size_t kind = 0; kind < Boxes.Pay.size(); ++kind) {
        SetEnabled(Boxes.Pay[kind], all || (kind == 0 && MethodBill->GetChecked()));
        SetEnabled(Boxes.Bill[kind], all || (kind == 0 && MethodPayOrCharge->GetChecked()));
        SetEnabled(Manual[kind], manual);
    }
    grpManual->SetLabel(!manual      ? " Manual Rates "
                        : ByMargin() ? " 3) Enter Margin Rates "
                                     : " 3) Enter Markup Rates ");
    Recalculate();
}

void TFormRateCalculator::Recalculate()
{
    TRates rates = Rates();
    if (MethodPayOrCharge->GetChecked())
        FindPay(rates);
    else if (MethodBill->GetChecked())
        FindBill(rates);
    Boxes.ShowRates(rates);
    ShowResults(rates);
}

void TFormRateCalculator::FindPay(TRates &rates) const
{
    const TThreeRates markup = Basis();
    const Currency regular = markup[0] > Currency() ? rates.Bill[0] / markup[0].ToDecimal() : Currency();
    rates.Pay = PayFromRegular(regular);
    for (std::size_t kind = 1; kind < markup.size(); ++kind)
        rates.Bill[kind] = rates.Pay[kind] * markup[kind].ToDecimal();
}

void TFormRateCalculator::FindBill(TRates &rates) const
{
    const TThreeRates basis = Basis();
    rates.Pay = PayFromRegular(rates.Pay[0]);
    if (!ByMargin()) {
        for (std::size_t kind = 0; kind < basis.size(); ++kind)
            rates.Bill[kind] = rates.Pay[kind] * basis[kind].ToDecimal();
        return;
    }
    const auto costs = CalculateRates(FContext, {rates.Pay, {}});
    const Currency cent = Currency::FromCents(1); // so that rounding never eats into the margin
    for (std::size_t kind = 0; kind < basis.size(); ++kind) {
        const Currency bill = BillForMargin(costs[kind].Cost, basis[kind]);
        rates.Bill[kind] = bill.IsZero() ? bill : bill + cent;
    }
}

void TFormRateCalculator::ShowResults(const TRates &rates)
{
    const auto results = CalculateRates(FContext, rates);
    for (std::size_t kind = 0; kind < results.size(); ++kind) {
        const TRateResult &result = results[kind];
        ShowRateLight(*FResults[kind].Markup, result.Markup, result.MarkupLight);
        ShowRateLight(*FResults[kind].Margin, result.Margin, result.MarginLight);
        FResults[kind].Earned->setText(FormatNumber(",0.0000;(,0.0000)", (rates.Bill[kind] - result.Cost).ToDecimal()));
        FResults[kind].Cost->setText(FormatNumber(",0.00;(,0.00)", result.Cost.ToDecimal()));
    }
    const bool impossible =
        MethodBill->GetChecked() && ByMargin() && std::ranges::any_of(Basis(), [](Currency m) { return m >= 100; });
    lblMessage->setText(impossible ? "A margin must be less than 100 percent." : results[0].Message);
    lblDetailMessage->setText(lblMessage->text());
}
