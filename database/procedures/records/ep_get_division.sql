IF OBJECT_ID('dbo.ep_get_division', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_division
GO
-- A text about a division or its customer. DIVNAME, CUSTNAME, CUSTKEY, ZOZUDUDIDID: one value; CUSTDIVNAME: customer
-- and division; NAMEADDRESSPHONE: both, and a column for each line of the address.
CREATE PROCEDURE dbo.ep_get_division @what nvarchar(30), @division char(8) AS
SET NOCOUNT ON
IF @what = 'NAMEADDRESSPHONE'
  SELECT C.Customer_Name, D.Division_Name, ISNULL(D.Address1, '') AS Address1, ISNULL(D.Address2, '') AS Address2,
    RTRIM(ISNULL(D.City, '')) + ', ' + ISNULL(D.StateCode, '') + ' ' + ISNULL(D.PostalCode, '') AS CityStateZIP,
    dbo.FMTPHONE(D.Phone) AS Phone
  FROM dbo.DivisionMaster D
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE D.Division_ID = @division
ELSE IF @what = 'CUSTDIVNAME'
  SELECT C.Customer_Name, D.Division_Name
  FROM dbo.DivisionMaster D
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE D.Division_ID = @division
ELSE
  SELECT
    CASE @what
      WHEN 'CUSTNAME' THEN C.Customer_Name
      WHEN 'CUSTKEY' THEN C.Customer_ID
      WHEN 'ZOZUDUDIDID' THEN CONVERT(nvarchar(12), C.ZozuDudidId)
      ELSE D.Division_Name
    END AS Value
  FROM dbo.DivisionMaster D
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE D.Division_ID = @division
GO
