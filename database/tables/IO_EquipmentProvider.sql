-- Who provides protective equipment.
IF OBJECT_ID('dbo.IO_EquipmentProvider', 'U') IS NULL
CREATE TABLE dbo.IO_EquipmentProvider (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EquipmentProvider PRIMARY KEY (Code)
)
GO
