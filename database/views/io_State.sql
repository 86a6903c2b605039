IF OBJECT_ID('dbo.io_State', 'V') IS NOT NULL DROP VIEW dbo.io_State
GO
-- States by Code, as the code lists name it.
CREATE VIEW dbo.io_State AS SELECT StateCode AS Code, Description, IsDefault FROM dbo.CodeGeoState
GO
