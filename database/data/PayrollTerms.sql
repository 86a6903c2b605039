-- Filing statuses, deductions and taxes, pay codes, vacation and sick plans.
INSERT INTO dbo.PR_TIMECARD_FREQUENCY (Code, Description, IsDefault, PeriodsPerYear)
SELECT * FROM (VALUES
  ('W', 'Weekly', 1, 52),
  ('B', 'Every two weeks', 0, 26),
  ('S', 'Twice a month', 0, 24),
  ('M', 'Monthly', 0, 12),
  ('D', 'Daily', 0, 260),
  ('Q', 'Quarterly', 0, 4),
  ('Y', 'Yearly', 0, 1)) V (Code, Description, IsDefault, PeriodsPerYear)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_TIMECARD_FREQUENCY T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.CodePRFilingFED (Code, Description, W42020_FederalTaxMethodOnly, IsDefault, IsJexOnly)
SELECT * FROM (VALUES
  ('S', 'Single', 0, 1, 1),
  ('M', 'Married', 0, 0, 1),
  ('MS', 'Married, but withhold at higher single rate', 0, 0, 1),
  ('NRA', 'Nonresident alien', 0, 0, 1),
  ('2020S', 'Single or married filing separately', 1, 0, 1),
  ('2020M', 'Married filing jointly', 1, 0, 1),
  ('2020H', 'Head of household', 1, 0, 1)) V (Code, Description, W42020_FederalTaxMethodOnly, IsDefault, IsJexOnly)
WHERE NOT EXISTS (SELECT * FROM dbo.CodePRFilingFED T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.PR_DEDUCTION_CLASSIFICATION (Code, Description, IsVisible, Steps, Frequency)
SELECT * FROM (VALUES
  ('F', 'Federal taxes', 1, 'M', 'A'),
  ('S', 'State taxes', 1, 'M', 'A'),
  ('LC', 'City taxes', 1, 'M', 'A'),
  ('LN', 'County taxes', 1, 'M', 'A'),
  ('LS', 'School district taxes', 1, 'M', 'A'),
  ('LO', 'Other local taxes', 1, 'M', 'A'),
  ('W', 'Workers'' compensation', 1, 'D', 'A'),
  ('O', 'Other deductions', 1, '1', NULL)) V (Code, Description, IsVisible, Steps, Frequency)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_CLASSIFICATION T WHERE T.Code = V.Code)
GO
INSERT INTO dbo.PR_DEDUCTION_CALCULATION (CalculationKey, Description50)
SELECT * FROM (VALUES
  ('ZERO', 'Nothing'),
  ('MONTH-EARNINGS', 'Percent of monthly earnings'),
  ('AMOUNT', 'Amount'),
  ('PERCENT-GROSS', 'Percent of gross pay'),
  ('PERCENT-DEDUCTION', 'Percent of another deduction'),
  ('PERCENT-FIT', 'Percent of federal income tax'),
  ('PERCENT-MINIMUM-NET', 'Percent, but leave a minimum net pay'),
  ('CHECK-LOW-INCOME', 'No tax below the low-income limit'),
  ('ROUND-DOLLAR', 'Round to whole dollars'),
  ('SUBTRACT-PE-ANNUAL', 'Subtract annual personal exemptions'),
  ('SUBTRACT-DE-ANNUAL', 'Subtract annual dependent exemptions'),
  ('SUBTRACT-EA', 'Subtract estimated allowances'),
  ('SUBTRACT-FICA', 'Subtract social security and Medicare'),
  ('SUBTRACT-FIT', 'Subtract federal income tax'),
  ('SUBTRACT-SD-ANNUAL', 'Subtract the annual standard deduction'),
  ('SUBTRACT-SD-PERCENT', 'Subtract the standard deduction (percent)'),
  ('ADD-2020-OTHER-INCOME', 'Add other income (2020 W-4)'),
  ('SUBTRACT-2020-OTHER-DED', 'Subtract other deductions (2020 W-4)'),
  ('SUBTRACT-2020-SD-ANNUAL', 'Subtract the standard deduction (2020 W-4)'),
  ('SUBTRACT-PE-DEDUCTION', 'Subtract personal credits from the tax'),
  ('SUBTRACT-PE-DEDUCTION-OLD', 'Subtract personal credits (old method)'),
  ('SUBTRACT-DE-DEDUCTION', 'Subtract dependent credits from the tax'),
  ('TAX-PERCENT', 'Flat percent'),
  ('TABLE-INCOME', 'Income table'),
  ('TABLE-INCOME-FIT2020', 'Income table (2020 W-4)'),
  ('TABLE-PE', 'Exemption table'),
  ('SUBTRACT-PE-MUL-TABLE-DED', 'Subtract exemptions by table from the tax'),
  ('TABLE-1-CREDIT', 'Credit table'),
  ('RESERVED FOR LATER USE', 'Low-income table')) V (CalculationKey, Description50)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_CALCULATION T WHERE T.CalculationKey = V.CalculationKey)
