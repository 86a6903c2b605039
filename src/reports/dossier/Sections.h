#pragma once

#include <QString>

class TDossier;

// The sections of dossiers, each by the key of its record. "Kind" is the screen whose record the dossier is about:
// "frmEmployeeMaster", "frmCustomerMaster" ... Where there is a "Detail" of the same name, a section only lists the
// records, and the other prints one of them in full.

// ---- Employees
void Print_EmployeeMaster(TDossier &dossier, const QString &employee);
void Print_Application(TDossier &dossier, const QString &employee);
void Print_Availability(TDossier &dossier, const QString &employee);
void Print_InterviewSummary(TDossier &dossier, const QString &employee);
void Print_Interview(TDossier &dossier, const QString &employee);
void Print_EmployeeDOT(TDossier &dossier, const QString &employee);
void Print_Education(TDossier &dossier, const QString &employee);
void Print_EducationDetail(TDossier &dossier, const QString &education);
void Print_Credential(TDossier &dossier, const QString &employee);
void Print_CredentialDetail(TDossier &dossier, const QString &employee, const QString &credential);
void Print_PastEmployer(TDossier &dossier, const QString &employee);
void Print_PastEmployerDetail(TDossier &dossier, const QString &pastEmployer);
void Print_TestScore(TDossier &dossier, const QString &employee);
void Print_Skill(TDossier &dossier, const QString &kind, const QString &key);
void Print_Payroll(TDossier &dossier, const QString &employee);
void Print_EmployeeStateTax(TDossier &dossier, const QString &employee);
void Print_EmployeeLocalTax(TDossier &dossier, const QString &employee);
// Of EmployeePRMaster: the certificate by which payroll withholds, the old one or that of 2020. That has no exemptions
// but steps: 2c several jobs, 3 dependents, 4a other income, 4b deductions.
inline constexpr char FederalCertificate[] =
    "CASE W42020_FederalTaxMethod WHEN 1 THEN W42020_FedFilingStatus ELSE FedFilingStatus END AS FederalFiling, "
    "CASE W42020_FederalTaxMethod WHEN 1 THEN 'W-4 Steps' ELSE 'Exemptions' END AS Claim, "
    "CASE W42020_FederalTaxMethod WHEN 1 THEN 'Federal W-4 Steps' ELSE 'Federal Exemptions' END AS FederalClaim, "
    "CASE W42020_FederalTaxMethod WHEN 1 THEN ISNULL(STUFF(CASE W42020_MultipleJobs WHEN 1 THEN ', 2c' ELSE '' END + "
    "CASE WHEN ISNULL(W42020_NumberOfChildren, 0) + ISNULL(W42020_NumberOfDependents, 0) = 0 THEN '' "
    "ELSE ', 3: ' + RTRIM(ISNULL(W42020_NumberOfChildren, 0) + ISNULL(W42020_NumberOfDependents, 0)) END + "
    "CASE WHEN W42020_OtherIncomeAmount <> 0 THEN ', 4a: ' + RTRIM(W42020_OtherIncomeAmount) ELSE '' END + "
    "CASE WHEN W42020_DeductionAmount <> 0 THEN ', 4b: ' + RTRIM(W42020_DeductionAmount) ELSE '' END, 1, 2, ''), "
    "'none') ELSE RTRIM(FedExemptions) END AS FederalExemptions, "
    "CASE W42020_FederalTaxMethod WHEN 1 THEN W42020_AdditionalWithholdingAmount ELSE FedAdditionalWith "
    "END AS FederalAdditional";

