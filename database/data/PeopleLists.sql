-- Forms of address, titles, degrees, requirements, credentials, skills and service areas.
IF NOT EXISTS (SELECT * FROM dbo.IO_SALUTATION)
INSERT INTO dbo.IO_SALUTATION (Literal, IsDefault) VALUES ('Mr.', 0), ('Ms.', 1), ('Mrs.', 0), ('Dr.', 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Title)
INSERT INTO dbo.IO_Title (Literal, IsDefault) VALUES
  ('Human Resources Manager', 1),
  ('Office Manager', 0),
  ('Plant Manager', 0),
  ('Production Supervisor', 0),
  ('Warehouse Manager', 0),
  ('Controller', 0),
  ('Purchasing Agent', 0),
  ('Owner', 0),
  ('President', 0),
  ('Vice President', 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_CreditSource)
INSERT INTO dbo.IO_CreditSource (Literal, IsDefault) VALUES
  ('Bank', 1),
  ('Credit bureau', 0),
  ('Supplier', 0),
  ('Our own experience', 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_EducationDegree)
INSERT INTO dbo.IO_EducationDegree (Code, Description, IsDefault, Degree_Weight, IsJexOnly) VALUES
  ('NS', 'Not stated', 1, 0, 0),
  ('GED', 'High school equivalency', 0, 10, 1),
  ('H', 'High school diploma', 0, 10, 1),
  ('CHS', 'Some high school', 0, 5, 1),
  ('CRT', 'Certificate', 0, 15, 0),
  ('A', 'Associate degree', 0, 20, 0),
  ('B', 'Bachelor''s degree', 0, 30, 0),
  ('M', 'Master''s degree', 0, 40, 0),
  ('D', 'Doctorate', 0, 50, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ServiceArea)
INSERT INTO dbo.IO_ServiceArea (Code, Description, IsDefault, type, IsJexOnly) VALUES
  ('CLE', 'Clerical', 1, 'T', 0),
  ('IND', 'Light industrial', 0, 'T', 0),
  ('TEC', 'Technical', 0, 'T', 0),
  ('HLT', 'Health care', 0, 'T', 0),
  ('HOS', 'Hospitality', 0, 'T', 0),
  ('CAR', 'Career placement', 0, 'T', 0)
