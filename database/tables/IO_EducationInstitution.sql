-- Kinds of schools.
IF OBJECT_ID('dbo.IO_EducationInstitution', 'U') IS NULL
CREATE TABLE dbo.IO_EducationInstitution (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EducationInstitution PRIMARY KEY (Code)
)
GO
