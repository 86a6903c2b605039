-- Templates of e-mails and messages. Type EMP: letters, INV: invoices.
IF OBJECT_ID('dbo.HistoryTemplate', 'U') IS NULL
CREATE TABLE dbo.HistoryTemplate (
    TemplateKey      int IDENTITY(1,1) NOT NULL,
    DescriptionShort varchar(50) NULL,
    template_type    varchar(3) NULL DEFAULT 'EMP',
    HistoryEvent     varchar(10) NULL DEFAULT '',
    HistorySubject   varchar(254) NULL,
    TemplateText     varchar(4096) NULL,
    CONSTRAINT PK_HistoryTemplate PRIMARY KEY (TemplateKey)
)
GO
