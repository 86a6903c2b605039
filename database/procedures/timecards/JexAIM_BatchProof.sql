IF OBJECT_ID('dbo.JexAIM_BatchProof', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchProof
GO
-- Checks the timecards of a batch. F: payroll or billing could not go on with it, W: looks odd. Without a fatal error
-- the batch can be approved. What only billing needs (B, until the end) doesn't keep anybody from being paid. A side
-- that was paid or billed already isn't checked again. Here is what payroll can't do without; the procedures that are
-- called check the rest.
CREATE PROCEDURE dbo.JexAIM_BatchProof @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @pays bit, @bills bit
SELECT @pays = CASE WHEN BatchType <> 'C' AND PayrollStatus IN ('0', '7', '8') THEN 1 ELSE 0 END,
       @bills = CASE WHEN BillingStatus IN ('0', '7', '8') THEN 1 ELSE 0 END
FROM dbo.AIM_Batch
WHERE BatchKey = @batch

BEGIN TRANSACTION
UPDATE dbo.AIM_Batch SET PayrollStatus = PayrollStatus WHERE BatchKey = @batch -- nobody edits what is being checked
-- Many customers name their purchase order or cost center only when the hours have been entered.
UPDATE T
SET PONumber = COALESCE(T.PONumber, A.PurchaseOrder, O.PurchaseOrder),
  InvoiceField01Data = ISNULL(NULLIF(T.InvoiceField01Data, ''), A.InvoiceField01Data),
  InvoiceField02Data = ISNULL(NULLIF(T.InvoiceField02Data, ''), A.InvoiceField02Data),
  InvoiceField03Data = ISNULL(NULLIF(T.InvoiceField03Data, ''), A.InvoiceField03Data)
FROM dbo.AIM_Timecard T
JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = T.AssignmentKey
WHERE T.BatchKey = @batch AND @bills = 1 AND T.IsInvoicePosted = 0
-- A timecard with what payroll and billing will ask for.
SELECT T.TimecardKey, T.EmployeeKey, T.AssignmentKey, T.OrderKey, T.WeekEnding, T.StartDate, T.PONumber, Y.Frequency,
       CASE WHEN T.WeeksWorked > 1 OR ISNULL(F.PeriodsPerYear, 52) >= 52 THEN ISNULL(NULLIF(T.WeeksWorked, 0), 1)
            ELSE 52.0 / F.PeriodsPerYear END AS Weeks,
       ISNULL(D.Hours, 0) AS Hours,
       ISNULL(D.Pay, 0) AS Pay,
       ISNULL(D.Bill, 0) AS Bill,
       CASE WHEN @pays = 1 AND D.PayLines > 0 THEN 1 ELSE 0 END AS IsPaid,
       CASE WHEN @bills = 1 AND D.BillLines > 0 THEN 1 ELSE 0 END AS IsBilled,
       CASE WHEN D.OwedLines > 0 THEN 1 ELSE 0 END AS IsOwed,
       CASE WHEN @pays = 1 THEN D.UnpaidLines ELSE 0 END AS UnpaidLines,
       CASE WHEN @bills = 1 THEN D.UnbilledLines ELSE 0 END AS UnbilledLines,
       D.UnlikeLines,
       D.UnowedLines,
       O.Order_ID,
       P.PRTaxGroupKey AS Company,
       O.BillingProfileKey,
       O.PurchaseOrderRequired,
       ISNULL(NULLIF(T.InvoiceField01Data, ''), D.Field1) AS Field1,
       ISNULL(NULLIF(T.InvoiceField02Data, ''), D.Field2) AS Field2,
       ISNULL(NULLIF(T.InvoiceField03Data, ''), D.Field3) AS Field3,
       O.WCCode,
       O.UCState,
       ISNULL(NULLIF(A.EmployeeTaxState, ''), O.UCState) AS TaxState,
       ISNULL(NULLIF(A.EmployeeTaxLocal, ''), O.LocalTaxCode) AS LocalTax,
       A.Start_DateTime,
       A.End_Actual_Date,
       ISNULL(A.PurchaseOrder, O.PurchaseOrder) AS AssignmentPO,
       R.Employee_ID AS PayrollKey,
       CASE WHEN R.W42020_FederalTaxMethod = 1 THEN R.W42020_FedFilingStatus ELSE R.FedFilingStatus END AS FilingStatus
INTO #cards
FROM dbo.AIM_Timecard T
LEFT JOIN (SELECT L.TimecardKey,
                  SUM(CASE WHEN C.EarningsType IN ('RG', 'OT', 'DT') THEN L.PayUnits ELSE 0 END) AS Hours,
                  SUM(L.PayExtended + ISNULL(L.VendorExtended, 0)) AS Pay,
                  SUM(L.BillExtended) AS Bill,
                  SUM(CASE WHEN L.PayExtended <> 0 THEN 1 ELSE 0 END) AS PayLines,
                  SUM(CASE WHEN L.BillExtended <> 0 THEN 1 ELSE 0 END) AS BillLines,
                  SUM(CASE WHEN L.PayUnits <> 0 AND L.PayExtended = 0 THEN 1 ELSE 0 END) AS UnpaidLines,
                  SUM(CASE WHEN L.BillUnits <> 0 AND L.BillExtended = 0 THEN 1 ELSE 0 END) AS UnbilledLines,
                  SUM(CASE WHEN L.VendorKey > '' AND L.VendorExtended <> 0 THEN 1 ELSE 0 END) AS OwedLines,
                  SUM(CASE WHEN L.VendorUnits <> 0 AND ISNULL(L.VendorExtended, 0) = 0
                           THEN 1 ELSE 0 END) AS UnowedLines,
                  SUM(CASE WHEN ISNULL(R.IsBilled, C.IsCopyPay) = 1 AND L.VendorKey IS NULL
                             AND L.PayUnits <> L.BillUnits
                           THEN 1 ELSE 0 END) AS UnlikeLines,
                  MIN(CASE WHEN L.BillExtended <> 0 THEN ISNULL(L.InvoiceField01Data, '') END) AS Field1,
                  MIN(CASE WHEN L.BillExtended <> 0 THEN ISNULL(L.InvoiceField02Data, '') END) AS Field2,
                  MIN(CASE WHEN L.BillExtended <> 0 THEN ISNULL(L.InvoiceField03Data, '') END) AS Field3
           FROM dbo.AIM_TimecardDetail L
           JOIN dbo.AIM_Timecard K ON K.TimecardKey = L.TimecardKey
           LEFT JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode
           OUTER APPLY (SELECT P.IsBilled FROM dbo.PayCodeRates(K.AssignmentKey, K.OrderKey, L.PayBillCode) P
                        WHERE L.PayUnits <> L.BillUnits) R
           WHERE K.BatchKey = @batch
           GROUP BY L.TimecardKey) D ON D.TimecardKey = T.TimecardKey
CROSS APPLY (SELECT dbo.TimecardPeriod(T.Frequency, T.AssignmentKey, T.WeekEnding) AS Frequency) Y
LEFT JOIN dbo.PR_TIMECARD_FREQUENCY F ON F.Code = Y.Frequency
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
LEFT JOIN dbo.CFG_BranchProfile P ON P.Branch_ID = O.branch_id
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = T.AssignmentKey
LEFT JOIN dbo.EmployeePRMaster R ON R.Employee_ID = T.EmployeeKey
WHERE T.BatchKey = @batch
-- Whoever works in a state without income tax for the first time gets the tax record here: there is nothing to ask.
INSERT INTO dbo.EmployeePRState (EMPLOYEE_ID, StateCode, FilingStatus)
SELECT DISTINCT T.PayrollKey, D.DeductionKey, 'S'
FROM #cards T
JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = T.TaxState AND D.Classification = 'S' AND D.Step01 = 'ZERO'
WHERE T.IsPaid = 1 AND T.PayrollKey IS NOT NULL
  AND NOT EXISTS (SELECT * FROM dbo.EmployeePRState S
                  WHERE S.EMPLOYEE_ID = T.PayrollKey AND S.StateCode = D.DeductionKey)

DELETE dbo.AID_BatchError WHERE BatchKey = @batch
IF NOT EXISTS (SELECT * FROM #cards)
  INSERT INTO dbo.AID_BatchError (BatchKey, Severity, Message) VALUES (@batch, 'F', 'The batch has no timecards.')
INSERT INTO dbo.AID_BatchError (BatchKey, Severity, TimecardKey, EmployeeKey, Message)
SELECT @batch, P.Severity, T.TimecardKey, T.EmployeeKey, P.Message
FROM #cards T
CROSS APPLY (
  SELECT 'F' AS Severity, 'The timecard has no order.' AS Message WHERE T.Order_ID IS NULL
  UNION ALL SELECT 'F', 'The timecard has no week ending date.' WHERE T.WeekEnding IS NULL
  UNION ALL SELECT 'F', 'There are hours without a pay rate.' WHERE T.UnpaidLines > 0
  UNION ALL
  SELECT 'F', 'The order''s branch has no payroll tax group.'
  WHERE (T.IsPaid = 1 OR T.IsOwed = 1) AND T.Order_ID IS NOT NULL AND ISNULL(T.Company, '') = ''
  UNION ALL SELECT 'F', 'The employee has no payroll record.' WHERE T.IsPaid = 1 AND T.PayrollKey IS NULL
  UNION ALL
  SELECT 'F', 'The employee has no federal filing status.'
  WHERE T.IsPaid = 1 AND T.PayrollKey IS NOT NULL AND ISNULL(T.FilingStatus, '') = ''
  UNION ALL
  SELECT 'F', 'The order has no unemployment state.'
  WHERE T.IsPaid = 1 AND T.Order_ID IS NOT NULL AND ISNULL(T.UCState, '') = ''
  UNION ALL
  SELECT 'F', 'The employee has no tax record for ' + RTRIM(T.TaxState) + '.'
  WHERE T.IsPaid = 1 AND T.TaxState > ''
    AND NOT EXISTS (SELECT * FROM dbo.EmployeePRState S
                    WHERE S.EMPLOYEE_ID = T.EmployeeKey AND S.StateCode = T.TaxState AND S.InActive = 0)
  UNION ALL
  SELECT 'F', 'The employee has no filing status for ' + RTRIM(T.TaxState) + '.'
  WHERE T.IsPaid = 1
    AND EXISTS (SELECT * FROM dbo.EmployeePRState S
                WHERE S.EMPLOYEE_ID = T.EmployeeKey AND S.StateCode = T.TaxState AND S.InActive = 0
                  AND ISNULL(S.FilingStatus, '') = '')
  UNION ALL
  SELECT 'F', 'The company has no tax rates for ' + RTRIM(S.State) + '.'
  FROM (SELECT T.TaxState AS State UNION SELECT T.UCState) S
  WHERE T.IsPaid = 1 AND S.State > ''
    AND NOT EXISTS (SELECT * FROM dbo.PR_TAX_STATE X WHERE X.PRTaxGroupKey = T.Company AND X.StateCode = S.State)
  UNION ALL
  SELECT 'F', 'The order has no workers'' compensation code.'
  WHERE T.IsPaid = 1 AND T.Order_ID IS NOT NULL AND ISNULL(T.WCCode, '') = ''
  UNION ALL
  SELECT 'F', 'Workers'' compensation code ' + RTRIM(T.WCCode) + ' has no rate.'
  WHERE T.IsPaid = 1 AND T.WCCode > ''
    AND NOT EXISTS (SELECT * FROM dbo.WCCODE_RATE W WHERE W.WCCODE = T.WCCode AND W.PRTAXGROUPKEY = T.Company)
  UNION ALL
  SELECT 'F', 'The timecard has no pay frequency.'
  WHERE T.IsPaid = 1 AND NOT EXISTS (SELECT * FROM dbo.PR_TIMECARD_FREQUENCY Q WHERE Q.Code = T.Frequency)
  UNION ALL SELECT 'W', 'The timecard is empty.' WHERE T.Pay = 0 AND T.Bill = 0
  UNION ALL SELECT 'W', 'There are hours for which the vendor is owed nothing.' WHERE T.UnowedLines > 0
  UNION ALL
  SELECT 'W', 'The direct deposit was changed over the web and is not approved yet.'
  WHERE T.IsPaid = 1 AND EXISTS (SELECT * FROM dbo.EmployeePRMaster M
    JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
    WHERE M.Employee_ID = T.EmployeeKey AND M.DD_Activated = 1 AND (E.ApprovalPendingType = 'WEBDD'
      OR EXISTS (SELECT * FROM dbo.EMPLOYEE_PENDING_SUBMITTALS S
        WHERE S.Employee_ID = M.Employee_ID AND S.Source = 'EC' AND S.Type = 'DD'
          AND S.ApprovalPending IS NOT NULL)))) P
INSERT INTO dbo.AID_BatchError (BatchKey, Severity, Message) -- once for all people of the order
SELECT DISTINCT @batch, 'W', 'Workers'' compensation code ' + RTRIM(T.WCCode) + F.Fault
  + ' Choose another one on order ' + RTRIM(T.Order_ID) + '.'
FROM #cards T
JOIN dbo.WCCode C ON C.WCCode = T.WCCode
JOIN dbo.WCCODE_RATE R ON R.WCCODE = C.WCCode AND R.PRTAXGROUPKEY = T.Company
CROSS APPLY (SELECT ' is for ' + RTRIM(C.CalculationState) + ', but the work is in ' + RTRIM(T.UCState) + '.' AS Fault
  WHERE C.CalculationState > '' AND T.UCState > '' AND C.CalculationState <> T.UCState
  UNION ALL
  SELECT ' is no longer active.' WHERE 0 IN (C.IsVisible, R.ISVISIBLE)) F
WHERE T.IsPaid = 1
EXEC dbo.TIMECARD_PROOF_BILLING @batch, @pays
EXEC dbo.TIMECARD_PROOF_WEEKS @batch
EXEC dbo.TIMECARD_PROOF_RATES @batch
EXEC dbo.TIMECARD_PROOF_WITHHOLDING @batch

UPDATE B
SET PayrollStatus =
    CASE WHEN PayrollStatus NOT IN ('0', '7', '8') THEN PayrollStatus WHEN E.Errors > 0 THEN '8' ELSE '7' END,
  BillingStatus =
    CASE
      WHEN BillingStatus NOT IN ('0', '7', '8') THEN BillingStatus
      WHEN E.Errors + E.BillErrors > 0 THEN '8'
      ELSE '7'
    END
FROM dbo.AIM_Batch B
CROSS APPLY (SELECT COUNT(CASE Severity WHEN 'F' THEN 1 END) AS Errors,
    COUNT(CASE Severity WHEN 'B' THEN 1 END) AS BillErrors
  FROM dbo.AID_BatchError
  WHERE BatchKey = B.BatchKey) E
WHERE B.BatchKey = @batch
UPDATE dbo.AID_BatchError SET Severity = 'F' WHERE BatchKey = @batch AND Severity = 'B'
COMMIT TRANSACTION
GO
