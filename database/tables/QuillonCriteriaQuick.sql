-- Quick criteria of a match.
IF OBJECT_ID('dbo.QuillonCriteriaQuick', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaQuick (
    QuillonKey   char(8) NOT NULL,
    Sequence     int NOT NULL,
    Column_ID    int NULL,
    Group_Number tinyint NOT NULL DEFAULT 0,
    Condition    varchar(50) NULL,
    DataValue    varchar(500) NULL,
    CONSTRAINT PK_QuillonCriteriaQuick PRIMARY KEY (QuillonKey, Sequence)
)
GO
