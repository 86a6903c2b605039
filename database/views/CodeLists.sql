IF OBJECT_ID('dbo.CodeLists', 'V') IS NOT NULL DROP VIEW dbo.CodeLists
GO
-- Every code list in one: name of the list, code, description, whether it is the default and whether it is offered.
CREATE VIEW dbo.CodeLists AS
SELECT 'IO_ActivityLevel' AS ListName, CONVERT(nvarchar(150), Code) AS Code,
  CONVERT(nvarchar(254), Description) AS Description, CONVERT(int, IsDefault) AS IsDefault, 1 AS IsOffered
FROM dbo.IO_ActivityLevel
UNION ALL SELECT 'IO_AssignDecline', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_AssignDecline
UNION ALL SELECT 'IO_AssignmentDuration', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_AssignmentDuration
UNION ALL SELECT 'IO_AssignOther', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_AssignOther
UNION ALL SELECT 'IO_AttachTimeslip', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_AttachTimeslip
UNION ALL SELECT 'IO_BankAccountType', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_BankAccountType
UNION ALL SELECT 'IO_BusinessEntity', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_BusinessEntity
UNION ALL SELECT 'IO_Competitor', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_Competitor
UNION ALL SELECT 'IO_CompetitorInformation', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_CompetitorInformation
UNION ALL SELECT 'IO_ContactAutoPlan', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ContactAutoPlan
UNION ALL SELECT 'IO_ContactCallClass', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ContactCallClass
UNION ALL SELECT 'IO_ContactCallTime', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ContactCallTime
UNION ALL SELECT 'IO_CreditInformation', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_CreditInformation
UNION ALL SELECT 'IO_CreditSource', CONVERT(nvarchar(150), Literal), CONVERT(nvarchar(254), Literal),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_CreditSource
UNION ALL SELECT 'IO_CreditStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_CreditStatus
UNION ALL SELECT 'IO_DBPaydex', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_DBPaydex
UNION ALL SELECT 'IO_DBRating', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_DBRating
UNION ALL SELECT 'IO_DivisionLevel', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_DivisionLevel
UNION ALL SELECT 'IO_DrugTestResult', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_DrugTestResult
UNION ALL SELECT 'IO_EducationDegree', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_EducationDegree
UNION ALL SELECT 'IO_EducationInstitution', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_EducationInstitution
UNION ALL SELECT 'IO_EmployeeStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_EmployeeStatus
UNION ALL SELECT 'IO_EquipmentProvider', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_EquipmentProvider
UNION ALL SELECT 'IO_EventFrequency', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_EventFrequency
UNION ALL SELECT 'IO_FinanceCharge', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_FinanceCharge
UNION ALL SELECT 'IO_HistoryEvent', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_HistoryEvent
UNION ALL SELECT 'IO_HistoryMethod', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_HistoryMethod
UNION ALL SELECT 'IO_IndustryCode', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_IndustryCode
UNION ALL SELECT 'IO_SOCCode', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SOCCode
UNION ALL SELECT 'IO_InterviewAttire', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewAttire
UNION ALL SELECT 'IO_InterviewCategory', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewCategory
UNION ALL SELECT 'IO_InterviewCommunication', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewCommunication
UNION ALL SELECT 'IO_InterviewComposure', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewComposure
UNION ALL SELECT 'IO_InterviewGrooming', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewGrooming
UNION ALL SELECT 'IO_InterviewPenmanship', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewPenmanship
UNION ALL SELECT 'IO_InterviewSpeech', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InterviewSpeech
UNION ALL SELECT 'IO_InvoiceCycle', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InvoiceCycle
UNION ALL SELECT 'IO_InvoiceCycleEnding', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_InvoiceCycleEnding
UNION ALL SELECT 'IO_MethodPayment', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_MethodPayment
UNION ALL SELECT 'IO_Month', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), CONVERT(int, IsDefault),
  1
