IF OBJECT_ID('dbo.PLANNER_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_INSERT
GO
-- Adds a task (no DatetimeActual) or an appointment to a user's calendar and answers its key.
-- For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.PLANNER_INSERT
  @Subject nvarchar(510) = NULL, @UserOwner nvarchar(36) = NULL, @EventCode nvarchar(10) = NULL, @IsCompleted int = 0,
  @IsTimeless int = 0, @DatetimeSuggested datetime = NULL,
  @DatetimeActual datetime = NULL, @DatetimeAlarm datetime = NULL, @DurationMinutes int = NULL,
  @Comment nvarchar(max) = NULL, @EmployeeKey char(8) = NULL, @CustomerKey char(8) = NULL,
  @DivisionKey char(8) = NULL, @ContactKey char(8) = NULL, @OrderKey char(8) = NULL, @AssignmentKey char(8) = NULL,
  @IsSMTPEmployee int = 0, @IsSMTPCustomer int = 0,
  @IsSMTPDivision int = 0, @IsSMTPContact int = 0, @IsSMTPOrderTaken int = 0, @IsSMTPOrderStart int = 0,
  @IsSMTPOrderSupervisor int = 0, @SMTPOther nvarchar(255) = NULL,
  @PlannerKey char(8) = NULL OUTPUT AS
SET NOCOUNT ON
DECLARE @next bigint
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'Planner'
SET @PlannerKey = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
INSERT INTO dbo.Planner (PlannerKey, Subject, UserOwner, EventCode, IsCompleted, IsTimeless, DatetimeSuggested,
  DatetimeActual, DatetimeAlarm, DurationMinutes, Comment, EmployeeKey, CustomerKey, DivisionKey, ContactKey, OrderKey,
  AssignmentKey, IsSMTPEmployee, IsSMTPCustomer, IsSMTPDivision, IsSMTPContact, IsSMTPOrderTaken, IsSMTPOrderStart,
  IsSMTPOrderSupervisor, SMTPOther)
VALUES (@PlannerKey, @Subject, ISNULL(@UserOwner, dbo.CurrentUserKey()), @EventCode, ISNULL(@IsCompleted, 0),
  ISNULL(@IsTimeless, 0), ISNULL(@DatetimeSuggested, @DatetimeActual), @DatetimeActual,
  CASE WHEN @DatetimeAlarm > '19000102' THEN @DatetimeAlarm END,
  @DurationMinutes, @Comment, NULLIF(@EmployeeKey, ''), NULLIF(@CustomerKey, ''), NULLIF(@DivisionKey, ''),
  NULLIF(@ContactKey, ''), NULLIF(@OrderKey, ''), NULLIF(@AssignmentKey, ''), ISNULL(@IsSMTPEmployee, 0),
  ISNULL(@IsSMTPCustomer, 0), ISNULL(@IsSMTPDivision, 0), ISNULL(@IsSMTPContact, 0), ISNULL(@IsSMTPOrderTaken, 0),
  ISNULL(@IsSMTPOrderStart, 0), ISNULL(@IsSMTPOrderSupervisor, 0), @SMTPOther)
SELECT @Subject AS Subject, @UserOwner AS UserOwner, @EventCode AS EventCode, @IsCompleted AS IsCompleted,
  @IsTimeless AS IsTimeless, @DatetimeSuggested AS DatetimeSuggested, @DatetimeActual AS DatetimeActual,
  @DatetimeAlarm AS DatetimeAlarm, @DurationMinutes AS DurationMinutes, @Comment AS Comment,
  @EmployeeKey AS EmployeeKey, @CustomerKey AS CustomerKey, @DivisionKey AS DivisionKey, @ContactKey AS ContactKey,
  @OrderKey AS OrderKey, @AssignmentKey AS AssignmentKey, @IsSMTPEmployee AS IsSMTPEmployee,
  @IsSMTPCustomer AS IsSMTPCustomer, @IsSMTPDivision AS IsSMTPDivision, @IsSMTPContact AS IsSMTPContact,
  @IsSMTPOrderTaken AS IsSMTPOrderTaken, @IsSMTPOrderStart AS IsSMTPOrderStart,
  @IsSMTPOrderSupervisor AS IsSMTPOrderSupervisor, @SMTPOther AS SMTPOther, @PlannerKey AS PlannerKey
GO
