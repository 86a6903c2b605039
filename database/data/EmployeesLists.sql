-- Lists of the employee screens. A list that already has codes belongs to the agency and stays as it is.
IF NOT EXISTS (SELECT * FROM dbo.IO_EmployeeStatus)
INSERT INTO dbo.IO_EmployeeStatus (Code, Description, IsDefault, IsJexOnly)
VALUES ('1', 'Active', 1, 1), ('2', 'Inactive', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeEmployeeClassification)
INSERT INTO dbo.CodeEmployeeClassification (Code, Description, IsDefault, IsJexOnly) VALUES
  ('TMP', 'Temporary', 1, 0),
  ('CON', 'Contract', 0, 0),
  ('CAR', 'Career candidate', 0, 0),
  ('STF', 'Office staff', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeEmployeeSpecialty)
INSERT INTO dbo.CodeEmployeeSpecialty (Code, Description, IsDefault, IsJexOnly) VALUES
  ('GEN', 'General', 1, 0),
  ('ACC', 'Accounting', 0, 0),
  ('ADM', 'Administration', 0, 0),
  ('CS', 'Customer service', 0, 0),
  ('DRV', 'Driving', 0, 0),
  ('ENG', 'Engineering', 0, 0),
  ('FS', 'Food service', 0, 0),
  ('HLT', 'Health care', 0, 0),
  ('IT', 'Information technology', 0, 0),
  ('LGL', 'Legal', 0, 0),
  ('MFG', 'Manufacturing', 0, 0),
  ('SLS', 'Sales', 0, 0),
  ('SKT', 'Skilled trades', 0, 0),
  ('WHS', 'Warehouse', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeSourceEmployee)
INSERT INTO dbo.CodeSourceEmployee (Code, Description, IsDefault, IsJexOnly) VALUES
  ('WLK', 'Walk-in', 1, 0),
  ('REF', 'Referred by an employee', 0, 0),
  ('WEB', 'Website', 0, 0),
  ('JOB', 'Job board', 0, 0),
  ('FAI', 'Job fair', 0, 0),
  ('SCH', 'School', 0, 0),
  ('NWS', 'Newspaper', 0, 0),
  ('SOC', 'Social media', 0, 0),
  ('RET', 'Returning employee', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_RecruitingSource)
INSERT INTO dbo.IO_RecruitingSource (Code, Description, IsDefault, IsJexOnly) VALUES
  ('WLK', 'Walk-in', 1, 0),
  ('REF', 'Employee referral', 0, 0),
  ('WEB', 'Our website', 0, 0),
  ('JOB', 'Job board', 0, 0),
  ('FAI', 'Job fair', 0, 0),
  ('SCH', 'School', 0, 0),
  ('NWS', 'Newspaper ad', 0, 0),
  ('SOC', 'Social media', 0, 0),
  ('UNE', 'Unemployment office', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_AssignmentDuration)
INSERT INTO dbo.IO_AssignmentDuration (Code, Description, IsDefault, IsJexOnly) VALUES
  ('ANY', 'Any length', 1, 0),
  ('DAY', 'Days', 0, 0),
  ('WK', 'Weeks', 0, 0),
  ('MON', 'Months', 0, 0),
  ('LNG', 'Long term', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_NoticeRequired)
INSERT INTO dbo.IO_NoticeRequired (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'None', 1, 0),
  ('1D', 'One day', 0, 0),
  ('1W', 'One week', 0, 0),
  ('2W', 'Two weeks', 0, 0),
  ('1M', 'One month', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ShiftAvailability)
INSERT INTO dbo.IO_ShiftAvailability (Code, Description, IsDefault, IsJexOnly) VALUES
  ('#', 'Any shift', 1, 1),
  ('1', 'First shift', 0, 0),
  ('2', 'Second shift', 0, 0),
  ('3', 'Third shift', 0, 0),
  ('12', 'First or second', 0, 0),
  ('23', 'Second or third', 0, 0),
  ('N', 'Not available', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Transportation)