FROM dbo.IO_Month
UNION ALL SELECT 'IO_NoticeRequired', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_NoticeRequired
UNION ALL SELECT 'IO_OrderClose', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_OrderClose
UNION ALL SELECT 'IO_OrderReason', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_OrderReason
UNION ALL SELECT 'IO_OrderStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_OrderStatus
UNION ALL SELECT 'IO_PayGrade', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_PayGrade
UNION ALL SELECT 'IO_TamsinRating', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_TamsinRating
UNION ALL SELECT 'IO_PerformanceFrequency', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_PerformanceFrequency
UNION ALL SELECT 'IO_RecruitingSource', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_RecruitingSource
UNION ALL SELECT 'IO_ReferenceRating', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ReferenceRating
UNION ALL SELECT 'IO_ReferenceRehire', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ReferenceRehire
UNION ALL SELECT 'IO_SalesType', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SalesType
UNION ALL SELECT 'IO_ServiceArea', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ServiceArea
UNION ALL SELECT 'IO_ShiftAvailability', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_ShiftAvailability
UNION ALL SELECT 'IO_Skill', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), CONVERT(int, IsDefault),
  1
FROM dbo.IO_Skill
UNION ALL SELECT 'IO_SkillConfidence', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SkillConfidence
UNION ALL SELECT 'IO_SmokingPolicy', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SmokingPolicy
UNION ALL SELECT 'IO_TaskFrequency', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_TaskFrequency
UNION ALL SELECT 'IO_TerminationCode', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_TerminationCode
UNION ALL SELECT 'IO_Transportation', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_Transportation
UNION ALL SELECT 'IO_USSecurityClearance', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_USSecurityClearance
UNION ALL SELECT 'IO_Weight', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_Weight
UNION ALL SELECT 'IO_WorkforceSize', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_WorkforceSize
UNION ALL SELECT 'CFG_UserProfile', CONVERT(nvarchar(150), User_ID),
  CONVERT(nvarchar(254), RTRIM(First_Name) + ' ' + RTRIM(Last_Name)), 0, CONVERT(int, Active)
FROM dbo.CFG_UserProfile
UNION ALL SELECT 'CFG_BranchProfile', CONVERT(nvarchar(150), Branch_ID), CONVERT(nvarchar(254), Branch_Name), 0,
  CONVERT(int, IsVisible)
