-- Accounts of the outside accounting system.
IF OBJECT_ID('dbo.GL_EXPORT_TO_GP_MAPPING', 'U') IS NULL
CREATE TABLE dbo.GL_EXPORT_TO_GP_MAPPING (
    GL_EXPORT_TO_GP_MAPPING_ID int IDENTITY(1,1) NOT NULL,
    TypeDed                    nvarchar(32) NULL,
    Deduction                  nvarchar(20) NULL,
    Account                    nvarchar(10) NULL,
    Branch                     nvarchar(8) NULL,
    Company                    nvarchar(15) NULL,
    account_balance            nvarchar(2) NULL,
    CONSTRAINT PK_GL_EXPORT_TO_GP_MAPPING PRIMARY KEY (GL_EXPORT_TO_GP_MAPPING_ID)
)
GO
