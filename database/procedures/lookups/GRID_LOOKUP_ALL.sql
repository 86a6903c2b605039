IF OBJECT_ID('dbo.GRID_LOOKUP_ALL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ALL
GO
-- The quick lookup over records of every kind. An order's key has the letter of its type in front. The first characters
-- of the text say what is searched:
--   none names   ~ user-defined fields   & job descriptions   # phone numbers   $ skills
--   0-9 social security numbers, or phone numbers by their length; if letters follow, names: 3 Rivers Tape
--   ^ credentials   @ e-mail addresses, whole ones without it   / a record's key   ! the hot list
--   ) assignments: )A active, )B soft booked, )V of vendors, )S )E )F with a date by start, estimated and actual end,
--     )& by job, )N by contact, )# by PO number or invoice field; )&& orders by PO number or invoice field
CREATE PROCEDURE dbo.GRID_LOOKUP_ALL @sort nvarchar(100) = '2', @search nvarchar(200) = NULL AS
SET NOCOUNT ON
DECLARE @kind nvarchar(3), @text nvarchar(200), @begins nvarchar(600), @holds nvarchar(610), @digits nvarchar(100),
  @key char(8), @order nvarchar(200), @whole bit, @billing bit
SET @search = RTRIM(dbo.WithoutExtension(LTRIM(RTRIM(@search))))
SET @kind = CASE WHEN @search LIKE ')&&%' THEN ')&&' WHEN @search LIKE ')_%' THEN UPPER(LEFT(@search, 2))
                 WHEN LEFT(@search, 1) IN ('~', '&', '#', '$', '^', '@', '/', '!') THEN LEFT(@search, 1)
                 WHEN @search LIKE '[0-9(+]%' AND @search NOT LIKE '%[a-z]%' THEN '9' ELSE '' END
SET @text = LTRIM(SUBSTRING(@search, CASE WHEN @kind IN ('', '9') THEN 1 ELSE LEN(@kind) + 1 END, 200))
IF @kind LIKE ')%' AND @kind <> ')&&'
BEGIN
  EXEC dbo.GRID_LOOKUP_ALL_ASSIGNMENT @sort, @kind, @text
  RETURN
END
IF @kind = '9' AND (@text LIKE '[(+]%' OR LEN(dbo.DigitsOnly(@text)) IN (7, 10, 11)) SET @kind = '#'
IF @kind = '' AND @text LIKE '%_@%' SET @kind = '@'
SET @begins = dbo.LikeText(@text) + '%'
SET @holds = '%' + @begins
SET @digits = CASE @kind WHEN '#' THEN dbo.PhoneDigits(@text) ELSE dbo.DigitsOnly(@text) END
-- A key is found without its zeros too, and an order's as the list shows it: /64, /T00000064
SET @order = CASE WHEN @text LIKE '[a-z][0-9]%' THEN SUBSTRING(@text, 2, 200) ELSE @text END
IF LEN(@order) < 8 AND @order NOT LIKE '%[^0-9]%' SET @order = RIGHT('0000000' + @order, 8)
IF LEN(@order) <= 8 AND @text NOT LIKE '[a-z][0-9]%' SET @key = @order
-- Who doesn't see whole numbers finds people by the four digits that he sees, not by one more in each search.
SET @whole = 1
SELECT @whole = IsFullSSNVisible, @billing = IsBillingView FROM dbo.CFG_UserProfile WHERE User_ID = dbo.CurrentUserKey()

CREATE TABLE #rows (Type nvarchar(20), Name nvarchar(150), Detail nvarchar(200), Phone nvarchar(20), Branch nvarchar(8),
  [Employee Status] nvarchar(10),
  [Employee ID] char(8), [Customer ID] char(8), [Division ID] char(8), [Contact ID] char(8), [Order ID] nvarchar(9),
  [Assignment ID] char(8))

IF @kind NOT LIKE ')%' AND @kind <> '&'
  INSERT INTO #rows (Type, Name, Detail, Phone, Branch, [Employee Status], [Employee ID])
  SELECT 'Employee', RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name),
    RTRIM(ISNULL(E.City, '') + ' ' + ISNULL(E.StateCode, '')) + CASE E.Status WHEN '1' THEN '' ELSE ' (inactive)' END,
    E.Phone, E.branch_id, E.Status, E.Employee_ID
  FROM dbo.EmployeeMaster E
  WHERE @kind = '' AND E.Employee_ID IN (SELECT Record_ID FROM dbo.NamesLike('E', @text))
    OR @kind = '~'
      AND (E.UserDefined1 LIKE @holds
        OR E.UserDefined2 LIKE @holds
        OR E.UserDefined3 LIKE @holds
        OR E.UserDefined4 LIKE @holds
        OR E.userdefined5 LIKE @holds)
    OR @kind = '#'
      AND @digits > ''
      AND (E.Phone LIKE '%' + @digits + '%'
        OR E.Phone2 LIKE '%' + @digits + '%'
        OR E.Phone3 LIKE '%' + @digits + '%'
        OR E.MobilePhone LIKE '%' + @digits + '%')
    OR @kind = '9'
      AND E.Employee_ID IN (SELECT P.Employee_ID
        FROM dbo.EmployeePRMaster P
        WHERE P.SocialSecurityNumber LIKE '%' + @digits AND (LEN(@digits) = 4 OR @whole = 1))
    OR @kind = '$' AND E.Employee_ID IN (SELECT S.EMPLOYEE_ID FROM dbo.EmployeeSkill S WHERE S.Skill_ID LIKE @begins)
    OR @kind = '^'
      AND E.Employee_ID IN (SELECT C.Employee_ID FROM dbo.EmployeeCredentials C WHERE C.Credential_ID LIKE @begins)
    OR @kind = '@' AND (E.InternetSMTPEmail LIKE @holds OR E.email_2 LIKE @holds)
    OR @kind = '/' AND E.Employee_ID = @key
    OR @kind = '!'
      AND E.hotdate IS NOT NULL
      AND (E.Status = '1' OR dbo.ConfigYes('Korvel\Employee\HotListFilterInactive') = 0)
  OPTION (RECOMPILE)