INSERT INTO dbo.IO_Transportation (Code, Description, IsDefault, IsJexOnly) VALUES
  ('CAR', 'Own car', 1, 0),
  ('BUS', 'Public transportation', 0, 0),
  ('RID', 'Carpool', 0, 0),
  ('BIK', 'Bicycle', 0, 0),
  ('WLK', 'Walks', 0, 0),
  ('NON', 'None', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_Weight)
INSERT INTO dbo.IO_Weight (Code, Description, IsDefault, IsJexOnly) VALUES
  ('0', 'None', 0, 0),
  ('10', 'Up to 10 pounds', 0, 0),
  ('25', 'Up to 25 pounds', 1, 0),
  ('50', 'Up to 50 pounds', 0, 0),
  ('75', 'Up to 75 pounds', 0, 0),
  ('99', 'More than 75 pounds', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_DrugTestResult)
INSERT INTO dbo.IO_DrugTestResult (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'Not tested', 1, 0),
  ('P', 'Passed', 0, 0),
  ('F', 'Failed', 0, 0),
  ('W', 'Result pending', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_USSecurityClearance)
INSERT INTO dbo.IO_USSecurityClearance (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'None', 1, 0),
  ('C', 'Confidential', 0, 0),
  ('S', 'Secret', 0, 0),
  ('TS', 'Top secret', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_EducationInstitution)
INSERT INTO dbo.IO_EducationInstitution (Code, Description, IsDefault, IsJexOnly) VALUES
  ('HS', 'High school', 1, 0),
  ('TEC', 'Technical school', 0, 0),
  ('COL', 'College', 0, 0),
  ('UNI', 'University', 0, 0),
  ('MIL', 'Military', 0, 0),
  ('OTH', 'Other', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_SkillConfidence)
INSERT INTO dbo.IO_SkillConfidence (Code, Description, IsDefault, IsJexOnly) VALUES
  ('-', 'Not stated', 1, 1),
  ('1', 'Beginner', 0, 0),
  ('2', 'Some experience', 0, 0),
  ('3', 'Good', 0, 0),
  ('4', 'Expert', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_TerminationCode)
INSERT INTO dbo.IO_TerminationCode (Code, Description, IsDefault, IsJexOnly) VALUES
  ('END', 'Assignment completed', 1, 0),
  ('QUT', 'Quit with notice', 0, 0),
  ('QNN', 'Quit without notice', 0, 0),
  ('DIS', 'Terminated', 0, 0),
  ('LAY', 'Laid off', 0, 0),
  ('HIR', 'Hired by the customer', 0, 0),
  ('NCS', 'No call, no show', 0, 0),
  ('MED', 'Medical reasons', 0, 0),
  ('MOV', 'Relocated', 0, 0),
  ('PRO', 'Transferred to another assignment', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ReferenceRating)
INSERT INTO dbo.IO_ReferenceRating (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0),
  ('N', 'Not answered', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_ReferenceRehire)
INSERT INTO dbo.IO_ReferenceRehire (Code, Description, IsDefault, IsJexOnly) VALUES
  ('Y', 'Yes', 1, 0),
  ('N', 'No', 0, 0),
  ('M', 'Maybe', 0, 0),
  ('U', 'Not answered', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewAttire)
