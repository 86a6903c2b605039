-- Orders that a search has found.
IF OBJECT_ID('dbo.OrderSearchResults', 'U') IS NULL
CREATE TABLE dbo.OrderSearchResults (
    SearchKey char(8) NOT NULL,
    OrderKey  char(8) NOT NULL,
    CONSTRAINT PK_OrderSearchResults PRIMARY KEY (SearchKey, OrderKey)
)
GO
