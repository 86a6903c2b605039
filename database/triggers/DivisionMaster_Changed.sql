IF OBJECT_ID('dbo.DivisionMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.DivisionMaster_Changed
GO
-- Keeps when and by whom a row of DivisionMaster was changed; city, state and county follow the place.
CREATE TRIGGER dbo.DivisionMaster_Changed ON dbo.DivisionMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(GeoLocationKey)
  UPDATE T SET City = L.City, StateCode = L.StateCode, County = L.County, Country = L.Country
  FROM dbo.DivisionMaster T JOIN inserted I ON I.Division_ID = T.Division_ID JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.GeoLocationKey
  WHERE T.GeoLocationKey > 0
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey() FROM dbo.DivisionMaster T JOIN inserted I ON I.Division_ID = T.Division_ID
GO
