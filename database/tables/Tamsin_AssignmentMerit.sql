-- How a customer judged an employee's work. Ratings are codes of IO_TamsinRating.
IF OBJECT_ID('dbo.Tamsin_AssignmentMerit', 'U') IS NULL
CREATE TABLE dbo.Tamsin_AssignmentMerit (
    Merit_ID               char(8) NOT NULL,
    Assignment_ID          char(8) NULL,
    Order_ID               char(8) NULL,
    Employee_ID            char(8) NULL,
    Customer_ID            char(8) NULL,
    Division_ID            char(8) NULL,
    Creation               nvarchar(50) NULL DEFAULT (CONVERT(nvarchar(19), GETDATE(), 120) + SPACE(1) + LEFT(SYSTEM_USER, 30)),
    Quality                nvarchar(10) NULL,
    Dependability          nvarchar(10) NULL,
    Attendance             nvarchar(10) NULL,
    Cooperation            nvarchar(10) NULL,
    Productivity           nvarchar(10) NULL,
    Initiative             nvarchar(10) NULL,
    Personality            nvarchar(10) NULL,
    Qualified_Match        bit NOT NULL DEFAULT 0,
    Strength               nvarchar(3500) NULL,
    Weakness               nvarchar(3500) NULL,
    Appraisal_Contact_Name nvarchar(50) NULL,
    Date_Sent              datetime NULL,
    Appraisal_Date         datetime NULL,
    Score                  int NULL,
    Custom_Code_1          nvarchar(10) NULL,
    Custom_Code_2          nvarchar(10) NULL,
    Custom_Code_3          nvarchar(10) NULL,
    Custom_Code_4          nvarchar(10) NULL,
    Custom_Code_5          nvarchar(10) NULL,
    Custom_Code_6          nvarchar(10) NULL,
    Custom_Code_7          nvarchar(10) NULL,
    Custom_Code_8          nvarchar(10) NULL,
    Custom_Code_9          nvarchar(10) NULL,
    Custom_Code_10         nvarchar(10) NULL,
    Custom_Code_11         nvarchar(10) NULL,
    Custom_Code_12         nvarchar(10) NULL,
    Custom_Code_13         nvarchar(10) NULL,
    Custom_Code_14         nvarchar(10) NULL,
    Custom_Code_15         nvarchar(10) NULL,
    Custom_Code_16         nvarchar(10) NULL,
    Custom_Code_17         nvarchar(10) NULL,
    Custom_Code_18         nvarchar(10) NULL,
    Custom_Code_19         nvarchar(10) NULL,
    Custom_Code_20         nvarchar(10) NULL,
    Custom_Code_21         nvarchar(10) NULL,
    Custom_Code_22         nvarchar(10) NULL,
    Custom_Code_23         nvarchar(10) NULL,
    CONSTRAINT PK_Tamsin_AssignmentMerit PRIMARY KEY (Merit_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Tamsin_AssignmentMerit_Assignment_ID')
CREATE INDEX IX_Tamsin_AssignmentMerit_Assignment_ID ON dbo.Tamsin_AssignmentMerit (Assignment_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Tamsin_AssignmentMerit_Employee_ID')
CREATE INDEX IX_Tamsin_AssignmentMerit_Employee_ID ON dbo.Tamsin_AssignmentMerit (Employee_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Tamsin_AssignmentMerit_Division_ID')
CREATE INDEX IX_Tamsin_AssignmentMerit_Division_ID ON dbo.Tamsin_AssignmentMerit (Division_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Tamsin_AssignmentMerit_Order_ID')
CREATE INDEX IX_Tamsin_AssignmentMerit_Order_ID ON dbo.Tamsin_AssignmentMerit (Order_ID)
GO
