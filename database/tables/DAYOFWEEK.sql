-- Days of the week.
IF OBJECT_ID('dbo.DAYOFWEEK', 'U') IS NULL
CREATE TABLE dbo.DAYOFWEEK (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(20) NULL,
    CONSTRAINT PK_DAYOFWEEK PRIMARY KEY (Code)
)
GO
