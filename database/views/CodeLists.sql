IF OBJECT_ID('dbo.CodeLists', 'V') IS NOT NULL DROP VIEW dbo.CodeLists
GO
-- Every code list in one: name of the list, code, description, whether it is the default and whether it is offered.
CREATE VIEW dbo.CodeLists AS
SELECT 'IO_ActivityLevel' AS ListName, CONVERT(varchar(150), Code) AS Code, CONVERT(varchar(254), Description) AS Description, CONVERT(int, IsDefault) AS IsDefault, 1 AS IsOffered FROM dbo.IO_ActivityLevel
UNION ALL SELECT 'IO_AssignDecline', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_AssignDecline
UNION ALL SELECT 'IO_AssignmentDuration', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_AssignmentDuration
UNION ALL SELECT 'IO_AssignOther', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_AssignOther
UNION ALL SELECT 'IO_AttachTimeslip', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_AttachTimeslip
UNION ALL SELECT 'IO_BankAccountType', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_BankAccountType
UNION ALL SELECT 'IO_BusinessEntity', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_BusinessEntity
UNION ALL SELECT 'IO_Competitor', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Competitor
UNION ALL SELECT 'IO_CompetitorInformation', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_CompetitorInformation
UNION ALL SELECT 'IO_ContactAutoPlan', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ContactAutoPlan
UNION ALL SELECT 'IO_ContactCallClass', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ContactCallClass
UNION ALL SELECT 'IO_ContactCallTime', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ContactCallTime
UNION ALL SELECT 'IO_CreditInformation', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_CreditInformation
UNION ALL SELECT 'IO_CreditSource', CONVERT(varchar(150), Literal), CONVERT(varchar(254), Literal), CONVERT(int, IsDefault), 1 FROM dbo.IO_CreditSource
UNION ALL SELECT 'IO_CreditStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_CreditStatus
UNION ALL SELECT 'IO_DBPaydex', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_DBPaydex
UNION ALL SELECT 'IO_DBRating', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_DBRating
UNION ALL SELECT 'IO_DivisionLevel', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_DivisionLevel
UNION ALL SELECT 'IO_DrugTestResult', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_DrugTestResult
UNION ALL SELECT 'IO_EducationDegree', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_EducationDegree
UNION ALL SELECT 'IO_EducationInstitution', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_EducationInstitution
UNION ALL SELECT 'IO_EmployeeStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_EmployeeStatus
UNION ALL SELECT 'IO_EquipmentProvider', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_EquipmentProvider
UNION ALL SELECT 'IO_EventFrequency', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_EventFrequency
UNION ALL SELECT 'IO_FinanceCharge', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_FinanceCharge
UNION ALL SELECT 'IO_HistoryEvent', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_HistoryEvent
UNION ALL SELECT 'IO_HistoryMethod', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_HistoryMethod
UNION ALL SELECT 'IO_IndustryCode', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_IndustryCode
UNION ALL SELECT 'IO_SOCCode', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_SOCCode
UNION ALL SELECT 'IO_InterviewAttire', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewAttire
UNION ALL SELECT 'IO_InterviewCategory', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewCategory
UNION ALL SELECT 'IO_InterviewCommunication', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewCommunication
UNION ALL SELECT 'IO_InterviewComposure', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewComposure
UNION ALL SELECT 'IO_InterviewGrooming', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewGrooming
UNION ALL SELECT 'IO_InterviewPenmanship', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewPenmanship
UNION ALL SELECT 'IO_InterviewSpeech', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InterviewSpeech
UNION ALL SELECT 'IO_InvoiceCycle', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InvoiceCycle
UNION ALL SELECT 'IO_InvoiceCycleEnding', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_InvoiceCycleEnding
UNION ALL SELECT 'IO_MethodPayment', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_MethodPayment
UNION ALL SELECT 'IO_Month', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Month
UNION ALL SELECT 'IO_NoticeRequired', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_NoticeRequired
UNION ALL SELECT 'IO_OrderClose', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_OrderClose
UNION ALL SELECT 'IO_OrderReason', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_OrderReason
UNION ALL SELECT 'IO_OrderStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_OrderStatus
UNION ALL SELECT 'IO_PayGrade', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_PayGrade
UNION ALL SELECT 'IO_TamsinRating', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_TamsinRating
UNION ALL SELECT 'IO_PerformanceFrequency', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_PerformanceFrequency
UNION ALL SELECT 'IO_RecruitingSource', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_RecruitingSource
UNION ALL SELECT 'IO_ReferenceRating', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ReferenceRating
UNION ALL SELECT 'IO_ReferenceRehire', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ReferenceRehire
UNION ALL SELECT 'IO_SalesType', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_SalesType
UNION ALL SELECT 'IO_ServiceArea', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ServiceArea
UNION ALL SELECT 'IO_ShiftAvailability', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_ShiftAvailability
UNION ALL SELECT 'IO_Skill', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Skill
UNION ALL SELECT 'IO_SkillConfidence', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_SkillConfidence
UNION ALL SELECT 'IO_SmokingPolicy', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_SmokingPolicy
UNION ALL SELECT 'IO_TaskFrequency', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_TaskFrequency
UNION ALL SELECT 'IO_TerminationCode', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_TerminationCode
UNION ALL SELECT 'IO_Transportation', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Transportation
UNION ALL SELECT 'IO_USSecurityClearance', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_USSecurityClearance
UNION ALL SELECT 'IO_Weight', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Weight
UNION ALL SELECT 'IO_WorkforceSize', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_WorkforceSize
UNION ALL SELECT 'CFG_UserProfile', CONVERT(varchar(150), User_ID), CONVERT(varchar(254), RTRIM(First_Name) + ' ' + RTRIM(Last_Name)), 0, CONVERT(int, Active) FROM dbo.CFG_UserProfile
UNION ALL SELECT 'CFG_BranchProfile', CONVERT(varchar(150), Branch_ID), CONVERT(varchar(254), Branch_Name), 0, CONVERT(int, IsVisible) FROM dbo.CFG_BranchProfile
UNION ALL SELECT 'CodeABLEmployeeSize', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeABLEmployeeSize
UNION ALL SELECT 'CodeABLSalesSize', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeABLSalesSize
UNION ALL SELECT 'CodeABLTitle', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeABLTitle
UNION ALL SELECT 'CodeAIMTransferStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeAIMTransferStatus
UNION ALL SELECT 'CodeCareerExtendOffer', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeCareerExtendOffer
UNION ALL SELECT 'CodeCareerFeeSchedule', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeCareerFeeSchedule
UNION ALL SELECT 'CodeCareerGuarantee', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeCareerGuarantee
UNION ALL SELECT 'CodeCareerOrderDecline', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeCareerOrderDecline
UNION ALL SELECT 'CodeCommissionPlan', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeCommissionPlan
UNION ALL SELECT 'CodeEmployeeClassification', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeEmployeeClassification
UNION ALL SELECT 'CodeGeoCountry', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeGeoCountry
UNION ALL SELECT 'CodeGeoState', CONVERT(varchar(150), StateCode), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeGeoState
UNION ALL SELECT 'CodeOrderType', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeOrderType
UNION ALL SELECT 'CodePayBill', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePayBill
UNION ALL SELECT 'CodePRCheckHandling', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), CONVERT(int, IsVisible) FROM dbo.CodePRCheckHandling
UNION ALL SELECT 'CodePRCostMethod', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRCostMethod
UNION ALL SELECT 'CodePRDeduction', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRDeduction
UNION ALL SELECT 'CodePREthnicOrigin', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePREthnicOrigin
UNION ALL SELECT 'CodePRFilingEIC', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRFilingEIC
UNION ALL SELECT 'CodePRFilingFED', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRFilingFED
UNION ALL SELECT 'CodePRGender', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRGender
UNION ALL SELECT 'CodePRMaritalStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRMaritalStatus
UNION ALL SELECT 'CodePRState', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRState
UNION ALL SELECT 'CodePRStateUC', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRStateUC
UNION ALL SELECT 'CodeResumeStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeResumeStatus
UNION ALL SELECT 'CodeRMCostMethod', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMCostMethod
UNION ALL SELECT 'CodeRMInvoiceFormat', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMInvoiceFormat
UNION ALL SELECT 'CodeRMInvoiceHandling', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMInvoiceHandling
UNION ALL SELECT 'CodeRMInvoiceSort', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMInvoiceSort
UNION ALL SELECT 'CodeRMPaymentTerms', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMPaymentTerms
UNION ALL SELECT 'CodeRMSalesTax', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMSalesTax
UNION ALL SELECT 'CodeRMStatementCycle', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeRMStatementCycle
UNION ALL SELECT 'CodeSourceCustomer', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeSourceCustomer
UNION ALL SELECT 'CodeSourceEmployee', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeSourceEmployee
UNION ALL SELECT 'CodeSourceOrder', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeSourceOrder
UNION ALL SELECT 'CodeOrselCollectionFormat', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeOrselCollectionFormat
UNION ALL SELECT 'CodeOrselTemplateID', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeOrselTemplateID
UNION ALL SELECT 'CodePRLocal', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRLocal
UNION ALL SELECT 'CodeOrderPipelineStage', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeOrderPipelineStage
UNION ALL SELECT 'PR_TIMECARD_FREQUENCY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.PR_TIMECARD_FREQUENCY
UNION ALL SELECT 'ESSENTIALSTAFFCARE_LOCATION_TYPES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.ESSENTIALSTAFFCARE_LOCATION_TYPES
UNION ALL SELECT 'HEALTHCARE_ASSIGNMENT_THRESHOLDS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ASSIGNMENT_THRESHOLDS
UNION ALL SELECT 'HEALTHCARE_STRATEGIES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_STRATEGIES
UNION ALL SELECT 'HEALTHCARE_STABILITY_PERIODS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_STABILITY_PERIODS
UNION ALL SELECT 'HEALTHCARE_MEASUREMENT_PERIODS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_MEASUREMENT_PERIODS
UNION ALL SELECT 'HEALTHCARE_COVERAGE_STATUSES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_COVERAGE_STATUSES
UNION ALL SELECT 'HEALTHCARE_ELIGIBILITY_STATUSES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ELIGIBILITY_STATUSES
UNION ALL SELECT 'HEALTHCARE_ACA_CLASSIFICATIONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS
UNION ALL SELECT 'CodeEEOCJobCategory', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeEEOCJobCategory
UNION ALL SELECT 'WebTimecardEmployeeFormat', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.WebTimecardEmployeeFormat
UNION ALL SELECT 'CodeDFJobEmploymentType', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobEmploymentType
UNION ALL SELECT 'CodeDFJobEducation', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobEducation
UNION ALL SELECT 'CodeDFJobYearsExperience', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobYearsExperience
UNION ALL SELECT 'CodeDFJobTravel', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobTravel
UNION ALL SELECT 'CODEPRPAPSD', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CODEPRPAPSD
UNION ALL SELECT 'HEALTHCARE_HCA_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCA_REASONS
UNION ALL SELECT 'HEALTHCARE_HCC_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCC_REASONS
UNION ALL SELECT 'HEALTHCARE_HCD_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCD_REASONS
UNION ALL SELECT 'HEALTHCARE_HCE_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCE_REASONS
UNION ALL SELECT 'HEALTHCARE_HCN_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCN_REASONS
UNION ALL SELECT 'HEALTHCARE_HCO_REASONS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_HCO_REASONS
UNION ALL SELECT 'OFCCP_DISABILITY_CODES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.OFCCP_DISABILITY_CODES
UNION ALL SELECT 'OFCCP_VETERAN_PRE_OFFER_CODES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.OFCCP_VETERAN_PRE_OFFER_CODES
UNION ALL SELECT 'IO_Credential', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_Credential
UNION ALL SELECT 'IO_AssignmentRequirements', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_AssignmentRequirements
UNION ALL SELECT 'ADMINISTRATIVE_PROCESSES', CONVERT(varchar(150), process_id), CONVERT(varchar(254), Description), 0, 1 FROM dbo.ADMINISTRATIVE_PROCESSES
UNION ALL SELECT 'AP_DISCOUNT_TERMS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.AP_DISCOUNT_TERMS
UNION ALL SELECT 'AP_DOCUMENT_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.AP_DOCUMENT_TYPE
UNION ALL SELECT 'AP_IMPORT_DEDUCTION_GROUP', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.AP_IMPORT_DEDUCTION_GROUP
UNION ALL SELECT 'AP_IMPORT_TIMECARD_GROUP', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.AP_IMPORT_TIMECARD_GROUP
UNION ALL SELECT 'AP_TAX_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.AP_TAX_TYPE
UNION ALL SELECT 'AR_DISCOUNT_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.AR_DISCOUNT_TYPE
UNION ALL SELECT 'AR_DISTRIBUTION_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.AR_DISTRIBUTION_TYPE
UNION ALL SELECT 'AR_INVOICE_DELIVERY_METHODS', CONVERT(varchar(150), delivery_method), CONVERT(varchar(254), delivery_method_description), 0, 1 FROM dbo.AR_INVOICE_DELIVERY_METHODS
UNION ALL SELECT 'AR_PAYMENT_CHARGE_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.AR_PAYMENT_CHARGE_TYPE
UNION ALL SELECT 'BATCH_TYPE', CONVERT(varchar(150), Source), CONVERT(varchar(254), Description50), 0, CONVERT(int, IsCreatable) FROM dbo.BATCH_TYPE
UNION ALL SELECT 'CODEPAYTYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CODEPAYTYPE
UNION ALL SELECT 'COMPANY', CONVERT(varchar(150), CompanyKey), CONVERT(varchar(254), Description50), 0, 1 FROM dbo.COMPANY
UNION ALL SELECT 'CUSTOMITEMS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CUSTOMITEMS
UNION ALL SELECT 'CodeAccountingSummaryClientReserve', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodeAccountingSummaryClientReserve
UNION ALL SELECT 'CodeAccountingSummaryComments', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodeAccountingSummaryComments
UNION ALL SELECT 'CodeAccountingSummaryReportGroup', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodeAccountingSummaryReportGroup
UNION ALL SELECT 'CodeDFJobCategory', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobCategory
UNION ALL SELECT 'CodeDFJobSubCategory', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeDFJobSubCategory
UNION ALL SELECT 'CodeEarningsType', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeEarningsType
UNION ALL SELECT 'CodeEmployeeAppliedStatus', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeEmployeeAppliedStatus
UNION ALL SELECT 'CodeEmployeeSpecialty', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeEmployeeSpecialty
UNION ALL SELECT 'CodePRFilingStatus', CONVERT(varchar(150), FilingStatus), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodePRFilingStatus
UNION ALL SELECT 'CodePRPercFedAZ', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRPercFedAZ
UNION ALL SELECT 'CodePRRateNJ', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRRateNJ
UNION ALL SELECT 'CodePRWithholdCT', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePRWithholdCT
UNION ALL SELECT 'CodePayCardFormat', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodePayCardFormat
UNION ALL SELECT 'CodeQueryFormat', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeQueryFormat
UNION ALL SELECT 'CodeResumeTemplate', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeResumeTemplate
UNION ALL SELECT 'CodeSMSCarrier', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeSMSCarrier
UNION ALL SELECT 'CodeSick', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description50), CONVERT(int, IsDefault), 1 - CONVERT(int, Inactive) FROM dbo.CodeSick
UNION ALL SELECT 'CodeTBCategories', CONVERT(varchar(150), Description), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeTBCategories
UNION ALL SELECT 'CodeTBHourRules', CONVERT(varchar(150), Description), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeTBHourRules
UNION ALL SELECT 'CodeVacation', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description50), CONVERT(int, IsDefault), 1 - CONVERT(int, Inactive) FROM dbo.CodeVacation
UNION ALL SELECT 'CodeVendorClassification', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.CodeVendorClassification
UNION ALL SELECT 'ContactEventMaster', CONVERT(varchar(150), Event_ID), CONVERT(varchar(254), Description), 0, 1 FROM dbo.ContactEventMaster
UNION ALL SELECT 'DAYOFWEEK', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.DAYOFWEEK
UNION ALL SELECT 'GL_ACCOUNT_CATEGORY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_ACCOUNT_CATEGORY
UNION ALL SELECT 'GL_BATCH_FREQUENCY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_BATCH_FREQUENCY
UNION ALL SELECT 'GL_BATCH_STATUS', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.GL_BATCH_STATUS
UNION ALL SELECT 'GL_CHECKBOOK', CONVERT(varchar(150), CheckbookKey), CONVERT(varchar(254), Description50), 0, CONVERT(int, IsVisible) FROM dbo.GL_CHECKBOOK
UNION ALL SELECT 'GL_CORPORATION', CONVERT(varchar(150), dbo.fmt_corporation(Corporation)), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_CORPORATION
UNION ALL SELECT 'GL_DEPARTMENT', CONVERT(varchar(150), dbo.fmt_department(Department)), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_DEPARTMENT
UNION ALL SELECT 'GL_JOURNAL_TYPE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_JOURNAL_TYPE
UNION ALL SELECT 'HEALTHCARE_ACA_ADMIN_STATUSES', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ACA_ADMIN_STATUSES
UNION ALL SELECT 'HEALTHCARE_ACA_BASEDUPON_DATE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ACA_BASEDUPON_DATE
UNION ALL SELECT 'HEALTHCARE_ACA_BASELINE_DATE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.HEALTHCARE_ACA_BASELINE_DATE
UNION ALL SELECT 'HistoryTemplate', CONVERT(varchar(150), CONVERT(varchar(10), TemplateKey)), CONVERT(varchar(254), DescriptionShort), 0, 1 FROM dbo.HistoryTemplate
UNION ALL SELECT 'IO_DOTCode', CONVERT(varchar(150), DOT_Code), CONVERT(varchar(254), DOT_Title), 0, 1 FROM dbo.IO_DOTCode
UNION ALL SELECT 'IO_SALUTATION', CONVERT(varchar(150), Literal), CONVERT(varchar(254), Literal), CONVERT(int, IsDefault), 1 FROM dbo.IO_SALUTATION
UNION ALL SELECT 'IO_SkillChart', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.IO_SkillChart
UNION ALL SELECT 'IO_Title', CONVERT(varchar(150), Literal), CONVERT(varchar(254), Literal), CONVERT(int, IsDefault), 1 FROM dbo.IO_Title
UNION ALL SELECT 'JobBillCode', CONVERT(varchar(150), Billing_Code), CONVERT(varchar(254), Billing_Description), 0, CONVERT(int, IsVisible) FROM dbo.JobBillCode
UNION ALL SELECT 'ONBOARDING_STATUS_CODES', CONVERT(varchar(150), onboarding_status_id), CONVERT(varchar(254), name), 0, 1 FROM dbo.ONBOARDING_STATUS_CODES
UNION ALL SELECT 'PR_DEDUCTION', CONVERT(varchar(150), DeductionKey), CONVERT(varchar(254), Description50), 0, CONVERT(int, IsVisible) FROM dbo.PR_DEDUCTION
UNION ALL SELECT 'PR_DEDUCTION_CALCULATION', CONVERT(varchar(150), CalculationKey), CONVERT(varchar(254), Description50), 0, 1 FROM dbo.PR_DEDUCTION_CALCULATION
UNION ALL SELECT 'PR_DEDUCTION_CLASSIFICATION', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, CONVERT(int, IsVisible) FROM dbo.PR_DEDUCTION_CLASSIFICATION
UNION ALL SELECT 'PR_DEDUCTION_FREQUENCY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.PR_DEDUCTION_FREQUENCY
UNION ALL SELECT 'PR_GREENSHADES_OPTION', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, CONVERT(int, IsVisible) FROM dbo.PR_GREENSHADES_OPTION
UNION ALL SELECT 'PR_POSITIVE_PAY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.PR_POSITIVE_PAY
UNION ALL SELECT 'PR_TAX_GROUP', CONVERT(varchar(150), PRTaxGroupKey), CONVERT(varchar(254), CompanyName1), 0, CONVERT(int, IsVisible) FROM dbo.PR_TAX_GROUP
UNION ALL SELECT 'VendorAffiliated', CONVERT(varchar(150), Vendor_ID), CONVERT(varchar(254), Vendor_Name), 0, CONVERT(int, Active) FROM dbo.VendorAffiliated
UNION ALL SELECT 'WCCode', CONVERT(varchar(150), WCCode), CONVERT(varchar(254), Description50), 0, CONVERT(int, IsVisible) FROM dbo.WCCode
UNION ALL SELECT 'WorksiteSupplement', CONVERT(varchar(150), Supplement_ID), CONVERT(varchar(254), Description), 0, 1 FROM dbo.WorksiteSupplement
UNION ALL SELECT 'gl_account_closing_type', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.gl_account_closing_type
UNION ALL SELECT 'portal_contact_ar_access', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.portal_contact_ar_access
UNION ALL SELECT 'portal_contact_order_access', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), CONVERT(int, IsDefault), 1 FROM dbo.portal_contact_order_access
UNION ALL SELECT 'portal_site', CONVERT(varchar(150), site_id), CONVERT(varchar(254), Description), 0, 1 FROM dbo.portal_site
UNION ALL SELECT 'portal_timecard_notify_type', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.portal_timecard_notify_type
UNION ALL SELECT 'CFG_USERPROFILE_ACTIVE', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CFG_USERPROFILE_ACTIVE
UNION ALL SELECT 'CODEPRCHECKHANDLING_VISIBLE_ONLY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CODEPRCHECKHANDLING_VISIBLE_ONLY
UNION ALL SELECT 'CODESICK_ACTIVE_ONLY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CODESICK_ACTIVE_ONLY
UNION ALL SELECT 'CODEVACATION_ACTIVE_ONLY', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CODEVACATION_ACTIVE_ONLY
UNION ALL SELECT 'CodePayBillNoACAFee', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodePayBillNoACAFee
UNION ALL SELECT 'CodePayBillHourlyTypesOnlyBrevane', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.CodePayBillHourlyTypesOnlyBrevane
UNION ALL SELECT 'VacSickPayoutCodes', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.VacSickPayoutCodes
UNION ALL SELECT 'PR_TAX_GROUP_ALL', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.PR_TAX_GROUP_ALL
UNION ALL SELECT 'PR_TAX_GROUP_ALL_COMBINED', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.PR_TAX_GROUP_ALL_COMBINED
UNION ALL SELECT 'PR_TAX_GROUP_COMBINED', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.PR_TAX_GROUP_COMBINED
UNION ALL SELECT 'GL_CHECKBOOK_DD', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_CHECKBOOK_DD
UNION ALL SELECT 'GL_CHECKBOOK_PC', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.GL_CHECKBOOK_PC
UNION ALL SELECT 'io_State', CONVERT(varchar(150), Code), CONVERT(varchar(254), Description), 0, 1 FROM dbo.io_State
UNION ALL SELECT 'IMPORT_TC_PAYCODE_FORMAT', CONVERT(varchar(10), Format_ID), CONVERT(varchar(254), Format_Name), 0, 1 FROM dbo.IMPORT_TC_PAYCODE_FORMAT
GO
