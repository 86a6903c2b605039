IF OBJECT_ID('dbo.GRID_vwGetEmailAddressesForWEB', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwGetEmailAddressesForWEB
GO
-- E-mail addresses known for an order: its contacts, unless they have left, its division, customer and owner.
CREATE PROCEDURE dbo.GRID_vwGetEmailAddressesForWEB @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT ON
SELECT C.InternetSMTPEmail AS [Email Address], RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name) AS [Of]
INTO #rows
FROM dbo.OrderMaster O
JOIN dbo.PresentContacts C ON C.Customer_ID = O.Customer_ID
  AND C.Contact_ID IN (O.TakenContactKey, O.StartContactKey, O.SupervisorContactKey)
WHERE O.Order_ID = @order AND C.InternetSMTPEmail > ''
UNION SELECT D.InternetSMTPEmail, D.Division_Name
FROM dbo.OrderMaster O
JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
WHERE O.Order_ID = @order AND D.InternetSMTPEmail > ''
UNION SELECT C.InternetSMTPEmail, C.Customer_Name
FROM dbo.OrderMaster O
JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
WHERE O.Order_ID = @order AND C.InternetSMTPEmail > ''
UNION SELECT U.InternetSMTPEmail, RTRIM(U.First_Name) + ' ' + RTRIM(U.Last_Name)
FROM dbo.OrderMaster O
JOIN dbo.CFG_UserProfile U ON U.User_ID = O.User_Owner AND U.Active = 1
WHERE O.Order_ID = @order AND U.InternetSMTPEmail > ''
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
