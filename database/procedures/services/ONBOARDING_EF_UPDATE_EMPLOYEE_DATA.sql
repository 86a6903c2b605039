IF OBJECT_ID('dbo.ONBOARDING_EF_UPDATE_EMPLOYEE_DATA', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ONBOARDING_EF_UPDATE_EMPLOYEE_DATA
GO
-- Takes over what an employee has answered, as ONBOARDING_FIELD says; what was left empty stays. Only the newest forms
-- ask for the county. Who lives where the mail goes moves with it, also for the taxes, and leaves the second line of the
-- old address behind; not while timecards on their way to payroll need the place.
-- What somebody answers as before has been taken over already, and the office may have corrected it since. Answers to a
-- new request are new, and an address is one answer.
CREATE PROCEDURE dbo.ONBOARDING_EF_UPDATE_EMPLOYEE_DATA @inbound int, @employee char(8), @has2020Forms bit,
  @hasCounty bit AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT F.employee_column, V.value,
  CASE WHEN F.employee_column IN ('Address1', 'Address2', 'City', 'StateCode', 'PostalCode', 'County') THEN 'Address'
    ELSE F.employee_column END AS Subject,
  (SELECT TOP 1 B.value
    FROM dbo.ONBOARDING_INBOUND I
    JOIN dbo.ONBOARDING_INBOUND_VALUES B ON B.onboarding_inbound_id = I.onboarding_inbound_id
    WHERE I.employee_id = @employee AND I.onboarding_inbound_id < @inbound AND B.field_name = V.field_name
      AND B.value > ''
    ORDER BY B.ValueKey DESC) AS ValueBefore
INTO #given
FROM dbo.ONBOARDING_INBOUND_VALUES V
JOIN dbo.ONBOARDING_FIELD F ON F.field_name = V.field_name
WHERE V.onboarding_inbound_id = @inbound AND V.value > '' AND V.value NOT IN ('N/A', 'N.A.', 'none', '-')
SELECT MAX(CASE employee_column WHEN 'First_Name' THEN value END) AS First_Name,
  MAX(CASE employee_column WHEN 'Middle_Name' THEN value END) AS Middle_Name,
  MAX(CASE employee_column WHEN 'Last_Name' THEN value END) AS Last_Name,
  MAX(CASE employee_column WHEN 'Address1' THEN value END) AS Address1,
  MAX(CASE employee_column WHEN 'Address2' THEN value END) AS Address2,
  MAX(CASE employee_column WHEN 'City' THEN value END) AS City,
  MAX(CASE employee_column WHEN 'StateCode' THEN value END) AS StateCode,
  MAX(CASE employee_column WHEN 'PostalCode' THEN value END) AS PostalCode,
  CONVERT(nvarchar(4), NULL) AS PostalCodePlus,
  MAX(CASE employee_column WHEN 'County' THEN value END) AS County,
  MAX(CASE employee_column WHEN 'Phone' THEN value END) AS Phone,
  MAX(CASE employee_column WHEN 'MobilePhone' THEN value END) AS MobilePhone,
  MAX(CASE employee_column WHEN 'InternetSMTPEmail' THEN value END) AS InternetSMTPEmail
INTO #answers
FROM #given
WHERE Subject IN (SELECT Subject FROM #given WHERE value <> ISNULL(ValueBefore, '') COLLATE Latin1_General_BIN)
  OR EXISTS (SELECT * FROM dbo.ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = @employee AND last_status <> '500')
-- As people write them: (217) 555-0001, 62701-1234, Illinois.
UPDATE #answers
SET Phone = dbo.WholePhone(Phone),
  MobilePhone = dbo.WholePhone(MobilePhone),
  PostalCode = CASE WHEN LEN(dbo.DigitsOnly(PostalCode)) IN (5, 9) THEN LEFT(dbo.DigitsOnly(PostalCode), 5)
    ELSE PostalCode END,
  PostalCodePlus = CASE WHEN LEN(dbo.DigitsOnly(PostalCode)) = 9 THEN RIGHT(dbo.DigitsOnly(PostalCode), 4) ELSE '' END
UPDATE A
SET StateCode = ISNULL((SELECT MIN(S.StateCode)
      FROM dbo.CodeGeoState S
      WHERE A.StateCode IN (S.StateCode, S.Description)),
    (SELECT MIN(G.StateCode) FROM dbo.CodeGeoLocation G WHERE G.PostalCode = A.PostalCode)),
  Address2 = CASE WHEN A.Address1 <> ISNULL(E.Address1, '') THEN ISNULL(A.Address2, '') ELSE A.Address2 END
FROM #answers A
JOIN dbo.EmployeeMaster E ON E.Employee_ID = @employee
DECLARE @engine bit, @stays bit
SET @engine = dbo.ConfigYes('Korvel\Brevane\Symmetry\UseSymmetryEngine')
SET @stays = 0
CREATE TABLE #place (IsEditable int)
INSERT INTO #place EXEC dbo.POSTAL_CODE_EDITABLE 'EM', @employee
IF @engine = 1 AND EXISTS (SELECT * FROM #place WHERE IsEditable = 0) SET @stays = 1
BEGIN TRANSACTION
IF @engine = 1 AND @stays = 0
  AND EXISTS (SELECT * FROM dbo.EmployeeMaster E
    CROSS JOIN #answers V
    WHERE E.Employee_ID = @employee
      AND V.PostalCode <> E.PostalCode
      AND E.ResidencePostalCode = E.PostalCode
      AND ISNULL(E.ResidenceAddress1, '') = ISNULL(E.Address1, ''))
  EXEC dbo.EMPLOYEE_HAS_MOVED @employee
UPDATE E
SET ResidenceAddress1 = ISNULL(V.Address1, E.ResidenceAddress1),
  ResidenceAddress2 = NULLIF(ISNULL(V.Address2, E.ResidenceAddress2), ''),
  ResidenceCity = ISNULL(V.City, E.ResidenceCity), ResidenceStateCode = ISNULL(V.StateCode, E.ResidenceStateCode),
  ResidencePostalCode = ISNULL(V.PostalCode, E.ResidencePostalCode),
  ResidencePostalCodePlus = CASE WHEN V.PostalCode > '' THEN V.PostalCodePlus ELSE E.ResidencePostalCodePlus END,
  ResidenceCounty = COALESCE(
    CASE @hasCounty WHEN 1 THEN V.County END,
    CASE
      WHEN V.PostalCode <> ISNULL(E.ResidencePostalCode, '')
        THEN (SELECT MIN(G.County) FROM dbo.CodeGeoLocation G WHERE G.PostalCode = V.PostalCode)
    END,
    E.ResidenceCounty),
  ResidenceGeoLocationKey =
    CASE
      WHEN V.PostalCode <> ISNULL(E.ResidencePostalCode, '')
        THEN ISNULL((SELECT MIN(G.GeoLocationKey) FROM dbo.CodeGeoLocation G WHERE G.PostalCode = V.PostalCode), 0)
      ELSE E.ResidenceGeoLocationKey
    END
FROM dbo.EmployeeMaster E
CROSS JOIN #answers V
WHERE E.Employee_ID = @employee AND @stays = 0
  AND ISNULL(E.ResidenceAddress1, '') = ISNULL(E.Address1, '')
  AND ISNULL(E.ResidencePostalCode, '') = ISNULL(E.PostalCode, '')
UPDATE E
SET First_Name = ISNULL(V.First_Name, E.First_Name), Middle_Name = ISNULL(V.Middle_Name, E.Middle_Name),
  Last_Name = ISNULL(V.Last_Name, E.Last_Name), Address1 = ISNULL(V.Address1, E.Address1),
  Address2 = NULLIF(ISNULL(V.Address2, E.Address2), ''), City = ISNULL(V.City, E.City),
  StateCode = ISNULL(V.StateCode, E.StateCode), PostalCode = ISNULL(V.PostalCode, E.PostalCode),
  PostalCodePlus = CASE WHEN V.PostalCode > '' THEN V.PostalCodePlus ELSE E.PostalCodePlus END,
  Phone = ISNULL(V.Phone, E.Phone), MobilePhone = ISNULL(V.MobilePhone, E.MobilePhone),
  InternetSMTPEmail = ISNULL(V.InternetSMTPEmail, E.InternetSMTPEmail),
  County = COALESCE(
    CASE @hasCounty WHEN 1 THEN V.County END,
    CASE
      WHEN V.PostalCode <> ISNULL(E.PostalCode, '')
        THEN (SELECT MIN(G.County) FROM dbo.CodeGeoLocation G WHERE G.PostalCode = V.PostalCode)
    END,
    E.County),
  GeoLocationKey =
    CASE
      WHEN V.PostalCode <> ISNULL(E.PostalCode, '')
        THEN ISNULL((SELECT MIN(G.GeoLocationKey) FROM dbo.CodeGeoLocation G WHERE G.PostalCode = V.PostalCode), 0)
      ELSE E.GeoLocationKey
    END
FROM dbo.EmployeeMaster E
CROSS JOIN #answers V
WHERE E.Employee_ID = @employee
INSERT INTO dbo.ONBOARDING_LOG (employee_id, message_text)
VALUES (@employee, 'Data received from the onboarding service.')
COMMIT TRANSACTION
GO
