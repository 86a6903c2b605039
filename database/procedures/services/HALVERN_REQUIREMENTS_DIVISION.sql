IF OBJECT_ID('dbo.HALVERN_REQUIREMENTS_DIVISION', 'P') IS NOT NULL DROP PROCEDURE dbo.HALVERN_REQUIREMENTS_DIVISION
GO
-- Whether a division may go to the timesheet service: GOOD, or what is missing, for the user.
CREATE PROCEDURE dbo.HALVERN_REQUIREMENTS_DIVISION @id char(8), @name nvarchar(150) AS
SET NOCOUNT ON
SELECT dbo.MissingDetails(@name, Address1, City, Phone, InternetSMTPEmail)
FROM dbo.DivisionMaster
WHERE Division_ID = @id
GO
