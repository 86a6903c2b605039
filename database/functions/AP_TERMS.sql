IF OBJECT_ID('dbo.AP_TERMS', 'IF') IS NOT NULL DROP FUNCTION dbo.AP_TERMS
GO
-- When a vendor's document of a day is due by some terms, and what is to be paid until the discount date: all of it
-- when there is no discount. The same as TAPDiscountTerm.
CREATE FUNCTION dbo.AP_TERMS (@terms nvarchar(10), @date datetime, @amount money) RETURNS TABLE AS RETURN (
SELECT D.due_date, CASE WHEN P.IsGiven = 1 THEN P.Ends ELSE D.due_date END AS discount_date,
  CONVERT(money, @amount - CASE WHEN P.IsGiven = 1 THEN ROUND(@amount * T.discount_percent / 100, 2) ELSE 0 END)
    AS discount_amount
FROM dbo.AP_DISCOUNT_TERMS T
CROSS APPLY (SELECT DATEADD(day, 1 - DAY(@date), @date) AS ThisMonth,
  CASE WHEN T.net_dom > 1 THEN T.net_dom - 1 ELSE 0 END AS Days) M
CROSS APPLY (SELECT DATEADD(month, 1, M.ThisMonth) AS NextMonth, DATEADD(month, 2, M.ThisMonth) AS MonthAfter) N
CROSS APPLY (SELECT
  CASE WHEN DATEADD(day, M.Days, M.ThisMonth) < N.NextMonth THEN DATEADD(day, M.Days, M.ThisMonth)
       ELSE DATEADD(day, -1, N.NextMonth) END AS InThisMonth,
  CASE WHEN DATEADD(day, M.Days, N.NextMonth) < N.MonthAfter THEN DATEADD(day, M.Days, N.NextMonth)
       ELSE DATEADD(day, -1, N.MonthAfter) END AS InNextMonth) S
CROSS APPLY (SELECT CASE WHEN T.Calculation = 1 THEN DATEADD(day, T.net_days, @date)
  WHEN DATEADD(day, -T.net_dom_grace, S.InThisMonth) > @date THEN S.InThisMonth ELSE S.InNextMonth END AS due_date) D
CROSS APPLY (SELECT DATEADD(day, T.discount_days, @date) AS Ends,
  CASE WHEN @amount > 0 AND T.discount_days > 0 AND T.discount_percent > 0 AND (T.Calculation <> 1 OR T.net_days > 0)
            AND DATEADD(day, T.discount_days, @date) <= D.due_date THEN 1 ELSE 0 END AS IsGiven) P
WHERE T.Code = @terms
)
GO
