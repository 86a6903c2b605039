IF OBJECT_ID('dbo.JexADP_CollectAssignmentFileInfo', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexADP_CollectAssignmentFileInfo
GO
-- Assignments of the finished batches that this connection has checked out: company code, file number, assignment,
-- customer, job title, start, end.
CREATE PROCEDURE dbo.JexADP_CollectAssignmentFileInfo AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT DISTINCT M.ADPCompanyCode, M.ADPFileNumber, T.AssignmentKey, C.Customer_Name, J.Billing_Description,
  CONVERT(nvarchar(10), A.Start_DateTime, 101) AS StartDate, CONVERT(nvarchar(10), A.End_Actual_Date, 101) AS EndDate
FROM dbo.AIM_Batch B
JOIN dbo.AIM_Timecard T ON T.BatchKey = B.BatchKey
JOIN dbo.EmployeePRMaster M ON M.Employee_ID = T.EmployeeKey AND M.ADPIsActive = 1
JOIN dbo.OrderAssignment A ON A.Assignment_ID = T.AssignmentKey
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE B.PayrollStatus = '700' AND B.ApprovedForPayrollSPID = @@SPID
ORDER BY M.ADPCompanyCode, M.ADPFileNumber, T.AssignmentKey
GO
