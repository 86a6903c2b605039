-- Countries (codes of the United Nations with two letters).
IF NOT EXISTS (SELECT * FROM dbo.CodeGeoCountry)
INSERT INTO dbo.CodeGeoCountry (Code, Description, IsDefault) VALUES
  ('US', 'United States', 1),
  ('CA', 'Canada', 0),
  ('MX', 'Mexico', 0),
  ('PR', 'Puerto Rico', 0),
  ('GB', 'United Kingdom', 0),
  ('DE', 'Germany', 0),
  ('FR', 'France', 0),
  ('IN', 'India', 0),
  ('PH', 'Philippines', 0)
GO
