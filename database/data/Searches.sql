-- Criteria of prospect searches, figures of the performance snapshot, days of the week.
INSERT INTO dbo.USCriteria (USCriteriaKey, Description)
SELECT * FROM (VALUES
  (1, 'Skill Code'),
  (2, 'Industry Code'),
  (3, 'DOT Code'),
  (4, 'Service Area'),
  (6, 'Customer Name'),
  (7, 'Postal Code'),
  (8, 'Postal Code Range'),
  (10, 'Contact Event'),
  (11, 'Contact Title'),
  (12, 'Contact Owner'),
  (20, 'Division Level'),
  (21, 'Division Branch'),
  (22, 'Division Service User'),
  (23, 'Division Sales User'),
  (24, 'Division User Defined 1'),
  (25, 'Division User Defined 2'),
  (26, 'Division User Defined 3'),
  (27, 'Division City'),
  (28, 'Division State'),
  (29, 'Division Phone'),
  (40, 'Order Client Job Title'),
  (41, 'Order Billing Code'),
  (42, 'Order Position Title'),
  (43, 'Workers'' Compensation Code'),
  (44, 'Order Owner'),
  (45, 'Customer User Defined 1'),
  (46, 'Customer User Defined 2'),
  (47, 'Customer User Defined 3'),
  (48, 'Customer Source'),
  (49, 'Contact User Defined 1'),
  (50, 'Contact User Defined 2'),
  (51, 'Project Month'),
  (52, 'Contact User Defined 3')) V (USCriteriaKey, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.USCriteria T WHERE T.USCriteriaKey = V.USCriteriaKey)
GO
INSERT INTO dbo.PERFORMANCE_SNAPSHOT_CONFIGURATION (Description512)
SELECT * FROM (VALUES
  ('Applicants entered this month'),
  ('Orders taken this month'),
  ('Assignments started this month'),
  ('Open assignments'),
  ('Weekly billing of open assignments'),
  ('Weekly margin of open assignments'),
  ('Sales calls this month'),
  ('History entries this month')) V (Description512)
WHERE NOT EXISTS (SELECT * FROM dbo.PERFORMANCE_SNAPSHOT_CONFIGURATION T WHERE T.Description512 = V.Description512)
GO
INSERT INTO dbo.DAYOFWEEK (Code, Description)
SELECT * FROM (VALUES
  ('1', 'Sunday'),
  ('2', 'Monday'),
  ('3', 'Tuesday'),
  ('4', 'Wednesday'),
  ('5', 'Thursday'),
  ('6', 'Friday'),
  ('7', 'Saturday')) V (Code, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.DAYOFWEEK T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.CFG_REPORT_GROUP)
INSERT INTO dbo.CFG_REPORT_GROUP (Group_ID, PARENT_GROUP_ID, Description, DISPLAY_ORDER) VALUES
  (1, NULL, 'Employees', 1),
  (2, NULL, 'Customers', 2),
  (3, NULL, 'Orders and Assignments', 3),
  (4, NULL, 'Payroll', 4),
  (5, NULL, 'Billing and Receivables', 5),
  (6, NULL, 'Payables', 6),
  (7, NULL, 'General Ledger', 7),
  (8, NULL, 'Administration', 8)
GO
