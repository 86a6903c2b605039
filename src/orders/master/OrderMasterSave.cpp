#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/master/OrderMaster.h"
#include "screens/lookups/PickLists.h"

bool TfrmOrderMaster::ChangesMade()
{
    return FSpecialtyChanged || TOrderForm::ChangesMade();
}

bool TfrmOrderMaster::MayBeSaved()
{
    if (!WCCodeIsActive() || !TOrderForm::MayBeSaved() || !OfCustomer(*pdeSupplementID) || !FHours.EndIsMeant() ||
        InvalidNumEditBoxes(this, inNonNegative) || !EndIsMeant())
        return false;
    if (const auto code = UnknownCode(*pdeSpecialty, Specialties(), "CodeEmployeeSpecialty"))
        return Refuse(QString("Code %1 isn't a valid specialty.\nPlease use the lookup to find a valid specialty code.")
                          .arg(*code),
                      pdeSpecialty);
    return true;
}

// The assignments of an order don't end with it: timecards are still expected from whoever works there. Asked when it
// is closed, not when its end is corrected.
bool TfrmOrderMaster::EndIsMeant()
{
    if (!pdmeEndActualDate->GetDate().isValid() || !pdmeEndActualDate->GetDataValueChanged())
        return true;
    const int open =
        db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM OrderAssignment A "
                                "JOIN OrderMaster O ON O.Order_ID = A.Order_ID AND O.End_Actual_date IS NULL "
                                "WHERE A.Order_ID = ? AND A.End_Actual_Date IS NULL",
                                ID()))
            .toInt();
    return open == 0 || Confirmed(QString(open == 1 ? "%L1 assignment of this order is still open."
                                                    : "%L1 assignments of this order are still open.")
                                          .arg(open) +
                                      " You can end them on the Assignments tab.\n\nEnd the order anyway?",
                                  mbNo, TMsgType::Warning);
}

bool TfrmOrderMaster::WCCodeIsActive()
{
    const QString code = pdeWCCode->GetEditText(), taxGroup = PRTaxGroupKeyFromBranchID(pdcbBranch->GetCDCode());
    const QString state = db1->ExecuteCommand(
        Sql("SELECT CASE WHEN R.WCCODE IS NULL THEN 'no rate' WHEN R.ISVISIBLE = 1 THEN 'active' END FROM WCCODE W "
            "LEFT JOIN WCCODE_RATE R ON R.WCCODE = W.WCCODE AND R.PRTAXGROUPKEY = ? "
            "WHERE W.ISVISIBLE = 1 AND W.WCCODE = ?",
            taxGroup, code));
    if (state == u"active")
        return true;
    return Refuse("The Worker's Comp code for this order is not active.  The inactive code is " + code +
                      "\n\nPlease choose an active Worker's Comp code before saving the order." +
                      (state == u"no rate"
                           ? "\n\nThis one has no rate yet. An administrator can enter it in Manage WC Rates."
                           : ""),
                  pdeWCCode);
}

bool TfrmOrderMaster::SaveRelated(bool isNew)
{
    if (isNew || FSpecialtyChanged || pdeSpecialty->GetDataValueChanged())
        SaveSpecialties();
    if (!FOriginalOrderID.isEmpty())
        CopyFromOriginal();
    return true;
}

void TfrmOrderMaster::Saved(bool isNew)
{
    TOrderForm::Saved(isNew);
    LoadSpecialties();
}

QString TfrmOrderMaster::AddedMessage() const
{
    return "The order has been successfully added.\nPlease use this opportunity to create an initial\nQuillon worksheet or assign employees.\n\nInformational message 5142";
}

// ---- Specialties: codes parted by "/", each with the years of experience that the lookup asked for

QStringList TfrmOrderMaster::Specialties() const
{
    QStringList codes = CodesIn(*pdeSpecialty);
    codes.removeAll(QString());
    return codes;
}

void TfrmOrderMaster::LoadSpecialties()
{
    FSpecialtyGrid->SetColCount(4);
    FSpecialtyGrid->SetRowCount(1);
    for (const QStringList &row :
         db1->GetRows(Sql("SELECT 1, 1, SpecialtyCode, Years FROM OrderSpecialty WHERE ORDERKEY = ?", ID())))
        FSpecialtyGrid->AddRow(row);
    FSpecialtyChanged = false;
}

