IF OBJECT_ID('dbo.GRID_vwDivisionContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionContact
GO
-- Contacts of a division; inactive ones only on request.
CREATE PROCEDURE dbo.GRID_vwDivisionContact @sort nvarchar(100) = '1', @division char(8) = NULL, @hidden int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS Name, C.Title, D.Division_Name AS Division, C.Phone,
  C.Phone_Extension AS Extension, C.MobilePhone AS [Mobile Phone],
       C.InternetSMTPEmail AS Email, CONVERT(int, C.IsPrimaryContact) AS [Primary], C.Contact_ID AS [Contact ID]
INTO #rows
FROM dbo.ContactMaster C JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
WHERE D.Division_ID = @division AND (C.INACTIVE = 0 OR @hidden = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
