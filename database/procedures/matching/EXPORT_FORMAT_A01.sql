IF OBJECT_ID('dbo.EXPORT_FORMAT_A01', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_FORMAT_A01
GO
-- The addresses of an export, a line each, the headings first. The mark before them tells spreadsheets and letters that
-- this is UTF-8.
CREATE PROCEDURE dbo.EXPORT_FORMAT_A01 @export int AS
SET NOCOUNT ON
SELECT First_Name, Last_Name, Address1, Address2, City, StateCode, PostalCode, Phone, InternetSMTPEmail
FROM (SELECT 0 AS Place, NCHAR(65279) + 'First Name' AS First_Name, 'Last Name' AS Last_Name, 'Address' AS Address1,
  'Address 2' AS Address2, 'City' AS City, 'State' AS StateCode, 'Postal Code' AS PostalCode, 'Phone' AS Phone,
  'Email' AS InternetSMTPEmail
  UNION ALL
  SELECT MemberKey, First_Name, Last_Name, Address1, Address2, City, StateCode, PostalCode, dbo.FMTPHONE(Phone),
    InternetSMTPEmail
  FROM dbo.ExportRows
  WHERE export_id = @export) L
ORDER BY Place
GO
