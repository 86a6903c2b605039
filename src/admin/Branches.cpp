// "Manage Branches": where the agency's offices are, and which company and department they belong to.
#include "admin/admin.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxPhone.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "history/history.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/ElementGrid.h"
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
        FTamsin = mnuMain->Insert(mnuMain->IndexOf(FCancel) + 1, "&Tamsin...", 0, [this] { EditTamsinLines(); });
    }

    TPageControl *pcBranch = Own<TPageControl>("pcBranch");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcBranch, "Main"),
              *tsFinancial = Own<TTabSheet>("tsFinancial", pcBranch, "Financial"),
              *tsMagMedia = Own<TTabSheet>("tsMagMedia", pcBranch, "Mag Media");
    TJexxEdit *pdeBranchID = Own<TJexxEdit>("pdeBranchID"), *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    QLabel *lblCityState = Own<QLabel>("lblCityState"), *lblCounty = Own<QLabel>("lblCounty"),
           *lblCountry = Own<QLabel>("lblCountry");
    TJexCheckbox *pdcbIsVisible = Own<TJexCheckbox>("pdcbIsVisible");
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");
    TJexCheckbox *pdckShowAdvanced = Own<TJexCheckbox>("pdckShowAdvanced");
    TElementGrid *gridMagMedia = Own<TElementGrid>("gridMagMedia");
    std::array<TJexxEdit *, 3> FTamsinLines{Own<TJexxEdit>("pdeTamsin1"), Own<TJexxEdit>("pdeTamsin2"),
                                            Own<TJexxEdit>("pdeTamsin3")};

    bool ChangesMade() override { return TSetupForm::ChangesMade() || (!Browsing() && gridMagMedia->Changed()); }
    void FormClose(TCloseAction &action) override;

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
        SetCaption(!FKey.isEmpty()  ? "Manage Branch - " + viewGridSQL->CellText("Name")
                   : AddingRecord() ? "Manage Branch - New"
                                    : "No branches currently entered");
        FillGeoLocationBlock(FPlace);
        pdckShowAdvanced->SetStateWithNoEvent(false);
        LoadElements();
    }
    void ShowMode() override
    {
        FTamsin->SetEnabled(Editing());
        gridMagMedia->SetEditing(Editing());
        gridMagMedia->setEnabled(true); // it can always be scrolled
        SetEnabled(pdckShowAdvanced, true);
    }
    // Paid people's taxes hang on the company of their branch.
    void EditBegins(int) override
    {
        FIsNew = FParts[0].IsNew;
        SetEnabled(pdcbTaxGroup, FIsNew || db1->ConfigSysYesNo(Setting::OKtoChangeTaxGroupOnBranch));
    }
    bool MayBeSaved(int) override
    {
        return gridMagMedia->Check(
            "The value for field %1 can be up to 50 characters long. \nPlease correct as needed. ");
    }
    void SaveRelated(int) override
    {
        gridMagMedia->Write("PR_GREENSHADES_BRANCH", {{"BRANCHKEY", FKey}});
        db1->ExecuteCommand(Sql("UPDATE B SET City = G.City, StateCode = G.StateCode, Country = G.Country "
                                "FROM CFG_BranchProfile B "
                                "JOIN CodeGeoLocation G ON G.GeoLocationKey = B.GeoLocationKey WHERE B.Branch_ID = ?",
                                FKey));
        // Customers are invoiced by the branch's company from now on; what they owe the former one stays its own.
        db1->ExecuteCommand(Sql("UPDATE P SET PRTaxGroupKey = B.PRTaxGroupKey FROM CustomerBillingProfile P "
                                "JOIN CFG_BranchProfile B ON B.Branch_ID = P.ProfitCenterKey "
                                "WHERE B.Branch_ID = ? AND P.PRTaxGroupKey <> B.PRTaxGroupKey",
                                FKey));
    }
    void Saved(int) override;
    QString DeleteQuestion() const override { return "Delete this branch ?"; }
    void DeleteRecord() override
    {
        if (HasAccountingLink())
            db1->ExecuteCommand(Sql("DELETE FROM HIVE_ZOVI_COMPANY_BRANCH_LINK WHERE BranchID = ?", FKey));
        db1->ExecuteCommand(Sql("DELETE FROM PR_GREENSHADES_BRANCH WHERE BRANCHKEY = ?", FKey));
        db1->ExecuteCommand(Sql("DELETE FROM JobBillRate WHERE Branch_ID = ?", FKey));
        db1->ExecuteCommand(Sql("DELETE FROM CFG_BranchProfile WHERE Branch_ID = ?", FKey));
    }
    void Deleted() override { Reconcile(); }

