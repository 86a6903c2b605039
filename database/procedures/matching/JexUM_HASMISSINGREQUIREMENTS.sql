IF OBJECT_ID('dbo.JexUM_HASMISSINGREQUIREMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUM_HASMISSINGREQUIREMENTS
GO
-- How many requirements of an order an employee does not meet.
CREATE PROCEDURE dbo.JexUM_HASMISSINGREQUIREMENTS @order char(8), @employee char(8) AS
SET NOCOUNT ON
SELECT COUNT(*) AS Missing
FROM dbo.MissingRequirements(@order, @employee)
GO
