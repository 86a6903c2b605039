IF OBJECT_ID('dbo.QUILLON_CALL_STATUS', 'P') IS NOT NULL DROP PROCEDURE dbo.QUILLON_CALL_STATUS
GO
-- The last list of a match that went to a calling service; the key first.
CREATE PROCEDURE dbo.QUILLON_CALL_STATUS @match char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT TOP 1 L.QuillonKey, 'Sent ' + dbo.fmt_date(L.CreateDateTime) + ' by ' + ISNULL(L.CreateUser, '') AS message,
  CASE L.FormatCode WHEN 'I01' THEN 'InstaStaff' ELSE 'Call-Em-All' END AS Type,
  ISNULL(NULLIF(L.broadcast_id, ''), CONVERT(nvarchar(12), L.export_id)) AS broadcast_id, L.export_id
FROM dbo.EXPORT_LIST L
WHERE L.QuillonKey = @match AND L.FormatCode IN ('I01', 'C05')
ORDER BY L.export_id DESC
GO
