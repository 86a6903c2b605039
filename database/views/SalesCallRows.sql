IF OBJECT_ID('dbo.SalesCallRows', 'V') IS NOT NULL DROP VIEW dbo.SalesCallRows
GO
-- Sales calls as the lists of contacts, divisions and customers show them. Attachment: RESUME, ATTCHMNT or nothing.
CREATE VIEW dbo.SalesCallRows AS
SELECT H.Actual_DateTime AS Date, H.Contact_Name AS Contact,
  CASE WHEN H.IsAttachResume = 1 THEN 'RESUME' WHEN H.AttachType > '' THEN 'ATTCHMNT' ELSE '' END AS Attachment,
  H.Actual_User AS [User], M.Description AS Method, K.Description AS Classification,
  CONVERT(nvarchar(1000), H.Comment) AS Summary, H.AttachType AS [File Name],
  D.Division_Name AS Division, H.History_ID AS [Call ID], D.Customer_ID AS [Customer ID],
  D.Division_ID AS [Division ID], C.Contact_ID AS [Contact ID]
FROM dbo.History H
JOIN dbo.ContactMaster C ON C.Contact_ID = H.Contact_ID
JOIN dbo.DivisionMaster D ON D.Division_ID = H.Division_ID -- the contact may have moved since
LEFT JOIN dbo.IO_HistoryMethod M ON M.Code = H.Event_Method
LEFT JOIN dbo.IO_ContactCallClass K ON K.Code = H.SalesClassification
WHERE H.SalesClassification IS NOT NULL AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
GO
