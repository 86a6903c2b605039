-- Lists of orders and assignments. A list that already has codes belongs to the agency and stays as it is.
IF NOT EXISTS (SELECT * FROM dbo.CodeOrderType)
INSERT INTO dbo.CodeOrderType (Code, Description, IsDefault, IsJexOnly)
VALUES ('T', 'Temp Order', 1, 1), ('C', 'Career Order', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_OrderStatus)
INSERT INTO dbo.IO_OrderStatus (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Unfilled', 1, 1),
  ('2', 'Filled', 0, 1),
  ('3', 'Inquiry', 0, 1),
  ('4', 'Closed', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_OrderReason)
INSERT INTO dbo.IO_OrderReason (Code, Description, IsDefault, IsJexOnly) VALUES
  ('ADD', 'Additional work', 1, 0),
  ('VAC', 'Vacation', 0, 0),
  ('ILL', 'Employee illness', 0, 0),
  ('REP', 'Replacement', 0, 0),
  ('PRO', 'Project', 0, 0),
  ('SEA', 'Season', 0, 0),
  ('NEW', 'New position', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_OrderClose)
INSERT INTO dbo.IO_OrderClose (Code, Description, IsDefault, IsJexOnly) VALUES
  ('FIL', 'Filled and completed', 1, 0),
  ('CAN', 'Canceled by the customer', 0, 0),
  ('COM', 'Filled by a competitor', 0, 0),
  ('INT', 'Filled by the customer', 0, 0),
  ('NOT', 'Could not be filled', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_SalesType)
INSERT INTO dbo.IO_SalesType (Code, Description, IsDefault, IsJexOnly) VALUES
  ('TMP', 'Temporary', 0, 0),
  ('TTH', 'Temp to hire', 0, 0),
  ('PAY', 'Payrolled', 0, 0),
  ('CAR', 'Career placement', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_PerformanceFrequency)
INSERT INTO dbo.IO_PerformanceFrequency (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'None', 1, 1),
  ('1D', 'First day', 0, 0),
  ('1W', 'Weekly', 0, 0),
  ('1M', 'Monthly', 0, 0),
  ('END', 'At the end', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_MethodPayment)
INSERT INTO dbo.IO_MethodPayment (Code, Description, IsDefault, IsJexOnly) VALUES
  ('INV', 'Invoice', 1, 0),
  ('CC', 'Credit card', 0, 0),
  ('PRE', 'Paid in advance', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_AssignDecline)
INSERT INTO dbo.IO_AssignDecline (Code, Description, IsDefault, IsJexOnly) VALUES
  ('PAY', 'Pay too low', 1, 0),
  ('DIS', 'Too far away', 0, 0),
  ('SHF', 'Shift not suitable', 0, 0),
  ('WRK', 'Type of work not suitable', 0, 0),
  ('OTH', 'Has another job', 0, 0),
  ('NOR', 'No answer', 0, 0),
  ('PER', 'Personal reasons', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_AssignOther)
INSERT INTO dbo.IO_AssignOther (Code, Description, IsDefault, IsJexOnly) VALUES
  ('MSG', 'Left a message', 1, 0),
  ('CBK', 'Will call back', 0, 0),
  ('NOA', 'No answer', 0, 0),
  ('BAD', 'Wrong number', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_SOCCode)
INSERT INTO dbo.IO_SOCCode (Code, Description) VALUES
  ('11', 'Management'), ('1110', 'General and operations managers'), ('13', 'Business and financial operations'),
  ('1320', 'Accountants and auditors'), ('15', 'Computer and mathematical'), ('1511', 'Software developers'),
  ('17', 'Architecture and engineering'),
  ('19', 'Life, physical and social science'), ('21', 'Community and social service'), ('23', 'Legal'),
  ('25', 'Education and library'),
  ('27', 'Arts, design, entertainment, sports and media'), ('29', 'Healthcare practitioners and technicians'),
  ('31', 'Healthcare support'),
  ('33', 'Protective service'), ('35', 'Food preparation and serving'),
  ('37', 'Building and grounds cleaning and maintenance'),
  ('39', 'Personal care and service'), ('41', 'Sales'), ('4120', 'Retail sales workers'),
  ('43', 'Office and administrative support'),
  ('4330', 'Bookkeeping and payroll clerks'), ('4340', 'Customer service representatives'),
  ('4360', 'Secretaries and administrative assistants'),
  ('45', 'Farming, fishing and forestry'), ('47', 'Construction and extraction'),
  ('49', 'Installation, maintenance and repair'),
  ('51', 'Production'), ('5120', 'Assemblers'), ('53', 'Transportation and material moving'), ('5330', 'Truck drivers'),
  ('5370', 'Laborers and material movers'), ('55', 'Military')
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_DOTCode)
INSERT INTO dbo.IO_DOTCode (DOT_Code, DOT_Title) VALUES
  ('005061014', 'Civil engineer'), ('007061014', 'Mechanical engineer'), ('030162010', 'Computer programmer'),
  ('075364010', 'Nurse, general duty'),
  ('079374014', 'Nurse, licensed practical'), ('110107010', 'Lawyer'), ('119267026', 'Paralegal'),
  ('160162018', 'Accountant'),
  ('169167010', 'Administrative assistant'), ('185167046', 'Manager, retail store'), ('201362030', 'Secretary'),
  ('203582054', 'Data entry clerk'),
  ('203582066', 'Typist'), ('209562010', 'Clerk, general'), ('210382014', 'Bookkeeper'), ('211362018', 'Teller'),
  ('211462010', 'Cashier'),
  ('215382014', 'Payroll clerk'), ('222387050', 'Shipping and receiving clerk'), ('235662022', 'Telephone operator'),
  ('237367038', 'Receptionist'),
  ('239362014', 'Customer service representative'), ('239567010', 'Office helper'), ('290477014', 'Sales clerk'),
  ('299367014', 'Stock clerk'),
  ('311477030', 'Waiter, informal'), ('311677018', 'Dining room attendant'), ('313361014', 'Cook'),
  ('317687010', 'Cook helper'),
  ('318687010', 'Kitchen helper'), ('323687014', 'Cleaner, housekeeping'), ('355674014', 'Nurse assistant'),
  ('372667034', 'Security guard'),
  ('381687018', 'Cleaner, industrial'), ('382664010', 'Janitor'), ('406684014', 'Groundskeeper'),
  ('559687074', 'Inspector and hand packager'),
  ('600280022', 'Machinist'), ('620261010', 'Automobile mechanic'), ('706684022', 'Assembler, small products'),
  ('726684018', 'Electronics assembler'), ('810384014', 'Welder, arc'), ('824261010', 'Electrician'),
  ('840381010', 'Painter'),
  ('860381022', 'Carpenter'), ('862381030', 'Plumber'), ('869687026', 'Construction worker'),
  ('905663014', 'Truck driver, heavy'),
  ('906683022', 'Truck driver, light'), ('913463010', 'Bus driver'), ('920587018', 'Packager, hand'),
  ('921683050', 'Industrial truck operator'),
  ('922687058', 'Laborer, stores')
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeCommissionPlan)
INSERT INTO dbo.CodeCommissionPlan (Code, Description, IsDefault, IsJexOnly) VALUES
  ('STD', 'Standard', 1, 0),
  ('NON', 'No commission', 0, 0),
  ('HSE', 'House account', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeSourceOrder)
