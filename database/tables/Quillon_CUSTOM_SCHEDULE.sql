-- Shifts of an order as a match counts them.
IF OBJECT_ID('dbo.Quillon_CUSTOM_SCHEDULE', 'U') IS NULL
CREATE TABLE dbo.Quillon_CUSTOM_SCHEDULE (
    ORDER_ID         char(8) NOT NULL,
    Start_Date       datetime NOT NULL,
    Start_DateTime   datetime NULL,
    duration_minutes int NULL,
    quantity_needed  int NULL,
    CONSTRAINT PK_Quillon_CUSTOM_SCHEDULE PRIMARY KEY (ORDER_ID, Start_Date)
)
GO
