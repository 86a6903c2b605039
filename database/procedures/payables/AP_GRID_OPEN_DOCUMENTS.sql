IF OBJECT_ID('dbo.AP_GRID_OPEN_DOCUMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_OPEN_DOCUMENTS
GO
-- Payables to pay: of a vendor or all, due until a day (on request also those whose discount ends by then), of a
-- company and a classification. What other open batches pay already is taken off, with its discount; Applied is the
-- part of the given one. An invoice on hold comes only when its vendor is asked for, one of a vendor on hold only to be
-- settled by his own credit (@from): then it is as much as that one may pay.
CREATE PROCEDURE dbo.AP_GRID_OPEN_DOCUMENTS @sort nvarchar(100) = '2,3', @vendor char(8) = NULL,
  @cutoff datetime = NULL, @discounts int = 0, @company nvarchar(15) = NULL, @from int = NULL, @batch int = NULL,
  @classification nvarchar(10) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], V.Vendor_Name AS Vendor, D.tax_group AS [Tax Group], D.document_id AS [Document ID],
  T.Description AS Type, D.document_number AS Number, D.due_date AS Due,
  O.Amount AS OriginalBalance, CONVERT(nvarchar(20), P.Applied) AS Applied, O.Amount - P.Applied AS Balance,
  CASE D.on_hold WHEN 1 THEN 'Yes' ELSE '' END AS [On Hold],
  CASE WHEN X.Discount > 0 THEN D.discount_date END AS [Discount Date],
  X.Discount, D.document_date AS Date, D.Vendor_ID AS [Vendor ID],
  CONVERT(int, V.is_one_check_per_invoice) AS OneCheckPerInvoice
INTO #rows
FROM dbo.AP_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
LEFT JOIN dbo.AP_DOCUMENT_TYPE T ON T.Code = D.document_type
CROSS APPLY (SELECT ISNULL(SUM(Paid + Discount), 0) AS Pending,
    ISNULL(SUM(CASE WHEN batch_id = @batch THEN Paid END), 0) AS Applied
  FROM (SELECT A.batch_id, -A.Amount AS Paid,
      CASE WHEN A.batch_id = @batch THEN 0 ELSE ISNULL(G.Discount, 0) END AS Discount
    FROM dbo.AP_PENDING_APPLY A
    OUTER APPLY dbo.DiscountTaken(A.applied_document_id, -A.Amount, A.applied_date) G
    WHERE A.applied_document_id = D.document_id) W) P
CROSS APPLY dbo.MaySettle(@from, D.document_id) M
CROSS APPLY (SELECT MIN(Amount) AS Amount FROM (VALUES (M.Most), (D.Balance - P.Pending + P.Applied)) A (Amount)) O
CROSS APPLY (SELECT
    CASE
      WHEN D.discount_amount > 0 AND D.discount_amount < D.Amount AND D.Balance > D.Amount - D.discount_amount
        THEN D.Amount - D.discount_amount
    END AS Discount) X
WHERE O.Amount > 0
  AND D.VoidDate IS NULL
  AND (D.on_hold = 0 OR @vendor IS NOT NULL)
  AND (V.on_hold = 0 OR @from IS NOT NULL)
  AND (@vendor IS NULL OR D.Vendor_ID = @vendor)
  AND (@company IS NULL OR D.tax_group = @company)
  AND D.document_id <> ISNULL(@from, 0)
  AND (@cutoff IS NULL
    OR D.due_date < DATEADD(day, 1, @cutoff)
    OR @discounts = 1 AND D.discount_date < DATEADD(day, 1, @cutoff))
  AND (ISNULL(@classification, '(ALL)') = '(ALL)' OR V.Classification = @classification)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
