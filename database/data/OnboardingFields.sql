-- The names that Korvel itself sends to the service. An agency adds those of its provider's forms.
IF NOT EXISTS (SELECT * FROM dbo.ONBOARDING_FIELD)
INSERT INTO dbo.ONBOARDING_FIELD (field_name, employee_column) VALUES
  ('FirstName', 'First_Name'),
  ('MiddleName', 'Middle_Name'),
  ('LastName', 'Last_Name'),
  ('Address1', 'Address1'),
  ('Address2', 'Address2'),
  ('City', 'City'),
  ('State', 'StateCode'),
  ('PostalCode', 'PostalCode'),
  ('County', 'County'),
  ('Phone', 'Phone'),
  ('MobilePhone', 'MobilePhone'),
  ('Email', 'InternetSMTPEmail')
GO