FROM dbo.CFG_BranchProfile
UNION ALL SELECT 'CodeABLEmployeeSize', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeABLEmployeeSize
UNION ALL SELECT 'CodeABLSalesSize', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeABLSalesSize
UNION ALL SELECT 'CodeABLTitle', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeABLTitle
UNION ALL SELECT 'CodeAIMTransferStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeAIMTransferStatus
UNION ALL SELECT 'CodeCareerExtendOffer', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeCareerExtendOffer
UNION ALL SELECT 'CodeCareerFeeSchedule', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeCareerFeeSchedule
UNION ALL SELECT 'CodeCareerGuarantee', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeCareerGuarantee
UNION ALL SELECT 'CodeCareerOrderDecline', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeCareerOrderDecline
UNION ALL SELECT 'CodeCommissionPlan', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeCommissionPlan
UNION ALL SELECT 'CodeEmployeeClassification', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeEmployeeClassification
UNION ALL SELECT 'CodeGeoCountry', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeGeoCountry
UNION ALL SELECT 'CodeGeoState', CONVERT(nvarchar(150), StateCode), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeGeoState
UNION ALL SELECT 'CodeOrderType', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeOrderType
UNION ALL SELECT 'CodePayBill', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePayBill
UNION ALL SELECT 'CodePRCheckHandling', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), CONVERT(int, IsVisible)
FROM dbo.CodePRCheckHandling
UNION ALL SELECT 'CodePRCostMethod', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRCostMethod
UNION ALL SELECT 'CodePRDeduction', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRDeduction
UNION ALL SELECT 'CodePREthnicOrigin', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePREthnicOrigin
UNION ALL SELECT 'CodePRFilingEIC', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRFilingEIC
UNION ALL SELECT 'CodePRFilingFED', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRFilingFED
UNION ALL SELECT 'CodePRGender', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRGender
UNION ALL SELECT 'CodePRMaritalStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRMaritalStatus
UNION ALL SELECT 'CodePRState', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRState
UNION ALL SELECT 'CodePRStateUC', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRStateUC
UNION ALL SELECT 'CodeResumeStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeResumeStatus
UNION ALL SELECT 'CodeRMCostMethod', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMCostMethod
UNION ALL SELECT 'CodeRMInvoiceFormat', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMInvoiceFormat
UNION ALL SELECT 'CodeRMInvoiceHandling', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMInvoiceHandling
UNION ALL SELECT 'CodeRMInvoiceSort', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMInvoiceSort
UNION ALL SELECT 'CodeRMPaymentTerms', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMPaymentTerms
UNION ALL SELECT 'CodeRMSalesTax', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMSalesTax
UNION ALL SELECT 'CodeRMStatementCycle', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeRMStatementCycle
UNION ALL SELECT 'CodeSourceCustomer', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeSourceCustomer
UNION ALL SELECT 'CodeSourceEmployee', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeSourceEmployee
UNION ALL SELECT 'CodeSourceOrder', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeSourceOrder
UNION ALL SELECT 'CodeOrselCollectionFormat', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeOrselCollectionFormat
UNION ALL SELECT 'CodeOrselTemplateID', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeOrselTemplateID
UNION ALL SELECT 'CodePRLocal', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRLocal
UNION ALL SELECT 'CodeOrderPipelineStage', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeOrderPipelineStage
UNION ALL SELECT 'PR_TIMECARD_FREQUENCY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.PR_TIMECARD_FREQUENCY
UNION ALL SELECT 'ESSENTIALSTAFFCARE_LOCATION_TYPES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.ESSENTIALSTAFFCARE_LOCATION_TYPES
UNION ALL SELECT 'HEALTHCARE_ASSIGNMENT_THRESHOLDS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ASSIGNMENT_THRESHOLDS
UNION ALL SELECT 'HEALTHCARE_STRATEGIES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_STRATEGIES
UNION ALL SELECT 'HEALTHCARE_STABILITY_PERIODS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_STABILITY_PERIODS
UNION ALL SELECT 'HEALTHCARE_MEASUREMENT_PERIODS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_MEASUREMENT_PERIODS
UNION ALL SELECT 'HEALTHCARE_COVERAGE_STATUSES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_COVERAGE_STATUSES
UNION ALL SELECT 'HEALTHCARE_ELIGIBILITY_STATUSES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ELIGIBILITY_STATUSES
UNION ALL SELECT 'HEALTHCARE_ACA_CLASSIFICATIONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS
UNION ALL SELECT 'CodeEEOCJobCategory', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeEEOCJobCategory
UNION ALL SELECT 'WebTimecardEmployeeFormat', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.WebTimecardEmployeeFormat
UNION ALL SELECT 'CodeDFJobEmploymentType', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobEmploymentType
UNION ALL SELECT 'CodeDFJobEducation', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobEducation
UNION ALL SELECT 'CodeDFJobYearsExperience', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobYearsExperience
UNION ALL SELECT 'CodeDFJobTravel', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobTravel
UNION ALL SELECT 'CODEPRPAPSD', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CODEPRPAPSD
UNION ALL SELECT 'HEALTHCARE_HCA_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCA_REASONS
UNION ALL SELECT 'HEALTHCARE_HCC_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCC_REASONS
UNION ALL SELECT 'HEALTHCARE_HCD_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCD_REASONS
UNION ALL SELECT 'HEALTHCARE_HCE_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCE_REASONS
UNION ALL SELECT 'HEALTHCARE_HCN_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCN_REASONS
UNION ALL SELECT 'HEALTHCARE_HCO_REASONS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_HCO_REASONS
UNION ALL SELECT 'OFCCP_DISABILITY_CODES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.OFCCP_DISABILITY_CODES
UNION ALL SELECT 'OFCCP_VETERAN_PRE_OFFER_CODES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.OFCCP_VETERAN_PRE_OFFER_CODES
UNION ALL SELECT 'IO_Credential', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_Credential
UNION ALL SELECT 'IO_AssignmentRequirements', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_AssignmentRequirements
UNION ALL SELECT 'ADMINISTRATIVE_PROCESSES', CONVERT(nvarchar(150), process_id), CONVERT(nvarchar(254), Description), 0,
  1
