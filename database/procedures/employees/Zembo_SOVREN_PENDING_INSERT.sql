IF OBJECT_ID('dbo.Zembo_SOVREN_PENDING_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.Zembo_SOVREN_PENDING_INSERT
GO
-- Keeps a skill that a resume names, for one import.
CREATE PROCEDURE dbo.Zembo_SOVREN_PENDING_INSERT @daxtra_code nvarchar(128), @session_guid nvarchar(38) AS
SET NOCOUNT ON
INSERT INTO dbo.DAXTRA_PENDING_SKILLS (session_guid, daxtra_code) VALUES (@session_guid, RTRIM(@daxtra_code))
GO
