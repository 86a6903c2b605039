IF OBJECT_ID('dbo.JexCT_GET_CONTACTTITLEPHONE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexCT_GET_CONTACTTITLEPHONE
GO
-- Name, title, phone and fax of a contact. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexCT_GET_CONTACTTITLEPHONE @ContactID char(8), @ContactName nvarchar(101) = NULL OUTPUT,
  @ContactTitle nvarchar(50) = NULL OUTPUT, @ContactPhone nvarchar(30) = NULL OUTPUT,
  @ContactFAX nvarchar(30) = NULL OUTPUT AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT @ContactName = RTRIM(First_Name) + ' ' + RTRIM(Last_Name), @ContactTitle = Title, @ContactPhone = Phone,
  @ContactFAX = Facsimile
FROM dbo.ContactMaster
WHERE Contact_ID = @ContactID
SELECT @ContactID AS ContactID, @ContactName AS ContactName, @ContactTitle AS ContactTitle,
  @ContactPhone AS ContactPhone, @ContactFAX AS ContactFAX
GO
