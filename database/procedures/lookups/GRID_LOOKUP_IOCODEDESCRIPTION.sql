IF OBJECT_ID('dbo.GRID_LOOKUP_IOCODEDESCRIPTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_IOCODEDESCRIPTION
GO
-- Codes and descriptions of a list, the same that its drop-down offers. The key type narrows some lists: the class of
-- history events, the state of counties, the class of deductions.
CREATE PROCEDURE dbo.GRID_LOOKUP_IOCODEDESCRIPTION @sort nvarchar(100) = '2', @list nvarchar(100) = NULL, @keyType nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT Code, Description
INTO #rows
FROM dbo.CodeLists
WHERE ListName = REPLACE(@list, ' ', '_') AND IsOffered = 1
  AND ListName NOT IN ('IO_HistoryEvent', 'IO_HistoryEvent_NoHC', 'CFG_BranchProfile', 'PR_DEDUCTION', 'PR_DEDUCTION_CALCULATION')
UNION SELECT Code, Description FROM dbo.IO_HistoryEvent
WHERE @list LIKE 'IO_HISTORYEVENT%'
  AND (CodeClass = ISNULL(@keyType, '') OR @keyType = 'ALL' AND CodeClass NOT IN ('DND', 'EM') OR @keyType = 'EM' AND CodeClass <> 'DND')
  AND (@list NOT LIKE '%NOHC' OR Code IN (SELECT Code FROM dbo.IO_HistoryEvent_NoHC))
UNION SELECT Branch_ID, Branch_Name FROM dbo.CFG_BranchProfile
WHERE @list = 'CFG_BRANCHPROFILE' AND IsVisible = 1
  AND (Branch_ID IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches) OR EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE'))
UNION SELECT DeductionKey, Description50 FROM dbo.PR_DEDUCTION WHERE @list = 'PR_DEDUCTION' AND Classification = 'O' AND IsVisible = 1
UNION SELECT C.CalculationKey, C.Description50 FROM dbo.PR_DEDUCTION_CALCULATION C
JOIN dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION A ON A.CalculationKey = C.CalculationKey
WHERE @list = 'PR_DEDUCTION_CALCULATION' AND A.Classification = @keyType
UNION SELECT Code, Description FROM dbo.CodeFIPS WHERE @list = 'CODEFIPS' AND @keyType > '' AND Code LIKE @keyType + '%'
UNION SELECT Source, Description50 FROM dbo.BATCH_TYPE WHERE @list LIKE 'BATCH_TYPE %' AND IsCreatable = 1 AND Source LIKE SUBSTRING(@list, 12, 50) + '%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
