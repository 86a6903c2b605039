-- Events and mailings.
IF OBJECT_ID('dbo.ContactEventMaster', 'U') IS NULL
CREATE TABLE dbo.ContactEventMaster (
    Event_ID          nvarchar(8) NOT NULL,
    Description       nvarchar(60) NULL,
    Frequency         nvarchar(10) NULL,
    Frequency_Comment nvarchar(255) NULL,
    Audience          nvarchar(50) NULL,
    Unit_Description  nvarchar(50) NULL,
    Unit_Cost         money NULL,
    Unit_Postage      money NULL,
    CONSTRAINT PK_ContactEventMaster PRIMARY KEY (Event_ID)
)
GO
