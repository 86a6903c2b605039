IF OBJECT_ID('dbo.GL_CHECKBOOK_DD', 'V') IS NOT NULL DROP VIEW dbo.GL_CHECKBOOK_DD
GO
-- Checkbooks that send direct deposits.
CREATE VIEW dbo.GL_CHECKBOOK_DD AS
SELECT CheckbookKey AS Code, Description50 AS Description
FROM dbo.GL_CHECKBOOK
WHERE IsVisible = 1 AND ACH_ActivateDD = 1
GO
