-- tables of this file
CREATE TABLE Resume (Employee_ID char(8) NOT NULL CONSTRAINT PK_Resume PRIMARY KEY, Resume_Text text NULL, Document image NULL, Kind varchar(4) NULL)
INSERT Resume VALUES ('E1', 'Certified welder since 2001, managed a crew', NULL, NULL)
INSERT Resume VALUES ('E2', 'Tax accountant. Manages audits', 0x7B5C7274663120546178207B5C62206578706572747D7D, '.rtf')
INSERT Resume (Employee_ID, Resume_Text) VALUES ('E3', 'Project manager for tax software')
GO
-- no index yet: 7601
SELECT Employee_ID FROM Resume WHERE CONTAINS(Resume_Text, 'tax')
GO
CREATE FULLTEXT CATALOG Documents AS DEFAULT
CREATE FULLTEXT INDEX ON Resume (Resume_Text, Document TYPE COLUMN Kind) KEY INDEX PK_Resume ON Documents WITH CHANGE_TRACKING AUTO
GO
-- words, phrases, beginnings, documents
SELECT Employee_ID FROM Resume WHERE CONTAINS(Resume_Text, 'tax') ORDER BY Employee_ID
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, '"tax expert"')
DECLARE @search varchar(100)
SET @search = '"manag*" AND NOT tax'
SELECT r.Employee_ID FROM Resume r WHERE CONTAINS((r.Resume_Text, r.Document), @search)
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, '"proj man*"')
GO
-- FREETEXT finds all forms of a word
SELECT Employee_ID FROM Resume WHERE FREETEXT(Resume_Text, 'who was managing?') ORDER BY Employee_ID
GO
-- the index follows changes
UPDATE Resume SET Resume_Text = 'Retired painter' WHERE Employee_ID = 'E1'
DELETE Resume WHERE Employee_ID = 'E3'
INSERT Resume (Employee_ID, Resume_Text) VALUES ('E4', 'Painter and tax clerk')
SELECT Employee_ID FROM Resume WHERE CONTAINS(Resume_Text, 'welder OR tax') ORDER BY Employee_ID
SELECT Employee_ID FROM Resume WHERE CONTAINS(Resume_Text, 'painter') AND Employee_ID <> 'E1'
GO
-- as a table with ranks
SELECT r.Employee_ID, CASE WHEN k.RANK BETWEEN 1 AND 1000 THEN 1 ELSE 0 END AS ranked
FROM CONTAINSTABLE(Resume, *, 'tax') AS k INNER JOIN Resume r ON r.Employee_ID = k.[KEY] ORDER BY r.Employee_ID
SELECT COUNT(*) AS n FROM FREETEXTTABLE(Resume, Resume_Text, 'tax painters', 1) AS k
GO
-- ignored words: 7619
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, 'the')
GO
-- unless the index ignores none
ALTER FULLTEXT INDEX ON Resume SET STOPLIST OFF
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, '"and"')
ALTER FULLTEXT INDEX ON Resume SET STOPLIST SYSTEM
GO
-- no condition: 7603
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, 'tax accountant')
GO
-- the old procedures
DROP FULLTEXT INDEX ON Resume
EXEC sp_fulltext_table 'Resume', 'create', 'Documents', 'PK_Resume'
EXEC sp_fulltext_column 'Resume', 'Resume_Text', 'add'
EXEC sp_fulltext_table 'Resume', 'activate'
SELECT Employee_ID FROM Resume WHERE CONTAINS(*, 'painter') ORDER BY Employee_ID
GO
DROP TABLE Resume
GO
