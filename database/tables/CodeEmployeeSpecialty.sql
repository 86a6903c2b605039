-- Specialties. A code holds no slash.
IF OBJECT_ID('dbo.CodeEmployeeSpecialty', 'U') IS NULL
CREATE TABLE dbo.CodeEmployeeSpecialty (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEmployeeSpecialty PRIMARY KEY (Code)
)
GO
