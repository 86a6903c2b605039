IF OBJECT_ID('dbo.DELETE_QUILLON', 'P') IS NOT NULL DROP PROCEDURE dbo.DELETE_QUILLON
GO
-- Deletes a saved match with its candidates, criteria and notes.
CREATE PROCEDURE dbo.DELETE_QUILLON @match char(8) AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
DELETE FROM dbo.QuillonDetail WHERE QuillonKey = @match
DELETE FROM dbo.QuillonResponse WHERE QuillonKey = @match
DELETE FROM dbo.QuillonCriteriaQuick WHERE QuillonKey = @match
DELETE FROM dbo.QuillonCriteriaAdvance WHERE QuillonKey = @match
DELETE FROM dbo.WORK_QuillonCriteriaAdvance WHERE QuillonKey = @match
DELETE FROM dbo.QuillonCriteriaACAWaitingPeriodSearch WHERE QuillonKey = @match
DELETE FROM dbo.QuillonCriteriaEligibilityReportSearch WHERE QuillonKey = @match
DELETE FROM dbo.QuillonColumnMaster WHERE QuillonKey = @match
DELETE FROM dbo.QuillonColumnData WHERE QuillonKey = @match
DELETE FROM dbo.QuillonAuditTrail WHERE QuillonKey = @match
DELETE FROM dbo.QuillonSearches WHERE QuillonKey = @match
COMMIT TRANSACTION
GO
