IF OBJECT_ID('dbo.OtherCodeLists', 'V') IS NOT NULL DROP VIEW dbo.OtherCodeLists
GO
-- The code lists whose tables have other columns than Code and Description, and those that are a part of one.
CREATE VIEW dbo.OtherCodeLists AS
SELECT 'IO_CreditSource' AS ListName, CONVERT(nvarchar(150), Literal) AS Code,
  CONVERT(nvarchar(254), Literal) AS Description, CONVERT(int, IsDefault) AS IsDefault, 1 AS IsOffered
FROM dbo.IO_CreditSource
UNION ALL SELECT 'CFG_UserProfile', CONVERT(nvarchar(150), User_ID),
  CONVERT(nvarchar(254), RTRIM(First_Name) + ' ' + RTRIM(Last_Name)), 0, CONVERT(int, Active)
FROM dbo.CFG_UserProfile
UNION ALL SELECT 'CFG_BranchProfile', CONVERT(nvarchar(150), Branch_ID), CONVERT(nvarchar(254), Branch_Name), 0,
  CONVERT(int, IsVisible)
FROM dbo.CFG_BranchProfile
UNION ALL SELECT 'CodeGeoState', CONVERT(nvarchar(150), StateCode), CONVERT(nvarchar(254), Description),
  CONVERT(int, IsDefault), 1
FROM dbo.CodeGeoState
UNION ALL SELECT 'ADMINISTRATIVE_PROCESSES', CONVERT(nvarchar(150), process_id), CONVERT(nvarchar(254), Description), 0,
  1
FROM dbo.ADMINISTRATIVE_PROCESSES
UNION ALL SELECT 'AR_INVOICE_DELIVERY_METHODS', CONVERT(nvarchar(150), delivery_method),
  CONVERT(nvarchar(254), delivery_method_description), 0, 1
FROM dbo.AR_INVOICE_DELIVERY_METHODS
UNION ALL SELECT 'BATCH_TYPE', CONVERT(nvarchar(150), Source), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsCreatable)
FROM dbo.BATCH_TYPE
UNION ALL SELECT 'COMPANY', CONVERT(nvarchar(150), CompanyKey), CONVERT(nvarchar(254), Description50), 0, 1
FROM dbo.COMPANY
UNION ALL SELECT 'CodePRFilingStatus', CONVERT(nvarchar(150), FilingStatus), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.CodePRFilingStatus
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
UNION ALL SELECT 'ContactEventMaster', CONVERT(nvarchar(150), Event_ID), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.ContactEventMaster
UNION ALL SELECT 'GL_CHECKBOOK', CONVERT(nvarchar(150), CheckbookKey), CONVERT(nvarchar(254), Description50), 0,
  CONVERT(int, IsVisible)
FROM dbo.GL_CHECKBOOK
UNION ALL SELECT 'GL_CORPORATION', CONVERT(nvarchar(150), dbo.fmt_corporation(Corporation)),
  CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_CORPORATION
UNION ALL SELECT 'GL_DEPARTMENT', CONVERT(nvarchar(150), dbo.fmt_department(Department)),
  CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.GL_DEPARTMENT
UNION ALL SELECT 'HistoryTemplate', CONVERT(nvarchar(150), CONVERT(nvarchar(10), TemplateKey)),
  CONVERT(nvarchar(254), DescriptionShort), 0, 1
FROM dbo.HistoryTemplate
UNION ALL SELECT 'IO_DOTCode', CONVERT(nvarchar(150), DOT_Code), CONVERT(nvarchar(254), DOT_Title), 0, 1
FROM dbo.IO_DOTCode
UNION ALL SELECT 'IO_SALUTATION', CONVERT(nvarchar(150), Literal), CONVERT(nvarchar(254), Literal),
  CONVERT(int, IsDefault), 1
FROM dbo.IO_SALUTATION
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
UNION ALL SELECT 'portal_site', CONVERT(nvarchar(150), site_id), CONVERT(nvarchar(254), Description), 0, 1
FROM dbo.portal_site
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
