IF OBJECT_ID('dbo.PAYBILL_RATE_CALCULATOR', 'P') IS NOT NULL DROP PROCEDURE dbo.PAYBILL_RATE_CALCULATOR
GO
-- Markup, margin in percent and cost of regular, overtime and double-time rates, judged by what the billing profile,
-- else the job title of the branch asks for: G good, Y low, R too low. Overtime and double time without figures of
-- their own are judged as regular time. The cost depends on the pay alone.
CREATE PROCEDURE dbo.PAYBILL_RATE_CALCULATOR @open int, @profile char(8), @branch nvarchar(8), @job nvarchar(10),
  @wcCode nvarchar(10), @vendor char(8),
  @regularPay money, @regularBill money, @overtimePay money, @overtimeBill money, @doublePay money, @doubleBill money AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @burden decimal(9,4), @hourly money, @markup money, @overtimeMarkup money, @doubleMarkup money, @margin money,
  @overtimeMargin money, @doubleMargin money, @warning money, @enforced int
SELECT @burden = Burden, @hourly = Hourly FROM dbo.WageBurden(@branch, @wcCode)
SELECT @markup = MarkupRG, @overtimeMarkup = MarkupOT, @doubleMarkup = MarkupDT, @margin = MarginRG,
  @overtimeMargin = MarginOT, @doubleMargin = MarginDT,
  @enforced = CASE WHEN MarkupIsEnforced = 1 OR MarginIsEnforced = 1 THEN 1 ELSE 0 END
FROM dbo.CustomerBillingProfile
WHERE BillingProfileKey = @profile AND (MarkupRG > 0 OR MarginRG > 0)
IF @markup IS NULL
  SELECT @markup = MarkupRG, @overtimeMarkup = MarkupOT, @doubleMarkup = MarkupDT, @margin = MarginRG,
    @overtimeMargin = MarginOT, @doubleMargin = MarginDT, @warning = NULLIF(MarginWARN, 0)
  FROM dbo.JobBillRate
  WHERE Billing_Code = @job AND Branch_ID = @branch
SELECT R.Kind,
  CASE WHEN R.Pay = 0 THEN 0 ELSE CONVERT(money, R.Bill / R.Pay) END AS Markup,
  M.Margin, M.Cost, @enforced AS IsEnforced,
  CASE
    WHEN R.Pay = 0 OR ISNULL(A.Markup, 1) <= 1 THEN ''
    WHEN R.Bill / R.Pay >= A.Markup THEN 'G'
    ELSE 'Y'
  END AS MarkupJudgement,
  CASE
    WHEN R.Bill = 0 OR ISNULL(A.Margin, 0) = 0 THEN ''
    WHEN M.Margin >= A.Margin THEN 'G'
    WHEN M.Margin >= ISNULL(@warning, A.Margin / 2) THEN 'Y'
    ELSE 'R'
  END AS MarginJudgement,
  CASE
    WHEN R.Bill > 0 AND A.Margin > 0 AND M.Margin < A.Margin
      THEN 'The margin is below ' + CONVERT(nvarchar(20), A.Margin) + ' percent.'
    ELSE ''
  END AS Message
FROM (SELECT 1 AS Kind, @regularPay AS Pay, @regularBill AS Bill
  UNION ALL
  SELECT 2, @overtimePay, @overtimeBill
  UNION ALL
  SELECT 3, @doublePay, @doubleBill) R
CROSS APPLY (SELECT CASE R.Pay WHEN 0 THEN 0 ELSE R.Pay * (100 + @burden) / 100 + @hourly END AS Hour) H
CROSS APPLY (SELECT CONVERT(money, H.Hour) AS Cost,
    CASE R.Bill WHEN 0 THEN 0 ELSE CONVERT(money, (R.Bill - H.Hour) / R.Bill * 100) END AS Margin) M
CROSS APPLY (SELECT ISNULL(NULLIF(CHOOSE(R.Kind, @markup, @overtimeMarkup, @doubleMarkup), 0), @markup) AS Markup,
    ISNULL(NULLIF(CHOOSE(R.Kind, @margin, @overtimeMargin, @doubleMargin), 0), @margin) AS Margin) A
ORDER BY R.Kind
GO
