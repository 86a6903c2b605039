-- How much of a week's pay ordinary creditors may get, by date: the least of a part of gross pay, a part of what taxes
-- leave, and a part of what that is above some hours at the minimum wage. US: the federal rule. Origin: the file.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_CREDITORS', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_CREDITORS (
    Origin            nvarchar(40) NOT NULL,
    State             nvarchar(4) NOT NULL,
    GrossPercent      decimal(9,5) NOT NULL DEFAULT 100,
    DisposablePercent decimal(9,5) NOT NULL DEFAULT 100,
    ProtectedHours    int NOT NULL DEFAULT 0,
    HourlyMinimum     money NOT NULL DEFAULT 0,
    AbovePercent      decimal(9,5) NOT NULL DEFAULT 100,
    DateFrom          datetime NULL,
    DateTo            datetime NULL
)
GO
