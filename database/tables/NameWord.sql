-- Every word of the names of employees (E), contacts (P), customers (C), divisions (D) and vendors (V): what lookups
-- search by, in any order, without accents and apostrophes. Triggers keep it.
IF OBJECT_ID('dbo.NameWord', 'U') IS NULL
CREATE TABLE dbo.NameWord (
    Kind      char(1) NOT NULL,
    Word      nvarchar(50) COLLATE Latin1_General_CI_AI NOT NULL,
    Record_ID char(8) NOT NULL,
    CONSTRAINT PK_NameWord PRIMARY KEY (Kind, Word, Record_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_NameWord_Record_ID')
CREATE INDEX IX_NameWord_Record_ID ON dbo.NameWord (Record_ID, Kind)
GO
