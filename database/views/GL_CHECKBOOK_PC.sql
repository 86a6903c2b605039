IF OBJECT_ID('dbo.GL_CHECKBOOK_PC', 'V') IS NOT NULL DROP VIEW dbo.GL_CHECKBOOK_PC
GO
-- Checkbooks that load paycards.
CREATE VIEW dbo.GL_CHECKBOOK_PC AS
SELECT CheckbookKey AS Code, Description50 AS Description
FROM dbo.GL_CHECKBOOK
WHERE IsVisible = 1 AND ACH_ActivateDD = 1
GO
