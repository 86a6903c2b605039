-- Handles of named locks.
IF TYPE_ID('dbo.JexD_LOCKHANDLE') IS NULL EXEC sp_addtype 'JexD_LOCKHANDLE', 'binary(8)', 'NULL'
GO
