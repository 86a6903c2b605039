-- The one row that describes the database, and the one of the agency with the captions of its own fields.
INSERT INTO dbo.CFG_CONFIGURATION (ConfigurationKey, DatabaseType)
SELECT * FROM (VALUES (1, 'P')) V (ConfigurationKey, DatabaseType)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_CONFIGURATION T WHERE T.ConfigurationKey = V.ConfigurationKey)
GO
UPDATE dbo.CFG_CONFIGURATION SET BuildMarketing = 'Korvel' WHERE ISNULL(BuildMarketing, '') = ''
GO
INSERT INTO dbo.CFG_Domain (Domain_ID, Business_Type, Selection, Minimum_Wage)
SELECT * FROM (VALUES ('DOMAIN', 'B', 'ALL', 7.25)) V (Domain_ID, Business_Type, Selection, Minimum_Wage)
WHERE NOT EXISTS (SELECT * FROM dbo.CFG_Domain T WHERE T.Domain_ID = V.Domain_ID)
GO
