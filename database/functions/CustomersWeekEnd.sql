IF OBJECT_ID('dbo.CustomersWeekEnd') IS NOT NULL DROP FUNCTION dbo.CustomersWeekEnd
GO
-- The end of the agency's week for a customer's, which may end on another day: the two share most of their days. For
-- periods of pay, PaysPeriod tells the same.
CREATE FUNCTION dbo.CustomersWeekEnd (@week datetime) RETURNS datetime AS
BEGIN
  RETURN dbo.TimecardWeekEnd(DATEADD(day, -3, @week))
END
GO
