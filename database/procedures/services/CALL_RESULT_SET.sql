IF OBJECT_ID('dbo.CALL_RESULT_SET', 'P') IS NOT NULL DROP PROCEDURE dbo.CALL_RESULT_SET
GO
-- Notes how a call ended, for everybody with this telephone number on the match's last list. Answers for how many.
CREATE PROCEDURE dbo.CALL_RESULT_SET @match char(8), @phone nvarchar(20), @result nvarchar(50), @detail nvarchar(255) AS
SET NOCOUNT ON
DECLARE @export int, @count int
SELECT @export = MAX(export_id) FROM dbo.EXPORT_LIST WHERE QuillonKey = @match AND FormatCode IN ('I01', 'C05')
UPDATE M SET call_result = @result, call_detail = @detail
FROM dbo.EXPORT_LIST_MEMBERSHIP M
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.employee_id
LEFT JOIN dbo.ContactMaster C ON C.Contact_ID = M.contact_id
WHERE M.export_id = @export
  AND RIGHT(dbo.DigitsOnly(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone, C.Phone)), 10) = @phone
SET @count = @@ROWCOUNT
SELECT @count AS Count
GO