INSERT INTO dbo.CodeSourceOrder (Code, Description, IsDefault, IsJexOnly) VALUES
  ('TEL', 'Telephone', 1, 0),
  ('EML', 'E-mail', 0, 0),
  ('WEB', 'Web portal', 0, 0),
  ('VIS', 'Visit', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeCareerExtendOffer)
INSERT INTO dbo.CodeCareerExtendOffer (Code, Description, IsDefault, IsJexOnly)
VALUES ('AGY', 'Agency', 1, 0), ('CUS', 'Customer', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeCareerFeeSchedule)
INSERT INTO dbo.CodeCareerFeeSchedule (Code, Description, IsDefault, IsJexOnly) VALUES
  ('20', '20% of first-year salary', 1, 0),
  ('25', '25% of first-year salary', 0, 0),
  ('30', '30% of first-year salary', 0, 0),
  ('FLT', 'Flat fee', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeCareerOrderDecline)
INSERT INTO dbo.CodeCareerOrderDecline (Code, Description, IsDefault, IsJexOnly) VALUES
  ('SAL', 'Salary', 1, 0),
  ('LOC', 'Location', 0, 0),
  ('POS', 'Position', 0, 0),
  ('OTH', 'Other offer', 0, 0),
  ('CTR', 'Counteroffer', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobCategory)
INSERT INTO dbo.CodeDFJobCategory (Code, Description, IsDefault, IsJexOnly) VALUES
  ('01', 'Administration', 1, 0),
  ('02', 'Accounting', 0, 0),
  ('03', 'Engineering', 0, 0),
  ('04', 'Health care', 0, 0),
  ('05', 'Information technology', 0, 0),
  ('06', 'Manufacturing', 0, 0),
  ('07', 'Sales', 0, 0),
  ('08', 'Transportation', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobSubCategory)
INSERT INTO dbo.CodeDFJobSubCategory (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0101', 'Office support', 0, 0),
  ('0102', 'Reception', 0, 0),
  ('0201', 'Bookkeeping', 0, 0),
  ('0202', 'Accounting and audit', 0, 0),
  ('0301', 'Design', 0, 0),
  ('0302', 'Quality and safety', 0, 0),
  ('0401', 'Nursing', 0, 0),
  ('0402', 'Patient care', 0, 0),
  ('0501', 'Software development', 0, 0),
  ('0502', 'Support and networks', 0, 0),
  ('0601', 'Production', 0, 0),
  ('0602', 'Maintenance', 0, 0),
  ('0701', 'Inside sales', 0, 0),
  ('0702', 'Field sales', 0, 0),
  ('0801', 'Driving', 0, 0),
  ('0802', 'Warehouse', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobEducation)
INSERT INTO dbo.CodeDFJobEducation (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NS', 'Not stated', 1, 0),
  ('HS', 'High school', 0, 0),
  ('AS', 'Associate degree', 0, 0),
  ('BS', 'Bachelor''s degree', 0, 0),
  ('MS', 'Master''s degree', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobEmploymentType)
INSERT INTO dbo.CodeDFJobEmploymentType (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Full time', 1, 1),
  ('2', 'Part time', 0, 0),
  ('3', 'Contract', 0, 0),
  ('4', 'Temporary', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobTravel)
INSERT INTO dbo.CodeDFJobTravel (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'None', 1, 0),
  ('25', 'Up to 25%', 0, 0),
  ('50', 'Up to 50%', 0, 0),
  ('99', 'More than 50%', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeDFJobYearsExperience)
INSERT INTO dbo.CodeDFJobYearsExperience (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'None', 1, 0),
  ('1', 'One to two years', 0, 0),
  ('3', 'Three to five years', 0, 0),
  ('6', 'More than five years', 0, 0)
GO
