IF OBJECT_ID('dbo.RESUME_TEMPLATE_STORE', 'P') IS NOT NULL DROP PROCEDURE dbo.RESUME_TEMPLATE_STORE
GO
-- Makes the empty row that JexUpLoad then fills with a resume template; the old file goes.
CREATE PROCEDURE dbo.RESUME_TEMPLATE_STORE @file nvarchar(255), @old nvarchar(255) = NULL AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
DELETE dbo.JexSysWorkstationFiles WHERE OSFileName IN (@file, @old) AND OSFileName LIKE 'RESUME:%'
INSERT INTO dbo.JexSysWorkstationFiles (OSFileName, BinaryImage)
SELECT @file, CONVERT(varbinary(1), 'x')
WHERE @file LIKE 'RESUME:%'
COMMIT TRANSACTION
GO
