IF OBJECT_ID('dbo.IsLedgerClosed') IS NOT NULL DROP FUNCTION dbo.IsLedgerClosed
GO
-- Whether a check, receivable or payable (@module and @document are those of GL_SUBLEDGER) or an entry of a checkbook
-- (CM) stands in the ledger of any company that has closed a day: whoever voids or changes it on that day writes there.
-- A payment also stands where its checkbook and what it has paid do.
CREATE FUNCTION dbo.IsLedgerClosed (@module char(2), @document nvarchar(15), @date datetime) RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.GL_PERIOD P
    WHERE P.gl_closed = 1
      AND @date >= P.Start_Date
      AND @date < DATEADD(day, 1, P.End_Date)
      AND P.Corporation IN (SELECT Corporation
        FROM dbo.GL_SUBLEDGER
        WHERE module = @module AND source_key = @document
        UNION ALL
        SELECT Corporation
        FROM dbo.GL_SUBLEDGER
        WHERE module = @module AND paid_key = @document
        UNION ALL
        SELECT C.Corporation
        FROM (SELECT RegisterKey
          FROM dbo.GL_CHECKBOOK_REGISTER
          WHERE @module = 'PR' AND PRHistoryKey = TRY_CONVERT(int, @document)
          UNION ALL
          SELECT RegisterKey
          FROM dbo.GL_CHECKBOOK_REGISTER
          WHERE @module = 'AP' AND AP_DOCUMENT_ID = TRY_CONVERT(int, @document)
          UNION ALL
          SELECT TRY_CONVERT(int, @document)
          WHERE @module = 'CM'
          UNION ALL
          SELECT checkbook_register_id
          FROM dbo.AR_PAYMENT
          WHERE @module = 'AR' AND document_id = CONVERT(char(15), @document)) E
        JOIN dbo.REGISTER_CORPORATION C ON C.RegisterKey = E.RegisterKey))
    RETURN 1
  RETURN 0
END
GO
