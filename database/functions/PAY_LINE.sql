IF OBJECT_ID('dbo.PAY_LINE') IS NOT NULL DROP FUNCTION dbo.PAY_LINE
GO
-- How a line of pay is told on stubs and in reports. Only hours can be added up: miles stand beside the pay code.
CREATE FUNCTION dbo.PAY_LINE (@code nvarchar(10), @units decimal(15, 4)) RETURNS TABLE AS RETURN (
SELECT ISNULL(RTRIM(C.Description), @code)
    + CASE WHEN H.IsHours = 0 AND @units NOT IN (0, 1) THEN ' (' + CONVERT(nvarchar(20), CONVERT(float, @units)) + ')'
      ELSE '' END AS Pay,
  CASE H.IsHours WHEN 1 THEN @units END AS Hours
FROM (SELECT 1 AS One) X
LEFT JOIN dbo.CodePayBill C ON C.Code = @code
CROSS APPLY (SELECT CASE WHEN C.Code IS NULL OR C.is_healthcare_hours = 1 OR C.EarningsType IN ('RG', 'OT', 'DT') THEN 1
  ELSE 0 END AS IsHours) H
)
GO
