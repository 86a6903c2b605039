-- A saved search for the orders that still need people.
INSERT INTO dbo.OrderSearches (SearchKey, SearchDescription, UserKey, Branch_ID)
SELECT '00000001', 'Orders that need people', User_ID, branch_id FROM dbo.CFG_UserProfile WHERE User_ID = 'RUTH'
INSERT INTO dbo.OrderSearchCriteria (SearchKey, Sequence, Column_ID, Criteria_Type, Group_Number, Condition, DataValue) VALUES
  ('00000001', 0, 1, 'Q', 0, 'BETWEEN', '01/01/2000 00:00:00.000@12/31/2099 23:59:59'),
  ('00000001', 1, 2, 'Q', 0, 'IN', '(''1'')'),
  ('00000001', 22, 17, 'A', 0, '>=', '1')
INSERT INTO dbo.OrderSearchResults (SearchKey, OrderKey)
SELECT '00000001', Order_ID FROM dbo.OrderMaster WHERE Status = '1' AND quantity_needed >= 1
INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue) VALUES ('OrderSearch', 1)
GO
