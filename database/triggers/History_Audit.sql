IF OBJECT_ID('dbo.History_Audit', 'TR') IS NOT NULL DROP TRIGGER dbo.History_Audit
GO
-- What an entry said before it was corrected or deleted stands in the audit trail of whom it is about. Of those that go
-- with somebody who is deleted nothing is kept.
CREATE TRIGGER dbo.History_Audit ON dbo.History FOR UPDATE, DELETE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
IF EXISTS (SELECT * FROM inserted) AND NOT (UPDATE(Comment) OR UPDATE(InternetSMTPSubject)) RETURN
INSERT INTO dbo.RecordChange (Context, RecordKey, Field, OldValue, NewValue, IsPayrollRelated, ChangeUser)
SELECT K.Context, K.RecordKey,
  'History' + ISNULL(' ' + CONVERT(nvarchar(10), D.Actual_DateTime, 101), '') + ISNULL(' ' + D.Actual_User, ''),
  LEFT(T.Before, 255), CASE WHEN I.History_ID IS NULL THEN '(deleted)' ELSE LEFT(T.Now, 255) END,
  CASE WHEN D.IsPayrollRelated = 1 OR I.IsPayrollRelated = 1 THEN 1 ELSE 0 END, dbo.CurrentUserKey()
FROM deleted D
LEFT JOIN inserted I ON I.History_ID = D.History_ID
CROSS APPLY (SELECT ISNULL(NULLIF(D.InternetSMTPSubject, '') + ': ', '') + ISNULL(D.Comment, '') AS Before,
    ISNULL(NULLIF(I.InternetSMTPSubject, '') + ': ', '') + ISNULL(I.Comment, '') AS Now) T
CROSS APPLY (VALUES ('EM', D.Employee_ID), ('CT', D.Contact_ID), ('OM', D.Order_ID),
  ('DV', CASE WHEN COALESCE(D.Employee_Name, D.Contact_Name, D.Order_ID) IS NULL THEN D.Division_ID END),
  ('CM', CASE WHEN COALESCE(D.Employee_Name, D.Contact_Name, D.Order_ID, D.Division_ID) IS NULL THEN D.Customer_ID END))
  K (Context, RecordKey)
WHERE K.RecordKey > '' AND T.Before <> T.Now
GO
