IF OBJECT_ID('dbo.Jex_SET_ZOZUDUDID_PAYSLIP_CHECKOUT', 'P') IS NOT NULL
  DROP PROCEDURE dbo.Jex_SET_ZOZUDUDID_PAYSLIP_CHECKOUT
GO
-- Reserves the payslip of an assignment and week for this connection. The statuses come as 'A' or '/A/P/'.
CREATE PROCEDURE dbo.Jex_SET_ZOZUDUDID_PAYSLIP_CHECKOUT @assignment_id char(8), @weekending datetime,
  @branch_id nvarchar(8), @status_list nvarchar(50) AS
SET NOCOUNT ON
UPDATE dbo.ZozuDudidPayslip SET checkout_spid = @@SPID
WHERE AssignmentKey = @assignment_id AND WeekEnding = @weekending AND IsImported = 0
  AND @status_list LIKE '%' + Status + '%'
  AND EXISTS (SELECT * FROM dbo.OrderAssignment A JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  WHERE A.Assignment_ID = @assignment_id AND ISNULL(O.branch_id, '') = ISNULL(@branch_id, ''))
GO
