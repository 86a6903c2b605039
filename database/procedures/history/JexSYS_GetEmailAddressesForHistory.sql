IF OBJECT_ID('dbo.JexSYS_GetEmailAddressesForHistory', 'P') IS NOT NULL
  DROP PROCEDURE dbo.JexSYS_GetEmailAddressesForHistory
GO
-- E-mail addresses of all who are connected with a record: EM, CM, DV, CT, OM or OA; any other kind has none. For
-- TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexSYS_GetEmailAddressesForHistory @Type char(2), @Key char(8),
  @EmployeeEMailAddress1 nvarchar(100) = NULL OUTPUT, @EmployeeEMailAddress2 nvarchar(100) = NULL OUTPUT,
  @CustomerEMailAddress1 nvarchar(100) = NULL OUTPUT, @CustomerEMailAddress2 nvarchar(100) = NULL OUTPUT,
  @DivisionEMailAddress1 nvarchar(100) = NULL OUTPUT,
  @DivisionEMailAddress2 nvarchar(100) = NULL OUTPUT, @ContactEMailAddress1 nvarchar(100) = NULL OUTPUT,
  @ContactEMailAddress2 nvarchar(100) = NULL OUTPUT, @TakenContactEmailAddress nvarchar(100) = NULL OUTPUT,
  @StartContactEmailAddress nvarchar(100) = NULL OUTPUT, @SupervisorContactEmailAddress nvarchar(100) = NULL OUTPUT AS
SET NOCOUNT ON
DECLARE @employee char(8), @customer char(8), @division char(8), @contact char(8), @order char(8)
IF @Type = 'EM' SET @employee = @Key
IF @Type = 'CM' SET @customer = @Key
IF @Type = 'DV' SET @division = @Key
IF @Type = 'CT' SET @contact = @Key
IF @Type = 'OM' SET @order = @Key
IF @Type = 'OA' SELECT @employee = Employee_ID, @order = Order_ID FROM dbo.OrderAssignment WHERE Assignment_ID = @Key
IF @contact IS NOT NULL SELECT @division = Division_ID FROM dbo.ContactMaster WHERE Contact_ID = @contact
IF @order IS NOT NULL SELECT @division = Division_ID FROM dbo.OrderMaster WHERE Order_ID = @order
IF @division IS NOT NULL SELECT @customer = Customer_ID FROM dbo.DivisionMaster WHERE Division_ID = @division
SELECT @EmployeeEMailAddress1 = RTRIM(InternetSMTPEmail), @EmployeeEMailAddress2 = RTRIM(email_2)
FROM dbo.EmployeeMaster
WHERE Employee_ID = @employee
SELECT @CustomerEMailAddress1 = RTRIM(InternetSMTPEmail), @CustomerEMailAddress2 = RTRIM(email_2)
FROM dbo.CustomerMaster
WHERE Customer_ID = @customer
SELECT @DivisionEMailAddress1 = RTRIM(InternetSMTPEmail), @DivisionEMailAddress2 = RTRIM(email_2)
FROM dbo.DivisionMaster
WHERE Division_ID = @division
SELECT @ContactEMailAddress1 = RTRIM(InternetSMTPEmail), @ContactEMailAddress2 = RTRIM(email_2)
FROM dbo.ContactMaster
WHERE Contact_ID = @contact
SELECT @TakenContactEmailAddress = MAX(CASE C.Contact_ID WHEN O.TakenContactKey THEN RTRIM(C.InternetSMTPEmail) END),
  @StartContactEmailAddress = MAX(CASE C.Contact_ID WHEN O.StartContactKey THEN RTRIM(C.InternetSMTPEmail) END),
  @SupervisorContactEmailAddress =
    MAX(CASE C.Contact_ID WHEN O.SupervisorContactKey THEN RTRIM(C.InternetSMTPEmail) END)
FROM dbo.OrderMaster O
JOIN dbo.PresentContacts C ON C.Customer_ID = O.Customer_ID
  AND C.Contact_ID IN (O.TakenContactKey, O.StartContactKey, O.SupervisorContactKey)
WHERE O.Order_ID = @order
SELECT @Type AS Type, @Key AS [Key], @EmployeeEMailAddress1 AS EmployeeEMailAddress1,
  @EmployeeEMailAddress2 AS EmployeeEMailAddress2, @CustomerEMailAddress1 AS CustomerEMailAddress1,
  @CustomerEMailAddress2 AS CustomerEMailAddress2, @DivisionEMailAddress1 AS DivisionEMailAddress1,
  @DivisionEMailAddress2 AS DivisionEMailAddress2, @ContactEMailAddress1 AS ContactEMailAddress1,
  @ContactEMailAddress2 AS ContactEMailAddress2, @TakenContactEmailAddress AS TakenContactEmailAddress,
  @StartContactEmailAddress AS StartContactEmailAddress, @SupervisorContactEmailAddress AS SupervisorContactEmailAddress
GO
