-- Specialties. A code holds no slash.
IF OBJECT_ID('dbo.CodeEmployeeSpecialty', 'U') IS NULL
CREATE TABLE dbo.CodeEmployeeSpecialty (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEmployeeSpecialty PRIMARY KEY (Code)
)
GO
