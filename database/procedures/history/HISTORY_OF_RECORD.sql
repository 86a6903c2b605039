IF OBJECT_ID('dbo.HISTORY_OF_RECORD', 'P') IS NOT NULL DROP PROCEDURE dbo.HISTORY_OF_RECORD
GO
-- The newest entries of a record's history, for the grids of the records. Key and name are columns of HistoryRows.
-- Items: 0 all, 1 attachments and resumes, 2 resumes.
CREATE PROCEDURE dbo.HISTORY_OF_RECORD @sort nvarchar(100), @key nvarchar(30), @name nvarchar(100), @record char(8),
  @items int, @newest int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @select nvarchar(2000)
SET @select = N'SELECT TOP (@newest) Date, [User], Item, Event, Subject, ' + @name + N' AS Name, Comment,
  [File Name], Employee_ID AS [Employee ID], Customer_ID AS [Customer ID], Division_ID AS [Division ID],
  Contact_ID AS [Contact ID], Order_ID AS [Order ID], Assignment_ID AS [Assignment ID], Method, Payroll,
  History_ID AS [History ID], '''' AS Changed
INTO #rows FROM dbo.HistoryRows WHERE ' + @key + N' = @record'
  + CASE @items WHEN 1 THEN N' AND Item > ''''' WHEN 2 THEN N' AND Item = ''Resume''' ELSE N'' END
  + N' ORDER BY Date DESC
SELECT * FROM #rows' + dbo.GridOrder(@sort)
EXEC sp_executesql @select, N'@record char(8), @newest int', @record, @newest
GO
