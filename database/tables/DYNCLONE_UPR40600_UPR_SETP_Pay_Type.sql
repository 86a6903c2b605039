-- Pay types of the outside payroll system, if there is one.
IF OBJECT_ID('dbo.DYNCLONE_UPR40600_UPR_SETP_Pay_Type', 'U') IS NULL
CREATE TABLE dbo.DYNCLONE_UPR40600_UPR_SETP_Pay_Type (
    PAYRCORD nvarchar(7) NOT NULL,
    DSCRIPTN nvarchar(31) NULL,
    PAYTYPE  smallint NULL,
    CONSTRAINT PK_DYNCLONE_UPR40600_UPR_SETP_Pay_Type PRIMARY KEY (PAYRCORD)
)
GO
