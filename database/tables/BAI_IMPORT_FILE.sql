-- Bank statements that were read in.
IF OBJECT_ID('dbo.BAI_IMPORT_FILE', 'U') IS NULL
CREATE TABLE dbo.BAI_IMPORT_FILE (
    file_id         int NOT NULL,
    file_name       nvarchar(255) NULL,
    file_header     nvarchar(255) NULL,
    file_trailer    nvarchar(255) NULL,
    record_count    int NULL,
    total_amount    money NULL,
    create_datetime datetime NULL,
    create_user     nvarchar(36) NULL,
    CONSTRAINT PK_BAI_IMPORT_FILE PRIMARY KEY (file_id)
)
GO
