IF OBJECT_ID('dbo.PR_SETTINGS_CHECK_ESTIMATOR', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_SETTINGS_CHECK_ESTIMATOR
GO
-- A warning when the estimated profit of a branch cannot be right; nothing when it can.
CREATE PROCEDURE dbo.PR_SETTINGS_CHECK_ESTIMATOR @branch nvarchar(8) AS
SET NOCOUNT ON
SELECT ISNULL((SELECT
      CASE
        WHEN Gross_Profit_Estimator < 0 OR Gross_Profit_Estimator >= 100
          THEN 'The profit estimate must be a percentage from 0 to less than 100.'
        ELSE ''
      END
    FROM dbo.CFG_BranchProfile
    WHERE Branch_ID = @branch),
  '') AS Warning
GO
