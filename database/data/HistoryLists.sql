-- Events and methods of history entries and calendar items. CodeClass: GEN general, CP career orders, EM health
-- coverage.
INSERT INTO dbo.IO_HistoryEvent (Code, Description, CodeClass, IsDefault, IsJexOnly)
SELECT * FROM (VALUES
  ('GC', 'General contact', 'GEN', 1, 1),
  ('CR', 'Sales call report', 'GEN', 0, 1),
  ('RS', 'Resume sent', 'GEN', 0, 1),
  ('FU', 'Follow up', 'GEN', 0, 1),
  ('PF', 'Performance follow-up', 'GEN', 0, 1),
  ('?', 'Other', 'GEN', 0, 1),
  ('MO', 'Make Offer', 'CP', 0, 1),
  ('FO', 'Fall Off', 'CP', 0, 1),
  ('NQ', 'Not Qualified', 'CP', 0, 1),
  ('PC', 'Present Candidate', 'CP', 0, 1),
  ('HCA', 'Health coverage accepted', 'EM', 0, 1),
  ('HCC', 'Health coverage ended', 'EM', 0, 1),
  ('HCD', 'Health coverage declined', 'EM', 0, 1),
  ('HCE', 'Eligible for health coverage', 'EM', 0, 1),
  ('HCN', 'No offer of health coverage', 'EM', 0, 1),
  ('HCO', 'Health coverage offered', 'EM', 0, 1),
  ('HCU', 'Health coverage class changed', 'EM', 0, 1),
  ('AO', 'Assignment offered', 'GEN', 0, 1),
  ('IN', 'Interview', 'GEN', 0, 0),
  ('CI', 'Customer interview', 'CP', 0, 0),
  ('AC', 'Arrival check', 'GEN', 0, 0),
  ('EA', 'End of assignment', 'GEN', 0, 0),
  ('ME', 'Meeting', 'GEN', 0, 0),
  ('QU', 'Complaint or question', 'GEN', 0, 0),
  ('RC', 'Reference check', 'GEN', 0, 0),
  ('PY', 'Pay question', 'GEN', 0, 0)) V (Code, Description, CodeClass, IsDefault, IsJexOnly)
WHERE NOT EXISTS (SELECT * FROM dbo.IO_HistoryEvent T WHERE T.Code = V.Code)
  AND (V.IsJexOnly = 1 OR NOT EXISTS (SELECT * FROM dbo.IO_HistoryEvent)) -- the others are the agency's to delete
GO
INSERT INTO dbo.IO_HistoryMethod (Code, Description, IsDefault, IsJexOnly)
SELECT * FROM (VALUES
  ('V', 'Telephone', 1, 1),
  ('W', 'Written', 0, 1),
  ('P', 'Personal', 0, 1),
  ('E', 'E-mail', 0, 1),
  ('S', 'Text message', 0, 1)) V (Code, Description, IsDefault, IsJexOnly)
WHERE NOT EXISTS (SELECT * FROM dbo.IO_HistoryMethod T WHERE T.Code = V.Code)
GO
IF NOT EXISTS (SELECT * FROM dbo.HistoryTemplate)
INSERT INTO dbo.HistoryTemplate (DescriptionShort, template_type, HistoryEvent, HistorySubject, TemplateText) VALUES
  ('Assignment offered', 'EMP', 'AO', 'Assignment offered', 'Offered the assignment. Response: '),
  ('Arrival check', 'EMP', 'AC', 'Arrival check', 'Arrived on time. The customer is satisfied with the first day.'),
  ('Left a message', 'EMP', 'GC', 'Left a message', 'No answer. Left a message asking for a call back.'),
  ('Your invoice', 'INV', NULL, 'Invoice {Invoice}',
  'Invoice {Invoice} of {Date} is attached. Please call us if you have any questions.')
GO
IF NOT EXISTS (SELECT * FROM dbo.CFG_EmployeeInterview)
INSERT INTO dbo.CFG_EmployeeInterview (Question_ID, Category, Sequence, Question_Short, Question_Long, Prompt) VALUES
  ('1', 'GEN', 1, 'What work are you looking for?', 'What kind of work are you looking for, and why?',
  'Type of work, work environment, hours'),
  ('2', 'GEN', 2, 'What did you like most about your last job?',
  'What did you like most and least about your last job?', 'Tasks, people, commute'),
  ('3', 'EXP', 1, 'What tools and machines do you know?', 'What tools, machines or programs have you worked with?',
  'Which ones, how long, how recently'),
  ('4', 'EXP', 2, 'What are you proud of at work?', 'Tell me about something at work that you are proud of.',
  'What the applicant did, and the result'),
  ('5', 'AVL', 1, 'When can you start?', 'When can you start, and which shifts can you work?',
  'Notice, shifts, weekends, overtime'),
  ('6', 'AVL', 2, 'How do you get to work?', 'How do you get to work, and how far are you willing to travel?',
  'Car, bus, carpool'),
  ('7', 'GOA', 1, 'Where do you want to be in two years?', 'What kind of work would you like to be doing in two years?',
  'Training, permanent employment')
GO
IF NOT EXISTS (SELECT * FROM dbo.FullTextSearchIgnoreWords)
INSERT INTO dbo.FullTextSearchIgnoreWords (IgnoredWord) VALUES
  ('A'),
  ('AN'),
  ('AND'),
  ('ARE'),
  ('AS'),
  ('AT'),
  ('BY'),
  ('FOR'),
  ('FROM'),
  ('IN'),
  ('IS'),
  ('OF'),
  ('ON'),
  ('OR'),
  ('THE'),
  ('TO'),
  ('WITH')
GO
