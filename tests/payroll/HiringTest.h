#pragma once

#include "orders/assignments/AssignmentOffer.h"
#include "orders/orders.h"
#include "payroll/PayrollTest.h"
#include "payroll/employee/PayrollMaster.h"
#include "platform/forms/PageControl.h"

// Brings a new employee to work, on the real screens.
class HiringTest : public PayrollTest
{
protected:
    // How they look is tested elsewhere.
    void InDialog(std::function<void(TForm &)> work)
    {
        WhenModal([work = std::move(work)](TForm &dialog) {
            Serve();
            work(dialog);
        });
    }
    // Takes the first choice of each list that must have one.
    static void ChooseRequired(TForm &screen, const QString &table = {})
    {
        for (TJexCombo *list : screen.All<TJexCombo>())
            if (list->Required() && Visible(list) && list->GetItemIndex() < 0 &&
                (table.isEmpty() || list->GetJexTable().compare(table, Qt::CaseInsensitive) == 0)) {
                EXPECT_GT(list->Count(), 0) << qPrintable(list->GetLabel()) << " has nothing to choose from";
                list->SetItemIndex(0);
            }
    }
    // Saves a dialog, which closes it.
    void Finish(TForm &dialog)
    {
        Command(dialog, "Save");
        EXPECT_EQ(TakeMessages() + TakeShown(), "") << qPrintable(dialog.Caption());
        if (dialog.Showing() && dialog.ModalResult() == mrNone) {
            SavePicture(&dialog, "HiringRefused");
            dialog.SetModalResult(mrCancel);
        }
    }

    // Somebody of Illinois, single.
    void EnterPayrollMaster(const QString &employee)
    {
        auto *payroll = Open<TfrmEmpPayRollMaster>(TLoader::LoadEmployeePayrollMaster, {.Key = employee});
        Type(payroll, "pdmeSSN", "666990001");
        Type(payroll, "pdmeBirthdate", "01/02/1990");
        payroll->pdcbFilingStatus2020->SelectCode("2020S");
        ChooseRequired(*payroll);
        payroll->pcPayroll->SetActivePage(payroll->Taxes.tsStateLocalTaxes);
        InDialog([this](TForm &dialog) {
            Choose(dialog, "pdcbState", "IL");
            Choose(dialog, "pdcbFilingStatus", "S");
            ChooseRequired(dialog);
            Finish(dialog);
        });
        Click(payroll->Taxes.States.Add);
        EXPECT_EQ(Save(), "");
        FreeForms();
    }
    // The employee accepts the order as it is offered.
    void Place(const QString &employee, const QString &order)
    {
        WhenModal([this](TForm &form) {
            auto &offer = static_cast<TfrmQuillonAssignOffer &>(form);
            offer.Results[0]->SetChecked(true);
            offer.pdmeStart->SetDateTime(QDate::currentDate().addDays(-30).toString("MM/dd/yyyy") +
                                         " 08:00 AM"); // and has worked since
            ChooseRequired(offer);
            Finish(offer);
        });
        WhenModal([](TForm &history) { history.SetModalResult(mrCancel); }); // offers to write down the call
        QuickOfferAssignment(employee, order);
        EXPECT_EQ(TakeMessages(), "");
    }
};
