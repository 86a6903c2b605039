// "Manage Departments": the departments that branches post to. For a payroll service each is a client, with what is
// agreed about invoices, fees and reserves.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "ledger/payables/Fields.h"
#include "platform/forms/PageControl.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

namespace
{
// "Remap GL Department": which one takes over what refers to a department that goes.
class TfrmRemapGLDepartment : public TBaseOKCancelForm
{
public:
    explicit TfrmRemapGLDepartment(const QString &old) : FOld(old)
    {
        SetScreenID("EX25");
        SetTitle("Remap GL Department");
        mnuMain->SaveMenu()->SetCaption("OK");
    }
    void Design() override
    {
        resize(Scaled(520, this), Scaled(180, this));
        Page page(Content());
        page.Add(lblOld);
        page.Add(pdcbNew, "New Department").Codes("GL_DEPARTMENT").Numeric().NoClear().Required().Width(260);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        QStringList departments = pdcbNew->GetItems();
        const int old = pdcbNew->IndexOfCode(FOld);
        lblOld->setText("Old Department:  " + (old < 0 ? FOld : departments.takeAt(old)));
        pdcbNew->SetItems(departments);
        pdcbNew->ClearItemIndex();
    }
    int NewDepartment() const { return JexStrToInt(pdcbNew->GetCDCode()); }

private:
    const QString FOld;
    QLabel *lblOld = Own<QLabel>("lblOld");
    TJexCombo *pdcbNew = Own<TJexCombo>("pdcbNewDepartment");
};

constexpr int Tiers = 8;

class TfrmManageDepartments : public TSetupForm
{
public:
    TfrmManageDepartments(TEnumBusy mode, const QString &department);

    TPageControl *pcDepartment = Own<TPageControl>("pcDepartment");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcDepartment, "Main"),
              *tsSetup = Own<TTabSheet>("tsSetup", pcDepartment, "Setup"),
              *tsRates = Own<TTabSheet>("tsRates", pcDepartment, "Rates");
    TJexxEdit *pdeDepartment = Own<TJexxEdit>("pdeDepartment"), *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexGridSQL *gridBranches = Own<TJexGridSQL>("gridBranches");
    TJexButton *btnBranches = Own<TJexButton>("btnManageBranches");
    TJexNumEdit *pdnumInvoiceDay = Own<TJexNumEdit>("pdnumInvoiceDay"),
                *pdnumCompensation = Own<TJexNumEdit>("pdnumWorkerCompFlatAmount"),
                *pdnumBadDebtAmount = Own<TJexNumEdit>("pdnumBadDebtFlatAmount"),
                *pdnumBadDebtPercent = Own<TJexNumEdit>("pdnumBadDebtFlatPercent"),
                *pdnumMoneyMarket = Own<TJexNumEdit>("pdnumMoneyMarketRate"),
                *pdnumCustomRate = Own<TJexNumEdit>("pdnumCustomRate");
    TJexRadioButton *rbPast = Own<TJexRadioButton>("rbCalculateInPast"),
                    *rbFuture = Own<TJexRadioButton>("rbCalculateInFuture"),
                    *rbMoneyMarket = Own<TJexRadioButton>("rbMoneyMarket"),
                    *rbCustom = Own<TJexRadioButton>("rbCustom");
    TJexCheckbox *pdckCompensation = Own<TJexCheckbox>("pdckOverrideWC"),
                 *pdckUseReserve = Own<TJexCheckbox>("pdckUseReserve");
    TJexxEditKey *pdeVendor = Own<TJexxEditKey>("pdeVendor");
    QLabel *lblVendor = Own<QLabel>("lblVendor");

protected:
    void DesignRecord(QWidget *place) override;
    TJexxEdit *KeyField() const override { return pdeDepartment; }
    QString WholeKey(const QString &typed) const override
    {
        bool isNumber;
        const int number = typed.toInt(&isNumber);
        return isNumber ? QString::number(number) : typed;
    }
    QString KeyFault(const QString &key) const override
    {
        return std::ranges::all_of(key, [](QChar c) { return c >= u'0' && c <= u'9'; })
                   ? QString()
                   : "A department code can contain only numbers.";
    }
    void Loaded() override;
    void ShowMode() override;
    void EditBegins(int) override;
    bool MayBeSaved(int) override;
    void Saved(int) override
    {
        if (std::exchange(FAdded, false))
            ShowMessageBox({.Text = "Department added"});
    }
    QString DeleteQuestion() const override
    {
        return QString("Delete department %1 [%2] ?").arg(FKey, viewGridSQL->CellText("Description"));
    }
    bool MayBeDeleted() override;
    void DeleteRecord() override { db1->ExecuteCommand(Sql("DELETE FROM GL_DEPARTMENT WHERE Department = ?", FKey)); }

private:
    void DesignSetup();
    void DesignRates();
    void ShowBranches();
    Field<TJexNumEdit> Rate(Page &page, TJexNumEdit *field, const char *caption, const QString &column, int places,
                            const char *name, bool beside = false);
    Field<TJexNumEdit> Rate(Page &page, const char *caption, const QString &column, int places, const char *name,
                            bool beside = false)
    {
        return Rate(page, Own<TJexNumEdit>(("pdnum" + column).toLatin1().constData()), caption, column, places, name,
                    beside);
    }

