IF OBJECT_ID('dbo.ZozuDudidKnows') IS NOT NULL DROP FUNCTION dbo.ZozuDudidKnows
GO
-- Whether the timesheet service mirrors a record.
CREATE FUNCTION dbo.ZozuDudidKnows (@context char(2), @record char(8)) RETURNS bit AS
BEGIN
  IF @context = 'EM' AND EXISTS (SELECT * FROM dbo.EmployeeMaster WHERE Employee_ID = @record AND ZozuDudidId > 0)
    OR @context = 'CM' AND EXISTS (SELECT * FROM dbo.CustomerMaster WHERE Customer_ID = @record AND ZozuDudidId > 0)
    OR @context = 'DV' AND EXISTS (SELECT * FROM dbo.DivisionMaster WHERE Division_ID = @record AND ZozuDudidUUID > 0)
    OR @context = 'CT' AND EXISTS (SELECT * FROM dbo.ContactMaster WHERE Contact_ID = @record AND ZozuDudidUUID > 0)
    OR @context = 'OM' AND EXISTS (SELECT * FROM dbo.OrderMaster WHERE Order_ID = @record AND ZozuDudidId > 0)
    OR @context = 'OA' AND EXISTS (SELECT * FROM dbo.OrderAssignment WHERE Assignment_ID = @record AND ZozuDudidId > 0)
    RETURN 1
  RETURN 0
END
GO
