IF OBJECT_ID('dbo.BC_ITW_CheckStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.BC_ITW_CheckStatus
GO
-- Reads what the service answered about an employee's check: the state in a word, and the report's address when there
-- is one. Empty when the answer tells no state.
CREATE PROCEDURE dbo.BC_ITW_CheckStatus @answer nvarchar(max) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @state nvarchar(10), @report nvarchar(1000), @end int
SET @state =
  CASE
    WHEN @answer LIKE '%<form%' THEN '' -- a page to log in: "Please complete ..."
    WHEN @answer LIKE '%pending%' OR @answer LIKE '%in progress%' OR @answer LIKE '%incomplete%' THEN 'PENDING'
    WHEN @answer LIKE '%complete%' THEN 'COMPLETE'
    WHEN @answer LIKE '%error%' THEN 'ERROR'
    ELSE ''
  END
IF CHARINDEX('https://', @answer) > 0 AND @state <> ''
BEGIN
  SET @report = SUBSTRING(@answer, CHARINDEX('https://', @answer), 1000)
  SET @end = PATINDEX('%[^-A-Za-z0-9:/?#@!$&()*+,;=._~%]%', @report + ' ')
  SET @report = REPLACE(LEFT(@report, @end - 1), '&amp;', '&')
END
SELECT @state + ISNULL(' ' + @report, '') AS Status
GO
