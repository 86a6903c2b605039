-- Criteria of an order search.
IF OBJECT_ID('dbo.OrderSearchCriteria', 'U') IS NULL
CREATE TABLE dbo.OrderSearchCriteria (
    SearchKey     char(8) NOT NULL,
    Sequence      int NOT NULL,
    Column_ID     int NULL,
    Criteria_Type char(1) NULL,
    Group_Number  int NULL DEFAULT 0,
    Condition     nvarchar(20) NULL,
    DataValue     nvarchar(max) NULL,
    CONSTRAINT PK_OrderSearchCriteria PRIMARY KEY (SearchKey, Sequence)
)
GO
