IF OBJECT_ID('dbo.JexSYS_GET_CONTACTIDFROMNAME', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_GET_CONTACTIDFROMNAME
GO
-- The contact of a division with this first and last name.
CREATE PROCEDURE dbo.JexSYS_GET_CONTACTIDFROMNAME @division char(8), @name nvarchar(101) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT TOP 1 Contact_ID
FROM dbo.ContactMaster
WHERE Division_ID = @division
  AND dbo.PlainName(RTRIM(First_Name) + ' ' + RTRIM(Last_Name)) = dbo.PlainName(@name)
ORDER BY INACTIVE, Contact_ID
GO
