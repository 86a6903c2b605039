-- What a customer requires of everybody who works there.
IF OBJECT_ID('dbo.CustomerAssignmentRequirements', 'U') IS NULL
CREATE TABLE dbo.CustomerAssignmentRequirements (
    Customer_ID            char(8) NOT NULL,
    Assignment_Requirement nvarchar(9) NOT NULL,
    Comment                nvarchar(254) NULL,
    CONSTRAINT PK_CustomerAssignmentRequirements PRIMARY KEY (Customer_ID, Assignment_Requirement)
)
GO
