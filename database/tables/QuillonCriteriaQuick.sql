-- Quick criteria of a match.
IF OBJECT_ID('dbo.QuillonCriteriaQuick', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaQuick (
    QuillonKey   char(8) NOT NULL,
    Sequence     int NOT NULL,
    Column_ID    int NULL,
    Group_Number tinyint NOT NULL DEFAULT 0,
    Condition    nvarchar(50) NULL,
    DataValue    nvarchar(500) NULL,
    CONSTRAINT PK_QuillonCriteriaQuick PRIMARY KEY (QuillonKey, Sequence)
)
GO
