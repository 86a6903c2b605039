IF OBJECT_ID('dbo.EmployeeMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.EmployeeMaster_Changed
GO
-- Keeps when and by whom a row of EmployeeMaster was changed; city, state and county follow the place; the skills take
-- over the status of the employee, and a new owner the reminders of the former one. Who moves to another state may pay
-- taxes to another one (TAX_STATES_FOLLOW). Checks that aren't printed yet get a corrected name; all others keep
-- theirs.
CREATE TRIGGER dbo.EmployeeMaster_Changed ON dbo.EmployeeMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(InternetPassword)
  AND IS_MEMBER('KORVEL_NOPIN') = 1
  AND EXISTS (SELECT * FROM inserted I
    JOIN deleted D ON D.Employee_ID = I.Employee_ID
    WHERE ISNULL(I.InternetPassword, '') <> ISNULL(D.InternetPassword, ''))
BEGIN
  RAISERROR ('You don''t have permission to change web passwords.', 16, 1)
  ROLLBACK TRANSACTION
  RETURN
END
IF UPDATE(GeoLocationKey)
  UPDATE T SET City = L.City, StateCode = L.StateCode, County = L.County, Country = L.Country
  FROM dbo.EmployeeMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
  JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.GeoLocationKey
  WHERE T.GeoLocationKey > 0
IF UPDATE(ResidenceGeoLocationKey)
  UPDATE T
  SET ResidenceCity = L.City, ResidenceStateCode = L.StateCode, ResidenceCounty = L.County, ResidenceCountry = L.Country
  FROM dbo.EmployeeMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
  JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.ResidenceGeoLocationKey
  WHERE T.ResidenceGeoLocationKey > 0
IF UPDATE(ResidenceGeoLocationKey) OR UPDATE(ResidenceStateCode) OR UPDATE(GeoLocationKey) OR UPDATE(StateCode)
BEGIN
  SELECT A.Assignment_ID
  INTO #moved
  FROM deleted D
  JOIN dbo.EmployeeMaster E ON E.Employee_ID = D.Employee_ID
  JOIN dbo.OrderAssignment A ON A.Employee_ID = D.Employee_ID
  WHERE ISNULL(D.ResidenceStateCode, '') <> ISNULL(E.ResidenceStateCode, '')
    OR ISNULL(E.ResidenceStateCode, '') = '' AND ISNULL(D.StateCode, '') <> ISNULL(E.StateCode, '')
  EXEC dbo.TAX_STATES_FOLLOW
END
IF UPDATE(First_Name) OR UPDATE(Last_Name)
  UPDATE H
  SET EMNAMEFIRSTLAST = RTRIM(I.First_Name) + ' ' + RTRIM(I.Last_Name),
    EMNAMELASTFIRST = RTRIM(I.Last_Name) + ', ' + RTRIM(I.First_Name)
  FROM dbo.PRHist H
  JOIN inserted I ON I.Employee_ID = H.EmployeeKey
  WHERE H.CheckbookKey IS NULL AND H.VOIDDATETIME IS NULL
IF UPDATE(Status)
  UPDATE S SET Status = I.Status
  FROM dbo.EmployeeSkill S
  JOIN inserted I ON I.Employee_ID = S.EMPLOYEE_ID
  WHERE ISNULL(S.Status, '') <> ISNULL(I.Status, '')
IF UPDATE(Status) -- who comes back is available again
  UPDATE V SET Last_Date_Available = NULL
  FROM dbo.EmployeeAvailability V
  JOIN inserted I ON I.Employee_ID = V.Employee_ID AND I.Status = '1'
  JOIN deleted D ON D.Employee_ID = I.Employee_ID AND D.Status = '2'
  WHERE V.Last_Date_Available < dbo.AgencyDay()
IF UPDATE(UserOwner) -- who reminds of licences, unless one user does that for all of a kind
  UPDATE C SET UserToAlert = I.UserOwner
  FROM dbo.EmployeeCredentials C
  JOIN inserted I ON I.Employee_ID = C.Employee_ID
  JOIN deleted D ON D.Employee_ID = C.Employee_ID AND D.UserOwner = C.UserToAlert AND D.UserOwner <> I.UserOwner
  LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
  WHERE ISNULL(K.DefaultUserToAlert, '') <> C.UserToAlert
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.EmployeeMaster T
  JOIN inserted I ON I.Employee_ID = T.Employee_ID
GO
