IF OBJECT_ID('dbo.MissingDetails', 'FN') IS NOT NULL DROP FUNCTION dbo.MissingDetails
GO
-- What the timesheet service needs to know of somebody and isn't entered: "Ann Lee has no phone number." GOOD when
-- all is there.
CREATE FUNCTION dbo.MissingDetails (@name nvarchar(150), @address nvarchar(50), @city nvarchar(50), @phone nvarchar(20),
  @email nvarchar(100)) RETURNS nvarchar(400) AS
BEGIN
  DECLARE @missing nvarchar(200)
  SET @missing = CASE WHEN @address > '' AND @city > '' THEN '' ELSE ', address'
    END + CASE WHEN @phone > '' THEN '' ELSE ', phone number' END + CASE WHEN @email > '' THEN '' ELSE ', email address'
    END
  RETURN CASE WHEN ISNULL(@name, '') = '' THEN 'The name is missing.' WHEN @missing = '' THEN 'GOOD'
    ELSE @name + ' has no ' + STUFF(@missing, 1, 2, '') + '.' END
END
GO
