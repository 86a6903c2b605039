-- Accounts of the outside accounting system.
IF OBJECT_ID('dbo.GL_EXPORT_TO_GP_MAPPING', 'U') IS NULL
CREATE TABLE dbo.GL_EXPORT_TO_GP_MAPPING (
    GL_EXPORT_TO_GP_MAPPING_ID int IDENTITY(1,1) NOT NULL,
    TypeDed                    varchar(32) NULL,
    Deduction                  varchar(20) NULL,
    Account                    varchar(10) NULL,
    Branch                     varchar(8) NULL,
    Company                    varchar(15) NULL,
    account_balance            varchar(2) NULL,
    CONSTRAINT PK_GL_EXPORT_TO_GP_MAPPING PRIMARY KEY (GL_EXPORT_TO_GP_MAPPING_ID)
)
GO