GO
INSERT INTO dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION (Classification, CalculationKey, Method, CaptionLevel,
  CaptionLimit, IsPretax)
SELECT * FROM (VALUES
  ('O', 'AMOUNT', 'A', NULL, NULL, 1),
  ('O', 'PERCENT-GROSS', 'P', NULL, NULL, 1),
  ('O', 'PERCENT-MINIMUM-NET', 'P', NULL, NULL, 0),
  ('O', 'MONTH-EARNINGS', 'P', 'Percent by Earnings', 'Monthly Earnings', 1)) V (Classification, CalculationKey,
  Method, CaptionLevel, CaptionLimit, IsPretax)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION T
  WHERE T.Classification = V.Classification AND T.CalculationKey = V.CalculationKey)
GO
-- Taxes are put together from all steps but those of ordinary deductions.
INSERT INTO dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION (Classification, CalculationKey, Method, CaptionLevel,
  CaptionLimit, IsPretax)
SELECT C.Code, K.CalculationKey, CASE WHEN K.CalculationKey = 'TAX-PERCENT' THEN 'P' ELSE 'X' END,
  CASE WHEN K.CalculationKey = 'TAX-PERCENT' THEN 'Percent' END, NULL, 0
FROM dbo.PR_DEDUCTION_CLASSIFICATION C CROSS JOIN dbo.PR_DEDUCTION_CALCULATION K
WHERE C.Steps = 'M' AND K.CalculationKey NOT IN ('AMOUNT', 'PERCENT-GROSS', 'PERCENT-MINIMUM-NET', 'MONTH-EARNINGS')
AND NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION T
  WHERE T.Classification = C.Code AND T.CalculationKey = K.CalculationKey)
GO
INSERT INTO dbo.PR_DEDUCTION (DeductionKey, Description50, Classification, Frequency, IsVisible)
SELECT * FROM (VALUES
  ('FIT', 'Federal income tax', 'F', 'A', 1),
  ('FIT2020', 'Federal income tax (2020 W-4)', 'F', 'A', 1),
  ('OASDI', 'Social security tax', 'F', 'A', 1),
  ('MEDICARE', 'Medicare tax', 'F', 'A', 1),
  ('FUTA', 'Federal unemployment tax', 'F', 'A', 1),
  ('EIC', 'Earned income credit', 'F', 'A', 1),
  ('SUI', 'State unemployment insurance', 'S', 'A', 1),
  ('SDI', 'State disability insurance', 'S', 'A', 1),
  ('SOP1', 'State optional tax 1', 'S', 'A', 1),
  ('SOP2', 'State optional tax 2', 'S', 'A', 1),
  ('SOP3', 'State optional tax 3', 'S', 'A', 1),
  ('IL', 'Illinois income tax', 'S', 'A', 1),
  ('IN', 'Indiana income tax', 'S', 'A', 1),
  ('IA', 'Iowa income tax', 'S', 'A', 1),
  ('WC', 'Workers'' compensation', 'W', 'A', 1)) V (DeductionKey, Description50, Classification, Frequency, IsVisible)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION T WHERE T.DeductionKey = V.DeductionKey)
