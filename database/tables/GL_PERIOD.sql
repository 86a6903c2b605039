-- Accounting periods and for which books they are closed.
IF OBJECT_ID('dbo.GL_PERIOD', 'U') IS NULL
CREATE TABLE dbo.GL_PERIOD (
    Corporation int NOT NULL,
    fiscal_year int NOT NULL,
    Period      int NOT NULL,
    period_name nvarchar(30) NULL,
    Start_Date  datetime NULL,
    End_Date    datetime NULL,
    ap_closed   bit NOT NULL DEFAULT 0,
    ar_closed   bit NOT NULL DEFAULT 0,
    gl_closed   bit NOT NULL DEFAULT 0,
    pr_closed   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_GL_PERIOD PRIMARY KEY (Corporation, fiscal_year, Period)
)
GO
