IF OBJECT_ID('dbo.SSN_GUESSED', 'P') IS NOT NULL DROP PROCEDURE dbo.SSN_GUESSED
GO
-- Who may not see social security numbers could find one out by trying them all: such questions wait, one after the
-- other.
CREATE PROCEDURE dbo.SSN_GUESSED AS
SET NOCOUNT ON
IF ISNULL(IS_MEMBER('KORVEL_NOSSN'), 0) = 0 RETURN
EXEC sp_getapplock 'Social security numbers', 'Exclusive', 'Session'
WAITFOR DELAY '00:00:00.300'
EXEC sp_releaseapplock 'Social security numbers', 'Session'
GO
