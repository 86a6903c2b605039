-- Lists of the customer, division and contact screens. A list that already has codes belongs to the agency and stays as
-- it is.
IF NOT EXISTS (SELECT * FROM dbo.IO_BusinessEntity)
INSERT INTO dbo.IO_BusinessEntity (Code, Description, IsDefault, IsJexOnly) VALUES
  ('COR', 'Corporation', 1, 0),
  ('LLC', 'Limited liability company', 0, 0),
  ('PAR', 'Partnership', 0, 0),
  ('SOL', 'Sole proprietor', 0, 0),
  ('GOV', 'Government', 0, 0),
  ('NPO', 'Non-profit organization', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_WorkforceSize)
INSERT INTO dbo.IO_WorkforceSize (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', '1 to 19', 1, 0),
  ('B', '20 to 99', 0, 0),
  ('C', '100 to 499', 0, 0),
  ('D', '500 to 999', 0, 0),
  ('E', '1,000 and more', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ActivityLevel)
INSERT INTO dbo.IO_ActivityLevel (Code, Description, IsDefault, IsJexOnly) VALUES
  ('L', 'Light', 0, 0),
  ('M', 'Moderate', 1, 0),
  ('H', 'Heavy', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_SmokingPolicy)
INSERT INTO dbo.IO_SmokingPolicy (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'No smoking', 1, 0),
  ('O', 'Outside only', 0, 0),
  ('D', 'Designated areas', 0, 0),
  ('A', 'Allowed', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_EquipmentProvider)
INSERT INTO dbo.IO_EquipmentProvider (Code, Description, IsDefault, IsJexOnly) VALUES
  ('C', 'Customer', 1, 0),
  ('A', 'Agency', 0, 0),
  ('E', 'Employee', 0, 0),
  ('N', 'Not needed', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_TaskFrequency)
INSERT INTO dbo.IO_TaskFrequency (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Never', 1, 0),
  ('O', 'Occasionally', 0, 0),
  ('F', 'Frequently', 0, 0),
  ('C', 'Constantly', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Competitor)
INSERT INTO dbo.IO_Competitor (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NAT', 'National agency', 1, 0),
  ('LOC', 'Local agency', 0, 0),
  ('SPE', 'Specialized agency', 0, 0),
  ('INH', 'Hires directly', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_CompetitorInformation)
INSERT INTO dbo.IO_CompetitorInformation (Code, Description, IsDefault, IsJexOnly) VALUES
  ('RAT', 'Rates', 1, 0),
  ('SRV', 'Service', 0, 0),
  ('CON', 'Contract', 0, 0),
  ('QTY', 'Number of people', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ContactAutoPlan)
INSERT INTO dbo.IO_ContactAutoPlan (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'No automatic planning', 1, 1),
  ('W', 'Every week', 0, 1),
  ('2W', 'Every two weeks', 0, 1),
  ('M', 'Every month', 0, 1),
  ('2M', 'Every two months', 0, 1),
  ('Q', 'Every three months', 0, 1),
  ('H', 'Every six months', 0, 1),
  ('Y', 'Every year', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ContactCallClass)
INSERT INTO dbo.IO_ContactCallClass (Code, Description, IsDefault, IsJexOnly) VALUES
  ('COL', 'Cold call', 1, 0),
  ('FOL', 'Follow-up', 0, 0),
  ('VIS', 'Visit', 0, 0),
  ('SRV', 'Service call', 0, 0),
  ('PRE', 'Presentation', 0, 0),
  ('LUN', 'Lunch', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ContactCallTime)
INSERT INTO dbo.IO_ContactCallTime (Code, Description, IsDefault, IsJexOnly) VALUES
  ('ANY', 'Any time', 1, 0),
  ('MOR', 'Morning', 0, 0),
  ('NON', 'Midday', 0, 0),
  ('AFT', 'Afternoon', 0, 0),
  ('EVE', 'Evening', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_CreditInformation)
INSERT INTO dbo.IO_CreditInformation (Code, Description, IsDefault, IsJexOnly) VALUES
  ('BNK', 'Bank reference', 1, 0),
  ('TRD', 'Trade reference', 0, 0),
  ('REP', 'Credit report', 0, 0),
  ('PAY', 'Payment behavior', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_CreditStatus)
INSERT INTO dbo.IO_CreditStatus (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Not checked', 1, 0),
  ('A', 'Approved', 0, 0),
  ('L', 'Approved with a limit', 0, 0),
  ('H', 'On hold', 0, 0),
  ('D', 'Declined', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_DBPaydex)
INSERT INTO dbo.IO_DBPaydex (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NR', 'Not rated', 1, 0),
  ('80', '80 or higher: on time', 0, 0),
  ('70', '70 to 79: up to 15 days late', 0, 0),
  ('50', '50 to 69: up to 30 days late', 0, 0),
  ('00', 'Below 50: more than 30 days late', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_DBRating)
INSERT INTO dbo.IO_DBRating (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NR', 'Not rated', 1, 0),
  ('1', 'High', 0, 0),
  ('2', 'Good', 0, 0),
  ('3', 'Fair', 0, 0),
  ('4', 'Limited', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_BankAccountType)
INSERT INTO dbo.IO_BankAccountType (Code, Description, IsDefault, IsJexOnly)
VALUES ('C', 'Checking', 1, 0), ('S', 'Savings', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_EventFrequency)
INSERT INTO dbo.IO_EventFrequency (Code, Description, IsDefault, IsJexOnly) VALUES
  ('O', 'Once', 1, 0),
  ('M', 'Monthly', 0, 0),
  ('Q', 'Every three months', 0, 0),
  ('Y', 'Yearly', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_IndustryCode)
INSERT INTO dbo.IO_IndustryCode (Code, Description, IsJexOnly)
SELECT Code, Description, CASE Code WHEN '-' THEN 1 ELSE 0 END FROM (VALUES ('-', 'Not stated'),
  ('01', 'Crops'), ('02', 'Livestock'), ('07', 'Agricultural services'), ('08', 'Forestry'),
  ('09', 'Fishing, hunting and trapping'),
  ('10', 'Metal mining'), ('12', 'Coal mining'), ('13', 'Oil and gas extraction'),
  ('14', 'Quarries and other minerals'),
  ('15', 'General building contractors'), ('16', 'Heavy construction'), ('17', 'Special trade contractors'),
  ('20', 'Food products'),
  ('2011', 'Meat packing plants'), ('2051', 'Bread and bakery products'), ('21', 'Tobacco products'),
  ('22', 'Textile mills'), ('23', 'Apparel'),
  ('24', 'Lumber and wood products'), ('25', 'Furniture and fixtures'), ('26', 'Paper products'),
  ('27', 'Printing and publishing'),
  ('2752', 'Commercial printing'), ('28', 'Chemicals'), ('29', 'Petroleum and coal products'),
  ('30', 'Rubber and plastics products'),
  ('31', 'Leather products'), ('32', 'Stone, clay, glass and concrete products'), ('33', 'Primary metals'),
  ('34', 'Fabricated metal products'),
  ('3444', 'Sheet metal work'), ('35', 'Industrial machinery and computers'), ('3571', 'Electronic computers'),
  ('36', 'Electronic and electrical equipment'), ('37', 'Transportation equipment'), ('38', 'Instruments'),
  ('39', 'Other manufacturing'),
  ('40', 'Railroads'), ('41', 'Local and suburban transit'), ('42', 'Trucking and warehousing'),
  ('4213', 'Trucking, except local'),
  ('4225', 'General warehousing and storage'), ('43', 'Postal service'), ('44', 'Water transportation'),
  ('45', 'Air transportation'),
  ('46', 'Pipelines, except natural gas'), ('47', 'Transportation services'), ('48', 'Communications'),
  ('49', 'Electric, gas and sanitary services'), ('50', 'Wholesale trade, durable goods'),
  ('5065', 'Electronic parts and equipment'),
  ('51', 'Wholesale trade, nondurable goods'), ('52', 'Building materials and garden supplies'),
  ('53', 'General merchandise stores'),
  ('54', 'Food stores'), ('5411', 'Grocery stores'), ('55', 'Automotive dealers and service stations'),
  ('56', 'Apparel stores'),
  ('57', 'Furniture and home furnishings stores'), ('58', 'Eating and drinking places'), ('5812', 'Eating places'),
  ('59', 'Other retail trade'),
  ('60', 'Depository institutions'), ('6022', 'State commercial banks'), ('61', 'Other credit institutions'),
  ('62', 'Security and commodity brokers'), ('63', 'Insurance carriers'), ('6311', 'Life insurance'),
  ('64', 'Insurance agents and brokers'),
  ('65', 'Real estate'), ('67', 'Holding and other investment offices'), ('70', 'Hotels and other lodging places'),
  ('72', 'Personal services'),
  ('73', 'Business services'), ('7371', 'Computer programming services'),
  ('75', 'Automotive repair, services and parking'),
  ('76', 'Other repair services'), ('78', 'Motion pictures'), ('79', 'Amusement and recreation'),
  ('80', 'Health services'),
  ('8062', 'General medical and surgical hospitals'), ('81', 'Legal services'), ('82', 'Educational services'),
  ('83', 'Social services'),
  ('84', 'Museums and gardens'), ('86', 'Membership organizations'), ('87', 'Engineering and management services'),
  ('8721', 'Accounting, auditing and bookkeeping'), ('88', 'Private households'), ('89', 'Other services'),
  ('91', 'General government'),
  ('92', 'Justice, public order and safety'), ('93', 'Public finance'), ('94', 'Administration of human resources'),
  ('95', 'Environmental quality and housing'), ('96', 'Administration of economic programs'),
  ('97', 'National security and international affairs'),
  ('99', 'Other establishments')) I (Code, Description)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeSourceCustomer)
INSERT INTO dbo.CodeSourceCustomer (Code, Description, IsDefault, IsJexOnly) VALUES
  ('COL', 'Cold call', 1, 0),
  ('REF', 'Referral', 0, 0),
  ('WEB', 'Website', 0, 0),
  ('ADV', 'Advertisement', 0, 0),
  ('EVT', 'Event', 0, 0),
  ('RET', 'Former customer', 0, 0)
GO
