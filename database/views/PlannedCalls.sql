IF OBJECT_ID('dbo.PlannedCalls', 'V') IS NOT NULL DROP VIEW dbo.PlannedCalls
GO
-- The calls that the automatic planner proposes: each is due from its day on, until the contact was called.
CREATE VIEW dbo.PlannedCalls AS
SELECT T.Contact_ID, T.UserOwner, T.Auto_Planning_Next_Date AS Day, C.Customer_Name
FROM dbo.ContactMaster T
JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
WHERE T.Auto_Planning_Next_Date > '19000101'
  AND T.INACTIVE = 0
  AND D.is_hidden = 0
  AND C.DoNotService = 0
GO