IF @kind IN ('', '@', '/')
  INSERT INTO #rows (Type, Name, Detail, [Customer ID])
  SELECT 'Customer', Customer_Name, ISNULL(Legal_Name, ''), Customer_ID
  FROM dbo.CustomerMaster
  WHERE @kind = '' AND Customer_ID IN (SELECT Record_ID FROM dbo.NamesLike('C', @text))
    OR @kind = '@' AND InternetSMTPEmail LIKE @holds
    OR @kind = '/' AND Customer_ID = @key
  OPTION (RECOMPILE)

IF @kind = '/'
  INSERT INTO #rows (Type, Name, Detail, [Customer ID])
  SELECT LEFT(D.DocumentKey, 3), D.DocumentKey + ' ' + C.Customer_Name,
    'Balance ' + CONVERT(nvarchar(20), D.AmountBalance), C.Customer_ID
  FROM dbo.AR_DOCUMENT D
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.CustomerKey
  WHERE D.DocumentKey = @text

IF @kind IN ('', '#', '@', '/')
  INSERT INTO #rows (Type, Name, Detail, Phone, Branch, [Division ID])
  SELECT 'Division', D.Division_Name, C.Customer_Name, D.Phone, D.Branch_ID, D.Division_ID
  FROM dbo.DivisionMaster D
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE @kind = '' AND D.Division_ID IN (SELECT Record_ID FROM dbo.NamesLike('D', @text))
    OR @kind = '#' AND @digits > '' AND D.Phone LIKE '%' + @digits + '%'
    OR @kind = '@' AND D.InternetSMTPEmail LIKE @holds
    OR @kind = '/' AND D.Division_ID = @key
  OPTION (RECOMPILE)

IF @kind IN ('', '#', '@', '/', '~')
  INSERT INTO #rows (Type, Name, Detail, Phone, [Contact ID])
  SELECT 'Contact', RTRIM(T.Last_Name) + ', ' + RTRIM(T.First_Name),
    ISNULL(C.Customer_Name + CASE WHEN D.Division_Name <> C.Customer_Name THEN ', ' + D.Division_Name ELSE '' END, '')
      + CASE T.INACTIVE WHEN 1 THEN ' (inactive)' ELSE '' END,
    T.Phone, T.Contact_ID
  FROM dbo.ContactMaster T
  LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID
  LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE @kind = '' AND T.Contact_ID IN (SELECT Record_ID FROM dbo.NamesLike('P', @text))
    OR @kind = '~' AND (T.user_defined_1 LIKE @holds OR T.user_defined_2 LIKE @holds OR T.user_defined_3 LIKE @holds)
    OR @kind = '#' AND @digits > '' AND (T.Phone LIKE '%' + @digits + '%' OR T.MobilePhone LIKE '%' + @digits + '%')
    OR @kind = '@' AND T.InternetSMTPEmail LIKE @holds
    OR @kind = '/' AND T.Contact_ID = @key
  OPTION (RECOMPILE)

IF @kind IN ('&', '/', ')&&')
  INSERT INTO #rows (Type, Name, Detail, Branch, [Order ID])
  SELECT 'Order', ISNULL(O.Position_Title, O.Order_ID), C.Customer_Name, O.branch_id, LEFT(O.OrderType, 1) + O.Order_ID
  FROM dbo.OrderMaster O
  JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
  WHERE @kind = '&' AND (O.Position_Title LIKE @holds OR O.Job_Description LIKE @holds)
    OR @kind = '/' AND O.Order_ID = @order
    OR @kind = ')&&'
      AND (O.PurchaseOrder LIKE @holds
        OR O.InvoiceField01Data LIKE @holds
        OR O.InvoiceField02Data LIKE @holds
        OR O.InvoiceField03Data LIKE @holds)
  OPTION (RECOMPILE)

IF @kind = '/' INSERT INTO #rows EXEC dbo.GRID_LOOKUP_ALL_ASSIGNMENT @sort, '/', @key

-- What the user may not look for on its own lookup isn't found here either.
IF dbo.MaySee('EM02') = 0 DELETE #rows WHERE [Employee ID] > ''
IF dbo.MaySee('CM01') = 0 DELETE #rows WHERE [Customer ID] > ''
IF dbo.MaySee('DV01') = 0 DELETE #rows WHERE [Division ID] > ''
IF dbo.MaySee('CT02') = 0 DELETE #rows WHERE [Contact ID] > ''
IF dbo.MaySee('OM02') = 0 DELETE #rows WHERE [Order ID] > '' OR [Assignment ID] > ''
IF @billing = 0 DELETE #rows WHERE [Customer ID] > '' AND Type <> 'Customer'

SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
