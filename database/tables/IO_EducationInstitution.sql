-- Kinds of schools.
IF OBJECT_ID('dbo.IO_EducationInstitution', 'U') IS NULL
CREATE TABLE dbo.IO_EducationInstitution (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EducationInstitution PRIMARY KEY (Code)
)
GO
