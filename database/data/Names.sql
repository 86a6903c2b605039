-- The names of an older database, and of one whose words still had apostrophes, dots and other signs.
DELETE dbo.NameWord
WHERE Kind IN (SELECT Kind FROM dbo.NameWord WHERE Word LIKE N'%[''’‘`´.()"“”‐‑–&]%' OR Word LIKE '%' + NCHAR(160) + '%')
GO
IF NOT EXISTS (SELECT * FROM dbo.NameWord WHERE Kind = 'E')
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'E', W.Word, I.Employee_ID FROM dbo.EmployeeMaster I CROSS APPLY dbo.WordsOf(ISNULL(I.First_Name, '') + ' ' + ISNULL(I.NickName, '') + ' ' + ISNULL(I.Last_Name, '')) W
GO
IF NOT EXISTS (SELECT * FROM dbo.NameWord WHERE Kind = 'P')
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'P', W.Word, I.Contact_ID FROM dbo.ContactMaster I CROSS APPLY dbo.WordsOf(ISNULL(I.First_Name, '') + ' ' + ISNULL(I.NickName, '') + ' ' + ISNULL(I.Last_Name, '')) W
GO
IF NOT EXISTS (SELECT * FROM dbo.NameWord WHERE Kind = 'C')
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'C', W.Word, I.Customer_ID FROM dbo.CustomerMaster I CROSS APPLY dbo.WordsOf(I.Customer_Name) W
GO
IF NOT EXISTS (SELECT * FROM dbo.NameWord WHERE Kind = 'D')
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'D', W.Word, I.Division_ID FROM dbo.DivisionMaster I CROSS APPLY dbo.WordsOf(I.Division_Name) W
GO
IF NOT EXISTS (SELECT * FROM dbo.NameWord WHERE Kind = 'V')
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT 'V', W.Word, I.Vendor_ID FROM dbo.VendorAffiliated I CROSS APPLY dbo.WordsOf(I.Vendor_Name) W
GO
