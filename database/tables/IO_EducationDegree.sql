-- Degrees, by weight.
IF OBJECT_ID('dbo.IO_EducationDegree', 'U') IS NULL
CREATE TABLE dbo.IO_EducationDegree (
    Code          nvarchar(10) NOT NULL,
    Description   nvarchar(60) NULL,
    IsDefault     bit NOT NULL DEFAULT 0,
    Degree_Weight int NULL DEFAULT 0,
    IsJexOnly     bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EducationDegree PRIMARY KEY (Code)
)
GO