FROM dbo.ADMINISTRATIVE_PROCESSES
UNION ALL SELECT 'AP_DISCOUNT_TERMS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.AP_DISCOUNT_TERMS
UNION ALL SELECT 'AP_DOCUMENT_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.AP_DOCUMENT_TYPE
UNION ALL SELECT 'AP_IMPORT_DEDUCTION_GROUP', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.AP_IMPORT_DEDUCTION_GROUP
UNION ALL SELECT 'AP_IMPORT_TIMECARD_GROUP', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.AP_IMPORT_TIMECARD_GROUP
UNION ALL SELECT 'AP_TAX_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.AP_TAX_TYPE
UNION ALL SELECT 'AR_DISCOUNT_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.AR_DISCOUNT_TYPE
UNION ALL SELECT 'AR_DISTRIBUTION_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.AR_DISTRIBUTION_TYPE
UNION ALL SELECT 'AR_INVOICE_DELIVERY_METHODS', CONVERT(nvarchar(150), delivery_method),
  CONVERT(nvarchar(254), delivery_method_description), 0, 1
FROM dbo.AR_INVOICE_DELIVERY_METHODS
UNION ALL SELECT 'AR_PAYMENT_CHARGE_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.AR_PAYMENT_CHARGE_TYPE
UNION ALL SELECT 'BATCH_TYPE', CONVERT(nvarchar(150), Source), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsCreatable)
FROM dbo.BATCH_TYPE
UNION ALL SELECT 'CODEPAYTYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CODEPAYTYPE
UNION ALL SELECT 'COMPANY', CONVERT(nvarchar(150), CompanyKey), CONVERT(nvarchar(254), Description50), 0, 1
FROM dbo.COMPANY
UNION ALL SELECT 'CUSTOMITEMS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CUSTOMITEMS
UNION ALL SELECT 'CodeAccountingSummaryClientReserve', CONVERT(nvarchar(150), Code),
  CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CodeAccountingSummaryClientReserve
UNION ALL SELECT 'CodeAccountingSummaryComments', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0,
  1
FROM dbo.CodeAccountingSummaryComments
UNION ALL SELECT 'CodeAccountingSummaryReportGroup', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  0, 1
FROM dbo.CodeAccountingSummaryReportGroup
UNION ALL SELECT 'CodeDFJobCategory', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobCategory
UNION ALL SELECT 'CodeDFJobSubCategory', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeDFJobSubCategory
UNION ALL SELECT 'CodeEarningsType', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeEarningsType
UNION ALL SELECT 'CodeEmployeeAppliedStatus', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeEmployeeAppliedStatus
UNION ALL SELECT 'CodeEmployeeSpecialty', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeEmployeeSpecialty
UNION ALL SELECT 'CodePRFilingStatus', CONVERT(nvarchar(150), FilingStatus), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CodePRFilingStatus
UNION ALL SELECT 'CodePRPercFedAZ', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRPercFedAZ
UNION ALL SELECT 'CodePRRateNJ', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRRateNJ
UNION ALL SELECT 'CodePRWithholdCT', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePRWithholdCT
UNION ALL SELECT 'CodePayCardFormat', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodePayCardFormat
UNION ALL SELECT 'CodeQueryFormat', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeQueryFormat
UNION ALL SELECT 'CodeResumeTemplate', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeResumeTemplate
UNION ALL SELECT 'CodeSMSCarrier', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeSMSCarrier
UNION ALL SELECT 'CodeSick', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description50),
  CONVERT(int, IsDefault), 1 - CONVERT(int, Inactive)
