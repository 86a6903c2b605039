-- Templates of e-mails and messages. Type EMP: letters, INV: invoices.
IF OBJECT_ID('dbo.HistoryTemplate', 'U') IS NULL
CREATE TABLE dbo.HistoryTemplate (
    TemplateKey      int IDENTITY(1,1) NOT NULL,
    DescriptionShort nvarchar(50) NULL,
    template_type    nvarchar(3) NULL DEFAULT 'EMP',
    HistoryEvent     nvarchar(10) NULL DEFAULT '',
    HistorySubject   nvarchar(254) NULL,
    TemplateText     nvarchar(max) NULL,
    CONSTRAINT PK_HistoryTemplate PRIMARY KEY (TemplateKey)
)
GO
