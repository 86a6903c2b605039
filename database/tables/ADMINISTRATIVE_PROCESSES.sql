-- Processes that the back office can start, with the labels of their inputs; an empty label means no such input.
IF OBJECT_ID('dbo.ADMINISTRATIVE_PROCESSES', 'U') IS NULL
CREATE TABLE dbo.ADMINISTRATIVE_PROCESSES (
    process_id  nvarchar(15) NOT NULL,
    Description nvarchar(100) NULL,
    tax_group   nvarchar(50) NULL,
    date_range  nvarchar(50) NULL,
    date_field  nvarchar(50) NULL,
    CONSTRAINT PK_ADMINISTRATIVE_PROCESSES PRIMARY KEY (process_id)
)
GO
