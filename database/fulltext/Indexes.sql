-- Words of resumes, biographies and the history, for searches by text. They follow every change, and no word is
-- ignored: "IT" is a trade. A server without full-text search does without.
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND NOT EXISTS (SELECT * FROM sys.fulltext_catalogs WHERE name = 'Korvel')
  CREATE FULLTEXT CATALOG Korvel AS DEFAULT
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.Resume'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.Resume (Resume_Text) KEY INDEX PK_Resume WITH CHANGE_TRACKING AUTO, STOPLIST OFF
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.Biography'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.Biography (BIO_Text) KEY INDEX PK_Biography WITH CHANGE_TRACKING AUTO, STOPLIST OFF
GO
-- Attachments are read by the extension of their name.
UPDATE dbo.History SET AttachExtension = dbo.FileExtension(AttachType) WHERE AttachType > '' AND AttachExtension IS NULL
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.History'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.History (InternetSMTPSubject, Comment, AttachBinary TYPE COLUMN AttachExtension) KEY INDEX PK_History WITH CHANGE_TRACKING AUTO, STOPLIST OFF
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND COLUMNPROPERTY(OBJECT_ID('dbo.History'), 'AttachBinary', 'IsFulltextIndexed') = 0
  ALTER FULLTEXT INDEX ON dbo.History ADD (AttachBinary TYPE COLUMN AttachExtension)
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.EMPLOYEESKILL_DAXTRA'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.EMPLOYEESKILL_DAXTRA (daxtra_skill_code) KEY INDEX IX_EMPLOYEESKILL_DAXTRA_SkillKey WITH CHANGE_TRACKING AUTO, STOPLIST OFF
GO
IF EXISTS (SELECT * FROM sys.fulltext_indexes WHERE object_id = OBJECT_ID('dbo.Resume') AND stoplist_id IS NOT NULL) ALTER FULLTEXT INDEX ON dbo.Resume SET STOPLIST OFF
IF EXISTS (SELECT * FROM sys.fulltext_indexes WHERE object_id = OBJECT_ID('dbo.Biography') AND stoplist_id IS NOT NULL) ALTER FULLTEXT INDEX ON dbo.Biography SET STOPLIST OFF
IF EXISTS (SELECT * FROM sys.fulltext_indexes WHERE object_id = OBJECT_ID('dbo.History') AND stoplist_id IS NOT NULL) ALTER FULLTEXT INDEX ON dbo.History SET STOPLIST OFF
IF EXISTS (SELECT * FROM sys.fulltext_indexes WHERE object_id = OBJECT_ID('dbo.EMPLOYEESKILL_DAXTRA') AND stoplist_id IS NOT NULL) ALTER FULLTEXT INDEX ON dbo.EMPLOYEESKILL_DAXTRA SET STOPLIST OFF
GO
