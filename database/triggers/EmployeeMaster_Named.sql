IF OBJECT_ID('dbo.EmployeeMaster_Named', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeeMaster_Named
GO
-- Keeps the words by which lookups find an employee.
CREATE TRIGGER dbo.EmployeeMaster_Named ON dbo.EmployeeMaster FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(First_Name) OR UPDATE(Last_Name) OR UPDATE(NickName)) RETURN
DELETE N FROM dbo.NameWord N JOIN deleted D ON D.Employee_ID = N.Record_ID WHERE N.Kind = 'E'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'E', W.Word, I.Employee_ID
FROM inserted I
CROSS APPLY dbo.WordsOf(dbo.PersonText(I.First_Name, I.NickName, I.Last_Name)) W
GO
