-- What assignments can require. A longer code is a finer requirement.
IF OBJECT_ID('dbo.IO_AssignmentRequirements', 'U') IS NULL
CREATE TABLE dbo.IO_AssignmentRequirements (
    Code                   nvarchar(9) NOT NULL,
    Description            nvarchar(254) NULL,
    IsDefault              bit NOT NULL DEFAULT 0,
    SystemCode             nvarchar(10) NULL,
    IsZozuDudidRequirement bit NOT NULL DEFAULT 0,
    IsJexOnly              bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AssignmentRequirements PRIMARY KEY (Code)
)
GO
