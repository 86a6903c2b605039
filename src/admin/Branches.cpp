// "Manage Branches": where the agency's offices are, and which company and department they belong to.
#include "admin/admin.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxPhone.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/SetupForm.h"
#include "screens/lookups/PostalCode.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmBranches : public TSetupForm
{
public:
    explicit TfrmBranches(const QString &branch)
        : TSetupForm("AD02", "Manage Branches", "GRID_LIST_BRANCH", "Branch ID")
    {
        FKey = branch;
    }

    TPageControl *pcBranch = Own<TPageControl>("pcBranch");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcBranch, "Main"),
              *tsFinancial = Own<TTabSheet>("tsFinancial", pcBranch, "Financial");
    TJexxEdit *pdeBranchID = Own<TJexxEdit>("pdeBranchID"), *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    QLabel *lblCityState = Own<QLabel>("lblCityState"), *lblCounty = Own<QLabel>("lblCounty"),
           *lblCountry = Own<QLabel>("lblCountry");
    TJexCheckbox *pdcbIsVisible = Own<TJexCheckbox>("pdcbIsVisible");
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");

protected:
    void DesignRecord(QWidget *place) override;
    TJexxEdit *KeyField() const override { return pdeBranchID; }
    QString WholeKey(const QString &typed) const override { return typed.toUpper(); }
    QString KeyFault(const QString &key) const override
    {
        return IsAlphanumeric(key) ? QString() : "Only alphabetic and numeric characters are allowed in Branch IDs";
    }
    void Loaded() override
    {
        SetCaption(!FKey.isEmpty()                  ? "Manage Branch - " + viewGridSQL->CellText("Name")
                   : viewGridSQL->GetRowCount() > 0 ? "Manage Branch - New"
                                                    : "No branches currently entered");
        if (FParts[0].IsNew)
            pdcbIsVisible->SetLChecked(true);
        FillGeoLocationBlock(FPlace);
    }
    // Paid people's taxes hang on the company of their branch.
    void EditBegins(int) override
    {
        FIsNew = FParts[0].IsNew;
        SetEnabled(pdcbTaxGroup, FIsNew || db1->ConfigSysYesNo("Korvel\\Brevane\\OKtoChangeTaxGroupOnBranch"));
    }
    void SaveRelated(int) override
    {
        db1->ExecuteCommand(Sql("UPDATE B SET City = G.City, StateCode = G.StateCode, Country = G.Country "
                                "FROM CFG_BranchProfile B JOIN CodeGeoLocation G ON G.GeoLocationKey = "
                                "B.GeoLocationKey WHERE B.Branch_ID = ?",
                                FKey));
    }
    void Saved(int) override;
    QString DeleteQuestion() const override { return "Delete this branch ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteCommand(Sql("DELETE FROM PR_GREENSHADES_BRANCH WHERE BRANCHKEY = ?", FKey));
        db1->ExecuteCommand(Sql("DELETE FROM CFG_BranchProfile WHERE Branch_ID = ?", FKey));
    }
    void Deleted() override { db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); }

private:
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
    bool FIsNew = false;
};

void TfrmBranches::DesignRecord(QWidget *place)
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(640, this));
    Page page(place);
    page.Add(pcBranch);
    Page main(tsMain, "CFG_BranchProfile");
    main.Add(pdeBranchID, "Branch ID", "Branch_ID").Length(6).NotSaved();
    main.Add(pdcbIsVisible, "Visible", "IsVisible");
    main.New<TJexxEdit>("pdeBranchName", "Branch Name", "Branch_Name").Length(30).Required();
    main.New<TJexNumEdit>("pdnumBranchNumber", "Branch #", "TALXBranch").Kind(ntInteger).Width(96).Required();
    main.New<TJexxEdit>("pdeAddress1", "Address 1", "Address1").Length(30).Null();
    main.New<TJexxEdit>("pdeAddress2", "Address 2", "Address2").Length(30).Null();
    main.Add(pdePostalCode, "Postal Code", "PostalCode")
        .Length(6)
        .Required()
        .Lookup([this] { LookupPostalCode(FPlace); })
        .OnExit([this] { LeavePostalCode(FPlace); });
    main.NewBeside<TJexxEdit>("pdePostalCodePlus", "", "PostalCodePlus").Length(4).Null();
    main.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric().Null();
    for (QLabel *label : {lblCityState, lblCounty, lblCountry})
        main.Add(label);
    main.New<TJexxPhone>("pdePhone", "Phone", "Phone").Null();
    main.New<TJexxPhone>("pdeFax", "Fax", "Facsimile").Null();
    main.New<TJexxEdit>("pdeCompanyName", "Company/DBA", "CompanyName").Length(50).Required();
    for (const char *number : {"1", "2", "3"})
        main.New<TJexxEdit>(QString("pdeUserDefined") + number, QString("User Defined ") + number,
                            QString("UserDefined") + number)
            .Length(50)
            .Null();
    Page financial(tsFinancial, "CFG_BranchProfile");
    financial.Add(pdcbTaxGroup, "Tax Group", "PRTaxGroupKey").Codes("PR_TAX_GROUP").NoClear().Required().Width(260);
    financial.New<TJexNumEdit>("pdnumEstimator", "Margin Estimator", "Gross_Profit_Estimator")
        .Kind(ntFloat)
        .Rounding(To0001)
        .Format(",0.0000;-,0.0000")
        .Width(96)
        .Required();
    financial.New<TJexCombo>("pdcbDepartment", "Department", "department")
        .Codes("GL_DEPARTMENT")
        .Numeric()
        .NoClear()
        .Required()
        .Width(260);
    FParts.push_back({.Table = "CFG_BranchProfile", .Fields = pcBranch, .Key = [this] {
                          return TTableRecord{{"Branch_ID", FKey}};
                      }});
}

void TfrmBranches::Saved(int)
{
    db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); // who belongs to a branch may see it
    if (std::exchange(FIsNew, false))
        ShowMessageBox({.Text = "You have added a new branch.\r\n\r\nPlease configure the Job Bill rates for this "
                                "branch\r\nto prevent errors."});
    if (const QString warning = db1->ExecuteCommand(Sql("EXECUTE PR_SETTINGS_CHECK_ESTIMATOR ?", FKey));
        !warning.trimmed().isEmpty())
        ShowMessageBox({.Text = warning, .Type = TMsgType::Warning});
}

const ScreenEntered Entered{
    {.Loader = TLoader::LoadBranchesForm,
     .ScreenID = "AD02",
     .Open = [](const TOpenRequest &request) { RunAsAdministrator([&] { LoadBranchesForm(request.Key); }); },
     .Sample = {.Modal = true}}};
} // namespace

void LoadBranchesForm(const QString &branch)
{
    OpenModalInQueue<TfrmBranches>([](auto &) {}, branch);
}
