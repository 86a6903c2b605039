-- What no agency can be without: a company with its ledger, a branch, and somebody who can log in and make the others.
IF NOT EXISTS (SELECT * FROM dbo.GL_CORPORATION) INSERT INTO dbo.GL_CORPORATION (Corporation, Description) VALUES (1, 'Agency')
GO
IF NOT EXISTS (SELECT * FROM dbo.GL_DEPARTMENT) INSERT INTO dbo.GL_DEPARTMENT (Department, Description) VALUES (1, 'Main Office')
GO
IF NOT EXISTS (SELECT * FROM dbo.PR_TAX_GROUP) INSERT INTO dbo.PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) VALUES ('0001', 'Agency', 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CFG_BranchProfile)
INSERT INTO dbo.CFG_BranchProfile (Branch_ID, Branch_Name, CompanyName, PRTaxGroupKey, department) VALUES ('MAIN', 'Main Office', 'Agency', '0001', 1)
GO
-- SA is the server's own administrator; ADMIN the first of the agency.
INSERT INTO dbo.CFG_UserProfile (User_ID, First_Name, Last_Name, branch_id, IsVisible, IsAdministrator, IsPayrollEdit, IsPayrollView, IsBillingEdit,
  IsBillingView, IsPennonEdit, IsPennonStatus, IsHistoryEdit, IsInternetPasswordEdit, IsLogViewable, IsPrintDossier, IsPrintReporter, IsFullSSNVisible,
  IsWebPublisher, IsEnhancedInvoicing, IsChangeRoles, IsPersonalRoles, IsACAFeeEdit, IsAutoUpdate, DefaultRoleTab)
SELECT V.User_ID, V.First_Name, 'Administrator', (SELECT MIN(Branch_ID) FROM dbo.CFG_BranchProfile), V.IsVisible,
  1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 'Management'
FROM (VALUES ('SA', 'Server', 0), ('ADMIN', 'System', 1)) V (User_ID, First_Name, IsVisible)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_UserProfile T WHERE T.User_ID = V.User_ID OR V.User_ID = 'ADMIN' AND T.IsAdministrator = 1 AND T.User_ID <> 'SA')
GO
