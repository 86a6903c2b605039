-- What a division requires of everybody who works there.
IF OBJECT_ID('dbo.DivisionAssignmentRequirements', 'U') IS NULL
CREATE TABLE dbo.DivisionAssignmentRequirements (
    Division_ID            char(8) NOT NULL,
    Assignment_Requirement nvarchar(9) NOT NULL,
    Comment                nvarchar(254) NULL,
    CONSTRAINT PK_DivisionAssignmentRequirements PRIMARY KEY (Division_ID, Assignment_Requirement)
)
GO
