-- Shifts of an order with the advanced schedule, one a day.
IF OBJECT_ID('dbo.ORDER_SCHEDULE', 'U') IS NULL
CREATE TABLE dbo.ORDER_SCHEDULE (
    ORDER_ID         char(8) NOT NULL,
    Start_Date       datetime NOT NULL,
    Start_DateTime   datetime NULL,
    duration_minutes int NULL,
    quantity_needed  int NULL,
    CONSTRAINT PK_ORDER_SCHEDULE PRIMARY KEY (ORDER_ID, Start_Date)
)
GO
