IF OBJECT_ID('dbo.VELMORA_BUILD', 'P') IS NOT NULL DROP PROCEDURE dbo.VELMORA_BUILD
GO
-- Called whenever the queue of submissions may have changed. GRID_VELMORA reads the records themselves, so that there
-- is nothing to rebuild.
CREATE PROCEDURE dbo.VELMORA_BUILD AS
SET NOCOUNT ON
GO
