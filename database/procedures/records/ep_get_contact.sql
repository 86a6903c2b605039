IF OBJECT_ID('dbo.ep_get_contact', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_contact
GO
-- A text about a contact. NAME: first and last name; NAMEPHONE: name and phone, and whether the contact is still
-- there: at this customer, if one is given.
CREATE PROCEDURE dbo.ep_get_contact @what nvarchar(30), @contact char(8), @customer char(8) = NULL AS
SET NOCOUNT ON
SELECT RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name)
  + CASE
      WHEN @what = 'NAMEPHONE'
        THEN RTRIM('  ' + dbo.FMTPHONE(T.Phone)
            + CASE WHEN T.Phone_Extension > '' THEN ' x' + T.Phone_Extension ELSE '' END)
          + CASE T.INACTIVE WHEN 1 THEN ' (inactive)' ELSE '' END
          + CASE WHEN C.Customer_ID <> @customer THEN ' (now at ' + RTRIM(C.Customer_Name) + ')' ELSE '' END
      ELSE ''
    END AS Name
FROM dbo.ContactMaster T
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
WHERE T.Contact_ID = @contact
GO
