IF OBJECT_ID('dbo.History_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.History_Changed
GO
-- Keeps when and by whom what an entry says was changed. Without "Edit and Delete History" users only finish what they
-- have just entered. For those who may not edit payroll what concerns pay stays as it is, and hidden.
CREATE TRIGGER dbo.History_Changed ON dbo.History FOR UPDATE AS
SET NOCOUNT ON
IF IS_MEMBER('KORVEL_KEEPER') = 1
  AND (UPDATE(Comment) OR UPDATE(InternetSMTPSubject) OR UPDATE(Event) OR UPDATE(Actual_DateTime)
    OR UPDATE(Actual_User) OR UPDATE(AttachBinary) OR UPDATE(CreateUser) OR UPDATE(CreateDateTime))
  AND EXISTS (SELECT * FROM deleted
    WHERE CreateUser <> LEFT(SYSTEM_USER, 36) OR CreateDateTime < DATEADD(day, -1, GETDATE()))
  OR IS_MEMBER('KORVEL_NOPAYEDIT') = 1
    AND (UPDATE(Comment) OR UPDATE(InternetSMTPSubject) OR UPDATE(IsPayrollRelated))
    AND EXISTS (SELECT * FROM deleted WHERE IsPayrollRelated = 1)
BEGIN
  RAISERROR ('You don''t have permission to change history.', 16, 1)
  ROLLBACK TRANSACTION
  RETURN
END
IF NOT UPDATE(ModifyDateTime) AND (UPDATE(Comment) OR UPDATE(Event) OR UPDATE(Actual_DateTime) OR UPDATE(Actual_User))
  UPDATE T
  SET ModifyDateTime = GETDATE(), ModifyUser = LEFT(SYSTEM_USER, 36)
  FROM dbo.History T
  JOIN inserted I ON I.History_ID = T.History_ID
GO
