#include "desktop/window/CodeLists.h"

#include "controls/fields/JexCombo.h"
#include "platform/Exception.h"

#include <QFile>

QStringList NAMES;

namespace
{
constexpr char Tables[] =
    "IO_ActivityLevel IO_AssignDecline IO_AssignmentDuration IO_AssignOther IO_AttachTimeslip IO_BankAccountType IO_BusinessEntity IO_Competitor IO_CompetitorInformation IO_ContactAutoPlan IO_ContactCallClass IO_ContactCallTime IO_CreditInformation IO_CreditSource IO_CreditStatus IO_DBPaydex IO_DBRating IO_DivisionLevel IO_DrugTestResult IO_EducationDegree IO_EducationInstitution IO_EmployeeStatus IO_EquipmentProvider IO_EventFrequency IO_FinanceCharge IO_HistoryEvent IO_HistoryMethod IO_IndustryCode IO_SOCCode IO_InterviewAttire IO_InterviewCategory IO_InterviewCommunication IO_InterviewComposure IO_InterviewGrooming IO_InterviewPenmanship IO_InterviewSpeech IO_InvoiceCycle IO_InvoiceCycleEnding IO_MethodPayment IO_Month IO_NoticeRequired IO_OrderClose IO_OrderReason IO_OrderStatus IO_PayGrade IO_TamsinRating IO_PerformanceFrequency IO_RecruitingSource IO_ReferenceRating IO_ReferenceRehire IO_SalesType IO_ServiceArea IO_ShiftAvailability IO_Skill IO_SkillConfidence IO_SmokingPolicy IO_TaskFrequency IO_TerminationCode IO_Transportation IO_USSecurityClearance IO_Weight IO_WorkforceSize CFG_UserProfile CFG_BranchProfile CodeABLEmployeeSize CodeABLSalesSize CodeABLTitle CodeAIMTransferStatus CodeCareerExtendOffer CodeCareerFeeSchedule CodeCareerGuarantee CodeCareerOrderDecline CodeCommissionPlan CodeEmployeeClassification CodeGeoCountry CodeGeoState CodeOrderType CodePayBill CodePRCheckHandling CodePRCostMethod CodePRDeduction CodePREthnicOrigin CodePRFilingEIC CodePRFilingFED CodePRGender CodePRMaritalStatus CodePRState CodePRStateUC CodeResumeStatus CodeRMCostMethod CodeRMInvoiceFormat CodeRMInvoiceHandling CodeRMInvoiceSort CodeRMPaymentTerms CodeRMSalesTax CodeRMStatementCycle CodeSourceCustomer CodeSourceEmployee CodeSourceOrder CodeOrselCollectionFormat CodeOrselTemplateID CodePRLocal CodeOrderPipelineStage PR_TIMECARD_FREQUENCY ESSENTIALSTAFFCARE_LOCATION_TYPES HEALTHCARE_ASSIGNMENT_THRESHOLDS HEALTHCARE_STRATEGIES HEALTHCARE_STABILITY_PERIODS HEALTHCARE_MEASUREMENT_PERIODS HEALTHCARE_COVERAGE_STATUSES HEALTHCARE_ELIGIBILITY_STATUSES HEALTHCARE_ACA_CLASSIFICATIONS CodeEEOCJobCategory WebTimecardEmployeeFormat CodeDFJobEmploymentType CodeDFJobEducation CodeDFJobYearsExperience CodeDFJobTravel CodePRPAPSD HEALTHCARE_HCA_REASONS HEALTHCARE_HCC_REASONS HEALTHCARE_HCD_REASONS HEALTHCARE_HCE_REASONS HEALTHCARE_HCN_REASONS HEALTHCARE_HCO_REASONS OFCCP_DISABILITY_CODES OFCCP_VETERAN_PRE_OFFER_CODES";

constexpr QLatin1StringView DefaultMark("DEFAULT=");

// "description=CCCCC remark", the code in five characters, becomes "code=description - remark".
QStringList Entries(const QStringList &lines)
{
    QStringList entries;
    bool hasDefault = false;
    for (QString line : lines) {
        if (line.startsWith(DefaultMark, Qt::CaseInsensitive)) {
            hasDefault = line.size() > DefaultMark.size();
            if (!hasDefault)
                continue;
            line.remove(0, DefaultMark.size());
        }
        if (const qsizetype sign = line.indexOf(u'='); sign > 0)
            entries << line.mid(sign + 1, 5).trimmed() + u'=' + line.left(sign).trimmed() + QLatin1String(" - ") +
                           line.mid(sign + 7);
    }
    if (!hasDefault)
        entries.prepend(QStringLiteral("NO_DEFAULT"));
    return entries;
}
} // namespace

void RebuildCodeLists(const QString &folder)
{
    FreeCodeLists();
    NAMES = QString::fromLatin1(Tables).split(u' ');

    QFile file(folder + QStringLiteral("IOCODES.INI"));
    if (!file.open(QFile::ReadOnly | QFile::Text))
        throw Exception(
            QStringLiteral("The code lists cannot be read from %1: %2").arg(file.fileName(), file.errorString()));
    std::map<QString, QStringList> sections;
    QStringList *section = nullptr;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        if (line.startsWith(u'['))
            section = &sections[line.mid(1, line.lastIndexOf(u']') - 1).toUpper()];
        else if (section)
            *section << line;
    }
    for (const QString &name : NAMES)
        IOS[name.toUpper()] = Entries(sections[name.toUpper()]);
}

void FreeCodeLists()
{
    NAMES.clear();
    IOS.clear();
}