    // What kind of client it is: one of the four columns holds 1.
    struct ClientType {
        TJexRadioButton *Button;
        TJexCheckbox *Stored;
    };
    std::vector<ClientType> FClientTypes;
    std::vector<TJexRadioButton *> FOneTime;
    bool FAdded = false;
};

TfrmManageDepartments::TfrmManageDepartments(TEnumBusy mode, const QString &department)
    : TSetupForm("EX25", "Manage Departments", "GRID_LIST_GL_DEPARTMENT", "Department")
{
    BeginWith(mode, department);
    mnuMain->Insert(mnuMain->IndexOf(FCancel) + 1, "Refresh", 0, [this] {
        if (Browsing())
            RefreshList();
    });
    mnuMain->Insert(mnuMain->IndexOf(FCancel) + 2, "Audit Trail", 0, [this] {
        if (!FKey.isEmpty())
            OpenScreen(TLoader::LoadAuditTrailForm, {.Key = FKey, .Context = "DP"});
    });
    mnuMain->Insert(mnuMain->IndexOf(FCancel) + 3, "Calculator", 0, [] { TSysInfoApps::ShowCalculator(); });
}

// ---- Design

void TfrmManageDepartments::DesignRecord(QWidget *place)
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(680, this));
    Page(place).Add(pcDepartment);
    GLConfiguration.ReadFromDatabase(*db1);
    Page page(tsMain, "GL_DEPARTMENT");
    page.Add(pdeDepartment, "Department Code", "Department").Length(GLConfiguration.DepartmentLength()).NotSaved();
    page.Add(pdeDescription, "Description", "Description").Length(50).Required();
    Page &branches = page.Group(" Branches ");
    branches.Add(gridBranches);
    branches.Row().Add(btnBranches, "Manage Branches...").OnClick([this] {
        OpenScreen(TLoader::LoadBranchesForm, {.Key = gridBranches->CellText("ID"), .Modal = true});
        ShowBranches();
    });
    gridBranches->SetJexSQLProcedure("GRID_LIST_DEPARTMENT_BRANCHES");
    gridBranches->SaveCurrentRow({"ID"});
    DesignSetup();
    DesignRates();
    tsSetup->SetTabVisible(UsingPEO);
    tsRates->SetTabVisible(UsingPEO);
    FParts.push_back(
        {.Table = "GL_DEPARTMENT", .Fields = pcDepartment, .Key = [this] {
             return TTableRecord{{"Department", FKey.isEmpty() ? "-1" : FKey, true}}; // there is none of that number
         }});
}

