-- Advanced criteria of a match.
IF OBJECT_ID('dbo.QuillonCriteriaAdvance', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaAdvance (
    QuillonKey        char(8) NOT NULL,
    Sequence          int NOT NULL,
    Column_ID         int NULL,
    Group_Number      tinyint NOT NULL DEFAULT 0,
    Condition         nvarchar(50) NULL,
    DataValue         nvarchar(500) NULL,
    IsSpecialCriteria bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_QuillonCriteriaAdvance PRIMARY KEY (QuillonKey, Sequence)
)
GO
