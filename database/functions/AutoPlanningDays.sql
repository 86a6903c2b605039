IF OBJECT_ID('dbo.AutoPlanningDays') IS NOT NULL DROP FUNCTION dbo.AutoPlanningDays
GO
-- Days after which a contact is to be called again, by the code of IO_ContactAutoPlan; NULL when it is not planned.
CREATE FUNCTION dbo.AutoPlanningDays (@code nvarchar(10)) RETURNS int AS
BEGIN
  RETURN CASE @code WHEN 'W' THEN 7 WHEN '2W' THEN 14 WHEN 'M' THEN 30 WHEN '2M' THEN 60 WHEN 'Q' THEN 90
    WHEN 'H' THEN 182 WHEN 'Y' THEN 365 END
END
GO
