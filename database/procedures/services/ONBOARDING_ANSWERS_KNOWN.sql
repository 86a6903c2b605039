IF OBJECT_ID('dbo.ONBOARDING_ANSWERS_KNOWN', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_ANSWERS_KNOWN
GO
-- 1 when somebody's answers are the same as the last ones: they came once more, perhaps in a file where another person's
-- were corrected, and would undo what the office has changed since. Answers to a new request are new.
CREATE PROCEDURE dbo.ONBOARDING_ANSWERS_KNOWN @inbound int AS
SET NOCOUNT ON
DECLARE @employee char(8), @last int
SELECT @employee = employee_id FROM dbo.ONBOARDING_INBOUND WHERE onboarding_inbound_id = @inbound
SELECT @last = MAX(onboarding_inbound_id)
FROM dbo.ONBOARDING_INBOUND
WHERE employee_id = @employee AND onboarding_inbound_id < @inbound
SELECT CASE
    WHEN @last IS NULL
      OR EXISTS (SELECT * FROM dbo.ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = @employee AND last_status <> '500')
      OR EXISTS (SELECT field_name, value FROM dbo.ONBOARDING_INBOUND_VALUES WHERE onboarding_inbound_id = @inbound
        EXCEPT SELECT field_name, value FROM dbo.ONBOARDING_INBOUND_VALUES WHERE onboarding_inbound_id = @last)
      OR EXISTS (SELECT field_name, value FROM dbo.ONBOARDING_INBOUND_VALUES WHERE onboarding_inbound_id = @last
        EXCEPT SELECT field_name, value FROM dbo.ONBOARDING_INBOUND_VALUES WHERE onboarding_inbound_id = @inbound)
      THEN 0
    ELSE 1
  END AS IsKnown
GO
