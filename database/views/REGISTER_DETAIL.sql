IF OBJECT_ID('dbo.REGISTER_DETAIL', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_DETAIL
GO
-- The columns of #register_detail for GL_REGISTER_ADD: how the entries are split over branches and categories. A part
-- that pays a payable names it, and where that stands in the ledger.
CREATE VIEW dbo.REGISTER_DETAIL AS
SELECT checkbook_register_id AS entry_id, branch_id, Category, Amount, paid_document_id,
  cm_corporation AS corporation, cm_department AS department, Account, Subaccount
FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL
WHERE DETAIL_ID IS NULL
GO
