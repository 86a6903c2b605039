IF OBJECT_ID('dbo.JexGetPlannerAttachment', 'P') IS NOT NULL DROP PROCEDURE dbo.JexGetPlannerAttachment
GO
-- The file of a calendar item. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexGetPlannerAttachment @PlannerKey char(8), @AttachType nvarchar(256) = NULL,
  @AttachBinary image = NULL AS
SET NOCOUNT ON
SELECT PlannerKey, AttachType, CONVERT(varbinary(max), AttachBinary) AS AttachBinary
FROM dbo.Planner
WHERE PlannerKey = @PlannerKey
GO
