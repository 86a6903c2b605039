IF OBJECT_ID('dbo.GRID_vwCustomerContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerContact
GO
-- Contacts of a customer; inactive ones only on request.
CREATE PROCEDURE dbo.GRID_vwCustomerContact @sort nvarchar(100) = '1', @customer char(8) = NULL, @hidden int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS Name, C.Title, D.Division_Name AS Division, C.Phone,
  C.Phone_Extension AS Extension, C.MobilePhone AS [Mobile Phone],
       C.InternetSMTPEmail AS Email, CONVERT(int, C.IsPrimaryContact) AS [Primary], C.Contact_ID AS [Contact ID]
INTO #rows
FROM dbo.ContactMaster C JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
WHERE D.Customer_ID = @customer AND (C.INACTIVE = 0 OR @hidden = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