GO
-- Words by which a resume shows these skills. "Forklift" is a branch of the tree: its name alone isn't looked for.
IF NOT EXISTS (SELECT * FROM dbo.IO_Skill) AND NOT EXISTS (SELECT * FROM dbo.IO_CodeKeyword)
INSERT INTO dbo.IO_CodeKeyword (SkillCode, Keyword) VALUES
  ('1010', 'Receptionist'), ('1010', 'Switchboard'), ('1030', 'Microsoft Word'),
  ('1030', 'MS Word'), ('1040', 'Excel'), ('1050', 'Bookkeeping'), ('1050', 'Bookkeeper'), ('1050', 'QuickBooks'),
  ('1060', 'Call center'), ('1070', 'Executive assistant'), ('1070', 'Administrative assistant'), ('2010', 'Forklift'),
  ('2020', 'Order picker'), ('2020', 'Pick and pack'), ('2030', 'Shipping clerk'), ('3010', 'Assembly line'),
  ('3010', 'Assembler'), ('3020', 'Machine operator'), ('3030', 'Quality control'), ('3030', 'Quality inspector'),
  ('4010', 'Welding'), ('4010', 'Welder'), ('401010', 'MIG welding'), ('401020', 'TIG welding'),
  ('4020', 'Electrician'), ('4030', 'Carpenter'), ('4040', 'Machining'), ('4040', 'Machinist'), ('404010', 'CNC'),
  ('5010', 'Delivery driver'), ('5020', 'Truck driver'), ('5020', 'CDL'), ('6010', 'Help desk'), ('6020', 'Programmer'),
  ('6020', 'Software developer'), ('6030', 'Network administrator'), ('7010', 'Nursing assistant'), ('7010', 'CNA'),
  ('7020', 'Medical biller'), ('8010', 'Line cook'), ('8020', 'Waiter'), ('8020', 'Waitress'), ('8030', 'Housekeeper')
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Skill)
INSERT INTO dbo.IO_Skill (Code, Description, IsDefault, IsJexOnly) VALUES
  ('10', 'Office', 0, 0),
  ('1010', 'Reception and phones', 0, 0),
  ('1020', 'Data entry', 0, 0),
  ('1030', 'Word processing', 0, 0),
  ('1040', 'Spreadsheets', 0, 0),
  ('1050', 'Bookkeeping', 0, 0),
  ('105010', 'Accounts payable', 0, 0),
  ('105020', 'Accounts receivable', 0, 0),
  ('105030', 'Payroll', 0, 0),
  ('1060', 'Customer service', 0, 0),
  ('1070', 'Executive assistant work', 0, 0),
  ('20', 'Warehouse', 0, 0),
  ('2010', 'Forklift', 0, 0),
  ('201010', 'Sit-down forklift', 0, 0),
  ('201020', 'Stand-up reach truck', 0, 0),
  ('2020', 'Picking and packing', 0, 0),
  ('2030', 'Shipping and receiving', 0, 0),
  ('2040', 'Inventory', 0, 0),
  ('2050', 'Loading and unloading', 0, 0),
  ('30', 'Production', 0, 0),
  ('3010', 'Assembly', 0, 0),
  ('301010', 'Electronic assembly', 0, 0),
  ('301020', 'Mechanical assembly', 0, 0),
  ('3020', 'Machine operation', 0, 0),
  ('3030', 'Quality inspection', 0, 0),
  ('3040', 'Soldering', 0, 0),
  ('3050', 'Packaging line', 0, 0),
  ('40', 'Skilled trades', 0, 0),
  ('4010', 'Welding', 0, 0),
  ('401010', 'Gas metal arc welding', 0, 0),
  ('401020', 'Gas tungsten arc welding', 0, 0),
  ('4020', 'Electrical work', 0, 0),
  ('4030', 'Carpentry', 0, 0),
  ('4040', 'Machining', 0, 0),
  ('404010', 'Computer-controlled machining', 0, 0),
  ('50', 'Driving', 0, 0),
  ('5010', 'Delivery driving', 0, 0),
  ('5020', 'Truck driving', 0, 0),
  ('60', 'Information technology', 0, 0),
  ('6010', 'User support', 0, 0),
  ('6020', 'Programming', 0, 0),
  ('6030', 'Network administration', 0, 0),
  ('70', 'Health care', 0, 0),
  ('7010', 'Nursing assistant work', 0, 0),
  ('7020', 'Medical billing', 0, 0),
  ('80', 'Hospitality', 0, 0),
  ('8010', 'Cooking', 0, 0),
  ('8020', 'Serving', 0, 0),
  ('8030', 'Housekeeping', 0, 0),
  ('90', 'Languages', 0, 0),
  ('9010', 'Spanish', 0, 0),
  ('9020', 'French', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Credential)
INSERT INTO dbo.IO_Credential (Code, Description, IsDefault, IsIssueDateRequired, IsExpirationDateRequired,
  DefaultRestrictAssignment, DefaultAlertUponExpiration, DefaultAlertDays, IsJexOnly)
VALUES
  ('FRK', 'Forklift certification', 0, 1, 1, 1, 1, 30, 0),
  ('CDL', 'Commercial driver''s license', 0, 1, 1, 1, 1, 30, 0),
  ('CPR', 'First aid and CPR', 0, 1, 1, 0, 1, 30, 0),
  ('CNA', 'Certified nursing assistant', 0, 1, 1, 1, 1, 60, 0),
  ('FHC', 'Food handler''s card', 0, 1, 1, 0, 1, 30, 0),
  ('WLD', 'Welding certification', 0, 1, 0, 0, 0, 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_AssignmentRequirements)
