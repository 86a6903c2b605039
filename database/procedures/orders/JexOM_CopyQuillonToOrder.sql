IF OBJECT_ID('dbo.JexOM_CopyQuillonToOrder', 'P') IS NOT NULL DROP PROCEDURE dbo.JexOM_CopyQuillonToOrder
GO
-- Copies a match with its people, criteria and columns to an order, in place of the order's own match.
CREATE PROCEDURE dbo.JexOM_CopyQuillonToOrder @match char(8), @order char(8) AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @old char(8), @next bigint, @new char(8)
IF NOT EXISTS (SELECT * FROM dbo.QuillonSearches WHERE QuillonKey = @match)
  OR EXISTS (SELECT * FROM dbo.QuillonSearches WHERE QuillonKey = @match AND OrderKey = @order) RETURN
SELECT @old = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @order
BEGIN TRANSACTION
IF @old IS NOT NULL EXEC dbo.DELETE_QUILLON @old
IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = 'Quillon')
  INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
  VALUES ('Quillon', 0)
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'Quillon'
SET @new = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
INSERT INTO dbo.QuillonSearches (QuillonKey, QuillonDescription, OrderKey, UserKey, Branch_ID)
SELECT @new, QuillonDescription, @order, UserKey, Branch_ID
FROM dbo.QuillonSearches
WHERE QuillonKey = @match
INSERT INTO dbo.QuillonDetail (QuillonKey, Employee_ID, PercentMatch)
SELECT @new, Employee_ID, PercentMatch
FROM dbo.QuillonDetail
WHERE QuillonKey = @match
EXEC dbo.QUILLON_CRITERIA_COPY @match, @new
INSERT INTO dbo.QuillonColumnMaster (QuillonKey, Column_Number, ColumnKey)
SELECT @new, Column_Number, ColumnKey
FROM dbo.QuillonColumnMaster
WHERE QuillonKey = @match
INSERT INTO dbo.QuillonColumnData (QuillonKey, Column_Number, Employee_ID, ColumnValue)
SELECT @new, Column_Number, Employee_ID, ColumnValue
FROM dbo.QuillonColumnData
WHERE QuillonKey = @match
COMMIT TRANSACTION
GO
