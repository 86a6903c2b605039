-- Guarantees of career placements, stages of an order before it is won, service of the timesheet partners.
IF NOT EXISTS (SELECT * FROM dbo.CodeCareerGuarantee)
INSERT INTO dbo.CodeCareerGuarantee (Code, Description, IsDefault, NumOfDays, IsJexOnly) VALUES
  ('0', 'No guarantee', 0, 0, 0),
  ('30', '30 days', 1, 30, 0),
  ('60', '60 days', 0, 60, 0),
  ('90', '90 days', 0, 90, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeOrderPipelineStage)
INSERT INTO dbo.CodeOrderPipelineStage (Code, Description, probability_min, probability_max, IsDefault, is_lost,
  IsJexOnly)
VALUES
  ('NEW', 'New contact', 10, 20, 1, 0, 1),
  ('NEED', 'Need confirmed', 21, 40, 0, 0, 0),
  ('QUOTE', 'Quote sent', 41, 70, 0, 0, 0),
  ('AGREED', 'Verbal agreement', 71, 95, 0, 0, 0),
  ('WON', 'Won', 100, 100, 0, 0, 1),
  ('LOST', 'Lost', 0, 0, 0, 1, 1)
GO