UPDATE dbo.PR_DEDUCTION SET IsJexOnly = 1 -- payroll asks for them by name
WHERE DeductionKey IN ('FIT', 'FIT2020', 'OASDI', 'MEDICARE', 'FUTA', 'EIC', 'SUI', 'SDI', 'SOP1', 'SOP2', 'SOP3', 'WC')
GO
-- What the agency takes from pay. Involuntary ones come first; insurance is taken before all taxes, savings before
-- income tax.
IF NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION WHERE Classification = 'O')
BEGIN
  INSERT INTO dbo.PR_DEDUCTION (DeductionKey, Description50, Classification, Frequency, IsVisible, IsVoluntary, Step01)
  VALUES
    ('401K', 'Retirement plan', 'O', 'W', 1, 1, 'PERCENT-GROSS'),
    ('HEALTH', 'Health insurance', 'O', 'W', 1, 1, 'AMOUNT'),
    ('UNIFORM', 'Uniform', 'O', 'W', 1, 1, 'AMOUNT'),
    ('ADVANCE', 'Pay advance', 'O', 'W', 1, 1, 'AMOUNT'),
    ('GARN', 'Garnishment', 'O', 'W', 1, 0, 'AMOUNT'),
    ('CHILD', 'Child support', 'O', 'W', 1, 0, 'AMOUNT')
  UPDATE dbo.PR_DEDUCTION
  SET IsPretaxFIT = 1, IsPretaxSIT = 1, IsPretaxCITY = 1, IsPretaxCOUNTY = 1, IsPretaxSCHOOL = 1, IsPretaxLO = 1
  WHERE DeductionKey IN ('401K', 'HEALTH')
  UPDATE dbo.PR_DEDUCTION
  SET IsPretaxOASDI = 1, IsPretaxMED = 1, IsPretaxFUTA = 1, IsPretaxSUI = 1, IsPretaxSDI = 1, IsPretaxSOP1 = 1,
    IsPretaxSOP2 = 1, IsPretaxSOP3 = 1,
    is_healthcare_deduction = 1 WHERE DeductionKey = 'HEALTH'
END
GO
UPDATE dbo.PR_DEDUCTION
SET Creditor = CASE WHEN Description50 LIKE '%support%' OR Description50 LIKE '%alimony%' THEN 'S'
  WHEN Description50 LIKE '%levy%' THEN 'T' ELSE 'C' END
WHERE Classification = 'O' AND IsVoluntary = 0 AND Creditor IS NULL
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePayBill)
BEGIN
  INSERT INTO dbo.CodePayBill (Code, Description, IsDefault, SortOrder, EarningsType, IsShowOnOMAndOA, IsAmountOnly,
    IsCopyPay, CostingPercentPay, CostingPercentBill, IsSubjectFIT, IsSubjectOASDI, IsSubjectMED, IsSubjectFUTA,
    IsSubjectSIT, IsSubjectSUI, IsSubjectSDI, IsSubjectSOP1, IsSubjectSOP2, IsSubjectSOP3, IsSubjectCITY,
    IsSubjectCOUNTY, IsSubjectSCHOOL, IsSubjectLO, IsSubjectDEDUCTION, IsSubjectADE, IsSubjectWC, IsSubjectSalesTax,
    is_healthcare_hours, IsJexOnly)
  VALUES
    ('HOUR', 'Regular hours', 1, 1, 'RG', 1, 0, 1, 100, 100, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    1),
    ('OVER', 'Overtime', 0, 2, 'OT', 1, 0, 1, 150, 150, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1),
    ('DOUBLE', 'Double time', 0, 3, 'DT', 1, 0, 1, 200, 200, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    1),
    ('SICK', 'Sick leave', 0, 4, 'MSC', 0, 0, 0, 100, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0),
    ('VAC', 'Vacation', 0, 5, 'MSC', 0, 0, 0, 100, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0),
    ('HOL', 'Holiday', 0, 6, 'MSC', 0, 0, 0, 100, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0),
    ('TRAIN', 'Training', 0, 7, 'RG', 1, 0, 1, 100, 100, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0),
    ('BONUS', 'Bonus', 0, 8, 'MSC', 0, 1, 0, 100, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 0),
    ('EXPEN', 'Expenses', 0, 9, 'MSC', 0, 1, 1, 100, 100, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0),
    ('MILES', 'Mileage', 0, 10, 'MSC', 0, 0, 1, 100, 100, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0),
    ('CAREER', 'Placement fee', 0, 11, 'MSC', 0, 1, 0, 0, 100, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    1),
    ('EIC', 'Earned income credit', 0, 12, 'EIC', 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    0, 1)
  UPDATE dbo.CodePayBill SET Occurrences = 0 WHERE Code = 'EIC' -- payroll finds it: nobody enters it on a timecard
  UPDATE dbo.CodePayBill SET sales_account = 4100 WHERE Code = 'CAREER'
