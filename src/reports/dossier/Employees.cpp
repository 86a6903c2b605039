#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "reports/dossier/Dossier.h"
#include "reports/dossier/Sections.h"
#include "screens/register/ScreenRegister.h"

void Print_EmployeeMaster(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeMasterForm))
        return;
    dossier.Card("Master Information", dossier.AllOf("EmployeeMaster") + Sql(" WHERE Employee_ID = ?", employee),
                 {17, 38, 15, 43}, R"(
Employee ID: Employee_ID
Salutation: Salutation
First Name: First_Name
Middle Name: Middle_Name
Last Name: Last_Name
Nickname: NickName
Classification: Classification>CodeEmployeeClassification
Service Area: areas(Employee_ID)
Specialty: specialties(Employee_ID)

Residence Address | Mailing Address
Address 1: ResidenceAddress1 | Address 1: Address1
Address 2: ResidenceAddress2 | Address 2: Address2
City/State: ResidenceCity ' / ' state(ResidenceStateCode) | City/State: City ' / ' state(StateCode)
Postal Code: ResidencePostalCode ' ' ResidencePostalCodePlus | Postal Code: PostalCode ' ' PostalCodePlus
County: county(ResidenceCounty) | County: county(County)
Country: ResidenceCountry>CodeGeoCountry | Country: Country>CodeGeoCountry

Placement Information | How To Contact
Temporary: PlacementTemporary? | Phone: phone(Phone)
Career: PlacementCareer? | Cell Phone: phone(MobilePhone)
Temporary To Hire: PlacementTemporaryToHire? | Facsimile: phone(Facsimile)
Contract: PlacementContract? | @=Employee_UD_Phone_1,Phone2Label: phone(Phone2)
Other: PlacementOther? '    ' PlacementComment | @=Employee_UD_Phone_2,Phone3Label: phone(Phone3)

Control Information | Source Information
Branch: branch_id>CFG_BranchProfile | Source: Source>CodeSourceEmployee
User Owner: UserOwner>CFG_UserProfile | Source Date: sourceDate
Status: Status>IO_EmployeeStatus | Source Comment: Sourcecomment
Approved: approved(ApprovalPending, ApprovalPendingType)

Internet | Custom
PIN: masked(InternetPassword) | =Employee_UD_1: UserDefined1
Primary Email: InternetSMTPEmail | =Employee_UD_2: UserDefined2
Other Email: email_2 | =Employee_UD_3: UserDefined3
WWW: InternetHTTPWeb | WWW Other: InternetHTTPWeb2
@=Employee_UD_Email_Address_1,UserDefined4Label: UserDefined4
@=Employee_UD_Email_Address_2,UserDefined5Label: UserDefined5
)");
}

