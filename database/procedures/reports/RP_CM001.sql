IF OBJECT_ID('dbo.RP_CM001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CM001
GO
-- Divisions of customers and who is called there.
CREATE PROCEDURE dbo.RP_CM001 @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Customer_Name AS Customer, D.Division_Name AS Division, dbo.FMTPHONE(D.Phone) AS DivisionPhone,
  ISNULL(D.Address1 + ', ', '') + ISNULL(D.City, '') AS Address,
  T.First_Name + ISNULL(' ' + T.Last_Name, '') AS Contact, T.Title,
  dbo.FMTPHONE(T.Phone) + ISNULL(' Ext. ' + NULLIF(T.Phone_Extension, ''), '') AS Phone, T.InternetSMTPEmail AS Email,
  RTRIM(C.Customer_ID) AS CustomerKey
FROM dbo.DivisionMaster D
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = D.Branch_ID
LEFT JOIN dbo.ContactMaster T ON T.Division_ID = D.Division_ID AND T.INACTIVE = 0
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch) AND D.is_hidden = 0
ORDER BY C.Customer_Name, C.Customer_ID, D.Division_Name, D.Division_ID, T.Last_Name, T.First_Name
GO
