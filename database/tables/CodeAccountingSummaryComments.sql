-- Comments offered for adjustments and transfers.
IF OBJECT_ID('dbo.CodeAccountingSummaryComments', 'U') IS NULL
CREATE TABLE dbo.CodeAccountingSummaryComments (
    Code        int IDENTITY(1,1) NOT NULL,
    Description nvarchar(100) NULL,
    CONSTRAINT PK_CodeAccountingSummaryComments PRIMARY KEY (Code)
)
GO
