IF OBJECT_ID('dbo.ep_get_contact', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_contact
GO
-- A text about a contact. NAME: first and last name; NAMEPHONE: name and phone, and whether the contact is still
-- there.
CREATE PROCEDURE dbo.ep_get_contact @what nvarchar(30), @contact char(8) AS
SET NOCOUNT ON
SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name)
  + CASE
      WHEN @what = 'NAMEPHONE'
        THEN RTRIM('  ' + dbo.FMTPHONE(Phone) + CASE WHEN Phone_Extension > '' THEN ' x' + Phone_Extension ELSE '' END)
          + CASE INACTIVE WHEN 1 THEN ' (inactive)' ELSE '' END
      ELSE ''
    END AS Name
FROM dbo.ContactMaster
WHERE Contact_ID = @contact
GO