private:
    void LoadElements()
    {
        gridMagMedia->Load(Sql("EXECUTE GRID_MAGMEDIA_BRANCH '5', ?, ?", FKey, pdckShowAdvanced->GetChecked()));
    }
    void EditTamsinLines();
    void Reconcile()
    {
        db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); // who belongs to a branch may see it
        FReconciled = true;
    }
    // Only beside another accounting system: its companies are linked to branches.
    static bool HasAccountingLink()
    {
        return db1->DoesTableRowExist("sysobjects", "name = 'HIVE_ZOVI_COMPANY_BRANCH_LINK'");
    }
    TMenuItem *FTamsin;
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
    bool FIsNew = false, FReconciled = false;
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
    main.NewBeside<TJexxEdit>("pdePostalCodePlus", "", "PostalCodePlus").Length(4).Null().Lookup([this] {
        LookupPostalCode(FPlace);
    });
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
    for (std::size_t line = 0; line < FTamsinLines.size(); ++line)
        main.Unseen(FTamsinLines[line], "Tamsin_Line_" + QString::number(line + 1)).Null();
    Page media(tsMagMedia, "CFG_BranchProfile");
    media.New<TJexCombo>("pdcbPSD", "Pennsylvania PSD", "pa_psd_code").Codes("CODEPRPAPSD").Null().Width(260);
    media.Add(pdckShowAdvanced, "&Show Advanced Items").CaptionRight().NotSaved().OnClick([this] {
        gridMagMedia->ShowAdvanced(*pdckShowAdvanced, [this] { LoadElements(); });
    });
    media.Add(gridMagMedia);
    FParts.push_back({.Table = "CFG_BranchProfile", .Fields = pcBranch, .Key = [this] {
                          return TTableRecord{{"Branch_ID", FKey}};
                      }});
}

// What stands on the evaluation forms of the branch.
void TfrmBranches::EditTamsinLines()
{
    std::array<QString, 3> lines;
    std::ranges::transform(FTamsinLines, lines.begin(), &TJexxEdit::GetEditText);
    if (!EditBranchTamsin(lines))
        return;
    for (std::size_t line = 0; line < lines.size(); ++line)
        FTamsinLines[line]->SetEditText(lines[line]);
}

void TfrmBranches::Saved(int)
{
    Reconcile();
    const bool isNew = std::exchange(FIsNew, false);
    if (isNew && HasAccountingLink())
        db1->ExecuteCommand(Sql("INSERT INTO HIVE_ZOVI_COMPANY_BRANCH_LINK (CompanyID, INTERID, CMPNYNAM, BranchID) "
                                "VALUES (999999, '---', 'Branch Not Linked To Great Plains', ?)",
                                FKey));
    if (isNew)
        ShowMessageBox(
            {.Text =
                 "You have added a new branch.\r\n\r\nPlease configure the Job Bill rates for this branch\r\nto prevent errors."});
    if (const QString warning = db1->ExecuteCommand(Sql("EXECUTE PR_SETTINGS_CHECK_ESTIMATOR ?", FKey));
        !warning.trimmed().isEmpty())
        ShowMessageBox({.Text = warning, .Type = TMsgType::Warning});
}

void TfrmBranches::FormClose(TCloseAction &action)
{
    TSetupForm::FormClose(action);
    if (action != TCloseAction::None && std::exchange(FReconciled, false))
        ShowMessageBox(
            {.Text =
                 "Since changes have been made to your branch definitions, please\ncheck your security definitions before leaving Korvel Administration.\n\nUse the \"Manage Security\" option on the main Korvel Administration\nscreen to check these settings."});
}

const ScreenEntered Entered{
    {.Loader = TLoader::LoadBranchesForm,
     .ScreenID = "AD02",
     .Open = [](const TOpenRequest &request) { RunAsAdministrator([&] { LoadBranchesForm(request.Key); }); },
     .Sample = {.Modal = true},
     .Needs = {&TUser::IsAdministrator}}};
} // namespace

void LoadBranchesForm(const QString &branch)
{
    OpenModalInQueue<TfrmBranches>([](auto &) {}, branch);
}
