-- What contacts see of their invoices on the web.
IF OBJECT_ID('dbo.portal_contact_ar_access', 'U') IS NULL
CREATE TABLE dbo.portal_contact_ar_access (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_portal_contact_ar_access PRIMARY KEY (Code)
)
GO
