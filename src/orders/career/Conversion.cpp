#include "orders/career/Conversion.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/User.h"
#include "orders/career/OrderCareerMaster.h"
#include "orders/orders.h"
#include "platform/forms/Handler.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

static const ScreenEntered
    orderConversion({.Loader = TLoader::ConvertTempOrderToCareerOrder,
                     .ScreenID = "OM15",
                     .Open = [](const TOpenRequest &request) { ConvertTempOrderToCareerOrder(request.Key); },
                     .Sample = {.Key = "00000047", .Modal = true},
                     .Of = KeyOf("OM"),
                     .Level = stReadWriteChange});
static const ScreenEntered
    assignmentConversion({.Loader = TLoader::ConvertAssignmentToCareerOrder,
                          .ScreenID = "CT06",
                          .Open = [](const TOpenRequest &request) { ConvertAssignmentToCareerOrder(request.Key); },
                          .Sample = {.Key = "00000079", .Modal = true},
                          .Of = KeyOf("OA"),
                          .Level = stReadWriteChange});

QString StateOfSource(const TOrderConversion &source)
{
    return source.AssignmentID.isEmpty()
               ? Sql("SELECT End_Actual_Date AS [End Date] FROM OrderMaster WHERE ORDER_ID = ?", source.OrderID)
               : Sql("SELECT A.End_Actual_Date AS [End Date], (SELECT COUNT(*) FROM OrderMaster O WHERE "
                     "O.PlacementComment = 'Converted from Assignment - ' + A.Assignment_ID) AS [Career Orders] "
                     "FROM OrderAssignment A WHERE A.Assignment_ID = ?",
                     source.AssignmentID);
}

template <class T> static void Convert(const QString &source, QString TOrderConversion::*key)
{
    // What is being converted already isn't converted twice.
    if (auto *open = g_wq.FindForm<TfrmOrderCareerMaster>(
            [&](auto &form) { return form.IsNew() && form.Source().*key == source; }))
        return g_wq.ShowForm(open);
    if (g_wq.NewWindow() < 0)
        return;
    const auto dialog = MakeDialog<T>(source);
    if (dialog->ShowModal() == mrOk)
        Fire(OpenConverted, dialog->Conversion());
}

void ConvertTempOrderToCareerOrder(const QString &orderId)
{
    Convert<TfrmConvertTempOrderToCareerOrder>(orderId, &TOrderConversion::OrderID);
}

void ConvertAssignmentToCareerOrder(const QString &assignmentId)
{
    Convert<TfrmConvertAssignmentToCareerOrder>(assignmentId, &TOrderConversion::AssignmentID);
}

static void AddHistory(const char *keyName, const QString &key, const char *comment)
{
    TStoredProcedure insert("HISTORY_INSERT");
    insert.ParamByName("EventCode").SetAsString("GC");
    insert.ParamByName("EventMethod").SetAsString("W");
    insert.ParamByName("Comment").SetAsString(comment);
    insert.ParamByName("ActualDateTime").SetAsDateTime(DateTime::Now());
    insert.ParamByName("ActualUser").SetAsString(User.ID.toUpper());
    insert.ParamByName("MoodIndicator").SetAsString("A");
    insert.ParamByName("AutoPlanningStatus").SetAsString("NO");
    insert.ParamByName(keyName).SetAsString(key);
    insert.Execute();
}

static void EndOrder(const QString &orderId, const TOrderConversion &answers, const char *comment)
{
    db1->ExecuteCommand(Sql("UPDATE OrderMaster "
                            "SET Status = '4', End_Actual_Date = ?, End_Actual_Reason = ?, End_Actual_Comment = ? "
                            "WHERE ORDER_ID = ?",
                            QDate::currentDate(), answers.EndReason, answers.EndComment, orderId));
    AddHistory("OrderKey", orderId, comment);
}

void CloseConvertedSource(const TOrderConversion &source, QDate hired)
{
    if (source.AssignmentID.isEmpty())
        return EndOrder(source.OrderID, source, "Temp Order converted to Career Order.");
    const QDate today = QDate::currentDate(), lastDay = hired.addDays(-1);
    // Until then the work goes on. The reason comes with the last day: with it alone the screen asks for that day.
    const QString end = lastDay > today ? Sql("End_Estimate_Date = ?", lastDay)
                                        : Sql("End_Actual_Date = ?, End_Actual_Reason = ?", today, source.EndReason);
    db1->ExecuteCommand("UPDATE OrderAssignment SET " + end +
                        Sql(", End_Actual_Comment = ? WHERE Assignment_ID = ? AND End_Actual_Date IS NULL",
                            source.EndComment, source.AssignmentID));
    AddHistory("AssignmentKey", source.AssignmentID, "Assignment converted to Career Order.");
    HistoryStartJob("1");
}

void OfferToCloseConvertedOrder(const QString &orderId)
{
    MakeDialog<TfrmCloseConvertedOrder>(orderId)->ShowModal();
}

// ---- Is the source to be closed?

