IF OBJECT_ID('dbo.QUILLON_CRITERIA_COPY', 'P') IS NOT NULL DROP PROCEDURE dbo.QUILLON_CRITERIA_COPY
GO
-- Takes all that one match asks for over to another, in place of what that one asked. Shifts made up for a match are kept
-- with its order.
CREATE PROCEDURE dbo.QUILLON_CRITERIA_COPY @from char(8), @to char(8) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @source char(8), @target char(8)
SELECT @source = OrderKey FROM dbo.QuillonSearches WHERE QuillonKey = @from
SELECT @target = OrderKey FROM dbo.QuillonSearches WHERE QuillonKey = @to
IF @from = @to RETURN
BEGIN TRANSACTION
DELETE dbo.QuillonCriteriaQuick WHERE QuillonKey = @to
DELETE dbo.QuillonCriteriaAdvance WHERE QuillonKey = @to
DELETE dbo.QuillonCriteriaACAWaitingPeriodSearch WHERE QuillonKey = @to
DELETE dbo.QuillonCriteriaEligibilityReportSearch WHERE QuillonKey = @to
INSERT INTO dbo.QuillonCriteriaQuick (QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue)
SELECT @to, Sequence, Column_ID, Group_Number, Condition, DataValue
FROM dbo.QuillonCriteriaQuick
WHERE QuillonKey = @from
INSERT INTO dbo.QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, Condition, DataValue,
  IsSpecialCriteria)
SELECT @to, Sequence, Column_ID, Group_Number, Condition, DataValue, IsSpecialCriteria
FROM dbo.QuillonCriteriaAdvance
WHERE QuillonKey = @from
INSERT INTO dbo.QuillonCriteriaACAWaitingPeriodSearch (QuillonKey, PRTaxGroupKey, ACAClassification,
  ACAHireDateRangeLower, ACAHireDateRangeUpper, NumOfHours, NumOfWeeks)
SELECT @to, PRTaxGroupKey, ACAClassification, ACAHireDateRangeLower, ACAHireDateRangeUpper, NumOfHours, NumOfWeeks
FROM dbo.QuillonCriteriaACAWaitingPeriodSearch
WHERE QuillonKey = @from
INSERT INTO dbo.QuillonCriteriaEligibilityReportSearch (QuillonKey, BranchKey, PlanType, PlanCode, NumOfDays,
  BalanceCondition, Balance)
SELECT @to, BranchKey, PlanType, PlanCode, NumOfDays, BalanceCondition, Balance
FROM dbo.QuillonCriteriaEligibilityReportSearch
WHERE QuillonKey = @from
IF @source > '' AND @target > ''
BEGIN
  DELETE dbo.Quillon_CUSTOM_SCHEDULE WHERE ORDER_ID = @target
  INSERT INTO dbo.Quillon_CUSTOM_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, duration_minutes, quantity_needed)
  SELECT @target, Start_Date, Start_DateTime, duration_minutes, quantity_needed
  FROM dbo.Quillon_CUSTOM_SCHEDULE
  WHERE ORDER_ID = @source
END
COMMIT TRANSACTION
GO
