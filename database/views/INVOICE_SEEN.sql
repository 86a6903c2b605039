IF OBJECT_ID('dbo.INVOICE_SEEN', 'V') IS NOT NULL DROP VIEW dbo.INVOICE_SEEN
GO
-- The invoices that the connected user may print and change: those on which all branches are open to the user.
CREATE VIEW dbo.INVOICE_SEEN AS
SELECT I.DocumentKey
FROM dbo.AR_INVOICE I
WHERE EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Security\BranchFilter' AND ValueString = 'NONE')
  OR NOT EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL L
    WHERE L.DocumentKey = I.DocumentKey AND L.BranchKey NOT IN (SELECT BranchKey FROM dbo.SecurityFilterUserBranches))
GO
