IF OBJECT_ID('dbo.JexEM_GET_ADDRESSANDBIO', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_GET_ADDRESSANDBIO
GO
-- Name, address, phone and biography of an employee. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexEM_GET_ADDRESSANDBIO @EmployeeID char(8), @Name nvarchar(101) = NULL,
  @Address nvarchar(110) = NULL, @CityStateZIP nvarchar(80) = NULL, @Phone nvarchar(30) = NULL,
  @BIORTF nvarchar(max) = NULL AS
SET NOCOUNT ON
SELECT E.Employee_ID AS EmployeeID, RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) AS Name,
  RTRIM(ISNULL(E.Address1, '') + ' ' + ISNULL(E.Address2, '')) AS Address,
  RTRIM(ISNULL(E.City, '')) + ', ' + ISNULL(E.StateCode, '') + ' ' + ISNULL(E.PostalCode, '') AS CityStateZIP,
  dbo.FMTPHONE(E.Phone) AS Phone, B.BIO_RTF AS BIORTF
FROM dbo.EmployeeMaster E
LEFT JOIN dbo.Biography B ON B.Employee_ID = E.Employee_ID
WHERE E.Employee_ID = @EmployeeID
GO
