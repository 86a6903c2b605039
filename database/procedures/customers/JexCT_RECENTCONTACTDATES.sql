IF OBJECT_ID('dbo.JexCT_RECENTCONTACTDATES', 'P') IS NOT NULL DROP PROCEDURE dbo.JexCT_RECENTCONTACTDATES
GO
-- The latest ten sales calls on a contact.
CREATE PROCEDURE dbo.JexCT_RECENTCONTACTDATES @contact char(8) AS
SET NOCOUNT ON
SELECT TOP 10 dbo.fmt_date(H.Actual_DateTime) AS Date, CONVERT(char(12), H.Actual_User) AS [User],
  CONVERT(char(20), K.Description) AS Classification,
  CONVERT(nvarchar(60), ISNULL(H.InternetSMTPSubject, H.Event_Additional)) AS Subject
FROM dbo.History H LEFT JOIN dbo.IO_ContactCallClass K ON K.Code = H.SalesClassification
WHERE H.Contact_ID = @contact AND H.SalesClassification IS NOT NULL
  AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
ORDER BY H.Actual_DateTime DESC
GO
