IF OBJECT_ID('dbo.HALVERN_REQUIREMENTS_CONTACT', 'P') IS NOT NULL DROP PROCEDURE dbo.HALVERN_REQUIREMENTS_CONTACT
GO
-- Whether a contact may go to the timesheet service: GOOD, or what is missing, for the user.
CREATE PROCEDURE dbo.HALVERN_REQUIREMENTS_CONTACT @id char(8), @name nvarchar(150) AS
SET NOCOUNT ON
SELECT dbo.MissingDetails(@name, ISNULL(NULLIF(R.Address1, ''), D.Address1), ISNULL(NULLIF(R.City, ''), D.City),
  ISNULL(NULLIF(R.Phone, ''), R.MobilePhone), R.InternetSMTPEmail)
FROM dbo.ContactMaster R
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = R.Division_ID
WHERE R.Contact_ID = @id
GO
