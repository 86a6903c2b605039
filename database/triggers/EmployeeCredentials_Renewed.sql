IF OBJECT_ID('dbo.EmployeeCredentials_Renewed', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeeCredentials_Renewed
GO
-- Of a new expiration date somebody is alerted anew, also when its alert days have begun before the renewal.
CREATE TRIGGER dbo.EmployeeCredentials_Renewed ON dbo.EmployeeCredentials FOR UPDATE AS
SET NOCOUNT ON
IF UPDATE(ExpirationDate)
  UPDATE T SET AlertedOn = NULL
  FROM dbo.EmployeeCredentials T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID AND I.Credential_ID = T.Credential_ID
  JOIN deleted D ON D.Employee_ID = I.Employee_ID AND D.Credential_ID = I.Credential_ID
  WHERE T.AlertedOn IS NOT NULL AND I.ExpirationDate > D.ExpirationDate
GO