// A number that can't be negative: a minus sign is taken for a slip.
Field<TJexNumEdit> TfrmManageDepartments::Rate(Page &page, TJexNumEdit *field, const char *caption,
                                               const QString &column, int places, const char *name, bool beside)
{
    constexpr std::pair<TRoundingType, const char *> formats[] = {{ToWhole, "0;-0"},
                                                                  {},
                                                                  {ToHundredths, ",0.00;-,0.00"},
                                                                  {ToThousandths, ",0.000;-,0.000"},
                                                                  {},
                                                                  {To00001, ",0.00000;-,0.00000"}};
    Field<TJexNumEdit> added = beside ? page.Beside(field, caption, column) : page.Add(field, caption, column);
    field->SetNumberEditType(places == 0 ? ntInteger : places == 2 ? ntCurrency : ntFloat);
    field->SetRoundingType(formats[places].first);
    field->SetDisplayFormat(formats[places].second);
    return added.Width(places ? 90 : 50).OnExit([field, name] {
        if (field->GetValue() >= Decimal(0))
            return;
        ShowMessageBox({.Text = QString(name) + " must be a positive number. ", .Type = TMsgType::Error});
        field->SetValue(-field->GetValue());
    });
}

void TfrmManageDepartments::DesignSetup()
{
    Page page(tsSetup, "GL_DEPARTMENT");
    Page &left = page.Column(), &right = page.Column();
    Page &invoicing = left.Group(" Invoicing ");
    invoicing.Add(pdnumInvoiceDay, "Invoice Date Day", "Invoice_Date_Day").Kind(ntInteger).Width(50).OnExit([this] {
        if (const Decimal day = pdnumInvoiceDay->GetValue(); day >= Decimal(1) && day <= Decimal(7))
            return;
        ShowMessageBox({.Text = "Invoice Date Day must be a positive number between 1 (Sunday) and 7 (Saturday).  ",
                        .Type = TMsgType::Error});
        pdnumInvoiceDay->SetValue(1);
    });
    invoicing.Row()
        .Add(rbPast, "Calculate From Today in the Past", "Invoice_Date_Calculate_InPast")
        .CaptionRight()
        .Select(1);
    invoicing.Row()
        .Add(rbFuture, "Calculate From Today in the Future", "Invoice_Date_Calculate_InPast")
        .CaptionRight()
        .Select(0);
    Page &dates = left.Group(" Dates ");
    for (const auto &[caption, column] :
         {std::pair("Period End", "Period_End_Date"), std::pair("Inception Date", "Inception_Date"),
          std::pair("Renewal Date", "Renewal_Date")})
        dates.New<TJexxDate>("pddt" + QString(column).remove(u'_'), caption, column).Null();
    Rate(dates, "Contract Months", "Contract_Agreement_Months", 0, "Contract Months");

    Page &type = right.Group(" Client Type ");
    for (const auto &[caption, column] :
         {std::pair("Money Only", "IsMoneyOnly"), std::pair("Full Service", "IsFullService"),
          std::pair("Service Only", "IsServiceOnly"), std::pair("Daily Pay", "IsDailyPay")}) {
        const ClientType client{Own<TJexRadioButton>((QByteArray("rb") + column).constData()),
                                Own<TJexCheckbox>((QByteArray("pdck") + column).constData())};
        type.Add(client.Button, caption).CaptionRight().NotSaved().OnClick([this] {
            for (const ClientType &other : FClientTypes)
                other.Stored->SetStateWithNoEvent(other.Button->GetChecked());
        });
        type.Unseen(client.Stored, column);
        FClientTypes.push_back(client);
    }
    right.New<TJexxEdit>("pdeLockBoxName", "Lockbox Name", "LockBox_Name").Length(100).Width(150).Null();
    right.New<TJexCombo>("pdcbProfitToReserve", "Profit To Reserve", "Profit_To_Reserve")
        .Codes({})
        .Items({"ACH - ACH File", "CHK - Check", "RD - Reserve Deposit"})
        .Null()
        .Width(150);
    AddVendor(right, pdeVendor, lblVendor, {}).Null();
    pdeVendor->SetLabel("Vendor");
    right.Add(pdckUseReserve, "Use Reserve", "IsUseReserve");
    right.New<TJexCheckbox>("pdckInterestInvoice", "Interest Invoice", "IsInterestInvoice");

    Page &comments = page.Group(" Invoice Header Comments ");
    for (const char *line : {"1", "2", "3", "4"})
        comments
            .New<TJexxEdit>(QString("pdeComment") + line, QString("Line ") + line,
                            QString("Invoice_Header_Comment_") + line)
            .Length(200)
            .Wide()
            .Null();
}

