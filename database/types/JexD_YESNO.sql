-- Yes/no values of procedures: 0 or 1.
IF TYPE_ID('dbo.JexD_YESNO') IS NULL EXEC sp_addtype 'JexD_YESNO', 'tinyint', 'NULL'
GO
