IF OBJECT_ID('dbo.ORDER_SCHEDULE_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.ORDER_SCHEDULE_INSERT
GO
-- A day of an order's schedule, in place of an older one.
CREATE PROCEDURE dbo.ORDER_SCHEDULE_INSERT @order char(8), @day datetime, @start datetime, @minutes int, @needed int AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
DELETE dbo.ORDER_SCHEDULE WHERE ORDER_ID = @order AND Start_Date = @day
INSERT INTO dbo.ORDER_SCHEDULE (ORDER_ID, Start_Date, Start_DateTime, duration_minutes, quantity_needed)
VALUES (@order, @day, @start, @minutes, @needed)
COMMIT TRANSACTION
GO
