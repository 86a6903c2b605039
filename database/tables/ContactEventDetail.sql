-- Events and mailings that a contact takes part in.
IF OBJECT_ID('dbo.ContactEventDetail', 'U') IS NULL
CREATE TABLE dbo.ContactEventDetail (
    Contact_ID char(8) NOT NULL,
    Event_ID   char(8) NOT NULL,
    Unit_Count int NULL DEFAULT 1,
    Comment    nvarchar(254) NULL,
    CONSTRAINT PK_ContactEventDetail PRIMARY KEY (Contact_ID, Event_ID)
)
GO
