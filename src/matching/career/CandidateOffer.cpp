#include "matching/career/CandidateOffer.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "orders/orders.h"
#include "platform/forms/MessageBox.h"

#include <QLabel>

void KeepCareerOffer(const TCareerCandidate &candidate, const QString &item, const TCareerOffer &offer)
{
    Transaction transaction(*db1);
    db1->ExecuteCommand(
        SqlExecute("CareerOrderOfferResponse", {{"AgendaID", item.isEmpty() ? candidate.NewItem("MO") : item},
                                                {"OrderID", candidate.OrderID},
                                                {"EmployeeID", candidate.EmployeeID},
                                                {"ContactID", candidate.ContactID},
                                                {"AssignState", int(offer.Result)},
                                                {"Date", DateTime(offer.Date, QTime::currentTime())},
                                                {"SalaryAccepted", offer.Salary},
                                                {"ActualFee", offer.Fee},
                                                {"Additional", offer.Reason},
                                                {"Comment", offer.Comment},
                                                {"ConvertedAssignment", offer.IsConversion}}));
    transaction.Commit();
}

TFormCandidateOffer::TFormCandidateOffer(const TCareerCandidate &candidate, const QString &item)
    : FCandidate(candidate), FItem(item)
{
    SetScreenID("OC08");
    SetCaption("Make Offer To Candidate");
    CheckForChanges();
    static constexpr const char *names[] = {"rbAccepted", "rbConsidering", "rbDecline", "rbOther"};
    for (std::size_t i = 0; i < Results.size(); ++i)
        Results[i] = Own<TJexRadioButton>(names[i]);
}

void TFormCandidateOffer::Design()
{
    // A colleague may place somebody else meanwhile, close the order, delete the candidate, or make this offer.
    ReadShown(
        Sql("SELECT RTRIM(E.Last_Name) AS Candidate, C.Employee_ID AS [Placed Employee], O.End_Actual_Date AS Closed, "
            "CASE P.IsCompleted WHEN 0 THEN 'open' ELSE 'completed' END AS [This Item] "
            "FROM OrderMaster O LEFT JOIN OrderCareer C ON C.Order_ID = O.Order_ID "
            "LEFT JOIN EmployeeMaster E ON E.Employee_ID = ? LEFT JOIN Planner P ON P.PlannerKey = ? "
            "WHERE O.Order_ID = ?",
            FCandidate.EmployeeID, FItem, FCandidate.OrderID));
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    Page &result = left.Group(" Offer Result ");
    static constexpr const char *captions[] = {"&Accepted", "&Considering", "&Decline", "&Other"};
    for (std::size_t i = 0; i < Results.size(); ++i)
        result.Add(Results[i], captions[i]).CaptionRight().InGroup(1).OnClick([this] { ResultChosen(); });
    left.Add(dfDatepicker, "Start On Date").Required();
    left.Add(dfSalaryAccepted, "Salary Accepted").Length(15).Format("$,0.00;($,0.00)").Required().OnExit([this] {
        SalaryLeft();
    });
    left.Add(dfActualFee, "Actual Fee").Length(15).Format("$,0.00;($,0.00)").Required();
    left.Add(cmbReason, "Decline Reason").Width(260);
    left.Add(MemoComment, "Comment").Lines(5).Wide();

    Page &candidate = right.Group(" Candidate "), &order = right.Group(" Order Information ");
    const auto jump = [this](Page &group, const char *name, const char *caption, const QString &key, auto open) {
        group.Add(Own<TJexxEdit>(name), caption).Length(8).ReadOnly().Initial(key).Jump([key, open] { open(key); });
    };
    jump(candidate, "pdeEmployeeID", "Employee ID", FCandidate.EmployeeID,
         [](const QString &key) { LoadEmployeeMasterForm(key); });
    candidate.Add(LabelEmployeeInfo);
    jump(order, "pdeOrderID", "Order ID", FCandidate.OrderID,
         [](const QString &key) { LoadOrderCareerMasterForm(key); });
    order.Add(LabelOrderInfo);
    order.Add(LabelJobDescription);
    LabelJobDescription->setWordWrap(true);
    ShowSummaries();
}

