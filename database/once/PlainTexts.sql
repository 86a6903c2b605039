-- Comments of the history and the calendar once had each apostrophe twice. So had the subjects of appointments that were
-- entered in the calendar: these belong to no record.
UPDATE dbo.History
SET Comment = REPLACE(Comment, '''''', ''''), ModifyDateTime = ModifyDateTime
WHERE Comment LIKE '%''''%'
UPDATE dbo.Planner SET Comment = REPLACE(Comment, '''''', '''') WHERE Comment LIKE '%''''%'
UPDATE dbo.Planner
SET Subject = REPLACE(Subject, '''''', '''')
WHERE Subject LIKE '%''''%'
  AND COALESCE(EmployeeKey, CustomerKey, DivisionKey, ContactKey, OrderKey, AssignmentKey) IS NULL
GO
