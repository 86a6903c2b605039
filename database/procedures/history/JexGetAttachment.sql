IF OBJECT_ID('dbo.JexGetAttachment', 'P') IS NOT NULL DROP PROCEDURE dbo.JexGetAttachment
GO
-- The file of a history entry. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexGetAttachment @History_ID char(8), @AttachType nvarchar(256) = NULL,
  @AttachBinary image = NULL AS
SET NOCOUNT ON
SELECT History_ID, AttachType, CONVERT(varbinary(max), AttachBinary) AS AttachBinary
FROM dbo.History
WHERE History_ID = @History_ID AND (IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
GO
