IF OBJECT_ID('dbo.MaySee') IS NOT NULL DROP FUNCTION dbo.MaySee
GO
-- Whether who is logged in may see a screen or another secured object: one of his groups allows it.
CREATE FUNCTION dbo.MaySee (@object nvarchar(100)) RETURNS bit AS
BEGIN
  RETURN CASE WHEN dbo.AccessTo(@object) < 3 THEN 1 ELSE 0 END
END
GO