FROM dbo.CodeSick
UNION ALL SELECT 'CodeTBCategories', CONVERT(nvarchar(150), Description), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeTBCategories
UNION ALL SELECT 'CodeTBHourRules', CONVERT(nvarchar(150), Description), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeTBHourRules
UNION ALL SELECT 'CodeVacation', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description50),
  CONVERT(int, IsDefault), 1 - CONVERT(int, Inactive)
FROM dbo.CodeVacation
UNION ALL SELECT 'CodeVendorClassification', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeVendorClassification
UNION ALL SELECT 'ContactEventMaster', CONVERT(nvarchar(150), Event_ID), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.ContactEventMaster
UNION ALL SELECT 'DAYOFWEEK', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1 FROM dbo.DAYOFWEEK
UNION ALL SELECT 'GL_ACCOUNT_CATEGORY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_ACCOUNT_CATEGORY
UNION ALL SELECT 'GL_BATCH_FREQUENCY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_BATCH_FREQUENCY
UNION ALL SELECT 'GL_BATCH_STATUS', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.GL_BATCH_STATUS
UNION ALL SELECT 'GL_CHECKBOOK', CONVERT(nvarchar(150), CheckbookKey), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsVisible)
FROM dbo.GL_CHECKBOOK
UNION ALL SELECT 'GL_CORPORATION', CONVERT(nvarchar(150), dbo.fmt_corporation(Corporation)),
  CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_CORPORATION
UNION ALL SELECT 'GL_DEPARTMENT', CONVERT(nvarchar(150), dbo.fmt_department(Department)),
  CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_DEPARTMENT
UNION ALL SELECT 'GL_JOURNAL_TYPE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_JOURNAL_TYPE
UNION ALL SELECT 'HEALTHCARE_ACA_ADMIN_STATUSES', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ACA_ADMIN_STATUSES
UNION ALL SELECT 'HEALTHCARE_ACA_BASEDUPON_DATE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ACA_BASEDUPON_DATE
UNION ALL SELECT 'HEALTHCARE_ACA_BASELINE_DATE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.HEALTHCARE_ACA_BASELINE_DATE
UNION ALL SELECT 'HistoryTemplate', CONVERT(nvarchar(150), CONVERT(nvarchar(10), TemplateKey)),
  CONVERT(nvarchar(254), DescriptionShort), 0, 1
FROM dbo.HistoryTemplate
UNION ALL SELECT 'IO_DOTCode', CONVERT(nvarchar(150), DOT_Code), CONVERT(nvarchar(254), DOT_Title), 0, 1
FROM dbo.IO_DOTCode
UNION ALL SELECT 'IO_SALUTATION', CONVERT(nvarchar(150), Literal), CONVERT(nvarchar(254), Literal),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SALUTATION
UNION ALL SELECT 'IO_SkillChart', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SkillChart
UNION ALL SELECT 'IO_Title', CONVERT(nvarchar(150), Literal), CONVERT(nvarchar(254), Literal), CONVERT(int, IsDefault),
  1
FROM dbo.IO_Title
UNION ALL SELECT 'JobBillCode', CONVERT(nvarchar(150), Billing_Code), CONVERT(nvarchar(254), Billing_Description), 0,
  CONVERT(int, IsVisible)
FROM dbo.JobBillCode
UNION ALL SELECT 'ONBOARDING_STATUS_CODES', CONVERT(nvarchar(150), onboarding_status_id), CONVERT(nvarchar(254), name),
  0, 1
FROM dbo.ONBOARDING_STATUS_CODES
UNION ALL SELECT 'PR_DEDUCTION', CONVERT(nvarchar(150), DeductionKey), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsVisible)
FROM dbo.PR_DEDUCTION
UNION ALL SELECT 'PR_DEDUCTION_CALCULATION', CONVERT(nvarchar(150), CalculationKey),
  CONVERT(nvarchar(254), Description50), 0, 1