void TfrmManageDepartments::DesignRates()
{
    Page page(tsRates, "GL_DEPARTMENT");
    Page &fees = page.Group(" Late Fees ");
    for (int tier = 1; tier <= Tiers; ++tier) {
        const QString number = '_' + QString::number(tier);
        Rate(fees, "Over", "LateFees_Over_Days" + number, 0, "Days Over");
        Rate(fees, "Percent", "LateFees_Percent" + number, 3, "Late Fee Percent", true);
        const auto button = [&](const char *name, const char *caption, int value) {
            auto *radio = Own<TJexRadioButton>((name + number).toLatin1().constData());
            fees.Beside(radio, caption, "LateFees_IsPerDay" + number).CaptionRight().InGroup(tier).Select(value);
            return radio;
        };
        button("rbPerDay", "Per Day", 1);
        FOneTime.push_back(button("rbOneTime", "One Time", 0));
    }

    Page &left = page.Column(), &right = page.Column();
    Page &compensation = left.Group("Worker's Compensation ");
    compensation.Row()
        .Add(pdckCompensation, "Override Default WC Calculations")
        .CaptionRight()
        .NotSaved()
        .OnClick([this] {
            if (!pdckCompensation->GetChecked())
                pdnumCompensation->SetValue(0);
            ShowMode();
        });
    Rate(compensation, pdnumCompensation, "Flat Amount", "WorkerComp_Flat_Amount", 2, "Worker Comp Amount");
    for (const char *option : {"1", "2"}) {
        const QString column = QString("FastPay_Option") + option;
        Page &pay = left.Group(QString(" Fast Pay Option ") + option);
        Rate(pay, "Rate", column + "_Percent", 5, "Fast Pay Percent");
        Rate(pay, "Days", column + "_NumOfDays", 0, "Number of Days", true);
    }
    Page &debt = right.Group(" Bad Debt Reserve ");
    const auto one = [](TJexNumEdit *field, TJexNumEdit *other) { // the amount or the percentage
        return [=, exit = field->OnExit] {
            exit();
            if (field->GetValue() > Decimal(0) && !other->GetValue().IsZero())
                other->SetValue(0);
        };
    };
    Rate(debt, pdnumBadDebtAmount, "Flat Amount", "Bad_Debt_Flat_Amount_Fee", 2, "Bad Debt Flat Amount");
    Rate(debt, pdnumBadDebtPercent, "Percent", "Bad_Debt_Flat_Percent_TotalBill", 5, "Bad Debt Flat Percent");
    pdnumBadDebtAmount->OnExit = one(pdnumBadDebtAmount, pdnumBadDebtPercent);
    pdnumBadDebtPercent->OnExit = one(pdnumBadDebtPercent, pdnumBadDebtAmount);
    const auto rate = [&](TJexRadioButton *button, const char *caption, TJexNumEdit *field, const char *column) {
        debt.Add(button, caption).CaptionRight().NotSaved().OnClick([this] {
            if (rbMoneyMarket->GetChecked())
                pdnumCustomRate->SetValue(0);
            ShowMode();
        });
        return Rate(debt, field, "", column, 5, "Custom Rate", true);
    };
    rate(rbMoneyMarket, "Money Market", pdnumMoneyMarket, "")
        .ReadOnly()
        .NotSaved()
        .Hint(QString("See the \"%1\" config key").arg(Setting::PEOMoneyMarketRate));
    rate(rbCustom, "Custom", pdnumCustomRate, "Bad_Debt_Reserve_Custom_Rate");
}

