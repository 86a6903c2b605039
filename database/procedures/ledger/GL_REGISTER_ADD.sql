IF OBJECT_ID('dbo.GL_REGISTER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_REGISTER_ADD
GO
-- Writes the caller's #register_entry with its #register_detail (see the views REGISTER_ENTRY and REGISTER_DETAIL) into
-- the checkbooks and sets the RegisterKey of each entry. An entry without details gets one line, for its own branch.
-- One that has its key already is changed: only entries made by hand can be, as long as nothing has taken them.
-- The money is that of the checkbook's company, whoever's bills or wages it pays.
CREATE PROCEDURE dbo.GL_REGISTER_ADD AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @open int, @register int, @now nvarchar(150)
DECLARE @made TABLE (RegisterKey int NOT NULL)
BEGIN TRANSACTION
SELECT @open = COUNT(CASE WHEN R.Type = 'M' AND R.IsVoid = 0 AND R.cm_journal_pending IS NULL
  AND R.cm_journal_posted IS NULL THEN 1 END)
FROM #register_entry E
JOIN dbo.GL_CHECKBOOK_REGISTER R WITH (UPDLOCK) ON R.RegisterKey = E.RegisterKey
IF @open <> (SELECT COUNT(RegisterKey) FROM #register_entry)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This entry can no longer be changed because it is void, deleted or in the ledger.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM #register_entry
  WHERE Type = 'M'
    AND (dbo.IsPeriodClosed(TAX_GROUP, checkdate, 'GL') = 1
      OR dbo.IsPeriodClosed(dbo.CheckbookCompany(CheckbookKey), checkdate, 'GL') = 1))
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The ledger is closed for that date.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM #register_entry E
  JOIN #register_detail D ON D.entry_id = E.entry_id
  WHERE E.Type = 'M' AND D.branch_id > '' AND D.branch_id NOT IN (SELECT Branch_ID FROM dbo.CFG_BranchProfile))
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('A branch of this entry no longer exists. Please choose another one.', 16, 1)
  RETURN
END
SELECT E.entry_id, CASE F.IsForeign WHEN 1 THEN W.corporation ELSE G.corporation END AS corporation,
  CASE F.IsForeign WHEN 1 THEN O.department ELSE B.department END AS department
INTO #cash
FROM #register_entry E
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = E.TAX_GROUP
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id
LEFT JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = E.CheckbookKey
LEFT JOIN dbo.CFG_BranchProfile O ON O.Branch_ID = K.BranchKey
LEFT JOIN dbo.PR_TAX_GROUP W ON W.PRTaxGroupKey = O.PRTaxGroupKey
CROSS APPLY (SELECT CASE WHEN W.corporation <> G.corporation THEN 1 ELSE 0 END AS IsForeign) F
-- The screens change one entry at a time.
SELECT @register = RegisterKey, @now = dbo.CheckbookEntryText(PAYEE, Amount, checkdate)
FROM #register_entry
WHERE RegisterKey > 0
IF @register > 0 EXEC dbo.REGISTER_CHANGED @register, @now
UPDATE R
SET checkdate = CONVERT(date, E.checkdate), CheckNumber = E.CheckNumber, PAYEE = E.PAYEE, Memo = E.Memo,
  Amount = E.Amount, AmountOriginal = ABS(E.Amount),
  ReconcileStatus = CASE WHEN R.Amount = E.Amount THEN R.ReconcileStatus ELSE 'N' END,
  positive_pay_date =
    CASE
      WHEN R.Amount = E.Amount AND R.CheckNumber = E.CheckNumber AND R.PAYEE = E.PAYEE THEN R.positive_pay_date
    END,
  TAX_GROUP = E.TAX_GROUP,
  branch_id = E.branch_id,
  cm_corporation = C.corporation, cm_department = C.department, cm_void_corporation = C.corporation,
  cm_void_department = C.department
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN #register_entry E ON E.RegisterKey = R.RegisterKey
JOIN #cash C ON C.entry_id = E.entry_id
DELETE dbo.GL_CHECKBOOK_REGISTER_DETAIL WHERE checkbook_register_id IN (SELECT RegisterKey FROM #register_entry)
-- Keys are given in the order of entry_id, which tells below whose they are.
INSERT INTO dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, AmountOriginal,
  PRHistoryKey, AP_DOCUMENT_ID, BatchKey, TAX_GROUP, branch_id,
  cm_corporation, cm_department, cm_void_corporation, cm_void_department)
OUTPUT inserted.RegisterKey INTO @made
SELECT E.CheckbookKey, E.Type, CONVERT(date, E.checkdate),
  CASE WHEN E.Type = 'M' OR E.CheckNumber LIKE '%[^0-9]%' THEN E.CheckNumber
    ELSE RIGHT(REPLICATE('0', 15) + E.CheckNumber, 15) END,
  E.PAYEE, E.Memo, E.Amount, ABS(E.Amount), E.PRHistoryKey, E.AP_DOCUMENT_ID, E.BatchKey, E.TAX_GROUP, E.branch_id,
  C.corporation, C.department, C.corporation, C.department
FROM #register_entry E
JOIN #cash C ON C.entry_id = E.entry_id
WHERE E.RegisterKey IS NULL
ORDER BY E.entry_id
UPDATE E SET RegisterKey = M.RegisterKey
FROM #register_entry E
JOIN (SELECT entry_id, ROW_NUMBER() OVER (ORDER BY entry_id) AS place FROM #register_entry
  WHERE RegisterKey IS NULL) P ON P.entry_id = E.entry_id
JOIN (SELECT RegisterKey, ROW_NUMBER() OVER (ORDER BY RegisterKey) AS place FROM @made) M ON M.place = P.place
INSERT INTO #register_detail (entry_id, branch_id, Amount)
SELECT entry_id, branch_id, Amount
FROM #register_entry
WHERE entry_id NOT IN (SELECT entry_id FROM #register_detail)
INSERT INTO dbo.GL_CHECKBOOK_REGISTER_DETAIL (checkbook_register_id, Type, Category, branch_id, Amount,
  paid_document_id, Account, Subaccount, cm_corporation, cm_department, cm_void_corporation, cm_void_department)
SELECT E.RegisterKey, E.Type, D.Category, D.branch_id, D.Amount, D.paid_document_id, D.Account, D.Subaccount,
  P.corporation, P.department, P.corporation, P.department
FROM #register_entry E
JOIN #register_detail D ON D.entry_id = E.entry_id
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = E.TAX_GROUP
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = D.branch_id
CROSS APPLY (SELECT ISNULL(D.corporation, G.corporation) AS corporation,
    ISNULL(D.department, B.department) AS department) P
COMMIT TRANSACTION
GO
