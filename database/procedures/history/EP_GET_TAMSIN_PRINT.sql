IF OBJECT_ID('dbo.EP_GET_TAMSIN_PRINT', 'P') IS NOT NULL DROP PROCEDURE dbo.EP_GET_TAMSIN_PRINT
GO
-- What the evaluation form of an assignment prints: 'Employee Satisfaction' goes to the employee, 'Merit Evaluation' to
-- the supervisor at the customer, or to the division when that one has left.
CREATE PROCEDURE dbo.EP_GET_TAMSIN_PRINT @form nvarchar(30), @assignment char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
IF @form = 'Employee Satisfaction'
  SELECT B.Tamsin_Line_1, B.Tamsin_Line_2, RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) AS Employee_Name,
    E.Address1 AS Address_1, E.Address2 AS Address_2,
    dbo.CityLine(E.City, E.StateCode, E.PostalCode, E.Country) AS CityStateZIP,
    C.Customer_Name AS Customer_ID, ISNULL(O.Position_Title, J.Billing_Description) AS Job_Title,
    CONVERT(nvarchar(10), A.Start_DateTime, 101) AS OAStart_DateTime,
    (SELECT CONVERT(nvarchar(10), MAX(S.Appraisal_Date), 101)
      FROM dbo.Tamsin_EmployeeSatisfaction S
      WHERE S.Assignment_ID = A.Assignment_ID) AS Last_Eval,
    B.Tamsin_Line_3
  FROM dbo.OrderAssignment A
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
  JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
  LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
  LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = O.branch_id
  WHERE A.Assignment_ID = @assignment
ELSE
  SELECT B.Tamsin_Line_1, B.Tamsin_Line_2, C.Customer_Name AS Customer_ID,
    RTRIM(S.First_Name) + ' ' + RTRIM(S.Last_Name) AS Supervisor_Name, M.Address1 AS Address_1,
    M.Address2 AS Address_2, dbo.CityLine(M.City, M.StateCode, M.PostalCode, M.Country) AS CityStateZIP, A.Employee_ID,
    RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) AS Employee_Name,
    ISNULL(O.Position_Title, J.Billing_Description) AS Job_Title,
    CONVERT(nvarchar(10), A.Start_DateTime, 101) AS OAStart_DateTime,
    (SELECT CONVERT(nvarchar(10), MAX(R.Appraisal_Date), 101)
      FROM dbo.Tamsin_AssignmentMerit R
      WHERE R.Assignment_ID = A.Assignment_ID) AS Last_Eval,
    B.Tamsin_Line_3
  FROM dbo.OrderAssignment A
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
  JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
  LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
  LEFT JOIN dbo.PresentContacts S ON S.Contact_ID = O.SupervisorContactKey AND S.Customer_ID = O.Customer_ID
  OUTER APPLY (SELECT TOP 1 *
    FROM (SELECT 1 AS Place, Address1, Address2, City, StateCode, PostalCode, Country
      FROM dbo.ContactAddress
      WHERE Contact_ID = S.Contact_ID
      UNION ALL
      SELECT 2, Address1, Address2, City, StateCode, PostalCode, Country
      FROM dbo.DivisionMaster
      WHERE Division_ID = A.Division_ID) F
    ORDER BY Place) M
  LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = O.branch_id
  WHERE A.Assignment_ID = @assignment
GO
