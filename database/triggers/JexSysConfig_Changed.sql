IF OBJECT_ID('dbo.JexSysConfig_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.JexSysConfig_Changed
GO
-- Moves secrets to ServiceSecret, where users can't read them. Counts orders and people anew when the agency decides
-- otherwise whether those in processing count, and finds the tax states of running assignments when it begins to apply
-- the agreements between states.
CREATE TRIGGER dbo.JexSysConfig_Changed ON dbo.JexSysConfig FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM inserted WHERE ConfigKey = 'Korvel\OM\Lookup\IncludeSoftBookIntoCounts')
  EXEC dbo.COUNT_SOFT_BOOKINGS
IF EXISTS (SELECT * FROM inserted I
  LEFT JOIN deleted D ON D.ConfigKey = I.ConfigKey
  WHERE I.ConfigKey = 'Workflow\Automated Updates\ReciprocityState'
    AND ISNULL(D.ValueString, '') <> ISNULL(I.ValueString, ''))
BEGIN
  SELECT Assignment_ID INTO #moved FROM dbo.OrderAssignment WHERE End_Actual_Date IS NULL
  EXEC dbo.TAX_STATES_FOLLOW
END
IF NOT EXISTS (SELECT * FROM inserted
  WHERE dbo.IsSecretKey(ConfigKey) = 1 AND ISNULL(ValueString, '') <> '(set)') RETURN
DELETE S
FROM dbo.ServiceSecret S
JOIN inserted I ON I.ConfigKey = S.ConfigKey
WHERE ISNULL(I.ValueString, '') <> '(set)'
INSERT INTO dbo.ServiceSecret (ConfigKey, Value)
SELECT ConfigKey, ValueString
FROM inserted
WHERE dbo.IsSecretKey(ConfigKey) = 1 AND ValueString > '' AND ValueString <> '(set)'
UPDATE C SET ValueString = '(set)' FROM dbo.JexSysConfig C JOIN inserted I ON I.ConfigKey = C.ConfigKey
WHERE dbo.IsSecretKey(I.ConfigKey) = 1 AND I.ValueString > '' AND I.ValueString <> '(set)'
GO
