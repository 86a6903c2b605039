IF OBJECT_ID('dbo.CODE_USERS', 'P') IS NOT NULL DROP PROCEDURE dbo.CODE_USERS
GO
-- Where a code of a list is in use, as a text; nothing when it may go.
CREATE PROCEDURE dbo.CODE_USERS @table nvarchar(50), @code nvarchar(150) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @query nvarchar(max), @users nvarchar(max)
SET @query =
  dbo.Joined((SELECT 'IF EXISTS (SELECT * FROM dbo.' + UsedIn + ' WHERE @code IN (' + UsedColumns +
    ')) SET @users = ISNULL(@users + '', '', '''') + '''
  + REPLACE(Name, '''', '''''') + ''' '
FROM dbo.CodeUses WHERE TableKey = @table FOR XML PATH('')))
IF @table = 'CodePayBill' OR @table = 'PR_DEDUCTION'
  SET @query = @query + 'IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ValueString = @code AND ConfigKey LIKE ''%' +
    CASE @table WHEN 'CodePayBill' THEN 'PayCode' ELSE 'Deduction' END
    + '%'') SET @users = ISNULL(@users + '', '', '''') + ''system keys'' '
IF @query IS NOT NULL
EXEC sp_executesql @query, N'@code nvarchar(150), @users nvarchar(max) OUTPUT', @code, @users OUTPUT
SELECT @users AS Users
GO
