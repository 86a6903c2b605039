-- What a check that pays several periods has taken of each for a line of PRHistDed, when something is withheld for
-- creditors: the law measures that by the period, whose late hours may come with another check. WeekEnding: the last
-- week that was paid of the period. A check that is issued again has the rows of the first one.
IF OBJECT_ID('dbo.PRHistDedWeek', 'U') IS NULL
CREATE TABLE dbo.PRHistDedWeek (
    PRHistoryKey int NOT NULL,
    LineKey      int NOT NULL,
    WeekEnding   datetime NOT NULL,
    Due          money NOT NULL DEFAULT 0,
    Amount       money NOT NULL DEFAULT 0,
    CONSTRAINT PK_PRHistDedWeek PRIMARY KEY (PRHistoryKey, LineKey, WeekEnding)
)
GO
