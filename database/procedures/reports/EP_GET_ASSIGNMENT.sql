IF OBJECT_ID('dbo.EP_GET_ASSIGNMENT', 'P') IS NOT NULL DROP PROCEDURE dbo.EP_GET_ASSIGNMENT
GO
-- A figure of an assignment as text. GPDOMAIN: the gross profit of an hour, after pay and its taxes and insurance
-- or what the vendor gets, and its share of the bill rate.
CREATE PROCEDURE dbo.EP_GET_ASSIGNMENT @mode nvarchar(20), @assignment char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(nvarchar(20), CONVERT(decimal(12,2), Profit)) + CASE
  WHEN Bill > 0 THEN ' (' + CONVERT(nvarchar(20), CONVERT(decimal(9,1), Profit * 100 / Bill)) + '%)' ELSE '' END
FROM (SELECT A.RateRGBill AS Bill,
    A.RateRGBill
      - CASE WHEN A.VendorKey > '' THEN A.RateRGVendor ELSE A.RateRGPay * (100 + W.Burden) / 100 + W.Hourly END AS Profit
  FROM dbo.OrderAssignment A
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  CROSS APPLY dbo.WageBurden(O.branch_id, O.WCCode) W
  WHERE A.Assignment_ID = @assignment AND @mode = 'GPDOMAIN') G
GO
