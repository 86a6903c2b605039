-- Specialties that an order asks for.
IF OBJECT_ID('dbo.OrderSpecialty', 'U') IS NULL
CREATE TABLE dbo.OrderSpecialty (
    ORDERKEY      char(8) NOT NULL,
    SpecialtyCode nvarchar(10) NOT NULL,
    Years         decimal(9,2) NULL DEFAULT 0,
    CONSTRAINT PK_OrderSpecialty PRIMARY KEY (ORDERKEY, SpecialtyCode)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderSpecialty_SpecialtyCode')
CREATE INDEX IX_OrderSpecialty_SpecialtyCode ON dbo.OrderSpecialty (SpecialtyCode)
GO