void TfrmOrderMaster::SaveSpecialties()
{
    db1->ExecuteCommand(Sql("DELETE FROM OrderSpecialty WHERE ORDERKEY = ?", ID()));
    for (const QString &code : Specialties()) {
        const int row = FSpecialtyGrid->FindRow(2, code);
        db1->ExecuteCommand(Sql("INSERT INTO OrderSpecialty (ORDERKEY, SpecialtyCode, Years) VALUES (?, ?, ?)", ID(),
                                code, row < 0 ? QString("0") : FSpecialtyGrid->Cell(3, row)));
    }
}

// ---- Duplicates

void TfrmOrderMaster::DuplicateOrder()
{
    BecomeDuplicate();
    pdmeStart->Clear();
    if (const auto time = ReadTime(DefaultTime))
        pdmeStart->SetTime(*time);
    pdmeEndEstimate->Clear();
    pdeEndEstimateComment->Clear();
    pdneScheduleHoursTotal->SetValue(0); // follows from the new dates
    pdneQuantityNeeded->SetValue(1);
    pdckEngageLetter->SetChecked(false);
    ShowShort(0, 0);
    if (db1->ConfigSysYesNo(Setting::DefaultRatesToZero))
        Rates.SetRates({});
    if (!db1->ConfigSysYesNo(Setting::CopyOrderBenefit)) {
        pdcbSickPlan->SelectCode("NONE");
        pdcbVacationPlan->SelectCode("NONE");
    }
    PayCodes.Show({});
    Assignments.SetOrder({});
    ShowAdvancedSchedule();
    pcOrder->SetActivePage(tsMain);
    pdmeStart->SetFocus();
}

void TfrmOrderMaster::CopyFromLibrary(const TLibraryOrder &order)
{
    const QString division = pdeDivisionID->GetEditText();
    DuplicateForLibrary(order);
    pdneQuantityNeeded->SetValue(order.Quantity);
    pdmeStart->SetDateTime(order.Start);
    pdmeEndEstimate->SetDate(order.EndEstimate);
    pdneWeeklyHours->SetValue(order.WeeklyHours);
    pdeSchedule->SetEditText(order.Schedule);
    TakeLibraryOrder(order);
    if (pdeDivisionID->GetEditText() != division)
        Find<TJexxEdit>("pdeWorksite")->SetEditText({});
    Rates.SetRegularRates(Currency(order.Pay), Currency(order.Bill));
    FHours.Recalculate();
}

// What belonged to the order that this one was copied from.
void TfrmOrderMaster::CopyFromOriginal()
{
    const auto copy = [this](const char *statement) { db1->ExecuteCommand(Sql(statement, ID(), FOriginalOrderID)); };
    copy(db1->ConfigSysYesNo(Setting::DefaultRatesToZero)
             ? "INSERT INTO OrderMasterPayCodes (ORDER_ID, PayCode, SortOrder, RatePay, RateBill) "
               "SELECT ?, PayCode, SortOrder, 0.00, 0.00 FROM OrderMasterPayCodes WHERE ORDER_ID = ?"
             : "INSERT INTO OrderMasterPayCodes (ORDER_ID, PayCode, SortOrder, RatePay, RateBill) "
               "SELECT ?, PayCode, SortOrder, RatePay, RateBill FROM OrderMasterPayCodes WHERE ORDER_ID = ?");
    copy("INSERT INTO OrderMasterAssignmentRequirements (ORDER_ID, Assignment_Requirement, Comment) "
         "SELECT ?, Assignment_Requirement, Comment FROM OrderMasterAssignmentRequirements WHERE ORDER_ID = ?");
    copy("INSERT INTO OrderSkill (Skill_ID, ORDER_ID, Years_Experience, Actual_Job_Experience, Confidence, Comment) "
         "SELECT Skill_ID, ?, Years_Experience, Actual_Job_Experience, Confidence, Comment FROM OrderSkill "
         "WHERE ORDER_ID = ?");
    // Its supervisor, who was to approve the hours, may be another one's.
    db1->ExecuteCommand(Sql("UPDATE T SET OrselApproverSMTP = NULLIF(N.InternetSMTPEmail, '') FROM OrderMaster T "
                            "JOIN OrderMaster O ON O.Order_ID = ? "
                            "JOIN ContactMaster S ON S.Contact_ID = O.SupervisorContactKey "
                            "LEFT JOIN ContactMaster N ON N.Contact_ID = T.SupervisorContactKey "
                            "WHERE T.Order_ID = ? AND T.OrselApproverSMTP = S.InternetSMTPEmail",
                            FOriginalOrderID, ID()));
    if (db1->ConfigSysYesNo(Setting::TempOrderDuplicateHistory))
        db1->ExecuteCommand(Sql("EXECUTE HISTORY_ORDER_COPY ?, ?", FOriginalOrderID, ID()));
}
