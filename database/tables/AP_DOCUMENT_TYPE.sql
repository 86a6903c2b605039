-- Kinds of payables documents.
IF OBJECT_ID('dbo.AP_DOCUMENT_TYPE', 'U') IS NULL
CREATE TABLE dbo.AP_DOCUMENT_TYPE (
    Code        char(3) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_AP_DOCUMENT_TYPE PRIMARY KEY (Code)
)
GO
