IF OBJECT_ID('dbo.JexLogAutoUpdate', 'P') IS NOT NULL DROP PROCEDURE dbo.JexLogAutoUpdate
GO
-- Notes how far a workstation has fetched a program package: one row for each workstation and package.
CREATE PROCEDURE dbo.JexLogAutoUpdate @ComputerName nvarchar(128), @Message nvarchar(1000) AS
SET NOCOUNT ON
DECLARE @package nvarchar(255)
SET @package = LEFT(@Message, CHARINDEX(':', @Message + ':'))
UPDATE dbo.JexAutoUpdateLog SET Message = @Message, LogDateTime = GETDATE()
WHERE ComputerName = @ComputerName AND LEFT(Message, LEN(@package)) = @package
IF @@ROWCOUNT = 0
  INSERT INTO dbo.JexAutoUpdateLog (ComputerName, Message) VALUES (@ComputerName, @Message)
GO
