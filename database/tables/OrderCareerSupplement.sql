-- How a career order is handled: fees, interviews, offers.
IF OBJECT_ID('dbo.OrderCareerSupplement', 'U') IS NULL
CREATE TABLE dbo.OrderCareerSupplement (
    Order_ID                     char(8) NOT NULL,
    Fee_Schedule                 nvarchar(10) NULL,
    Guarantee                    nvarchar(10) NULL,
    Fee_Schedule_Sent            datetime NULL,
    Fee_Schedule_Signed          datetime NULL,
    ResumeTo_Contact_ID          char(8) NULL,
    Interview1_Contact_Name      nvarchar(50) NULL,
    Interview2_Contact_Name      nvarchar(50) NULL,
    Interview3_Contact_Name      nvarchar(50) NULL,
    Interview1_Contact_Phone     nvarchar(20) NULL,
    Interview2_Contact_Phone     nvarchar(20) NULL,
    Interview3_Contact_Phone     nvarchar(20) NULL,
    Interview1_Contact_Extension nvarchar(10) NULL,
    Interview2_Contact_Extension nvarchar(10) NULL,
    Interview3_Contact_Extension nvarchar(10) NULL,
    ReferenceCheckBy             nvarchar(10) NULL,
    Extend_Offer                 nvarchar(10) NULL,
    Hire_Process_Comment         nvarchar(254) NULL,
    Companies_Recruit_From       nvarchar(254) NULL,
    Companies_Not_Recruit_From   nvarchar(254) NULL,
    Other_Recruiters_Used        nvarchar(50) NULL,
    Typical_First_Review         nvarchar(50) NULL,
    Advancement_Comments         nvarchar(254) NULL,
    Typical_Percent_Increase     decimal(9,2) NULL,
    Division_ID                  char(8) NULL,
    CONSTRAINT PK_OrderCareerSupplement PRIMARY KEY (Order_ID)
)
GO
