IF OBJECT_ID('dbo.InactiveOnly') IS NOT NULL DROP FUNCTION dbo.InactiveOnly
GO
-- Whether a classification is for inactive employees only, such as "Do not rehire": the setting names these.
CREATE FUNCTION dbo.InactiveOnly (@classification nvarchar(10)) RETURNS bit AS
BEGIN
  IF @classification > '' AND EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Employee\InactiveClassifications'
      AND '/' + REPLACE(ValueString, ' ', '') + '/' LIKE '%[,/;|-]' + RTRIM(@classification) + '[,/;|-]%')
    RETURN 1
  RETURN 0
END
GO
