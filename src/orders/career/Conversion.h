#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/values/Currency.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <functional>

class Page;

// What a career order is made of, in place of an empty one: a temporary order, or the assignment of somebody whom the
// customer hires.
struct TOrderConversion {
    QString OrderID, AssignmentID; // with an assignment: of that one
    bool CloseSource = false;      // once the career order is saved
    QString EndReason, EndComment;
    Currency SalaryAccepted, ActualFee; // of the assignment's employee
};

// Opens the new career order.
inline std::function<void(const TOrderConversion &)> OpenConverted;

// Selects what a colleague may change of the source meanwhile: whoever shows it compares it before he saves.
QString StateOfSource(const TOrderConversion &source);

void ConvertTempOrderToCareerOrder(const QString &orderId);
void ConvertAssignmentToCareerOrder(const QString &assignmentId);
// Ends the source with an entry in its history, within the caller's transaction. Whoever was hired works on until then.
void CloseConvertedSource(const TOrderConversion &source, QDate hired);
// All assignments of an order have become career orders: it can be closed.
void OfferToCloseConvertedOrder(const QString &orderId);

// The base of the dialogs before and after a conversion: is the source to be closed, and why?
class TCloseSourceForm : public TBaseOKCancelForm
{
public:
    void Design() override;

    TJexRadioButton *radYes = Own<TJexRadioButton>("radYes"), *radNo = Own<TJexRadioButton>("radNo");
    TJexCombo *pdcbEndReason = Own<TJexCombo>("pdcbEndReason");
    TJexxMemo *pdmEndComment = Own<TJexxMemo>("pdmEndComment");

protected:
    TCloseSourceForm(const char *screenId, const char *caption, const char *question, const char *reasons);
    virtual void DesignMore(Page &) {}
    TOrderConversion Answers() const;

private:
    void ShowChoice();
    const char *const FQuestion, *const FReasons;
};

class TfrmConvertTempOrderToCareerOrder : public TCloseSourceForm
{
public:
    explicit TfrmConvertTempOrderToCareerOrder(const QString &orderId);
    const TOrderConversion &Conversion() const { return FConversion; }

protected:
    bool Save() override;

private:
    TOrderConversion FConversion;
};

class TfrmConvertAssignmentToCareerOrder : public TCloseSourceForm
{
public:
    explicit TfrmConvertAssignmentToCareerOrder(const QString &assignmentId);
    const TOrderConversion &Conversion() const { return FConversion; }

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID");
    QLabel *lblEmployee = Own<QLabel>("lblEmployee");
    TJexNumEdit *pdneSalary = Own<TJexNumEdit>("pdneSalary"), *pdneFee = Own<TJexNumEdit>("pdneFee");

protected:
    void DesignMore(Page &page) override;
    bool Save() override;

private:
    TOrderConversion FConversion;
};

class TfrmCloseConvertedOrder : public TCloseSourceForm
{
public:
    explicit TfrmCloseConvertedOrder(const QString &orderId);

protected:
    bool Save() override;
    void Saved() override;

private:
    const QString FOrderID;
};