FROM dbo.PR_DEDUCTION_CALCULATION
UNION ALL SELECT 'PR_DEDUCTION_CLASSIFICATION', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0,
  CONVERT(int, IsVisible)
FROM dbo.PR_DEDUCTION_CLASSIFICATION
UNION ALL SELECT 'PR_DEDUCTION_FREQUENCY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.PR_DEDUCTION_FREQUENCY
UNION ALL SELECT 'PR_GREENSHADES_OPTION', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0,
  CONVERT(int, IsVisible)
FROM dbo.PR_GREENSHADES_OPTION
UNION ALL SELECT 'PR_POSITIVE_PAY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.PR_POSITIVE_PAY
UNION ALL SELECT 'PR_TAX_GROUP', CONVERT(nvarchar(150), PRTaxGroupKey), CONVERT(nvarchar(254), CompanyName1), 0,
  CONVERT(int, IsVisible)
FROM dbo.PR_TAX_GROUP
UNION ALL SELECT 'VendorAffiliated', CONVERT(nvarchar(150), Vendor_ID), CONVERT(nvarchar(254), Vendor_Name), 0,
  CONVERT(int, Active)
FROM dbo.VendorAffiliated
UNION ALL SELECT 'WCCode', CONVERT(nvarchar(150), WCCode), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsVisible)
FROM dbo.WCCode
UNION ALL SELECT 'WorksiteSupplement', CONVERT(nvarchar(150), Supplement_ID), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.WorksiteSupplement
UNION ALL SELECT 'gl_account_closing_type', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.gl_account_closing_type
UNION ALL SELECT 'portal_contact_ar_access', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.portal_contact_ar_access
UNION ALL SELECT 'portal_contact_order_access', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.portal_contact_order_access
UNION ALL SELECT 'portal_site', CONVERT(nvarchar(150), site_id), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.portal_site
UNION ALL SELECT 'portal_timecard_notify_type', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.portal_timecard_notify_type
UNION ALL SELECT 'CFG_USERPROFILE_ACTIVE', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CFG_USERPROFILE_ACTIVE
UNION ALL SELECT 'CODEPRCHECKHANDLING_VISIBLE_ONLY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  0, 1
FROM dbo.CODEPRCHECKHANDLING_VISIBLE_ONLY
UNION ALL SELECT 'CODESICK_ACTIVE_ONLY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CODESICK_ACTIVE_ONLY
UNION ALL SELECT 'CODEVACATION_ACTIVE_ONLY', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CODEVACATION_ACTIVE_ONLY
UNION ALL SELECT 'CodePayBillNoACAFee', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CodePayBillNoACAFee
UNION ALL SELECT 'CodePayBillHourlyTypesOnlyBrevane', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description),
  0, 1
FROM dbo.CodePayBillHourlyTypesOnlyBrevane
UNION ALL SELECT 'VacSickPayoutCodes', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.VacSickPayoutCodes
UNION ALL SELECT 'PR_TAX_GROUP_ALL', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.PR_TAX_GROUP_ALL
UNION ALL SELECT 'PR_TAX_GROUP_ALL_COMBINED', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.PR_TAX_GROUP_ALL_COMBINED
UNION ALL SELECT 'PR_TAX_GROUP_COMBINED', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.PR_TAX_GROUP_COMBINED
UNION ALL SELECT 'GL_CHECKBOOK_DD', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_CHECKBOOK_DD
UNION ALL SELECT 'GL_CHECKBOOK_PC', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_CHECKBOOK_PC
UNION ALL SELECT 'io_State', CONVERT(nvarchar(150), Code), CONVERT(nvarchar(254), Description), 0, 1 FROM dbo.io_State
UNION ALL SELECT 'IMPORT_TC_PAYCODE_FORMAT', CONVERT(nvarchar(10), Format_ID), CONVERT(nvarchar(254), Format_Name), 0, 1
FROM dbo.IMPORT_TC_PAYCODE_FORMAT
GO
