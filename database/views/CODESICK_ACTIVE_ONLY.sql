IF OBJECT_ID('dbo.CODESICK_ACTIVE_ONLY', 'V') IS NOT NULL DROP VIEW dbo.CODESICK_ACTIVE_ONLY
GO
-- Sick-leave plans that can be chosen.
CREATE VIEW dbo.CODESICK_ACTIVE_ONLY AS
SELECT Code, Description50 AS Description, IsDefault
FROM dbo.CodeSick
WHERE Inactive = 0
GO
