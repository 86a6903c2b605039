IF OBJECT_ID('dbo.HistoryMailedContacts') IS NOT NULL DROP VIEW dbo.HistoryMailedContacts
GO
-- The contacts of an order to whom an entry was mailed: those of that day, whoever has taken their place since.
CREATE VIEW dbo.HistoryMailedContacts AS
SELECT H.History_ID, P.Place, RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name) AS Contact
FROM dbo.History H
JOIN dbo.OrderMaster O ON O.Order_ID = H.Order_ID
CROSS APPLY (VALUES (1, H.IsSMTPOrderTaken, O.TakenContactKey, 'Taken Contact Key'),
  (2, H.IsSMTPOrderStart, O.StartContactKey, 'Start Contact Key'),
  (3, H.IsSMTPOrderSupervisor, O.SupervisorContactKey, 'Supervisor Contact Key')) P (Place, IsMailed, Present, Field)
OUTER APPLY (SELECT TOP 1 C.OldValue
  FROM dbo.RecordChange C
  WHERE C.RecordKey = H.Order_ID AND C.Context = 'OM' AND C.Field = P.Field AND C.ChangeDatetime > H.CreateDateTime
  ORDER BY C.ChangeKey) F
JOIN dbo.ContactMaster T ON T.Contact_ID = ISNULL(CONVERT(char(8), F.OldValue), P.Present)
WHERE P.IsMailed = 1
GO
