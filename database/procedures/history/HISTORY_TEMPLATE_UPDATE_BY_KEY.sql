IF OBJECT_ID('dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY', 'P') IS NOT NULL DROP PROCEDURE dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY
GO
-- Saves a text template; -1 makes a new one. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.HISTORY_TEMPLATE_UPDATE_BY_KEY @TemplateKey int, @DescriptionShort varchar(50), @HistoryEvent varchar(10), @HistorySubject varchar(254), @TemplateText varchar(4096),
  @template_type varchar(3) AS
SET NOCOUNT ON
IF @TemplateKey = -1
  INSERT INTO dbo.HistoryTemplate (DescriptionShort, HistoryEvent, HistorySubject, TemplateText, template_type) VALUES (@DescriptionShort, @HistoryEvent, @HistorySubject, @TemplateText, @template_type)
ELSE
  UPDATE dbo.HistoryTemplate SET DescriptionShort = @DescriptionShort, HistoryEvent = @HistoryEvent, HistorySubject = @HistorySubject, TemplateText = @TemplateText, template_type = @template_type
  WHERE TemplateKey = @TemplateKey
SELECT @TemplateKey AS TemplateKey, @DescriptionShort AS DescriptionShort, @HistoryEvent AS HistoryEvent, @HistorySubject AS HistorySubject, @TemplateText AS TemplateText, @template_type AS template_type
GO
