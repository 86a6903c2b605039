-- Lists of payroll. A list that already has codes belongs to the agency and stays as it is.
IF NOT EXISTS (SELECT * FROM dbo.CodeEarningsType)
INSERT INTO dbo.CodeEarningsType (Code, Description, IsDefault, IsJexOnly) VALUES
  ('RG', 'Regular', 0, 1),
  ('OT', 'Overtime', 0, 1),
  ('DT', 'Double time', 0, 1),
  ('MSC', 'Miscellaneous', 1, 1),
  ('EIC', 'Earned income credit', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CODEPAYTYPE)
INSERT INTO dbo.CODEPAYTYPE (Code, Description, IsDefault, IsJexOnly) VALUES
  ('HOURLY', 'Hourly', 1, 0),
  ('SALARY', 'Salary', 0, 0),
  ('PIECE', 'Piecework', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRCostMethod)
INSERT INTO dbo.CodePRCostMethod (Code, Description, IsDefault, IsJexOnly) VALUES ('S', 'Standard', 1, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePREthnicOrigin)
INSERT INTO dbo.CodePREthnicOrigin (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Hispanic or Latino', 0, 1),
  ('2', 'White', 0, 1),
  ('3', 'Black or African American', 0, 1),
  ('4', 'Native Hawaiian or Pacific Islander', 0, 1),
  ('5', 'Asian', 0, 1),
  ('6', 'American Indian or Alaska Native', 0, 1),
  ('7', 'Two or more races', 0, 1),
  ('9', 'Not stated', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRGender)
INSERT INTO dbo.CodePRGender (Code, Description, IsDefault, IsJexOnly) VALUES
  ('F', 'Female', 0, 1),
  ('M', 'Male', 0, 1),
  ('X', 'Not stated', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRMaritalStatus)
INSERT INTO dbo.CodePRMaritalStatus (Code, Description, IsDefault, IsJexOnly) VALUES
  ('S', 'Single', 1, 0),
  ('M', 'Married', 0, 0),
  ('D', 'Divorced', 0, 0),
  ('W', 'Widowed', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRFilingEIC)
INSERT INTO dbo.CodePRFilingEIC (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NONE', 'No advance payment', 1, 1),
  ('SINGLE', 'Single', 0, 1),
  ('MAR1', 'Married, one certificate', 0, 1),
  ('MAR2', 'Married, two certificates', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRPercFedAZ)
INSERT INTO dbo.CodePRPercFedAZ (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0.5', '0.5 percent', 0, 0),
  ('1.0', '1.0 percent', 0, 0),
  ('1.5', '1.5 percent', 0, 0),
  ('2.0', '2.0 percent', 1, 0),
  ('2.5', '2.5 percent', 0, 0),
  ('3.0', '3.0 percent', 0, 0),
  ('3.5', '3.5 percent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRRateNJ)
INSERT INTO dbo.CodePRRateNJ (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', 'Rate table A', 1, 0),
  ('B', 'Rate table B', 0, 0),
  ('C', 'Rate table C', 0, 0),
  ('D', 'Rate table D', 0, 0),
  ('E', 'Rate table E', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodePRWithholdCT)
INSERT INTO dbo.CodePRWithholdCT (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', 'Withholding code A', 1, 0),
  ('B', 'Withholding code B', 0, 0),
  ('C', 'Withholding code C', 0, 0),
  ('D', 'Withholding code D', 0, 0),
  ('E', 'Exempt', 0, 0),
  ('F', 'Withholding code F', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_PayGrade)
INSERT INTO dbo.IO_PayGrade (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', 'Grade A', 1, 0),
  ('B', 'Grade B', 0, 0),
  ('C', 'Grade C', 0, 0)
GO
INSERT INTO dbo.PR_DEDUCTION_FREQUENCY (Code, Description, IsDefault)
SELECT * FROM (VALUES
  ('W', 'Every payroll', 1),
  ('B', 'Every two weeks', 0),
  ('S', 'Twice a month', 0),
  ('M', 'Once a month', 0),
  ('Q', 'Once a quarter', 0),
  ('Y', 'Once a year', 0),
  ('A', 'Always', 0),
  ('N', 'Once, manually', 0)) V (Code, Description, IsDefault)
WHERE NOT EXISTS (SELECT * FROM dbo.PR_DEDUCTION_FREQUENCY T WHERE T.Code = V.Code)
GO
