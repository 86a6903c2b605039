-- Words of resumes, biographies and the history, for searches by text. They follow every change; a server without
-- full-text search does without.
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND NOT EXISTS (SELECT * FROM sys.fulltext_catalogs WHERE name = 'Korvel')
  CREATE FULLTEXT CATALOG Korvel AS DEFAULT
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.Resume'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.Resume (Resume_Text) KEY INDEX PK_Resume WITH CHANGE_TRACKING AUTO
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.Biography'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.Biography (BIO_Text) KEY INDEX PK_Biography WITH CHANGE_TRACKING AUTO
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.History'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.History (InternetSMTPSubject, Comment) KEY INDEX PK_History WITH CHANGE_TRACKING AUTO
GO
IF FULLTEXTSERVICEPROPERTY('IsFullTextInstalled') = 1 AND OBJECTPROPERTY(OBJECT_ID('dbo.EMPLOYEESKILL_DAXTRA'), 'TableHasActiveFulltextIndex') = 0
  CREATE FULLTEXT INDEX ON dbo.EMPLOYEESKILL_DAXTRA (daxtra_skill_code) KEY INDEX IX_EMPLOYEESKILL_DAXTRA_SkillKey WITH CHANGE_TRACKING AUTO
GO