void Print_Application(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeApplicationForm))
        return;
    const QString statement = Sql("SELECT * FROM EmployeeApplication WHERE Employee_ID = ?", employee);
    constexpr TDossier::Widths widths{21, 34, 16, 36};
    if (!dossier.Card("Application", statement, widths, R"(
General

Application Date: Application_Date | Lifting Ability: Lifting_Ability>IO_Weight
Recruiting Source: Recruiting_Source>IO_RecruitingSource | =Application_UD_1: User_Defined_1
Recruiting Source ID: Recruiting_Source_Detail | =Application_UD_2: User_Defined_2
Smoking Acceptable: Smoking_Acceptable? | =Application_UD_3: User_Defined_3

* Comment: Comment

Driver License
Number: Driver_License_Number | State: state(Driver_License_State)

Drug Test
Willing To Take: Drug_Test_Response? | Requirement Met: IsDrugTestRequirementMet?
Date/Result: Drug_Test_Taken_Date '          ' Drug_Test_Taken_Result>IO_DrugTestResult [90]

* Details: Drug_Test_Comment

)",
                      TDossier::FirstRow))
        return;
    // The pages of its screen have rights of their own.
    if (Allows("EM13-CRIME"))
        dossier.Card({}, statement, widths, R"(
Criminal

Conviction
Date Month/Year: month(Conviction_Date)
City: Conviction_City | State: state(Conviction_State)

* Offense Details: Conviction_Detail

No Prior Convictions Requirement Met [37]: IsNoPriorConvictionRequirementMet?

Bonding
Past Bonding: Bond_Past_Bonding?
Submission Date: Bond_Date

* Details: Bond_Comment

FBI / Police
Date: FBI_Date
U.S. Clearance: US_Security_Clearance>IO_USSecurityClearance

* Details: FBI_Comment

)",
                     TDossier::FirstRow);
    if (Allows("EM13-CONTRACT")) {
        dossier.Card({}, statement, widths, R"(
Contracts

)",
                     TDossier::FirstRow);
        for (int contract = 1; contract <= 5; ++contract)
            dossier.Card({}, statement, widths,
                         QString(R"(
(user defined): Contract_Check_%1? | Date: Contract_Date_%1

* Details: Contract_Comment_%1

)")
                             .arg(contract)
                             .toUtf8(),
                         TDossier::FirstRow);
    }
    if (Allows("EM13-COMPLY"))
        dossier.Card({}, statement, widths, R"(
Compliance

Veteran Status - Pre Offer
Veteran Pre-Offer: veteran_ofccp_pre>OFCCP_VETERAN_PRE_OFFER_CODES [90]

Veteran Status - Post Offer
Disabled Veteran [46]: veteran_ofccp_post_disabled?
Recently Separated Veteran [46]: veteran_ofccp_post_recently_separated?
Active Wartime or Campaign Badge Veteran [46]: veteran_ofccp_post_wartime_or_campaign?
Armed Forces Service Medal Veteran [46]: veteran_ofccp_post_service_medal?
Protected Veteran, Decline Self-Identification [46]: veteran_ofccp_post_declined?
Not a Protected Veteran [46]: veteran_ofccp_post_not_protected?

Disability
Disability: disability_ofccp>OFCCP_DISABILITY_CODES [90]

* Accommodation: disability_accommodation

* Description: disability_description
)",
                     TDossier::FirstRow);
}

void Print_Availability(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeAvailabilityForm))
        return;
    dossier.Card("Availability", Sql("SELECT * FROM EmployeeAvailability WHERE Employee_ID = ?", employee),
                 {21, 34, 16, 32}, R"(
First Date Available: First_Date_Available | Monday: Monday_Shift>IO_ShiftAvailability
Last Date Available: Last_Date_Available | Tuesday: Tuesday_Shift>IO_ShiftAvailability
Wage/Salary Required: Wage_Required '     ' Salary_Required | Wednesday: Wednesday_Shift>IO_ShiftAvailability
Hour Preference: Weekly_Hour_Preference | Thursday: Thursday_Shift>IO_ShiftAvailability
Travel Distance: Maximum_Travel_Mileage | Friday: Friday_Shift>IO_ShiftAvailability
Transportation: Transportation>IO_Transportation | Saturday: Saturday_Shift>IO_ShiftAvailability
Notice Required: Notice_Required>IO_NoticeRequired | Sunday: Sunday_Shift>IO_ShiftAvailability
Assignment Duration: Assignment_Duration>IO_AssignmentDuration [64]
Overtime: Overtime? | =Availability_UD_1: User_Defined_1
Layoff: Layoff? | =Availability_UD_2: User_Defined_2
Student: Student?

* Comment: Comment
)");
}

void Print_InterviewSummary(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeSummaryForm))
        return;
    dossier.Card("Interview Summary", Sql("SELECT * FROM EmployeeInterviewSummary WHERE Employee_ID = ?", employee),
                 {19, 36}, R"(
Date/Time: Interview_DateTime
User: Interview_User>CFG_UserProfile | Speech: Speech>IO_InterviewSpeech
Communication: Communication>IO_InterviewCommunication | Attire: Attire>IO_InterviewAttire
Penmanship: Penmanship>IO_InterviewPenmanship | =Interview_UD_1: User_Defined_1
Composure: Composure>IO_InterviewComposure | =Interview_UD_2: User_Defined_2
Grooming: Grooming>IO_InterviewGrooming | =Interview_UD_3: User_Defined_3

* Monitor Comment: Monitor_Comment

* Other Comments: Comment
)");
}

