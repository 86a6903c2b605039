IF OBJECT_ID('dbo.JexAIM_BatchList', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchList
GO
-- Timecard batches of a user, or of everybody, in the branches that are open to who asks; but those that were removed
-- from the list.
CREATE PROCEDURE dbo.JexAIM_BatchList @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT B.Comment AS Description,
  CASE B.BatchType
    WHEN 'C' THEN 'CAREER'
    WHEN 'I' THEN 'Imported'
    WHEN 'W' THEN 'Web'
    WHEN 'Q' THEN 'Quick entry'
    ELSE 'Timecards'
  END AS Type,
  B.BatchKey,
  (SELECT COUNT(*) FROM dbo.AIM_Timecard T WHERE T.BatchKey = B.BatchKey) AS Timecards,
  ISNULL(P.Description, 'N/A') AS PayStatus, B.PayrollStatus AS PayStatusCode,
  ISNULL(R.Description, 'N/A') AS BillStatus, B.BillingStatus AS BillStatusCode, B.InvoiceDate, B.CreateUser,
  B.LastWeekEnding AS WeekEnding, B.ApprovedForPayrollSPID, B.ProfitCenterKey AS Branch, F.PRTaxGroupKey AS TaxGroup
FROM dbo.AIM_Batch B
LEFT JOIN dbo.CodeAIMTransferStatus P ON P.Code = B.PayrollStatus
LEFT JOIN dbo.CodeAIMTransferStatus R ON R.Code = B.BillingStatus
LEFT JOIN dbo.CFG_BranchProfile F ON F.Branch_ID = B.ProfitCenterKey
WHERE B.IsArchived = 0 AND (@user IS NULL OR B.CreateUser = @user)
  AND (ISNULL(B.ProfitCenterKey, '') = ''
    OR B.ProfitCenterKey IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches)
    OR EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE'))
ORDER BY B.BatchKey DESC
GO
