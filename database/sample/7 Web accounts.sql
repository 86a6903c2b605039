-- A few people have an account at the web portal.
UPDATE dbo.EmployeeMaster SET WebAccount = 'E' + Employee_ID WHERE Employee_ID IN ('00000021', '00000022')
UPDATE dbo.ContactMaster SET WebAccount = 'C' + Contact_ID WHERE Contact_ID IN ('00000002', '00000003')
INSERT INTO dbo.portal_accounts (account_id, registration_timestamp, employee_is_enabled, contact_is_enabled, contact_order_access, contact_ar_access)
SELECT WebAccount, GETDATE(), 1, 0, NULL, NULL FROM dbo.EmployeeMaster WHERE WebAccount > ''
UNION ALL SELECT WebAccount, GETDATE(), 0, 1, (SELECT MIN(Code) FROM dbo.portal_contact_order_access), (SELECT MIN(Code) FROM dbo.portal_contact_ar_access) FROM dbo.ContactMaster WHERE WebAccount > ''
GO
