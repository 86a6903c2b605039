-- Web portals of the agency.
IF OBJECT_ID('dbo.portal_site', 'U') IS NULL
CREATE TABLE dbo.portal_site (
    site_id     nvarchar(50) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_portal_site PRIMARY KEY (site_id)
)
GO