void Print_Interview(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeInterviewForm))
        return;
    const DossierRows rows(
        dossier.Database(),
        Sql("SELECT EI.Question_ID, Answer_Text, Question_Long FROM EmployeeInterview EI, CFG_EmployeeInterview CFG "
            "WHERE Employee_ID = ? AND EI.Question_ID = CFG.Question_ID ORDER BY Category, Sequence",
            employee));
    if (rows.Count())
        dossier.PrintSubHeading("Interview");
    for (int row = 0; row < rows.Count() && !dossier.Aborted(); ++row) {
        dossier.WordWrap("Question    : ", QString("(%1)").arg(rows.Value(row, "Question_ID")).leftJustified(7) +
                                               rows.Value(row, "Question_Long"));
        dossier.WordWrap("Response    : ", rows.Value(row, "Answer_Text"));
        dossier.PrintBlankLines(1);
    }
    if (rows.Count())
        dossier.PrintReportData(QString("%1 Question/Responses on file.").arg(rows.Count()));
}

void Print_EmployeeDOT(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadDOTCodeForm))
        return;
    const int count = dossier.Card(
        "DOT Listing",
        Sql("SELECT EmployeeDOT_ID, DOT.DOT_Code, DOT_Title, "
            "ISNULL(NULLIF(Industry_Code, ''), '-') AS Industry_Code, "
            "ISNULL(NULLIF(CONVERT(varchar(10), Years_Experience), ''), '-') AS Years, "
            "ISNULL(NULLIF(Confidence, ''), '-') AS Confidence, Comment FROM EmployeeDOT DOT, IO_DOTCode IODOT "
            "WHERE Employee_ID = ? AND DOT.DOT_Code = IODOT.DOT_Code ORDER BY DOT.DOT_Code",
            employee),
        {16, 40}, R"(
DOT Code: DOT_Code ' ' DOT_Title [100]
Industry Code: Industry_Code>>IO_IndustryCode [100]
Years Experience: Years | Confidence: Confidence>IO_SkillConfidence

* Comment: Comment

-13
)",
        TDossier::EveryRow);
    dossier.PrintBlankLines(1);
    if (count)
        dossier.PrintReportData(QString("%1 DOT codes on file.").arg(count));
}

void Print_Education(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEducationForm))
        return;
    dossier.Listing("Education Summary",
                    Sql("SELECT Education_ID, Start_Date, End_Date, Institution_Name, Major_Study, Degree "
                        "FROM EmployeeEducation WHERE Employee_ID = ? ORDER BY RIGHT(Start_Date, 4), Start_Date",
                        employee),
                    {.Columns = R"(
Start Date 10: month(Start_Date)
End Date 10: month(End_Date)
Institution Name 30: Institution_Name
Major Study 30: Major_Study
Degree 30: Degree>IO_EducationDegree
)",
                     .Count = " Education summaries on file.",
                     .Key = "Education_ID",
                     .KeysName = "Education",
                     .SignedCount = true});
}

void Print_EducationDetail(TDossier &dossier, const QString &education)
{
    if (!MayOpen(TLoader::LoadEducationForm))
        return;
    dossier.Card({}, Sql("SELECT * FROM EmployeeEducation WHERE Education_ID = ?", education), {18, 37}, R"(
Institution Name: Institution_Name | Institution Type: Institution_Type>IO_EducationInstitution
Address 1: Address1 | Degree Type: Degree>IO_EducationDegree
Address 2: Address2 | Major Study: Major_Study
City/State: City ' / ' state(StateCode) | Other Study: Other_Study
Postal Code: PostalCode ' ' PostalCodePlus | Start Month / Year: month(Start_Date)
County: county(County) | End Month / Year: month(End_Date)
Country: Country>CodeGeoCountry | Email: InternetSMTPEmail
Phone: phone(Phone) | WWW: InternetHTTPWeb
Facsimile: phone(Facsimile)
-15
)");
}

