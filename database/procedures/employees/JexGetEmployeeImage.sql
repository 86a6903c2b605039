IF OBJECT_ID('dbo.JexGetEmployeeImage', 'P') IS NOT NULL DROP PROCEDURE dbo.JexGetEmployeeImage
GO
-- The picture of an employee and its file name. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexGetEmployeeImage @EmployeeID char(8), @ImageFileName nvarchar(255) = NULL,
  @ImageFile image = NULL AS
SET NOCOUNT ON
SELECT @EmployeeID AS EmployeeID,
  (SELECT BIO_Picture_Name FROM dbo.Biography WHERE Employee_ID = @EmployeeID) AS ImageFileName,
  (SELECT CONVERT(varbinary(max), BIO_Picture) FROM dbo.Biography WHERE Employee_ID = @EmployeeID) AS ImageFile
GO
