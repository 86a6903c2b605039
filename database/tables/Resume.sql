-- The resume of an employee: formatted, and as plain text for the search.
IF OBJECT_ID('dbo.Resume', 'U') IS NULL
CREATE TABLE dbo.Resume (
    Employee_ID    char(8) NOT NULL,
    Resume_Text    nvarchar(max) NULL,
    Resume_RTF     nvarchar(max) NULL,
    ModifyDatetime datetime NULL DEFAULT GETDATE(),
    Mod_Date_Time  datetime NULL,
    Mod_User       nvarchar(36) NULL,
    CONSTRAINT PK_Resume PRIMARY KEY (Employee_ID)
)
GO
