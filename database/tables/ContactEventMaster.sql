-- Events and mailings.
IF OBJECT_ID('dbo.ContactEventMaster', 'U') IS NULL
CREATE TABLE dbo.ContactEventMaster (
    Event_ID          varchar(8) NOT NULL,
    Description       varchar(60) NULL,
    Frequency         varchar(10) NULL,
    Frequency_Comment varchar(255) NULL,
    Audience          varchar(50) NULL,
    Unit_Description  varchar(50) NULL,
    Unit_Cost         money NULL,
    Unit_Postage      money NULL,
    CONSTRAINT PK_ContactEventMaster PRIMARY KEY (Event_ID)
)
GO
