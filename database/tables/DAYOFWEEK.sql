-- Days of the week.
IF OBJECT_ID('dbo.DAYOFWEEK', 'U') IS NULL
CREATE TABLE dbo.DAYOFWEEK (
    Code        varchar(10) NOT NULL,
    Description varchar(20) NULL,
    CONSTRAINT PK_DAYOFWEEK PRIMARY KEY (Code)
)
GO
