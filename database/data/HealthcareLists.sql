-- Lists of health coverage. A list that already has codes belongs to the agency and stays as it is.
IF NOT EXISTS (SELECT * FROM dbo.ESSENTIALSTAFFCARE_LOCATION_TYPES)
INSERT INTO dbo.ESSENTIALSTAFFCARE_LOCATION_TYPES (Code, Description, IsDefault, IsJexOnly) VALUES ('B', 'Branch', 1, 0), ('C', 'Company', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ACA_ADMIN_STATUSES)
INSERT INTO dbo.HEALTHCARE_ACA_ADMIN_STATUSES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'In measurement', 1, 1),
  ('2', 'Offer due', 0, 1),
  ('3', 'Offered', 0, 1),
  ('4', 'Closed', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ACA_BASEDUPON_DATE)
INSERT INTO dbo.HEALTHCARE_ACA_BASEDUPON_DATE (Code, Description, IsDefault, IsJexOnly) VALUES ('1', 'Hire date', 1, 1), ('2', 'First check date', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ACA_BASELINE_DATE)
INSERT INTO dbo.HEALTHCARE_ACA_BASELINE_DATE (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'First day of the month after hire', 1, 1),
  ('2', 'Hire date', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS)
INSERT INTO dbo.HEALTHCARE_ACA_CLASSIFICATIONS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Variable hours', 1, 1),
  ('2', 'Full time', 0, 1),
  ('3', 'Part time', 0, 1),
  ('4', 'Seasonal', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ASSIGNMENT_THRESHOLDS)
INSERT INTO dbo.HEALTHCARE_ASSIGNMENT_THRESHOLDS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('003', '3 months', 0, 1),
  ('006', '6 months', 1, 1),
  ('012', '12 months', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_COVERAGE_STATUSES)
INSERT INTO dbo.HEALTHCARE_COVERAGE_STATUSES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Not covered', 1, 1),
  ('C', 'Covered', 0, 1),
  ('D', 'Declined', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_ELIGIBILITY_STATUSES)
INSERT INTO dbo.HEALTHCARE_ELIGIBILITY_STATUSES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Not eligible', 1, 1),
  ('E', 'Eligible', 0, 1),
  ('W', 'Near the limit', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCD_REASONS)
INSERT INTO dbo.HEALTHCARE_HCD_REASONS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('OTH', 'Other coverage', 1, 0),
  ('CST', 'Cost', 0, 0),
  ('NOA', 'No answer', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_HCE_REASONS)
INSERT INTO dbo.HEALTHCARE_HCE_REASONS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('HRS', 'Average hours', 1, 0),
  ('FUL', 'Hired full time', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_MEASUREMENT_PERIODS)
INSERT INTO dbo.HEALTHCARE_MEASUREMENT_PERIODS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('003', '3 months', 0, 1),
  ('006', '6 months', 0, 1),
  ('009', '9 months', 0, 1),
  ('012', '12 months', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_STABILITY_PERIODS)
INSERT INTO dbo.HEALTHCARE_STABILITY_PERIODS (Code, Description, IsDefault, IsJexOnly) VALUES
  ('006', '6 months', 0, 1),
  ('009', '9 months', 0, 1),
  ('012', '12 months', 1, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_STRATEGIES)
INSERT INTO dbo.HEALTHCARE_STRATEGIES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('MEC', 'Minimum essential coverage', 1, 0),
  ('MV', 'Minimum value', 0, 0),
  ('NO', 'No offer', 0, 0)
GO
