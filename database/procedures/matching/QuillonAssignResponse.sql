IF OBJECT_ID('dbo.QuillonAssignResponse', 'P') IS NOT NULL DROP PROCEDURE dbo.QuillonAssignResponse
GO
-- Keeps an employee's answer to an order's offer: 1 accepted, 2 considering, 3 declined, 4 other; with history.
CREATE PROCEDURE dbo.QuillonAssignResponse @order char(8), @employee char(8), @result int, @start datetime, @reason varchar(255) = '', @comment varchar(4096) = '' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @match char(8), @state varchar(100)
SELECT @match = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @order
SET @state = CASE @result WHEN 1 THEN 'Accepted' WHEN 2 THEN 'Considering' WHEN 3 THEN 'Declined' ELSE 'Other' END
IF @match IS NULL RETURN
UPDATE dbo.QuillonResponse SET State = @state, Additional = @reason, ModifyDateTime = GETDATE(), ModifyUser = dbo.CurrentUserKey() WHERE QuillonKey = @match AND Employee_ID = @employee
IF @@ROWCOUNT = 0 INSERT INTO dbo.QuillonResponse (QuillonKey, Employee_ID, State, Additional, ModifyUser) VALUES (@match, @employee, @state, @reason, dbo.CurrentUserKey())
SET @state = LEFT(@employee + ' ' + @state + ' ' + ISNULL(@reason, ''), 100)
EXEC dbo.JexQuillon_INSERT_AUDIT_TRAIL @match, @state
GO