INSERT INTO dbo.IO_InterviewAttire (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewCommunication)
INSERT INTO dbo.IO_InterviewCommunication (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewComposure)
INSERT INTO dbo.IO_InterviewComposure (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewGrooming)
INSERT INTO dbo.IO_InterviewGrooming (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewPenmanship)
INSERT INTO dbo.IO_InterviewPenmanship (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewSpeech)
INSERT INTO dbo.IO_InterviewSpeech (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1', 'Poor', 0, 0),
  ('2', 'Fair', 0, 0),
  ('3', 'Good', 1, 0),
  ('4', 'Excellent', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_InterviewCategory)
INSERT INTO dbo.IO_InterviewCategory (Code, Description, IsDefault, IsJexOnly) VALUES
  ('GEN', 'General', 1, 0),
  ('EXP', 'Experience', 0, 0),
  ('AVL', 'Availability', 0, 0),
  ('GOA', 'Goals', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.IO_SkillChart)
INSERT INTO dbo.IO_SkillChart (Code, Description, IsDefault, IsJexOnly) VALUES
  ('OFF', 'Office', 0, 0),
  ('WHS', 'Warehouse', 0, 0),
  ('PRD', 'Production', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeResumeStatus)
INSERT INTO dbo.CodeResumeStatus (Code, Description, IsDefault, IsJexOnly) VALUES
  ('SNT', 'Sent', 1, 1),
  ('REV', 'Reviewed', 0, 0),
  ('INT', 'Interview', 0, 0),
  ('REJ', 'Not a fit', 0, 0),
  ('HIR', 'Hired', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.OFCCP_DISABILITY_CODES)
INSERT INTO dbo.OFCCP_DISABILITY_CODES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'I do not wish to answer', 1, 1),
  ('Y', 'Yes, I have a disability, or have had one in the past', 0, 1),
  ('NO', 'No, I do not have a disability and have not had one in the past', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.OFCCP_VETERAN_PRE_OFFER_CODES)
INSERT INTO dbo.OFCCP_VETERAN_PRE_OFFER_CODES (Code, Description, IsDefault, IsJexOnly) VALUES
  ('N', 'I do not wish to answer', 1, 1),
  ('P', 'I identify as one or more of the classes of protected veterans', 0, 1),
  ('NP', 'I am not a protected veteran', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeEEOCJobCategory)
INSERT INTO dbo.CodeEEOCJobCategory (Code, Description, IsDefault, IsJexOnly) VALUES
  ('1.1', 'Executives and senior managers', 0, 1),
  ('1.2', 'First and mid-level managers', 0, 1),
  ('2', 'Professionals', 0, 1),
  ('3', 'Technicians', 0, 1),
  ('4', 'Sales workers', 0, 1),
  ('5', 'Administrative support workers', 1, 1),
  ('6', 'Craft workers', 0, 1),
  ('7', 'Operatives', 0, 1),
  ('8', 'Laborers and helpers', 0, 1),
  ('9', 'Service workers', 0, 1)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeEmployeeAppliedStatus)
INSERT INTO dbo.CodeEmployeeAppliedStatus (Code, Description, IsDefault, IsJexOnly) VALUES
  ('NEW', 'New', 1, 0),
  ('REV', 'Reviewed', 0, 0),
  ('CON', 'Contacted', 0, 0),
  ('REJ', 'Not a fit', 0, 0),
  ('HIR', 'Hired', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeABLEmployeeSize)
INSERT INTO dbo.CodeABLEmployeeSize (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', '1 to 9', 1, 0),
  ('B', '10 to 49', 0, 0),
  ('C', '50 to 249', 0, 0),
  ('D', '250 to 999', 0, 0),
  ('E', '1,000 and more', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeABLSalesSize)
INSERT INTO dbo.CodeABLSalesSize (Code, Description, IsDefault, IsJexOnly) VALUES
  ('A', 'Less than 1 million', 1, 0),
  ('B', '1 to 10 million', 0, 0),
  ('C', '10 to 100 million', 0, 0),
  ('D', 'More than 100 million', 0, 0)
GO
IF NOT EXISTS (SELECT * FROM dbo.CodeABLTitle)
INSERT INTO dbo.CodeABLTitle (Code, Description, IsDefault, IsJexOnly) VALUES
  ('OWN', 'Owner', 1, 0),
  ('PRE', 'President', 0, 0),
  ('CFO', 'Chief financial officer', 0, 0),
  ('HR', 'Human resources', 0, 0),
  ('OPS', 'Operations', 0, 0)
GO