END
GO
-- So hours can be taken back, even more than a check has. Who has chosen codes for that, or emptied these, keeps it so.
IF NOT EXISTS (SELECT * FROM dbo.CodePayBill WHERE Code = 'ADVANCE')
  AND EXISTS (SELECT * FROM dbo.PR_DEDUCTION WHERE DeductionKey = 'ADVANCE')
  AND NOT EXISTS (SELECT * FROM dbo.JexSysConfig
    WHERE ConfigKey LIKE 'Korvel\Brevane\PRAdvance%Code' AND ValueString > '')
BEGIN
  INSERT INTO dbo.CodePayBill (Code, Description, SortOrder, Occurrences, EarningsType, IsAmountOnly, CostingPercentPay,
    CostingPercentBill)
  SELECT 'ADVANCE', 'Pay advance', MAX(SortOrder) + 1, 0, 'MSC', 1, 0, 0
  FROM dbo.CodePayBill
  UPDATE dbo.JexSysConfig SET ValueString = 'ADVANCE' WHERE ConfigKey LIKE 'Korvel\Brevane\PRAdvance%Code'
END
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeVacation)
INSERT INTO dbo.CodeVacation (Code, Description50, IsDefault, CalcType, RateAmount, BalanceMax, YearlyMax, RolloverMax,
  PayoutPayCode)
VALUES
  ('NONE', 'No vacation', 1, 'P', 0, 0, 0, 0, NULL),
  ('STD', '1 hour per 40 hours worked', 0, 'P', 0.025, 80, 52, 40, 'VAC')
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeSick)
INSERT INTO dbo.CodeSick (Code, Description50, IsDefault, CalcType, RateAmount, BalanceMax, YearlyMax, RolloverMax,
  PayoutPayCode)
VALUES
  ('NONE', 'No paid sick leave', 1, 'P', 0, 0, 0, 0, NULL),
  ('STD', '1 hour per 30 hours worked', 0, 'P', 0.03333, 80, 40, 40, 'SICK')
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeTBHourRules)
INSERT INTO dbo.CodeTBHourRules (Description, PayBillCode, IsDefault) VALUES
  ('Regular', 'HOUR', 1),
  ('Overtime', 'OVER', 0),
  ('Double Time', 'DOUBLE', 0)
