IF OBJECT_ID('dbo.EP_LIST_CONTACT_EVENT', 'P') IS NOT NULL DROP PROCEDURE dbo.EP_LIST_CONTACT_EVENT
GO
-- Every event that the agency invites to, and whether a contact takes part.
CREATE PROCEDURE dbo.EP_LIST_CONTACT_EVENT @contact char(8) AS
SET NOCOUNT ON
SELECT E.Event_ID, CASE WHEN D.Contact_ID IS NULL THEN '0' ELSE '1' END AS TakesPart, F.Description AS Frequency,
  D.Unit_Count, D.Comment, E.Description
FROM dbo.ContactEventMaster E
LEFT JOIN dbo.ContactEventDetail D ON D.Event_ID = E.Event_ID AND D.Contact_ID = @contact
LEFT JOIN dbo.IO_EventFrequency F ON F.Code = E.Frequency
ORDER BY E.Description
GO
