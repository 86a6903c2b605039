IF OBJECT_ID('dbo.GRID_PERFORMANCE_SNAPSHOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT
GO
-- The performance figures of a user, or for * of all users together: with secured branches, of those whose branch is
-- open. Counts are as they are, amounts money.
CREATE PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT @sort nvarchar(100) = '1', @user nvarchar(36) = '*' AS
SET NOCOUNT ON
SELECT Description512, Value, RangeHigh, RangeMarker1 INTO #figures FROM dbo.PERFORMANCE_SNAPSHOT WHERE UserKey = @user
IF @user = '*'
  AND NOT EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE')
  AND EXISTS (SELECT * FROM dbo.CFG_BranchProfile
    WHERE Branch_ID NOT IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches))
  UPDATE F SET Value = ISNULL(S.Value, 0), RangeHigh = ISNULL(S.Value, 0)
  FROM #figures F
  LEFT JOIN (SELECT P.Description512, SUM(P.Value) AS Value
    FROM dbo.PERFORMANCE_SNAPSHOT P
    JOIN dbo.CFG_UserProfile U ON U.User_ID = P.UserKey
    WHERE U.branch_id IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)
    GROUP BY P.Description512) S ON S.Description512 = F.Description512
-- Numbers stand at the right, so that their texts sort as they do.
SELECT Description512 AS Description,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), Value, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, Value))
        END,
    20) AS Value,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), RangeHigh, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, RangeHigh))
        END,
    20) AS RangeHigh,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), RangeMarker1, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, ROUND(RangeMarker1, 0)))
        END,
    20) AS RangeMarker1
INTO #rows
FROM (SELECT *, CASE WHEN Description512 LIKE 'Weekly %' THEN 1 ELSE 0 END AS IsAmount
  FROM #figures) F
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