TCloseSourceForm::TCloseSourceForm(const char *screenId, const char *caption, const char *question, const char *reasons)
    : FQuestion(question), FReasons(reasons)
{
    SetScreenID(screenId);
    SetTitle(caption); // two dialogs have this screen's name
}

void TCloseSourceForm::Design()
{
    resize(Scaled(620, this), Scaled(340, this));
    Page page(Content());
    Page &close = page.Group(FQuestion);
    Page &choice = close.Row();
    choice.Add(radYes, "&Yes").CaptionRight().InGroup(1).OnClick([this] { ShowChoice(); });
    choice.Add(radNo, "&No").CaptionRight().InGroup(1).OnClick([this] { ShowChoice(); });
    choice.Add(new QLabel);
    close.Add(pdcbEndReason, "End Reason").Codes(FReasons).Sorted().Width(335);
    close.Add(pdmEndComment, "End Comment").Length(254).Lines(3).Wide();
    DesignMore(page);
    radYes->SetStateWithNoEvent(true);
    ShowChoice();
}

void TCloseSourceForm::ShowChoice()
{
    const bool close = radYes->GetChecked();
    SetEnabled(pdcbEndReason, close);
    SetEnabled(pdmEndComment, close);
    pdcbEndReason->SetRequired(close);
}

TOrderConversion TCloseSourceForm::Answers() const
{
    if (!radYes->GetChecked())
        return {};
    return {.OrderID = {},
            .AssignmentID = {},
            .CloseSource = true,
            .EndReason = pdcbEndReason->GetCDCode(),
            .EndComment = pdmEndComment->GetMemoText(),
            .SalaryAccepted = {},
            .ActualFee = {}};
}

// ---- A temporary order becomes a career order

TfrmConvertTempOrderToCareerOrder::TfrmConvertTempOrderToCareerOrder(const QString &orderId)
    : TCloseSourceForm("OM15", "Convert Temp Order to Career",
                       " Would you like to close the temp order once the career order is saved ? ", "IO_OrderClose")
{
    FConversion.OrderID = orderId;
    ReadShown(StateOfSource(FConversion));
}

bool TfrmConvertTempOrderToCareerOrder::Save()
{
    const QString order = FConversion.OrderID;
    FConversion = Answers();
    FConversion.OrderID = order;
    return true;
}

// ---- Somebody is hired by the customer

TfrmConvertAssignmentToCareerOrder::TfrmConvertAssignmentToCareerOrder(const QString &assignmentId)
    : TCloseSourceForm("CT06", "Convert Assignment to Career Order",
                       " Would you like to close the assignment once the career order is saved ? ",
                       "io_TerminationCode")
{
    const TNamedRow row =
        db1->Row(Sql("SELECT Order_ID, Employee_ID FROM OrderAssignment WHERE Assignment_ID = ?", assignmentId));
    FConversion.AssignmentID = assignmentId;
    FConversion.OrderID = row.Text("Order_ID");
    ReadShown(StateOfSource(FConversion));
    pdeEmployeeID->SetEditText(row.Text("Employee_ID"));
}

void TfrmConvertAssignmentToCareerOrder::DesignMore(Page &page)
{
    Page &placement = page.Group(" Placement ");
    placement.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().Jump([this] {
        LoadEmployeeMasterForm(pdeEmployeeID->GetEditText());
    });
    placement.Beside(lblEmployee, GetEmployeeFullName(pdeEmployeeID->GetEditText()));
    placement.Add(pdneSalary, "Salary Accepted").Format("$,0.00;($,0.00)").Length(15).Required();
    placement.Add(pdneFee, "Actual Fee").Format("$,0.00;($,0.00)").Length(15).Required();
    resize(width(), Scaled(440, this));
}

bool TfrmConvertAssignmentToCareerOrder::Save()
{
    const TOrderConversion source = FConversion;
    FConversion = Answers();
    FConversion.OrderID = source.OrderID;
    FConversion.AssignmentID = source.AssignmentID;
    FConversion.SalaryAccepted = Currency(pdneSalary->GetValue());
    FConversion.ActualFee = Currency(pdneFee->GetValue());
    return true;
}

// ---- Nobody is left on the temporary order

TfrmCloseConvertedOrder::TfrmCloseConvertedOrder(const QString &orderId)
    : TCloseSourceForm("OM15", "Close Temp Order ?",
                       " Active assignments are converted.  Would you like to close temp order ? ", "IO_OrderClose"),
      FOrderID(orderId)
{
}

bool TfrmCloseConvertedOrder::Save()
{
    const TOrderConversion answers = Answers();
    if (answers.CloseSource &&
        db1->DoesTableRowExist("OrderAssignment", Sql("Order_ID = ? AND End_Actual_Date IS NULL", FOrderID)))
        return Refuse("Someone has since been assigned to this order, so it stays open.");
    if (answers.CloseSource)
        EndOrder(FOrderID, answers, "Temp Order closed since all active assignment were converted to Career Orders.");
    return true;
}

void TfrmCloseConvertedOrder::Saved()
{
    RefreshOrder(FOrderID);
}
