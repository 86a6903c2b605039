-- The audit trail of the rates for further pay codes, of orders and of assignments.
DECLARE @table nvarchar(50), @key nvarchar(20), @pay nvarchar(50), @trigger nvarchar(4000)
SET @table = 'OrderMasterPayCodes'
WHILE @table IS NOT NULL
BEGIN
  SET @key = CASE @table WHEN 'OrderMasterPayCodes' THEN 'ORDER_ID' ELSE 'ASSIGNMENT_ID' END
  SET @pay = CASE @key WHEN 'ORDER_ID' THEN 'D.RatePay' ELSE 'D.RatePay + D.VendorPay' END -- one of them is 0
  SET @trigger = N'CREATE TRIGGER dbo.' + @table + N'_Audit ON dbo.' + @table + N' FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, ChangeUser)
SELECT ' + CASE @key WHEN 'ORDER_ID' THEN N'''OM''' ELSE N'''OA''' END
    + N', ISNULL(I.' + @key + N', D.' + @key + N'), ''Pay Code '' + RTRIM(ISNULL(I.PayCode, D.PayCode)),
       ''Pay '' + CONVERT(nvarchar(20), ' + @pay + N') + '', Bill '' + CONVERT(nvarchar(20), D.RateBill),
       ''Pay '' + CONVERT(nvarchar(20), ' + REPLACE(@pay, 'D.', 'I.') + N')
         + '', Bill '' + CONVERT(nvarchar(20), I.RateBill), dbo.CurrentUserKey()
FROM inserted I FULL JOIN deleted D ON D.' + @key + N' = I.' + @key + N' AND D.PayCode = I.PayCode
WHERE ISNULL(' + REPLACE(@pay, 'D.', 'I.') + N', 0) <> ISNULL(' + @pay + N', 0)
  OR ISNULL(I.RateBill, 0) <> ISNULL(D.RateBill, 0)'
  IF OBJECT_ID('dbo.' + @table + '_Audit', 'TR') IS NOT NULL EXEC ('DROP TRIGGER dbo.' + @table + '_Audit')
  EXEC (@trigger)
  SET @table = CASE @table WHEN 'OrderMasterPayCodes' THEN 'OrderAssignmentPayCodes' END
END
GO
