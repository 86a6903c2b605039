-- States and territories with their federal (FIPS) numbers, and those that payroll knows.
INSERT INTO dbo.CodeGeoState (StateCode, Description, FIPSState)
SELECT * FROM (VALUES
  ('AL', 'Alabama', '01'),
  ('AK', 'Alaska', '02'),
  ('AZ', 'Arizona', '04'),
  ('AR', 'Arkansas', '05'),
  ('CA', 'California', '06'),
  ('CO', 'Colorado', '08'),
  ('CT', 'Connecticut', '09'),
  ('DE', 'Delaware', '10'),
  ('DC', 'District of Columbia', '11'),
  ('FL', 'Florida', '12'),
  ('GA', 'Georgia', '13'),
  ('HI', 'Hawaii', '15'),
  ('ID', 'Idaho', '16'),
  ('IL', 'Illinois', '17'),
  ('IN', 'Indiana', '18'),
  ('IA', 'Iowa', '19'),
  ('KS', 'Kansas', '20'),
  ('KY', 'Kentucky', '21'),
  ('LA', 'Louisiana', '22'),
  ('ME', 'Maine', '23'),
  ('MD', 'Maryland', '24'),
  ('MA', 'Massachusetts', '25'),
  ('MI', 'Michigan', '26'),
  ('MN', 'Minnesota', '27'),
  ('MS', 'Mississippi', '28'),
  ('MO', 'Missouri', '29'),
  ('MT', 'Montana', '30'),
  ('NE', 'Nebraska', '31'),
  ('NV', 'Nevada', '32'),
  ('NH', 'New Hampshire', '33'),
  ('NJ', 'New Jersey', '34'),
  ('NM', 'New Mexico', '35'),
  ('NY', 'New York', '36'),
  ('NC', 'North Carolina', '37'),
  ('ND', 'North Dakota', '38'),
  ('OH', 'Ohio', '39'),
  ('OK', 'Oklahoma', '40'),
  ('OR', 'Oregon', '41'),
  ('PA', 'Pennsylvania', '42'),
  ('RI', 'Rhode Island', '44'),
  ('SC', 'South Carolina', '45'),
  ('SD', 'South Dakota', '46'),
  ('TN', 'Tennessee', '47'),
  ('TX', 'Texas', '48'),
  ('UT', 'Utah', '49'),
  ('VT', 'Vermont', '50'),
  ('VA', 'Virginia', '51'),
  ('WA', 'Washington', '53'),
  ('WV', 'West Virginia', '54'),
  ('WI', 'Wisconsin', '55'),
  ('WY', 'Wyoming', '56'),
  ('AS', 'American Samoa', '60'),
  ('GU', 'Guam', '66'),
  ('MP', 'Northern Mariana Islands', '69'),
  ('PR', 'Puerto Rico', '72'),
  ('VI', 'Virgin Islands', '78'),
  ('AA', 'Armed Forces Americas', NULL),
  ('AE', 'Armed Forces Europe', NULL),
  ('AP', 'Armed Forces Pacific', NULL)) V (StateCode, Description, FIPSState)
WHERE NOT EXISTS (SELECT * FROM dbo.CodeGeoState T WHERE T.StateCode = V.StateCode)
GO
INSERT INTO dbo.CodePRState (Code, Description)
SELECT StateCode, Description FROM dbo.CodeGeoState S
WHERE FIPSState <= '56' AND NOT EXISTS (SELECT * FROM dbo.CodePRState T WHERE T.Code = S.StateCode)
GO
INSERT INTO dbo.CodePRStateUC (Code, Description)
SELECT StateCode, Description FROM dbo.CodeGeoState S
WHERE FIPSState <= '56' AND NOT EXISTS (SELECT * FROM dbo.CodePRStateUC T WHERE T.Code = S.StateCode)
GO
-- Filing statuses that most states use.
INSERT INTO dbo.CodePRFilingStatus (TaxCode, FilingStatus, Description)
SELECT S.Code, V.FilingStatus, V.Description
FROM dbo.CodePRState S CROSS JOIN (VALUES ('S', 'Single'), ('M', 'Married'), ('H', 'Head of household')) V (FilingStatus, Description)
WHERE NOT EXISTS (SELECT * FROM dbo.CodePRFilingStatus T WHERE T.TaxCode = S.Code)
GO
INSERT INTO dbo.PR_STATE_US (state_us) SELECT Code FROM dbo.CodePRState K WHERE NOT EXISTS (SELECT * FROM dbo.PR_STATE_US S WHERE S.state_us = K.Code)
GO