// ---- Loading

void TfrmManageDepartments::Loaded()
{
    if (FParts[0].IsNew) {
        pdnumInvoiceDay->SetLValue(1);
        pdckUseReserve->SetLChecked(true);
        rbFuture->SetLChecked(true);
        for (const ClientType &client : FClientTypes)
            client.Stored->SetLChecked(client.Stored->GetJexTColumn() == u"IsFullService");
        for (TJexRadioButton *button : FOneTime)
            button->SetLChecked(true);
    }
    for (const ClientType &client : FClientTypes)
        client.Button->SetStateWithNoEvent(client.Stored->GetChecked());
    pdnumMoneyMarket->SetEditText(db1->ConfigSysReadString(Setting::PEOMoneyMarketRate));
    const bool custom = pdnumCustomRate->GetValue() > Decimal(0);
    rbCustom->SetStateWithNoEvent(custom);
    rbMoneyMarket->SetStateWithNoEvent(!custom);
    pdckCompensation->SetStateWithNoEvent(pdnumCompensation->GetValue() > Decimal(0));
    ShowBranches();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(FormatNumber("0,", count) + ' ' + Pluralize("department", "s", true, count));
}

void TfrmManageDepartments::ShowBranches()
{
    gridBranches->SetJexSQLParameters(Sql("?", OrNull(FKey)));
    gridBranches->RefreshSQL();
}

void TfrmManageDepartments::ShowMode()
{
    SetEnabled(btnBranches, Editing() && !AddingRecord() && MayOpen(TLoader::LoadBranchesForm));
    SetEnabled(pdnumCompensation, Editing() && pdckCompensation->GetChecked());
    SetEnabled(pdnumCustomRate, Editing() && rbCustom->GetChecked());
}

void TfrmManageDepartments::EditBegins(int)
{
    if (AddingRecord())
        pcDepartment->SetActivePage(tsMain);
    else if (pcDepartment->ActivePage() == tsMain)
        pdeDescription->SetFocus();
}

// ---- Saving and deleting

bool TfrmManageDepartments::MayBeSaved(int)
{
    FAdded = AddingRecord();
    return !InvalidNumEditBoxes(this, inNonNegative, pcDepartment, true, "All values must be zero or greater");
}

// What refers to the department moves to another one first.
bool TfrmManageDepartments::MayBeDeleted()
{
    if (!StillAsShown(*viewGridSQL))
        return false;
    const int department = JexStrToInt(FKey);
    const std::optional<int> uses = RemapDepartment(*db1, department);
    if (!uses)
        return false;
    if (*uses == 0)
        return true;
    ShowMessageBox(
        {.Text =
             QString(
                 "There %1 %2 %3 to department code %4 in the database\nwhich must be mapped to a different department.\n")
                 .arg(Pluralize("is", "are", false, *uses), FormatNumber("0,", *uses),
                      Pluralize("reference", "s", true, *uses), FKey)});
    const auto dialog = MakeDialog<TfrmRemapGLDepartment>(FKey);
    if (dialog->ShowModal() != mrOk || !RemapDepartment(*db1, department, dialog->NewDepartment()))
        return false;
    ShowMessageBox({.Text = "The department has been remapped"});
    return true;
}

// The context is the mode to begin with.
const ScreenEntered Entered{{.Loader = TLoader::LoadManageDepartments,
                             .ScreenID = "EX25",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const int mode = request.Context.toInt();
                                     OpenModalInQueue<TfrmManageDepartments>(
                                         [](auto &) {}, mode ? TEnumBusy(mode) : ebBrowse, request.Key);
                                 },
                             .Sample = {.Modal = true}}};
} // namespace
