-- Timeslips that were just entered by the timesheet service.
IF OBJECT_ID('dbo.GPS_Timeslip', 'U') IS NULL
CREATE TABLE dbo.GPS_Timeslip (
    TimeslipKey    int IDENTITY(1,1) NOT NULL,
    Employee_Name  nvarchar(101) NULL,
    Customer_Name  nvarchar(60) NULL,
    Hours_Regular  decimal(9,2) NULL,
    Hours_Overtime decimal(9,2) NULL,
    Week_Ending    datetime NULL,
    CONSTRAINT PK_GPS_Timeslip PRIMARY KEY (TimeslipKey)
)
GO
