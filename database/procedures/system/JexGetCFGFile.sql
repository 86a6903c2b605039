IF OBJECT_ID('dbo.JexGetCFGFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexGetCFGFile
GO
-- A settings file that workstations copy, by its extension. INI is the master of their settings: the agency's captions
-- for user-defined fields. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexGetCFGFile @TheExtension nvarchar(50), @TheBinary image = NULL AS
SET NOCOUNT ON
SELECT @TheExtension AS TheExtension,
  (SELECT CONVERT(varbinary(max), BinaryImage) FROM dbo.CFG_SystemFile WHERE Extension = @TheExtension) AS TheBinary
GO
