IF OBJECT_ID('dbo.JexSYS_GetIndustryCodeRangeEnd', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_GetIndustryCodeRangeEnd
GO
-- The last of the finer codes below an industry code.
CREATE PROCEDURE dbo.JexSYS_GetIndustryCodeRangeEnd @code nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(MAX(Code), @code) AS LastCode FROM dbo.IO_IndustryCode WHERE Code LIKE dbo.LikeText(RTRIM(@code)) + '%'
GO
