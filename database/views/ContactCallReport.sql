IF OBJECT_ID('dbo.ContactCallReport', 'V') IS NOT NULL DROP VIEW dbo.ContactCallReport
GO
-- Sales calls: the history entries of contacts that have a call classification. Those that concern somebody's pay are
-- for users who may see that.
CREATE VIEW dbo.ContactCallReport AS
SELECT History_ID AS Call_ID, CreateDateTime AS CreateDatetime, CreateUser, ModifyDateTime AS ModifyDatetime,
  Contact_ID, Actual_DateTime AS CallDate, Actual_User AS CallUser, Event_Method AS Method,
  SalesClassification AS Classification, Comment AS Summary,
  InternetSMTPSubject AS Subject
FROM dbo.History
WHERE SalesClassification IS NOT NULL
  AND Contact_ID IS NOT NULL
  AND (IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
GO
