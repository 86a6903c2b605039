-- The names of an older database, and of one whose words still had apostrophes, dots and other signs, or whose initials
-- stood alone: "J. P. Harmon".
SELECT 'E' AS Kind, Employee_ID AS Record_ID,
  ISNULL(First_Name, '') + ' ' + ISNULL(NickName, '') + ' ' + ISNULL(Last_Name, '') AS Name
INTO #names
FROM dbo.EmployeeMaster
UNION ALL
SELECT 'P', Contact_ID, ISNULL(First_Name, '') + ' ' + ISNULL(NickName, '') + ' ' + ISNULL(Last_Name, '')
FROM dbo.ContactMaster
UNION ALL SELECT 'C', Customer_ID, Customer_Name FROM dbo.CustomerMaster
UNION ALL SELECT 'D', Division_ID, Division_Name FROM dbo.DivisionMaster
UNION ALL SELECT 'V', Vendor_ID, Vendor_Name FROM dbo.VendorAffiliated
DELETE dbo.NameWord
WHERE Kind IN (SELECT Kind FROM dbo.NameWord WHERE Word LIKE N'%[''’‘`´.()"“”‐‑–&]%' OR Word LIKE '%' + NCHAR(160) + '%')
DELETE W
FROM dbo.NameWord W
JOIN #names N ON N.Kind = W.Kind AND N.Record_ID = W.Record_ID
WHERE ' ' + N.Name LIKE '%[^a-z][a-z]. [a-z].%'
INSERT INTO dbo.NameWord (Kind, Word, Record_ID)
SELECT N.Kind, W.Word, N.Record_ID
FROM #names N
CROSS APPLY dbo.WordsOf(N.Name) W
WHERE NOT EXISTS (SELECT * FROM dbo.NameWord D WHERE D.Kind = N.Kind AND D.Record_ID = N.Record_ID)
DROP TABLE #names
GO
