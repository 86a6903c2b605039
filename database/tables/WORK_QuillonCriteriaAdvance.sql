-- Advanced criteria while they are edited. Bitmap 1031: added, 1030: there before. Rows are inserted by position.
IF OBJECT_ID('dbo.WORK_QuillonCriteriaAdvance', 'U') IS NULL
CREATE TABLE dbo.WORK_QuillonCriteriaAdvance (
    QuillonKey        char(8) NOT NULL,
    Sequence          int NOT NULL,
    Bitmap            int NULL,
    Column_ID         int NULL,
    Group_Number      tinyint NOT NULL DEFAULT 0,
    Condition         nvarchar(50) NULL,
    DataValue         nvarchar(500) NULL,
    IsSpecialCriteria bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_WORK_QuillonCriteriaAdvance PRIMARY KEY (QuillonKey, Sequence)
)
GO
