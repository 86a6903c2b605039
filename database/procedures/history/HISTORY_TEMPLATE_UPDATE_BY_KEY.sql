IF OBJECT_ID('dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY', 'P') IS NOT NULL DROP PROCEDURE dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY
GO
-- Saves a text template; -1 makes a new one. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY @TemplateKey int, @DescriptionShort nvarchar(50),
  @HistoryEvent nvarchar(10), @HistorySubject nvarchar(254), @TemplateText nvarchar(max),
  @template_type nvarchar(3) AS
SET NOCOUNT ON
IF @TemplateKey = -1
  INSERT INTO dbo.HistoryTemplate (DescriptionShort, HistoryEvent, HistorySubject, TemplateText, template_type)
  VALUES (@DescriptionShort, @HistoryEvent, @HistorySubject, @TemplateText, @template_type)
ELSE
  UPDATE dbo.HistoryTemplate
  SET DescriptionShort = @DescriptionShort, HistoryEvent = @HistoryEvent, HistorySubject = @HistorySubject,
    TemplateText = @TemplateText, template_type = @template_type
  WHERE TemplateKey = @TemplateKey
SELECT @TemplateKey AS TemplateKey, @DescriptionShort AS DescriptionShort, @HistoryEvent AS HistoryEvent,
  @HistorySubject AS HistorySubject, @TemplateText AS TemplateText, @template_type AS template_type
GO