GO
INSERT INTO dbo.PR_GREENSHADES_OPTION (Code, Description, IsVisible, file_name_prefix, file_name_suffix, file_extension)
SELECT * FROM (VALUES
  ('TAXREPORT', 'Payroll tax reports', 1, 'greenshades', NULL, '.xml'),
  ('TALXUC', 'Unemployment claims', 1, 'UC', NULL, '.txt'),
  ('TALXTCI', 'Tax credits', 1, 'TCI', NULL, '.txt'),
  ('ESSENTSC', 'Health coverage for hourly employees', 1, 'ESC', NULL, '.txt'),
  ('ESSENTMEC', 'Minimum essential coverage', 0, 'MEC', NULL, '.txt'),
  ('HCOST', 'Import health care costs', 1, NULL, NULL, '.csv'),
  ('ACAEXP', 'Export health coverage data', 1, 'ACA', NULL, '.xlsx')) V (Code, Description, IsVisible,
  file_name_prefix, file_name_suffix, file_extension)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_GREENSHADES_OPTION T WHERE T.Code = V.Code)
GO
-- The tax program knows by these which company sends the file.
INSERT INTO dbo.PR_GREENSHADES_ELEMENTS (ELEMENTTAG, ENTRYTYPE, ORDERING, Context, Description)
SELECT * FROM (VALUES
  ('IsSubmitter', 'No', 1, 'TAXGROUP', '1 for the company that sends the file'),
  ('CompanyID', 'No', 2, 'TAXGROUP', 'Its number in the tax program'),
  ('cZip', 'No', 3, 'TAXGROUP', 'Its postal code there')) V (ELEMENTTAG, ENTRYTYPE, ORDERING, Context, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_GREENSHADES_ELEMENTS T WHERE T.ELEMENTTAG = V.ELEMENTTAG)
GO
INSERT INTO dbo.ADMINISTRATIVE_PROCESSES (process_id, Description, tax_group, date_range, date_field)
SELECT * FROM (VALUES
  ('PRHCUPD01', 'Update health coverage', 'Company', 'Date Range', NULL),
  ('BNROLLOVER', 'Benefit rollover', 'Company', NULL, 'Rollover Date')) V (process_id, Description, tax_group,
  date_range, date_field)
WHERE NOT EXISTS (SELECT * FROM dbo.ADMINISTRATIVE_PROCESSES T WHERE T.process_id = V.process_id)
GO
INSERT INTO dbo.CodeAIMTransferStatus (Code, Description, IsJexOnly, IsDefault)
SELECT * FROM (VALUES
  ('0', 'Editing', 1, 1),
  ('7', 'Proofing OK', 1, 0),
  ('8', 'Proofing Error', 1, 0),
  ('1', 'Approved', 1, 0),
  ('351', 'Sent to payroll', 1, 0),
  ('600', 'Print Pending', 1, 0),
  ('700', 'Completed', 1, 0)) V (Code, Description, IsJexOnly, IsDefault)
WHERE NOT EXISTS (SELECT * FROM dbo.CodeAIMTransferStatus T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCA_REASONS)
INSERT INTO dbo.HEALTHCARE_HCA_REASONS (Code, Description, IsDefault, IsMinimumEssentialCoverage, IsJexOnly) VALUES
  ('MEC', 'Minimum essential coverage', 1, 1, 0),
  ('MV', 'Minimum value plan', 0, 1, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCC_REASONS)
INSERT INTO dbo.HEALTHCARE_HCC_REASONS (Code, Description, IsDefault, IsTerminated, IsJexOnly) VALUES
  ('TRM', 'Employment ended', 1, 1, 0),
  ('CAN', 'Canceled by the employee', 0, 0, 0),
  ('PAY', 'Premium not paid', 0, 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCN_REASONS)
INSERT INTO dbo.HEALTHCARE_HCN_REASONS (Code, Description, IsDefault, No_Offer_Code, IsJexOnly) VALUES
  ('NEL', 'Not eligible', 1, '1H', 0),
  ('NFT', 'Not a full-time employee', 0, '1H', 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCO_REASONS)
INSERT INTO dbo.HEALTHCARE_HCO_REASONS (Code, Description, IsDefault, Offer_Code, employee_premium_share, IsJexOnly)
VALUES
  ('EMP', 'Offered to the employee', 1, '1B', 0, 0),
  ('FAM', 'Offered to the employee and family', 0, '1E', 0, 0)
GO
