-- Search for employees whose waiting period for health coverage ends.
IF OBJECT_ID('dbo.QuillonCriteriaACAWaitingPeriodSearch', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaACAWaitingPeriodSearch (
    QuillonKey            char(8) NOT NULL,
    PRTaxGroupKey         nvarchar(15) NULL,
    ACAClassification     nvarchar(10) NULL,
    ACAHireDateRangeLower datetime NULL,
    ACAHireDateRangeUpper datetime NULL,
    NumOfHours            decimal(10,2) NULL,
    NumOfWeeks            int NULL,
    CONSTRAINT PK_QuillonCriteriaACAWaitingPeriodSearch PRIMARY KEY (QuillonKey)
)
GO
