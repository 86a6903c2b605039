IF OBJECT_ID('dbo.EMPLOYEE_MERGE_APPLICATION', 'P') IS NOT NULL DROP PROCEDURE dbo.EMPLOYEE_MERGE_APPLICATION
GO
-- The application of a submission replaces that of the employee on file (JexEM_MERGE_VELMORA). It tells less than the
-- agency knows: what it leaves out stays, a test or a check as a whole.
CREATE PROCEDURE dbo.EMPLOYEE_MERGE_APPLICATION @submission char(8), @employee char(8) AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM dbo.EmployeeApplication WHERE Employee_ID = @submission) RETURN
UPDATE N
SET Application_Date = ISNULL(N.Application_Date, O.Application_Date),
  Recruiting_Source = COALESCE(NULLIF(N.Recruiting_Source, ''), O.Recruiting_Source),
  Recruiting_Source_Detail = COALESCE(NULLIF(N.Recruiting_Source_Detail, ''), O.Recruiting_Source_Detail),
  Lifting_Ability = COALESCE(NULLIF(N.Lifting_Ability, ''), O.Lifting_Ability),
  Driver_License_Number = COALESCE(NULLIF(N.Driver_License_Number, ''), O.Driver_License_Number),
  Driver_License_State = COALESCE(NULLIF(N.Driver_License_State, ''), O.Driver_License_State),
  Comment = COALESCE(NULLIF(N.Comment, ''), O.Comment),
  User_Defined_1 = COALESCE(NULLIF(N.User_Defined_1, ''), O.User_Defined_1),
  User_Defined_2 = COALESCE(NULLIF(N.User_Defined_2, ''), O.User_Defined_2),
  User_Defined_3 = COALESCE(NULLIF(N.User_Defined_3, ''), O.User_Defined_3),
  veteran_ofccp_pre = COALESCE(NULLIF(N.veteran_ofccp_pre, ''), O.veteran_ofccp_pre),
  disability_ofccp = COALESCE(NULLIF(N.disability_ofccp, ''), O.disability_ofccp),
  disability_description = COALESCE(NULLIF(N.disability_description, ''), O.disability_description),
  disability_accommodation = COALESCE(NULLIF(N.disability_accommodation, ''), O.disability_accommodation),
  Contract_Check_1 = N.Contract_Check_1 | O.Contract_Check_1,
  Contract_Date_1 = ISNULL(N.Contract_Date_1, O.Contract_Date_1),
  Contract_Comment_1 = COALESCE(NULLIF(N.Contract_Comment_1, ''), O.Contract_Comment_1),
  Contract_Check_2 = N.Contract_Check_2 | O.Contract_Check_2,
  Contract_Date_2 = ISNULL(N.Contract_Date_2, O.Contract_Date_2),
  Contract_Comment_2 = COALESCE(NULLIF(N.Contract_Comment_2, ''), O.Contract_Comment_2),
  Contract_Check_3 = N.Contract_Check_3 | O.Contract_Check_3,
  Contract_Date_3 = ISNULL(N.Contract_Date_3, O.Contract_Date_3),
  Contract_Comment_3 = COALESCE(NULLIF(N.Contract_Comment_3, ''), O.Contract_Comment_3),
  Contract_Check_4 = N.Contract_Check_4 | O.Contract_Check_4,
  Contract_Date_4 = ISNULL(N.Contract_Date_4, O.Contract_Date_4),
  Contract_Comment_4 = COALESCE(NULLIF(N.Contract_Comment_4, ''), O.Contract_Comment_4),
  Contract_Check_5 = N.Contract_Check_5 | O.Contract_Check_5,
  Contract_Date_5 = ISNULL(N.Contract_Date_5, O.Contract_Date_5),
  Contract_Comment_5 = COALESCE(NULLIF(N.Contract_Comment_5, ''), O.Contract_Comment_5)
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission
UPDATE N
SET Drug_Test_Taken_Date = O.Drug_Test_Taken_Date, Drug_Test_Taken_Result = O.Drug_Test_Taken_Result,
  Drug_Test_Comment = O.Drug_Test_Comment, IsDrugTestRequirementMet = O.IsDrugTestRequirementMet
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND N.Drug_Test_Taken_Date IS NULL AND ISNULL(N.Drug_Test_Taken_Result, '') = ''
UPDATE N
SET Conviction_Detail = O.Conviction_Detail, Conviction_City = O.Conviction_City,
  Conviction_State = O.Conviction_State, Conviction_Date = O.Conviction_Date,
  IsNoPriorConvictionRequirementMet = O.IsNoPriorConvictionRequirementMet
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND ISNULL(N.Conviction_Detail, '') = '' AND ISNULL(N.Conviction_Date, '') = ''
UPDATE N
SET US_Security_Clearance = O.US_Security_Clearance, FBI_Date = O.FBI_Date, FBI_Comment = O.FBI_Comment
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND N.FBI_Date IS NULL AND ISNULL(N.US_Security_Clearance, '') = ''
UPDATE N
SET Bond_Past_Bonding = O.Bond_Past_Bonding, Bond_Date = O.Bond_Date, Bond_Comment = O.Bond_Comment
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission AND N.Bond_Date IS NULL AND N.Bond_Past_Bonding = 0
UPDATE N
SET veteran_ofccp_post_service_medal = O.veteran_ofccp_post_service_medal,
  veteran_ofccp_post_wartime_or_campaign = O.veteran_ofccp_post_wartime_or_campaign,
  veteran_ofccp_post_recently_separated = O.veteran_ofccp_post_recently_separated,
  veteran_ofccp_post_disabled = O.veteran_ofccp_post_disabled,
  veteran_ofccp_post_declined = O.veteran_ofccp_post_declined,
  veteran_ofccp_post_not_protected = O.veteran_ofccp_post_not_protected
FROM dbo.EmployeeApplication N
JOIN dbo.EmployeeApplication O ON O.Employee_ID = @employee
WHERE N.Employee_ID = @submission
  AND 1 NOT IN (N.veteran_ofccp_post_service_medal, N.veteran_ofccp_post_wartime_or_campaign,
    N.veteran_ofccp_post_recently_separated, N.veteran_ofccp_post_disabled, N.veteran_ofccp_post_declined,
    N.veteran_ofccp_post_not_protected)
DELETE dbo.EmployeeApplication WHERE Employee_ID = @employee
UPDATE dbo.EmployeeApplication SET Employee_ID = @employee WHERE Employee_ID = @submission
GO
