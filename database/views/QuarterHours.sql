IF OBJECT_ID('dbo.QuarterHours', 'V') IS NOT NULL DROP VIEW dbo.QuarterHours
GO
-- The 96 quarter hours of a day, as the masks of availability count them.
CREATE VIEW dbo.QuarterHours AS
SELECT 8 * A.Number + B.Number + 1 AS Slot
FROM (VALUES (0), (1), (2), (3), (4), (5), (6), (7), (8), (9), (10), (11)) A (Number)
CROSS JOIN (VALUES (0), (1), (2), (3), (4), (5), (6), (7)) B (Number)
GO
