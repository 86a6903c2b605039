#include "orders/assignments/AssignmentChanges.h"

#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "platform/system/SysInfoApps.h"

// ---- Rates

Tfrmchgpaybill::Tfrmchgpaybill()
{
    SetScreenID("CE03");
    SetCaption("Change Pay / Bill Rates");
    const auto own = [this](Amounts &amounts, const QByteArray &name) {
        amounts.Pay = Own<TJexNumEdit>((name + "Pay").constData());
        for (std::size_t kind = 0; kind < amounts.Bill.size(); ++kind) {
            const QByteArray bill = name + "Bill" + QByteArray::number(int(kind) + 1);
            amounts.ChangeBill[kind] = Own<TJexCheckbox>(("ck" + bill).constData());
            amounts.Bill[kind] = Own<TJexNumEdit>(bill.constData());
        }
    };
    own(Specific, "Specific");
    own(Adjust, "Adjust");
    mnuMain->Insert(2, "Calculator", 0, [] { TSysInfoApps::ShowCalculator(); });
}

void Tfrmchgpaybill::Design()
{
    resize(Scaled(620, this), Scaled(480, this));
    Page page(Content());
    page.Add(radSpecific, "Change rates to &specific amounts").CaptionRight().InGroup(1).OnClick([this] {
        ShowMode();
    });
    DesignAmounts(page.Group(" Specific Amounts "), Specific, "Set", "to:");
    page.Add(radAdjust, "&Adjust rates based on their current amounts").CaptionRight().InGroup(1).OnClick([this] {
        ShowMode();
    });
    DesignAmounts(page.Group(" Adjustments "), Adjust, "Adjust", "by:");
    radSpecific->SetStateWithNoEvent(true);
    ShowMode();
}

void Tfrmchgpaybill::DesignAmounts(Page &group, const Amounts &amounts, const char *verb, const char *preposition)
{
    group.Add(amounts.Pay, QString("%1 Regular Pay rates %2").arg(verb, preposition)).Width(90);
    static constexpr const char *kinds[] = {"Regular", "Overtime", "Double Time"};
    for (std::size_t kind = 0; kind < amounts.Bill.size(); ++kind) {
        group.Add(amounts.ChangeBill[kind], QString("%1 %2 Bill rates %3").arg(verb, kinds[kind], preposition))
            .OnClick([this] { ShowMode(); });
        group.Beside(amounts.Bill[kind]).Width(90);
    }
}

void Tfrmchgpaybill::ShowMode()
{
    for (const Amounts *amounts : {&Specific, &Adjust}) {
        const bool chosen = (amounts == &Specific) == radSpecific->GetChecked();
        SetEnabled(amounts->Pay, chosen);
        for (std::size_t kind = 0; kind < amounts->Bill.size(); ++kind) {
            if (!chosen)
                amounts->ChangeBill[kind]->SetStateWithNoEvent(false);
            SetEnabled(amounts->ChangeBill[kind], chosen);
            SetEnabled(amounts->Bill[kind], chosen && amounts->ChangeBill[kind]->GetChecked());
        }
    }
}

// Each column with its new value. Nobody works for nothing: a pay of 0 leaves the pay as it is.
std::vector<std::pair<QString, QString>> Tfrmchgpaybill::Changes() const
{
    const bool adjust = radAdjust->GetChecked();
    const Amounts &amounts = adjust ? Adjust : Specific;
    std::vector<std::pair<QString, QString>> changes;
    if (const Currency pay(amounts.Pay->GetValue()); !pay.IsZero()) {
        const QString regular = adjust ? "(RateRGPay + " + pay.ToString() + ")" : pay.ToString();
        changes = {{"RateRGPay", regular},
                   {"RateOTPay", "ROUND(" + regular + " * 1.5, 2)"},
                   {"RateDTPay", "ROUND(" + regular + " * 2.0, 2)"}};
    }
    static constexpr const char *columns[] = {"RateRGBill", "RateOTBill", "RateDTBill"};
    for (std::size_t kind = 0; kind < amounts.Bill.size(); ++kind)
        if (amounts.ChangeBill[kind]->GetChecked())
            changes.push_back({columns[kind], (adjust ? QString(columns[kind]) + " + " : QString()) +
                                                  Currency(amounts.Bill[kind]->GetValue()).ToString()});
    return changes;
}

QString Tfrmchgpaybill::Assignments() const
{
    QStringList changes;
    for (const auto &[column, value] : Changes())
        changes << column + " = " + value;
    return changes.join(", ");
}

QString Tfrmchgpaybill::BelowZero() const
{
    QStringList rates;
    for (const auto &[column, value] : Changes())
        rates << value + " < 0";
    return rates.join(" OR ");
}

// ---- The end

TfrmCloseAssignments::TfrmCloseAssignments()
{
    SetScreenID("CE01");
    SetCaption("Close Assignments");
}

void TfrmCloseAssignments::Design()
{
    resize(Scaled(600, this), Scaled(240, this));
    Page page(Content());
    page.Add(new QLabel, "Close All of the Selected Assignments with the following information:");
    page.Add(pdmeEndDate, "End Actual Date");
    page.Add(pdcbEndReason, "End Reason").Codes("io_TerminationCode");
    page.Add(pdeEndComment, "End Comment").Length(254).Wide();
    page.Add(ckNotToReturn, "Employee Request Not to Return");
    pdmeEndDate->SelectToday();
}

bool TfrmCloseAssignments::MayBeSaved()
{
    if (!pdmeEndDate->GetDate().isValid())
        return Refuse("Please enter the end actual date.", pdmeEndDate);
    if (pdcbEndReason->GetEditText().isEmpty())
        return Refuse("Please enter the end actual reason.", pdcbEndReason);
    return pdmeEndDate->GetDate() <= QDate::currentDate() ||
           Confirmed("This day is still to come, but closed assignments count as over at once:\n"
                     "the employees as free, and their places as open.\n\nClose the assignments now?",
                     mbNo);
}

QString TfrmCloseAssignments::Assignments() const
{
    return Sql("End_Actual_Date = ?, End_Actual_Reason = ?, End_Actual_Comment = ?", pdmeEndDate->GetDate(),
               pdcbEndReason->GetCDCode(), OrNull(pdeEndComment->GetEditText())) +
           (ckNotToReturn->GetChecked() ? ", DNSBCode = 3" : ""); // else it stays
}

// ---- The PO number

TfrmChangePONumber::TfrmChangePONumber(const QString &number)
{
    SetScreenID("UA01");
    SetCaption("Change Assignment PO Numbers");
    pdeNumber->SetEditText(number);
}

void TfrmChangePONumber::Design()
{
    resize(Scaled(560, this), Scaled(140, this));
    Page page(Content());
    page.Add(pdeNumber, "Enter New PO Number for Assignments:").Length(50);
}