void Print_Credential(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadCredentialForm))
        return;
    dossier.Listing(
        "Credential Summary",
        Sql("SELECT Credential_ID, IssueDate, ExpirationDate, Comment FROM EmployeeCredentials, IO_Credential "
            "WHERE Employee_ID = ? AND Credential_ID = Code ORDER BY IssueDate DESC",
            employee),
        {.Columns = R"(
Credential 40: Credential_ID>>IO_Credential
Issue Date 10: IssueDate
Expiration Date 15: ExpirationDate
Comment 33*: Comment
)",
         .Count = " Credential summaries on file.",
         .Key = "Credential_ID",
         .KeysName = "Credential",
         .SignedCount = true});
}

void Print_CredentialDetail(TDossier &dossier, const QString &employee, const QString &credential)
{
    if (!MayOpen(TLoader::LoadCredentialForm))
        return;
    dossier.Card(
        {}, Sql("SELECT * FROM EmployeeCredentials WHERE Employee_ID = ? AND Credential_ID = ?", employee, credential),
        {18, 37}, R"(
Credential: Credential_ID>IO_Credential [100]
Issue Date: IssueDate | Expiration Date: ExpirationDate

Restrict Assigning If Expired [29]: RestrictAssignmentIfExpired?
Report Alert Upon Expiration [29]: AlertUponExpiration?
Alert Days Before Expiration [29]: AlertDaysBeforeExpiration
User To Alert: UserToAlert>CFG_UserProfile

Include In
Auto Resume: IncludeInAutoResume?

* Comment: Comment
-15
)");
}

void Print_PastEmployer(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadPastEmployerForm))
        return;
    dossier.Listing("Past Employer Summary",
                    Sql("SELECT Past_Employer_ID, Start_Date, End_Date, Company_Name, Job_Title, Hourly_End_Pay "
                        "FROM EmployeePastEmployer WHERE Employee_ID = ? "
                        "ORDER BY RIGHT(Start_Date, 4), Start_Date",
                        employee),
                    {.Columns = R"(
Start Date 10: month(Start_Date)
End Date 10: month(End_Date)
Company Name 38: Company_Name
Job Title 37: Job_Title
End Pay 8: Hourly_End_Pay
)",
                     .Count = " Past Employer summaries on file.",
                     .Key = "Past_Employer_ID",
                     .KeysName = "PastEmployer",
                     .SignedCount = true});
}

void Print_PastEmployerDetail(TDossier &dossier, const QString &pastEmployer)
{
    if (!MayOpen(TLoader::LoadPastEmployerForm))
        return;
    dossier.Card({}, Sql("SELECT * FROM EmployeePastEmployer WHERE Past_Employer_ID = ?", pastEmployer), {18, 37}, R"(
Company Name: Company_Name | Start Pay: Hourly_Start_Pay
Address 1: Address1 | End Pay: Hourly_End_Pay
Address 2: Address2 | Start Month/Year: month(Start_Date)
City/State: City ' / ' state(StateCode) | End Month/Year: month(End_Date)
Postal Code: PostalCode ' ' PostalCodePlus | Part Time: Part_Time?
County: county(County)
Country: Country>CodeGeoCountry
Phone: phone(Phone)
Facsimile: phone(Facsimile)
Job Title: Job_Title

* Job Description: Job_Description
Supervisor Name: Supervisor_Name
Email: InternetSMTPEmail
WWW: InternetHTTPWeb
* Termination Code: Termination_Code>IO_TerminationCode

* Comments: Termination_Comment

Reference
Allowed: Reference_Allowed? | User: Reference_User>CFG_UserProfile
Check: Reference_Check? | Performance: Reference_Performance>IO_ReferenceRating
Date: Reference_Date | Attitude: Reference_Attitude>IO_ReferenceRating
Contact Name: Reference_Contact_Name | Attendance: Reference_Attendance>IO_ReferenceRating
Contact Title: Reference_Contact_Title | Rehire: Reference_Rehire>IO_ReferenceRehire

* Results: Reference_Comment
-15
)");
}

