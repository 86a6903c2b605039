IF OBJECT_ID('dbo.ShownPIN') IS NOT NULL DROP FUNCTION dbo.ShownPIN
GO
-- What users without the permission "Edit Internet Passwords" see of an employee's or a contact's: whether there is one.
CREATE FUNCTION dbo.ShownPIN (@table nvarchar(20), @record char(8)) RETURNS nvarchar(10) AS
BEGIN
  IF @table = 'EmployeeMaster'
    AND EXISTS (SELECT * FROM dbo.EmployeeMaster WHERE Employee_ID = @record AND InternetPassword > '')
    OR @table = 'ContactMaster'
    AND EXISTS (SELECT * FROM dbo.ContactMaster WHERE Contact_ID = @record AND InternetPassword > '')
    RETURN '**********'
  RETURN ''
END
GO
