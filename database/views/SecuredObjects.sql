IF OBJECT_ID('dbo.SecuredObjects', 'V') IS NOT NULL DROP VIEW dbo.SecuredObjects
GO
-- Everything that groups decide on: what the program delivers, and the agency's own reports.
CREATE VIEW dbo.SecuredObjects AS
SELECT ObjectName, ObjectType, Description
FROM dbo.SECURITY_OBJECT
UNION ALL
SELECT REPORT_NUMBER, 'Report', Title
FROM dbo.CFG_Reports
WHERE REPORT_NUMBER > '' AND REPORT_NUMBER NOT IN (SELECT ObjectName FROM dbo.SECURITY_OBJECT)
GO
