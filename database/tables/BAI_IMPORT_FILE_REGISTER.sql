-- Which entries of a checkbook came from which bank statement.
IF OBJECT_ID('dbo.BAI_IMPORT_FILE_REGISTER', 'U') IS NULL
CREATE TABLE dbo.BAI_IMPORT_FILE_REGISTER (
    bai_import_file_file_id           int NOT NULL,
    gl_checkbook_register_registerkey int NOT NULL,
    CONSTRAINT PK_BAI_IMPORT_FILE_REGISTER PRIMARY KEY (bai_import_file_file_id, gl_checkbook_register_registerkey)
)
GO
