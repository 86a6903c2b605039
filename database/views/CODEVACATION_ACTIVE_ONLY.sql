IF OBJECT_ID('dbo.CODEVACATION_ACTIVE_ONLY', 'V') IS NOT NULL DROP VIEW dbo.CODEVACATION_ACTIVE_ONLY
GO
-- Vacation plans that can be chosen.
CREATE VIEW dbo.CODEVACATION_ACTIVE_ONLY AS
SELECT Code, Description50 AS Description, IsDefault
FROM dbo.CodeVacation
WHERE Inactive = 0
GO
