-- Checkbook entries of a spreadsheet while they are read in. Rows are inserted by position.
IF OBJECT_ID('dbo.GL_CHECKBOOK_REGISTER_IMPORT_DATA', 'U') IS NULL
CREATE TABLE dbo.GL_CHECKBOOK_REGISTER_IMPORT_DATA (
    CHECKDATE    datetime NULL,
    CHECKBOOKKEY varchar(20) NULL,
    BRANCHKEY    varchar(8) NULL,
    GLACCOUNT    varchar(30) NULL,
    DEBITAMOUNT  money NULL,
    CREDITAMOUNT money NULL,
    DESC_PAYEE   varchar(255) NULL,
    AMOUNT       money NULL,
    TYPE_MEMO    varchar(255) NULL,
    ITEM         varchar(50) NULL
)
GO