INSERT INTO dbo.IO_AssignmentRequirements (Code, Description, IsDefault, SystemCode, IsZozuDudidRequirement, IsJexOnly)
VALUES
  ('DRG', 'Drug test passed', 0, 'DRUGTEST', 0, 1),
  ('CRM', 'No prior conviction', 0, 'CONVICTION', 0, 1),
  ('I9', 'Work authorization verified', 0, NULL, 0, 0),
  ('SAF', 'Safety training', 0, NULL, 0, 0),
  ('ORI', 'Customer orientation', 0, NULL, 0, 0),
  ('NDA', 'Confidentiality agreement signed', 0, NULL, 0, 0),
  ('BGC', 'Background check', 0, NULL, 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_DivisionLevel)
INSERT INTO dbo.IO_DivisionLevel (Code, Description, IsDefault, Upper_Bound, Auto_Planning_Count, IsJexOnly) VALUES
  ('P', 'Prospect', 1, 0, 1, 0),
  ('C', 'Small customer', 0, 50000, 1, 0),
  ('B', 'Customer', 0, 250000, 2, 0),
  ('A', 'Key customer', 0, 99999999, 4, 0)
GO
-- All codes have the same number of digits: they are compared as texts and as numbers.
IF NOT EXISTS (SELECT * FROM dbo.IO_TamsinRating)
INSERT INTO dbo.IO_TamsinRating (Code, Description, IsDefault, IsJexOnly) VALUES
  ('000', 'Not rated', 1, 1),
  ('025', 'Poor', 0, 0),
  ('050', 'Fair', 0, 0),
  ('075', 'Good', 0, 0),
  ('100', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeSMSCarrier)
INSERT INTO dbo.CodeSMSCarrier (Code, Description, IsDefault, DomainName, IsJexOnly)
VALUES ('NONE', 'No text messages', 1, NULL, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.ONBOARDING_STATUS_CODES)
INSERT INTO dbo.ONBOARDING_STATUS_CODES (onboarding_status_id, name) VALUES
  ('100', 'Requested'),
  ('200', 'In progress'),
  ('500', 'Completed')
GO
IF NOT EXISTS (SELECT * FROM dbo.ONBOARDING_STATUS_CODES WHERE onboarding_status_id = '300')
INSERT INTO dbo.ONBOARDING_STATUS_CODES (onboarding_status_id, name) VALUES ('300', 'Overdue')
GO
IF NOT EXISTS (SELECT * FROM dbo.CUSTOMITEMS)
INSERT INTO dbo.CUSTOMITEMS (Code, Description) VALUES ('EM', 'Employee')
GO
-- A first template for generated resumes.
IF NOT EXISTS (SELECT * FROM dbo.CodeResumeTemplate)
BEGIN
  INSERT INTO dbo.CodeResumeTemplate (Code, Description, IsDefault) VALUES ('STANDARD', 'Standard resume', 1)
  INSERT INTO dbo.JexSysWorkstationFiles (OSFileName, BinaryImage) VALUES ('RESUME:STANDARD', CONVERT(varbinary(max),
    '{\rtf1\ansi\deff0{\fonttbl{\f0\fswiss Arial;}}\f0\fs20'
    + '\pard\qc{\b\fs32 $$$FirstNameLastName$$$}\par $$$Address$$$\par $$$Phone$$$\par $$$Email$$$\par\par'
    + '\pard $$$Biography$$$\par\par'
    + '{\b\fs24 Experience}\par $$$PastEmployers$$$\par\par'
    + '{\b\fs24 Skills}\par $$$Skills$$$\par\par'
    + '{\b\fs24 Education}\par $$$Education$$$\par\par'
    + '{\b\fs24 Licenses and certificates}\par $$$Credentials$$$\par}'))
END
GO
