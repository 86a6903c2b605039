IF OBJECT_ID('dbo.GRID_LIST_CONTACT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_CONTACT
GO
-- Contacts of a customer, in all its divisions: of the division's customer when only a division is given, and
-- everybody's with neither. The contact already chosen is listed even when it is hidden. The first two values name the
-- field that is being filled.
CREATE PROCEDURE dbo.GRID_LIST_CONTACT @sort nvarchar(100) = '1', @table nvarchar(50) = NULL,
  @column nvarchar(50) = NULL,
  @customer char(8) = NULL, @division char(8) = NULL, @contact char(8) = NULL, @hidden char(1) = '0' AS
SET NOCOUNT ON
SET @customer = ISNULL(@customer, (SELECT Customer_ID FROM dbo.DivisionMaster WHERE Division_ID = @division))
SELECT RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS Name, C.Phone, C.Phone_Extension AS Extension, C.Title,
  D.Division_Name AS [Division Name], C.Facsimile, C.InternetSMTPEmail AS [Email Address], C.Contact_ID AS [Contact ID]
INTO #rows
FROM dbo.ContactMaster C
JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
WHERE (D.Customer_ID = @customer OR @customer IS NULL) AND (C.INACTIVE = 0 OR @hidden = '1' OR C.Contact_ID = @contact)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
