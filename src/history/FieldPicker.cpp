#include "history/FieldPicker.h"

#include "controls/grids/ListBoxTabs.h"
#include "controls/layout/Page.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <span>

namespace
{
// What a field is called, and its name in a template.
constexpr const char *Fields[] = {"Assignment Master Actual End Date\tAssignmentEndActualDate",
                                  "Assignment Master Bill Rate\tAssignmentBillRate",
                                  "Assignment Master BillRate4 (4 decimal places)\tAssignmentBillRate4",
                                  "Assignment Master Estimated End Date\tAssignmentEndEstimateDate",
                                  "Assignment Master OTBill Rate\tAssignmentOTBillRate",
                                  "Assignment Master OTBillRate4 (4 decimal places)\tAssignmentOTBillRate4",
                                  "Assignment Master OTPay Rate\tAssignmentOTPayRate",
                                  "Assignment Master OTPayRate4 (4 decimal places)\tAssignmentOTPayRate4",
                                  "Assignment Master Pay Rate\tAssignmentPayRate",
                                  "Assignment Master PayRate4 (4 decimal places)\tAssignmentPayRate4",
                                  "Assignment Master Start Date\tAssignmentStartDate",
                                  "Assignment Master Start Time\tAssignmentStartTime",
                                  "Assignment Master Vendor Charge Rate\tAssignmentVendorChargeRate",
                                  "Assignment Master Vendor OTCharge Rate\tAssignmentVendorOTChargeRate",
                                  "Assignment Master Vendor\tAssignmentVendor",
                                  "Assignment Travel Directions from Division\tAssignmentDivisionDrivingDirections",
                                  "Billing Profile Tax Registration\tBillingProfileTaxRegistrationNumber",
                                  "Branch Master Address 1\tBranchAddress1",
                                  "Branch Master Address 2\tBranchAddress2",
                                  "Branch Master City\tBranchCity",
                                  "Branch Master Country\tBranchCountry",
                                  "Branch Master Facsimile\tBranchFacsimile",
                                  "Branch Master Name\tBranchName",
                                  "Branch Master Phone\tBranchPhone",
                                  "Branch Master Postal Plus\tBranchPostalPlus",
                                  "Branch Master Postal\tBranchPostal",
                                  "Branch Master State\tBranchState",
                                  "Career Master Actual Fee\tCareerActualFee",
                                  "Career Master Employee Name\tCareerEmployeeName",
                                  "Career Master Invoice Amount\tCareerInvoiceAmount",
                                  "Career Master Invoice Date\tCareerInvoiceDate",
                                  "Career Master Invoice Reference\tCareerInvoiceReference",
                                  "Career Master PO Number\tCareerPONumber",
                                  "Career Master Position Title\tCareerPositionTitle",
                                  "Career Master Salary Accepted\tCareerSalaryAccepted",
                                  "Career Master Started On Date\tCareerStartedOnDate",
                                  "Career Master Taken Date\tCareerTakenDate",
                                  "Career Master Time Taken\tCareerTimeTaken",
                                  "Career Master User Owner\tCareerUserOwner",
                                  "Career Master User Taken\tCareerUserTaken",
                                  "Career Order Supplement Fee Schedule Sent\tCareerOrderSupplementFeeScheduleSent",
                                  "Career Order Supplement Fee Schedule Signed\tCareerOrderSupplementFeeScheduleSigned",
                                  "Career Order Supplement Fee Schedule\tCareerOrderSupplementFeeSchedule",
                                  "Career Order Supplement Guarantee\tCareerOrderSupplementGuarantee",
                                  "Contact Master Address 1\tContactAddress1",
                                  "Contact Master Address 2\tContactAddress2",
                                  "Contact Master City\tContactCity",
                                  "Contact Master Country\tContactCountry",
                                  "Contact Master Email Address\tContactEmail",
                                  "Contact Master Facsimile\tContactFacsimile",
                                  "Contact Master First Name\tContactFirstName",
                                  "Contact Master Internet ID\tContactInternetID",
                                  "Contact Master Internet PIN\tContactInternetPIN",
                                  "Contact Master Last EMail Contact Date\tContactLastEMail",
                                  "Contact Master Last Name\tContactLastName",
                                  "Contact Master Last Personal Contact Date\tContactLastPersonal",
                                  "Contact Master Last Verbal Contact Date\tContactLastVerbal",
                                  "Contact Master Last Written Contact Date\tContactLastWritten",
                                  "Contact Master MailStop\tContactMailStop",
                                  "Contact Master Nick Name\tContactNickName",
                                  "Contact Master Phone Extension\tContactPhoneExtension",
                                  "Contact Master Phone\tContactPhone",
                                  "Contact Master Postal Plus\tContactPostalPlus",
                                  "Contact Master Postal\tContactPostal",
                                  "Contact Master State\tContactState",
                                  "Contact Master Title\tContactTitle",
                                  "Contact Master Web Address\tContactWeb",
                                  "Customer Master Email\tCustomerEmail",
                                  "Customer Master Legal Name\tCustomerLegalName",
                                  "Customer Master Name\tCustomerName",
                                  "Customer Master Web\tCustomerWeb",
                                  "Division Career Master Fee Schedule Sent\tDivisionCareerMasterFeeScheduleSent",
                                  "Division Career Master Fee Schedule Signed\tDivisionCareerMasterFeeScheduleSigned",
                                  "Division Career Master Fee Schedule\tDivisionCareerMasterFeeSchedule",
                                  "Division Career Master Guarantee\tDivisionCareerMasterGuarantee",
                                  "Division Master Address 1\tDivisionAddress1",
                                  "Division Master Address 2\tDivisionAddress2",
                                  "Division Master City\tDivisionCity",
                                  "Division Master Country\tDivisionCountry",
                                  "Division Master Email Address\tDivisionEmail",
                                  "Division Master Facsimile\tDivisionFacsimile",
                                  "Division Master Name\tDivisionName",
                                  "Division Master Phone\tDivisionPhone",
                                  "Division Master Postal Plus\tDivisionPostalPlus",
                                  "Division Master Postal\tDivisionPostal",
                                  "Division Master State\tDivisionState",
                                  "Division Master User Sales\tDivisionUserSales",
                                  "Division Master User Service\tDivisionUserService",
                                  "Division Master Web Address\tDivisionWeb",
                                  "Division Worksite Master Dress Code\tDivisionDressCode",
                                  "Division Worksite Master Judging Quality\tDivisionJudgingQuality",
                                  "Division Worksite Master Other Comment\tDivisionOthercomment",
                                  "Division Worksite Master Reporting Procedures\tDivisionReportingProcedures",
                                  "Division Worksite Master Selection Comment\tDivisionSelectionComment",
                                  "Division Worksite Master Telephone Greeting\tDivisionTelephoneGreeting",
                                  "Division Worksite Master Travel Directions\tDivisionTravelDirections",
                                  "Korvel User First Name\tEUserFirstName",
                                  "Korvel User Internet Email Address\tEUserInternetSMTPEmail",
                                  "Korvel User Internet Web Address\tEUserInternetHTTPWeb",
                                  "Korvel User Last Name\tEUserLastName",
                                  "Korvel User TeamKey\tEUserTeamKey",
                                  "Employee Master Email Address\tEmployeeEmail",
                                  "Employee Master First Name\tEmployeeFirstName",
                                  "Employee Master Internet ID\tEmployeeInternetID",
                                  "Employee Master Internet PIN\tEmployeeInternetPIN",
                                  "Employee Master Last Name\tEmployeeLastName",
                                  "Employee Master Mailing Address 1\tEmployeeMailingAddress1",
                                  "Employee Master Mailing Address 2\tEmployeeMailingAddress2",
                                  "Employee Master Mailing City\tEmployeeMailingCity",
                                  "Employee Master Mailing Country\tEmployeeMailingCountry",
                                  "Employee Master Mailing Postal Plus\tEmployeeMailingPostalPlus",
                                  "Employee Master Mailing Postal\tEmployeeMailingPostal",
                                  "Employee Master Mailing State\tEmployeeMailingState",
                                  "Employee Master Middle Name\tEmployeeMiddleName",
                                  "Employee Master NickName\tEmployeeNickName",
                                  "Employee Master Phone\tEmployeePhone",
                                  "Employee Master Residence Address 1\tEmployeeResidenceAddress1",
                                  "Employee Master Residence Address 2\tEmployeeResidenceAddress2",
                                  "Employee Master Residence City\tEmployeeResidenceCity",
                                  "Employee Master Residence Country\tEmployeeResidenceCountry",
                                  "Employee Master Residence Postal Plus\tEmployeeResidencePostalPlus",
                                  "Employee Master Residence Postal\tEmployeeResidencePostal",
                                  "Employee Master Residence State\tEmployeeResidenceState",
                                  "Employee Master Salutation\tEmployeeSalutation",
                                  "Employee Master SSN\tEmployeeSSN",
                                  "Employee Master SSN4\tEmployeeSSN4",
                                  "Employee Master Web Address\tEmployeeWeb",
                                  "Order Master Billing Profile Address1\tBillingProfileAddress1",
                                  "Order Master Billing Profile Address2\tBillingProfileAddress2",
                                  "Order Master Billing Profile City\tBillingProfileCity",
                                  "Order Master Billing Profile Contact Name\tBillingProfileContactName",
                                  "Order Master Billing Profile Country\tBillingProfileCountry",
                                  "Order Master Billing Profile Facsimile\tBillingProfileFacsimile",
                                  "Order Master Billing Profile Phone\tBillingProfilePhone",
                                  "Order Master Billing Profile Postal\tBillingProfilePostal",
                                  "Order Master Billing Profile PostalPlus\tBillingProfilePostalPlus",
                                  "Order Master Billing Profile State\tBillingProfileState",
                                  "Order Master BillRate\tOrderBillRate",
                                  "Order Master BillRate4 (4 decimal places)\tOrderBillRate4",
                                  "Order Master Caller Extension\tOrderCallerExtension",
                                  "Order Master Caller Facsimile\tOrderCallerFacsimile",
                                  "Order Master Caller Name\tOrderCallerName",
                                  "Order Master Caller Phone\tOrderCallerPhone",
                                  "Order Master Client Unique Job Title\tOrderClientUniqueJobTitle",
                                  "Order Master Date Taken\tOrderDateTaken",
                                  "Order Master DOT Code\tOrderDOTCode",
                                  "Order Master Estimated End Date\tOrderEndEstimate",
                                  "Order Master Job Description\tOrderJobDescription",
                                  "Order Master PayRate\tOrderPayRate",
                                  "Order Master PayRate4 (4 decimal places)\tOrderPayRate4",
                                  "Order Master Purchase Order Number\tOrderPurchaseOrder",
                                  "Order Master Quantity\tOrderQuanitity",
                                  "Order Master Report to Extension\tOrderReportExtension",
                                  "Order Master Report to Name\tOrderReportName",
                                  "Order Master Report to Phone\tOrderReportPhone",
                                  "Order Master SIC Code\tOrderSICCode",
                                  "Order Master Start Date\tOrderStartDate",
                                  "Order Master Start Time\tOrderStartTime",
                                  "Order Master Supervisor Extension\tOrderSupervisorExtension",
                                  "Order Master Supervisor Name\tOrderSupervisorName",
                                  "Order Master Supervisor Phone\tOrderSupervisorPhone",
                                  "Order Master Time Taken\tOrderTimeTaken",
                                  "Order Master User Owner\tOrderUserOwner",
                                  "Order Master User Taken\tOrderUserTaken",
                                  "System Configuration Authorized Name\tAuthorizedName",
                                  "Vendor Master Address 1\tVendorAddress1",
                                  "Vendor Master Address 2\tVendorAddress2",
                                  "Vendor Master City\tVendorCity",
                                  "Vendor Master Contact Name\tVendorContactName",
                                  "Vendor Master Country\tVendorCountry",
                                  "Vendor Master Email Address\tVendorEmail",
                                  "Vendor Master Facsimile\tVendorFacsimile",
                                  "Vendor Master FederalID\tVendorFederalID",
                                  "Vendor Master Name\tVendorName",
                                  "Vendor Master Phone\tVendorPhone",
                                  "Vendor Master Postal\tVendorPostal",
                                  "Vendor Master PostalPlus\tVendorPostalPlus",
                                  "Vendor Master State\tVendorState",
                                  "Vendor Master Web Address\tVendorWeb"};

class TfrmDollar : public TBaseOKCancelForm
{
public:
    TfrmDollar()
    {
        SetTitle("Select Field");
        resize(Scaled(560, this), Scaled(480, this));
        mnuMain->SaveMenu()->SetCaption("OK");
    }

