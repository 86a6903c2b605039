-- Biography and picture of an employee.
IF OBJECT_ID('dbo.Biography', 'U') IS NULL
CREATE TABLE dbo.Biography (
    Employee_ID        char(8) NOT NULL,
    BIO_Text           nvarchar(max) NULL,
    BIO_RTF            nvarchar(max) NULL,
    BIO_Picture        image NULL,
    BIO_Picture_Name   nvarchar(255) NULL,
    OkToPublishBio     bit NOT NULL DEFAULT 0,
    OkToPublishPicture bit NOT NULL DEFAULT 0,
    CreateUser         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyUser         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime     datetime NULL DEFAULT GETDATE(),
    ModifyDateTime     datetime NULL DEFAULT GETDATE(),
    CONSTRAINT PK_Biography PRIMARY KEY (Employee_ID)
)
GO
