IF OBJECT_ID('dbo.FilledShifts', 'V') IS NOT NULL DROP VIEW dbo.FilledShifts
GO
-- The people who fill shifts of orders. Who is only in processing may still refuse: they count where the agency wants it.
CREATE VIEW dbo.FilledShifts AS
SELECT P.ORDER_ID, P.Start_DateTime, P.ASSIGNMENT_ID
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
WHERE A.IsBookedSoft = 0 OR dbo.ConfigYes('Korvel\OM\Lookup\IncludeSoftBookIntoCounts') = 1
GO
