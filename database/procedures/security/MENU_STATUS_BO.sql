IF OBJECT_ID('dbo.MENU_STATUS_BO', 'P') IS NOT NULL DROP PROCEDURE dbo.MENU_STATUS_BO
GO
-- 1 when the connected user may open the back office.
CREATE PROCEDURE dbo.MENU_STATUS_BO AS
SET NOCOUNT ON
DECLARE @user nvarchar(36), @allowed int
SET @user = dbo.CurrentUserKey()
SET @allowed = 0
IF @user = 'SA'
  OR EXISTS (SELECT * FROM dbo.CFG_UserProfile
    WHERE User_ID = @user
      AND (IsAdministrator = 1 OR IsPennonEdit = 1 OR IsPennonStatus = 1 OR IsPayrollEdit = 1 OR IsPayrollView = 1
        OR IsBillingEdit = 1))
  SET @allowed = 1
SELECT @allowed AS IsAllowed
GO