// Each score under the agency's own name for it, in two columns when all are short.
void Print_TestScore(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeeTestScore))
        return;
    if (dossier.Aborted())
        return;
    const DossierRows rows(dossier.Database(), Sql("SELECT * FROM EmployeeTestScore WHERE Employee_ID = ?", employee));
    if (!rows.Count())
        return;
    dossier.PrintSubHeading("Test Scores");
    struct Score {
        QString Label, Value;
        bool Unused() const
        {
            return Value.isEmpty() && (Label.isEmpty() || Label.startsWith("(user-defined)", Qt::CaseInsensitive));
        }
    };
    std::vector<Score> scores;
    int label = 15, value = 40;
    const int last = rows.Count() - 1;
    for (int number = 1; rows.Has(QString("Score_%1").arg(number)); ++number) {
        Score score{dossier.GetCustomLabel(QString("Test_UD_%1").arg(number)).trimmed(),
                    rows.Value(last, QString("Score_%1").arg(number))};
        if (score.Label.isEmpty() && !score.Value.isEmpty())
            score.Label = QString("Score %1").arg(number);
        scores.push_back(score);
        label = std::max(label, int(scores.back().Label.size()));
        value = std::max(value, int(scores.back().Value.size()));
    }
    const auto line = [&](const Score &score) {
        return TDossier::AlignLeft(score.Label, label) + ": " + TDossier::AlignLeft(score.Value, value);
    };
    const bool twoColumns = label + value <= 55;
    const size_t half = twoColumns ? (scores.size() + 1) / 2 : scores.size();
    for (size_t i = 0; i < half; ++i) {
        const Score right = i + half < scores.size() ? scores[i + half] : Score();
        if (!scores[i].Unused() || !right.Unused())
            dossier.PrintReportData(line(scores[i]) + (right.Unused() ? QString() : u' ' + line(right)));
    }
    dossier.PrintBlankLines(1);
    dossier.WordWrap(TDossier::AlignLeft("Comment", label) + ": ", rows.Value(last, "Comment"));
}

void Print_Skill(TDossier &dossier, const QString &kind, const QString &key)
{
    const bool employee = kind == "frmEmployeeMaster";
    if (!MayOpen(employee ? TLoader::LoadSkillForm : TLoader::LoadOrderSkillForm))
        return;
    const DossierRows rows(
        dossier.Database(),
        employee ? Sql("SELECT ES.Skill_ID, ES.Years_Experience, ES.Actual_Job_Experience, ES.Confidence, "
                       "IO.Description, ES.Comment FROM EmployeeSkill ES, IO_Skill IO "
                       "WHERE ES.EMPLOYEE_ID = ? AND ES.Skill_ID = IO.Code ORDER BY ES.Skill_ID",
                       key)
                 : Sql("SELECT Skill_ID, Years_Experience, Actual_Job_Experience, Confidence, Description, Comment "
                       "FROM OrderSkill, IO_Skill WHERE Order_ID = ? AND Skill_ID = Code ORDER BY Skill_ID",
                       key));
    if (!rows.Count() || dossier.Aborted())
        return;
    dossier.PrintSubHeading("Skill Listing");
    const auto dash = [](const QString &text) { return text.isEmpty() ? QString("-") : text; };
    for (int row = 0; row < rows.Count() && !dossier.Aborted(); ++row) {
        const QString experience = rows.Value(row, "Actual_Job_Experience");
        dossier.ListingLine({rows.Value(row, "Skill_ID"), dash(rows.Value(row, "Years_Experience")),
                             experience == "0" || experience.isEmpty() ? "-" : "Yes",
                             dash(dossier.TranslateCode("IO_SkillConfidence", rows.Value(row, "Confidence"))),
                             rows.Value(row, "Description")},
                            {9, 9, 4, 16, -59}, {"Skill ID", "Years Exp", "AJE", "Confidence", "Skill Description"},
                            row == 0);
        if (const QString comment = rows.Value(row, "Comment"); !comment.isEmpty()) {
            dossier.PrintBlankLines(1);
            dossier.WordWrap(QString(42, u' '), "Comment: " + comment);
            dossier.PrintBlankLines(1);
        }
    }
    dossier.EndListing(rows.Count(), " Skills on file.");
}

