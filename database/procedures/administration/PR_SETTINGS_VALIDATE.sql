IF OBJECT_ID('dbo.PR_SETTINGS_VALIDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_SETTINGS_VALIDATE
GO
-- What branches (one, or all with -1) and their companies lack before people can be paid, a line each.
CREATE PROCEDURE dbo.PR_SETTINGS_VALIDATE @branch nvarchar(8) = '-1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Branch_ID, PRTaxGroupKey, department, StateCode
INTO #branches
FROM dbo.CFG_BranchProfile
WHERE IsVisible = 1 AND (@branch = '-1' OR Branch_ID = @branch)
SELECT 'Branch ' + Branch_ID + ' has no tax group.' AS Missing
FROM #branches
WHERE NOT EXISTS (SELECT * FROM dbo.PR_TAX_GROUP T WHERE T.PRTaxGroupKey = #branches.PRTaxGroupKey)
UNION ALL
SELECT 'Branch ' + Branch_ID + ' has no department.'
FROM #branches
WHERE NOT EXISTS (SELECT * FROM dbo.GL_DEPARTMENT D WHERE D.Department = #branches.department)
UNION ALL
SELECT 'Tax group ' + T.PRTaxGroupKey + ' has no federal identification number.'
FROM dbo.PR_TAX_GROUP T
WHERE ISNULL(T.FederalEIN, '') = '' AND T.PRTaxGroupKey IN (SELECT PRTaxGroupKey FROM #branches)
UNION ALL
SELECT 'Tax group ' + T.PRTaxGroupKey + ' has no corporation.'
FROM dbo.PR_TAX_GROUP T
WHERE NOT EXISTS (SELECT * FROM dbo.GL_CORPORATION C WHERE C.Corporation = T.corporation)
  AND T.PRTaxGroupKey IN (SELECT PRTaxGroupKey FROM #branches)
UNION ALL
SELECT DISTINCT 'Tax group ' + B.PRTaxGroupKey + ' has no taxes for ' + B.StateCode + '.'
FROM #branches B
JOIN dbo.PR_TAX_GROUP T ON T.PRTaxGroupKey = B.PRTaxGroupKey
WHERE B.StateCode IS NOT NULL
  AND NOT EXISTS (SELECT * FROM dbo.PR_TAX_STATE S
    WHERE S.PRTaxGroupKey = B.PRTaxGroupKey AND S.StateCode = B.StateCode)
UNION ALL
SELECT DISTINCT 'Tax group ' + B.PRTaxGroupKey + ' is not active in ' + B.StateCode + ' (Manage State Taxes).'
FROM #branches B
JOIN dbo.PR_TAX_STATE S ON S.PRTaxGroupKey = B.PRTaxGroupKey AND S.StateCode = B.StateCode AND S.IsActive = 0
ORDER BY Missing
GO
