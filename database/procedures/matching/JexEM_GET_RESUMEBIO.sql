IF OBJECT_ID('dbo.JexEM_GET_RESUMEBIO', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_GET_RESUMEBIO
GO
-- The rich text of an employee's resume (ACTRES) or biography (BIO). For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexEM_GET_RESUMEBIO @EmployeeKey char(8), @ObjectType nvarchar(10),
  @ResumeBIORTF nvarchar(max) = NULL AS
SET NOCOUNT ON
SELECT @EmployeeKey AS EmployeeKey, @ObjectType AS ObjectType,
  CASE @ObjectType
  WHEN 'BIO' THEN (SELECT CONVERT(nvarchar(max), BIO_RTF) FROM dbo.Biography WHERE Employee_ID = @EmployeeKey)
                   ELSE (SELECT CONVERT(nvarchar(max), Resume_RTF) FROM dbo.Resume WHERE Employee_ID = @EmployeeKey)
                     END AS ResumeBIORTF
GO
