-- The names of an older database, and of one whose words still had apostrophes, dots and other signs, whose initials
-- stood alone: "J. P. Harmon", or whose names of several words weren't in it as one.
SELECT 'E' AS Kind, Employee_ID AS Record_ID, dbo.PersonText(First_Name, NickName, Last_Name) AS Name,
  CASE WHEN RTRIM(First_Name) LIKE '%[- ]%' OR RTRIM(Last_Name) LIKE '%[- ]%' THEN 1 ELSE 0 END AS IsJoined
INTO #names
FROM dbo.EmployeeMaster
UNION ALL
SELECT 'P', Contact_ID, dbo.PersonText(First_Name, NickName, Last_Name),
  CASE WHEN RTRIM(First_Name) LIKE '%[- ]%' OR RTRIM(Last_Name) LIKE '%[- ]%' THEN 1 ELSE 0 END
FROM dbo.ContactMaster
UNION ALL SELECT 'C', Customer_ID, Customer_Name, 0 FROM dbo.CustomerMaster
UNION ALL SELECT 'D', Division_ID, Division_Name, 0 FROM dbo.DivisionMaster
UNION ALL SELECT 'V', Vendor_ID, Vendor_Name, 0 FROM dbo.VendorAffiliated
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
WHERE NOT EXISTS (SELECT * FROM dbo.NameWord D
  WHERE D.Kind = N.Kind AND D.Record_ID = N.Record_ID AND (N.IsJoined = 0 OR D.Word = W.Word))
DROP TABLE #names
GO
