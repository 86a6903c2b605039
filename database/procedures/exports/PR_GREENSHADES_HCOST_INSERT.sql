IF OBJECT_ID('dbo.PR_GREENSHADES_HCOST_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_GREENSHADES_HCOST_INSERT
GO
-- Keeps a line of the health costs that were read from a file.
CREATE PROCEDURE dbo.PR_GREENSHADES_HCOST_INSERT @value1 nvarchar(50), @value2 nvarchar(50), @amount money,
  @value4 nvarchar(50), @value5 nvarchar(50) AS
SET NOCOUNT ON
INSERT INTO dbo.PR_HEALTH_COST (Value1, Value2, Amount, Value4, Value5)
VALUES (@value1, @value2, @amount, @value4, @value5)
GO
