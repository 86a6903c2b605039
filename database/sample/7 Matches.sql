-- A match for every order that still needs people: those of the branch with at least one of the skills it asks for.
SELECT Order_ID, RIGHT('0000000' + CONVERT(nvarchar(12), ROW_NUMBER() OVER (ORDER BY Order_ID)), 8) AS QuillonKey, Position_Title, User_Owner, branch_id
INTO #open FROM dbo.OrderMaster WHERE Status IN ('1', '3') AND IsJobLibrary = 0
INSERT INTO dbo.QuillonSearches (QuillonKey, QuillonDescription, OrderKey, UserKey, Branch_ID) SELECT QuillonKey, Position_Title, Order_ID, User_Owner, branch_id FROM #open
INSERT INTO dbo.QuillonDetail (QuillonKey, Employee_ID, PercentMatch)
SELECT O.QuillonKey, E.Employee_ID, 100 * COUNT(*) / (SELECT COUNT(*) FROM dbo.OrderSkill A WHERE A.ORDER_ID = O.Order_ID)
FROM #open O
JOIN dbo.OrderSkill K ON K.ORDER_ID = O.Order_ID
JOIN dbo.EmployeeSkill S ON S.Skill_ID = K.Skill_ID
JOIN dbo.EmployeeMaster E ON E.Employee_ID = S.EMPLOYEE_ID AND E.branch_id = O.branch_id AND E.Status = '1'
GROUP BY O.QuillonKey, O.Order_ID, E.Employee_ID
INSERT INTO dbo.QuillonResponse (QuillonKey, Employee_ID, State, Additional)
SELECT QuillonKey, Employee_ID, CASE WHEN PercentMatch = 100 THEN 'Considering' ELSE 'Declined' END, CASE WHEN PercentMatch = 100 THEN NULL ELSE 'Too far away' END
FROM dbo.QuillonDetail WHERE RIGHT(Employee_ID, 1) = '5'
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue) SELECT 'Quillon', COUNT(*) FROM #open
DROP TABLE #open
GO
