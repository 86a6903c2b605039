-- What applicants can choose in the online application.
IF OBJECT_ID('dbo.Dravik_MultiChoice', 'U') IS NULL
CREATE TABLE dbo.Dravik_MultiChoice (
    IO_Table     nvarchar(50) NOT NULL,
    Code         nvarchar(10) NOT NULL,
    Dravik_Name  nvarchar(100) NULL,
    Dravik_Order int NULL,
    CONSTRAINT PK_Dravik_MultiChoice PRIMARY KEY (IO_Table, Code)
)
GO
