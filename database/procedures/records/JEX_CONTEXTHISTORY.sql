IF OBJECT_ID('dbo.JEX_CONTEXTHISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.JEX_CONTEXTHISTORY
GO
-- The history of a record: EM employee, CM customer, DV division, CT contact, OM and OC order, OA assignment. Newest
-- first.
CREATE PROCEDURE dbo.JEX_CONTEXTHISTORY @context char(2), @record char(8) AS
SET NOCOUNT ON
SELECT TOP 200 CONVERT(nvarchar(10), H.Actual_DateTime, 101) AS Date, ISNULL(E.Description, H.Event) AS Event,
  H.Comment
FROM dbo.History H
LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = H.Event
WHERE (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
  AND (@context = 'EM' AND H.Employee_ID = @record
    OR @context = 'CM' AND H.Customer_ID = @record
    OR @context = 'DV' AND H.Division_ID = @record
    OR @context = 'CT' AND H.Contact_ID = @record
    OR @context IN ('OM', 'OC') AND H.Order_ID = @record
    OR @context = 'OA' AND H.Assignment_ID = @record)
ORDER BY H.Actual_DateTime DESC, H.History_ID DESC
GO
