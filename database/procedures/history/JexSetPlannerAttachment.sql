IF OBJECT_ID('dbo.JexSetPlannerAttachment', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSetPlannerAttachment
GO
-- Gives a calendar item an attachment, in place of an older one. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexSetPlannerAttachment @PlannerKey char(8), @IsAttachResume int, @AttachType nvarchar(255),
  @AttachBinary image = NULL AS
SET NOCOUNT ON
UPDATE dbo.Planner SET AttachBinary = @AttachBinary, AttachType = @AttachType, IsAttachResume = @IsAttachResume
WHERE PlannerKey = @PlannerKey
SELECT @PlannerKey AS PlannerKey, @IsAttachResume AS IsAttachResume, @AttachType AS AttachType, NULL AS AttachBinary
GO
