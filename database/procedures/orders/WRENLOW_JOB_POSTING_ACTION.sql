IF OBJECT_ID('dbo.WRENLOW_JOB_POSTING_ACTION', 'P') IS NOT NULL DROP PROCEDURE dbo.WRENLOW_JOB_POSTING_ACTION
GO
-- State of an order's posting on the web portal, with a text for the user; or changes it: S submit, P post, R remove. A
-- posting is over after its last day.
CREATE PROCEDURE dbo.WRENLOW_JOB_POSTING_ACTION @order char(8), @action char(1) = NULL AS
SET NOCOUNT ON
IF @action IS NULL
  SELECT ISNULL((SELECT
        CASE
          WHEN wrenlow_posting_status LIKE '%P' AND wrenlow_posting_end_date < CONVERT(date, GETDATE())
            THEN '20EExpired'
          ELSE CASE RIGHT(wrenlow_posting_status, 1)
              WHEN 'S' THEN '05SSubmitted for posting'
              WHEN 'P' THEN '10PPosted'
              WHEN 'R' THEN '15RRemoved'
              WHEN 'E' THEN '20EExpired'
            END
        END
      FROM dbo.OrderMaster
      WHERE Order_ID = @order),
    '00NNot posted') AS Posting
ELSE
BEGIN
  UPDATE dbo.OrderMaster
  SET wrenlow_posting_status = CASE @action WHEN 'S' THEN '05S' WHEN 'P' THEN '10P' WHEN 'R' THEN '15R'
                                            ELSE wrenlow_posting_status END
  WHERE Order_ID = @order
  SELECT '' AS Message
END
GO