void TFormCandidateOffer::ShowSummaries()
{
    TStoredProcedure employee("JexEM_GET_ADDRESSANDRESUME"), order("JexOM_GET_SUMMARYINFO");
    employee.ParamByName("EmployeeID").SetAsString(FCandidate.EmployeeID);
    employee.Execute();
    order.ParamByName("OrderID").SetAsString(FCandidate.OrderID);
    order.ParamByName("ContactID").SetAsString(FCandidate.ContactID);
    order.Execute();
    const auto of = [](TStoredProcedure &source, const char *name) {
        return source.ParamByName(name).GetAsString().trimmed();
    };
    LabelEmployeeInfo->setText(of(employee, "Name") + " / Phone: " + of(employee, "Phone") + '\n' +
                               of(employee, "Address") + '\n' + of(employee, "CityStateZIP"));
    FFeePercent = order.ParamByName("PlacementFee").GetAsCurrency();
    LabelOrderInfo->setText(of(order, "CustomerName") + " / " + of(order, "DivisionName") + '\n' +
                            of(order, "ContactName") + "  /  Phone: " + of(order, "ContactPhone") + "\nSalary Range: " +
                            of(order, "SalaryRange") + "\nPlacement Fee: " + FFeePercent.ToString(2) + " %");
    LabelJobDescription->setText(of(order, "JobDescription"));
}

void TFormCandidateOffer::FormShow()
{
    TBaseOKCancelForm::FormShow();
    dfDatepicker->SetDate(Today());
    Results[0]->SetStateWithNoEvent(true);
    ResultChosen();
    ClearChanges(this);
    SetControlFocus(dfSalaryAccepted);
}

TCareerOffer::TResult TFormCandidateOffer::Result() const
{
    const auto chosen = std::ranges::find_if(Results, [](const auto *result) { return result->GetChecked(); });
    return chosen == Results.end() ? TCareerOffer::Other : TCareerOffer::TResult(chosen - Results.begin() + 1);
}

void TFormCandidateOffer::ResultChosen()
{
    const TCareerOffer::TResult result = Result();
    const bool isAccepted = result == TCareerOffer::Accepted,
               hasReason = result == TCareerOffer::Declined || result == TCareerOffer::Other;
    dfDatepicker->SetLabel(isAccepted ? "Start On Date" : "Date");
    SetVisible(dfSalaryAccepted, isAccepted);
    SetVisible(dfActualFee, isAccepted);
    SetVisible(cmbReason, hasReason);
    if (!hasReason)
        return;
    const bool isDeclined = result == TCareerOffer::Declined;
    cmbReason->SetLabel(isDeclined ? "Decline Reason" : "Other Reason");
    cmbReason->FillComboCommand(QString("SELECT RTRIM(Code) + ' - ' + RTRIM(Description) FROM ") +
                                (isDeclined ? "CodeCareerOrderDecline" : "IO_AssignOther") + " ORDER BY Code");
}

void TFormCandidateOffer::SalaryLeft()
{
    const Currency salary(dfSalaryAccepted->GetValue());
    if (!salary.IsZero() && Currency(dfActualFee->GetValue()).IsZero())
        dfActualFee->SetValue(salary * (FFeePercent.ToDecimal() / Decimal(100)));
}

// ---- Saving

bool TFormCandidateOffer::MayBeSaved()
{
    if (Result() == TCareerOffer::Accepted && dfSalaryAccepted->GetValue().IsZero())
        return Refuse("Please enter the salary that the candidate accepted.", dfSalaryAccepted);
    if (!Visible(cmbReason) || !cmbReason->GetEditText().isEmpty())
        return true;
    ShowMessageBox({.Text = Result() == TCareerOffer::Declined
                                ? "Please enter a reason why the candidate declined offer"
                                : "Please enter a reason why the candidate could not be reached",
                    .Type = TMsgType::Warning});
    SetControlFocus(cmbReason);
    return false;
}

bool TFormCandidateOffer::Save()
{
    const TCareerOffer::TResult result = Result();
    TCareerOffer offer{.Result = result, .Date = dfDatepicker->GetDate(), .Comment = MemoComment->GetMemoText()};
    if (result == TCareerOffer::Accepted) {
        offer.Salary = Currency(dfSalaryAccepted->GetValue());
        offer.Fee = Currency(dfActualFee->GetValue());
    } else if (Visible(cmbReason)) {
        offer.Reason = cmbReason->GetEditText().section('-', 1).trimmed();
    }
    KeepCareerOffer(FCandidate, FItem, offer);
    HistoryStartJob("1");
    return true;
}
