IF OBJECT_ID('dbo.CALLEMALL_UPLOAD_RESULT', 'P') IS NOT NULL DROP PROCEDURE dbo.CALLEMALL_UPLOAD_RESULT
GO
-- What to do after a list went to the calling service.
CREATE PROCEDURE dbo.CALLEMALL_UPLOAD_RESULT @export int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT '<b>'
  + ISNULL((SELECT REPLACE(REPLACE(Description, '&', '&amp;'), '<', '&lt;')
      FROM dbo.EXPORT_LIST
      WHERE export_id = @export),
    'Your list') + '</b><br><br>'
  + CONVERT(nvarchar(12), (SELECT COUNT(*) FROM dbo.ExportRows
    WHERE export_id = @export AND dbo.DigitsOnly(Phone) > ''))
  + ' people are on the list.<br><br>'
  + '1. Sign in to Call-Em-All.<br>2. Choose "Create a Broadcast" and select this list.<br>'
  + '3. Record or type your message, and set the time.<br>4. Start the broadcast.' AS Steps
GO
