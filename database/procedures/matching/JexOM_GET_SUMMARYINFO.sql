IF OBJECT_ID('dbo.JexOM_GET_SUMMARYINFO', 'P') IS NOT NULL DROP PROCEDURE dbo.JexOM_GET_SUMMARYINFO
GO
-- What the offer dialog tells of a career order. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexOM_GET_SUMMARYINFO @OrderID char(8), @ContactID char(8),
  @CustomerName nvarchar(60) = NULL OUTPUT, @DivisionName nvarchar(50) = NULL OUTPUT,
  @ContactName nvarchar(101) = NULL OUTPUT,
  @ContactPhone nvarchar(30) = NULL OUTPUT, @SalaryRange nvarchar(60) = NULL OUTPUT, @PlacementFee money = NULL OUTPUT,
  @JobDescription nvarchar(max) = NULL OUTPUT AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT @CustomerName = M.Customer_Name, @DivisionName = D.Division_Name,
  @SalaryRange = '$' + CONVERT(nvarchar(20), O.Lower_SalaryRange, 1) + ' to $'
    + CONVERT(nvarchar(20), O.Upper_SalaryRange, 1), @PlacementFee = C.PlacementFee,
  @JobDescription = CONVERT(nvarchar(max), O.Job_Description)
FROM dbo.OrderMaster O
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.OrderCareer C ON C.Order_ID = O.Order_ID
WHERE O.Order_ID = @OrderID
SELECT @ContactName = RTRIM(First_Name) + ' ' + RTRIM(Last_Name), @ContactPhone = dbo.FMTPHONE(Phone)
FROM dbo.ContactMaster
WHERE Contact_ID = @ContactID
SELECT @OrderID AS OrderID, @ContactID AS ContactID, @CustomerName AS CustomerName, @DivisionName AS DivisionName,
  @ContactName AS ContactName, @ContactPhone AS ContactPhone, @SalaryRange AS SalaryRange,
  @PlacementFee AS PlacementFee, @JobDescription AS JobDescription
GO