// ---- Customers, their divisions and contacts
void Print_CustomerMaster(TDossier &dossier, const QString &customer);
void Print_CustomerBenefits(TDossier &dossier, const QString &customer);
void Print_CreditDetailList(TDossier &dossier, const QString &customer);
void Print_CreditDetail(TDossier &dossier, const QString &creditDetail);
void Print_CompetitorList(TDossier &dossier, const QString &customer);
void Print_CompetitorDetail(TDossier &dossier, const QString &competitor);
void Print_Supplement(TDossier &dossier, const QString &customer);
void Print_SupplementDetail(TDossier &dossier, const QString &supplement);
void Print_BillingProfile(TDossier &dossier, const QString &customer);
void Print_BillingProfileDetail(TDossier &dossier, const QString &billingProfile);
void Print_Division(TDossier &dossier, const QString &customer);
void Print_DivisionDetail(TDossier &dossier, const QString &division);
void Print_DivisionMaster(TDossier &dossier, const QString &division);
void Print_DivisionCareerMaster(TDossier &dossier, const QString &division);
void Print_Worksite(TDossier &dossier, const QString &division);
void Print_Project(TDossier &dossier, const QString &kind, const QString &key);
void Print_TargetSkill(TDossier &dossier, const QString &kind, const QString &key);
void Print_TargetDOT(TDossier &dossier, const QString &kind, const QString &key);
void Print_Contact(TDossier &dossier, const QString &kind, const QString &key);
void Print_ContactDetail(TDossier &dossier, const QString &contact);
void Print_ContactMaster(TDossier &dossier, const QString &contact);
void Print_ContactEventDetail(TDossier &dossier, const QString &contact);
void Print_CallReport(TDossier &dossier, const QString &kind, const QString &key);
void Print_CallReportDetail(TDossier &dossier, const QString &call);

// ---- Orders and assignments
void Print_Order(TDossier &dossier, const QString &kind, const QString &key);
void Print_OrderDetail(TDossier &dossier, const QString &order);
void Print_OrderMaster(TDossier &dossier, const QString &order);
void Print_OrderCareer(TDossier &dossier, const QString &kind, const QString &key);
void Print_OrderCareerDetail(TDossier &dossier, const QString &order);
void Print_OrderCareerMaster(TDossier &dossier, const QString &order);
void Print_OrderCareerSupplement(TDossier &dossier, const QString &order);
void Print_OrderConfirmation(TDossier &dossier, const QString &order);
void Print_ActiveAssignments(TDossier &dossier, const QString &order);
void Print_EndedAssignments(TDossier &dossier, const QString &order);
void Print_Assign(TDossier &dossier, const QString &kind, const QString &key);
void Print_AssignDetail(TDossier &dossier, const QString &assignment);
void Print_AssignmentRequirementsListings(TDossier &dossier, const QString &kind, const QString &key);
void Print_AssignmentRequirementMetDetail(TDossier &dossier, const QString &employee, const QString &requirement);
void Print_AssignmentRequirementDetail(TDossier &dossier, const QString &kind, const QString &key,
                                       const QString &requirement);

// ---- Evaluations and history
void Print_TamsinMerit(TDossier &dossier, const QString &kind, const QString &key);
void Print_TamsinMeritDetail(TDossier &dossier, const QString &merit);
void Print_TamsinSatisfaction(TDossier &dossier, const QString &kind, const QString &key);
void Print_TamsinSatisfactionDetail(TDossier &dossier, const QString &satisfaction);
void Print_History(TDossier &dossier, const QString &kind, const QString &key);
void Print_HistoryMaster(TDossier &dossier, const QString &history);

// ---- Whole dossiers, with their own titles
void Print_Quillon(TDossier &dossier, const QString &match);
void Print_Tobrin(TDossier &dossier, const QString &list);
void Print_Timeslips(TDossier &dossier);
void Print_OAProcDetail(TDossier &dossier, const QString &assignment);
void Print_OAProc(TDossier &dossier, const QString &since);
void Print_OAProcRange(TDossier &dossier, const QString &from, const QString &to);
void Print_OAProcExcept(TDossier &dossier);
// The forms that customers (merit) or employees fill in. False when there is nothing known of the assignment.
bool Print_TamsinForm(TDossier &dossier, const QString &assignment, bool merit);
