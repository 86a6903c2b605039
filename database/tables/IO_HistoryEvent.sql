-- Kinds of history events. CodeClass: GEN general, CP career, EM and DND of the system.
IF OBJECT_ID('dbo.IO_HistoryEvent', 'U') IS NULL
CREATE TABLE dbo.IO_HistoryEvent (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CodeClass   nvarchar(10) NULL DEFAULT 'GEN',
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_HistoryEvent PRIMARY KEY (Code)
)
GO
