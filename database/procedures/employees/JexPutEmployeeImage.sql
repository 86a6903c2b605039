IF OBJECT_ID('dbo.JexPutEmployeeImage', 'P') IS NOT NULL DROP PROCEDURE dbo.JexPutEmployeeImage
GO
-- Stores the picture of an employee whose biography row was made before.
CREATE PROCEDURE dbo.JexPutEmployeeImage @EmployeeID char(8), @ImageFileName nvarchar(255) = NULL,
  @ImageFile image = NULL AS
SET NOCOUNT ON
UPDATE dbo.Biography SET BIO_Picture_Name = @ImageFileName, BIO_Picture = @ImageFile, ModifyDateTime = GETDATE()
WHERE Employee_ID = @EmployeeID
GO
