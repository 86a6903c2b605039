IF OBJECT_ID('dbo.RPT_BRANCH', 'V') IS NOT NULL DROP VIEW dbo.RPT_BRANCH
GO
-- The branches that the connected user may print: all, unless branches are secured.
CREATE VIEW dbo.RPT_BRANCH AS
SELECT B.Branch_ID AS BranchKey, B.Branch_Name AS BranchName, B.PRTaxGroupKey
FROM dbo.CFG_BranchProfile B
WHERE B.Branch_ID IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)
  OR EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE')
GO
