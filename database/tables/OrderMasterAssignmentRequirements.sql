-- What an order requires of everybody who works on it.
IF OBJECT_ID('dbo.OrderMasterAssignmentRequirements', 'U') IS NULL
CREATE TABLE dbo.OrderMasterAssignmentRequirements (
    ORDER_ID               char(8) NOT NULL,
    Assignment_Requirement nvarchar(9) NOT NULL,
    Comment                nvarchar(254) NULL,
    CONSTRAINT PK_OrderMasterAssignmentRequirements PRIMARY KEY (ORDER_ID, Assignment_Requirement)
)
GO