void Print_Payroll(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeePayrollMaster))
        return;
    dossier.Card("Payroll",
                 QString("SELECT P.*, ") + FederalCertificate + " FROM (" + dossier.AllOf("EmployeePRMaster") +
                     Sql(" WHERE Employee_ID = ?) P", employee),
                 {18, 37, 19, 37}, R"(
Employee ID: Employee_ID | Federal Tax
SSN: ssn(SocialSecurityNumber) | Filing Status: FederalFiling>CodePRFilingFED
Hire Date: HireDate | @Claim: FederalExemptions
Adjusted Hire Date: HireDateAdjusted | Additional Withhold: FederalAdditional
Hire State: HireState>CodePRState | Estimated Withhold: FedEstimatedWith
Birthday: Birthdate | Withholding %: ETPRAdditionalWithPercent
Gender: Gender>CodePRGender | EIC Filing Status: EICFilingStatus>CodePRFilingEIC
Ethnic Origin: EthnicOrigin>CodePREthnicOrigin | W2 Information
Marital Status: MaritalStatus>CodePRMaritalStatus | Statutory: ISW2Statutory?
Pay Grade: PayGrade>IO_PayGrade | Deceased: ISW2Deceased?
Check Handling: CheckHandlingCode>CodePRCheckHandling | Pension Plan: ISW2Pension?
ACA Classification: aca_classification>HEALTHCARE_ACA_CLASSIFICATIONS
Household Employee: IsHousehold942? | Deferred Comp: ISW2DeferredComp?
Medicare Qualified Gov't Employee [38]: IsMedicareGovt? [17] | Legal Rep: ISW2LegalRep?
Withhold New York State Tax Difference [38]: IsNYTaxDifference?
ADE Percent: ADEPercent

Miscellaneous

U.S. Citizenship and Immigration Services | Custom
Citizen: IsCitizenUS? | =Payroll_UD_1: UserDefined1
I-9 Date Verified [29]: I9VerifiedDate [26] | =Payroll_UD_2: UserDefined2
Alternate Document ID [29]: I9Document1Number [26] | =Payroll_UD_3: UserDefined3
Alternate Document Expiration [29]: I9Document1ExpireDate [26]

 | Miscellaneous Information
 | Smoker: IsSmoker?
)");
}

void Print_EmployeeStateTax(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeePayrollMaster))
        return;
    dossier.Listing(
        "State Tax Summary",
        Sql("SELECT StateCode, ISNULL(Description, EPRS.FilingStatus) + CASE InActive WHEN 1 THEN ' (inactive)' ELSE '' "
            "END AS Description, "
            "IsExemptBlind + IsExemptBlindSpouse + IsExemptOver65 + IsExemptSelf + IsExemptSpecial + IsExemptSpouse + IsExemptSpouse65 + Dependents + AdditionalAllowance + EstimatedAllowance AS Allowances "
            "FROM dbo.EmployeePRState EPRS LEFT JOIN CodePRFilingStatus IO "
            "ON StateCode = TaxCode AND EPRS.FilingStatus = IO.FilingStatus WHERE EMPLOYEE_ID = ?",
            employee),
        {.Columns = R"(
Code 6: StateCode
Filing Status 64: Description
Allowances 40: Allowances
)",
         .Count = " State Taxes on file.",
         .Empty = "No State Taxes on file."});
}

void Print_EmployeeLocalTax(TDossier &dossier, const QString &employee)
{
    if (!MayOpen(TLoader::LoadEmployeePayrollMaster))
        return;
    dossier.Listing(
        "Local Tax Summary",
        Sql("SELECT LocalCode, ISNULL(Description, EPRL.FilingStatus) + CASE Inactive WHEN 1 THEN ' (inactive)' ELSE '' "
            "END AS Description, Exemptions FROM dbo.EmployeePRLocal EPRL LEFT JOIN CodePRFilingStatus IO "
            "ON LocalCode = TaxCode AND EPRL.FilingStatus = IO.FilingStatus WHERE Employee_ID = ?",
            employee),
        {.Columns = R"(
Code 6: LocalCode
Filing Status 64: Description
Allowances 40: Exemptions
)",
         .Count = " Local Taxes on file.",
         .Empty = "No Local Taxes on file."});
}