    void Design() override
    {
        Page page(Content());
        page.Add(lbxItems);
        lbxItems->SetTabsPix({500});
        lbxItems->setSortingEnabled(true);
        for (const char *field : Fields)
            if (!HideDOTs || !QString(field).endsWith("OrderDOTCode"))
                lbxItems->addItem(field);
        On(lbxItems, &QListWidget::itemActivated, [this] { bSaveClick(); });
        SetActiveControl(lbxItems);
    }

    TListBoxTabs *lbxItems = Own<TListBoxTabs>("lbxItems");
};
} // namespace

QString ChooseMergeField()
{
    const auto dialog = MakeDialog<TfrmDollar>();
    const bool isChosen = dialog->ShowModal() == mrOk && dialog->lbxItems->currentItem();
    return isChosen ? "$$$" + dialog->lbxItems->currentItem()->text().section('\t', 1).trimmed() + "$$$" : QString();
}

// The fields of our own letters that are made of several others.
static constexpr const char *Composed[] = {"Employee Mailing Address\tEmployeeMailingAddress",
                                           "Contact Mailing Address\tContactMailingAddress",
                                           "Billing Profile Address\tBillingProfileAddress",
                                           "Billing Profile Company\tBillingProfileCompany",
                                           "Branch Address (Manage Branches)\tBranchAddress",
                                           "Branch Company (Manage Branches)\tBranchCompany",
                                           "Division Address\tDivisionAddress"};

static QString MergeFieldCaption(const QString &name)
{
    using TFields = std::span<const char *const>;
    for (const TFields fields : {TFields(Fields), TFields(Composed)})
        for (const QString field : fields)
            if (field.section('\t', 1).compare(name, Qt::CaseInsensitive) == 0)
                return field.section('\t', 0, 0).remove(" Master");
    return name;
}

QStringList MergeFieldCaptions(const QStringList &names)
{
    QStringList captions;
    for (const QString &name : names)
        captions << MergeFieldCaption(name);
    return captions;
}
