-- How a career order is handled: fees, interviews, offers.
IF OBJECT_ID('dbo.OrderCareerSupplement', 'U') IS NULL
CREATE TABLE dbo.OrderCareerSupplement (
    Order_ID                     char(8) NOT NULL,
    Fee_Schedule                 varchar(10) NULL,
    Guarantee                    varchar(10) NULL,
    Fee_Schedule_Sent            datetime NULL,
    Fee_Schedule_Signed          datetime NULL,
    ResumeTo_Contact_ID          char(8) NULL,
    Interview1_Contact_Name      varchar(50) NULL,
    Interview2_Contact_Name      varchar(50) NULL,
    Interview3_Contact_Name      varchar(50) NULL,
    Interview1_Contact_Phone     varchar(20) NULL,
    Interview2_Contact_Phone     varchar(20) NULL,
    Interview3_Contact_Phone     varchar(20) NULL,
    Interview1_Contact_Extension varchar(10) NULL,
    Interview2_Contact_Extension varchar(10) NULL,
    Interview3_Contact_Extension varchar(10) NULL,
    ReferenceCheckBy             varchar(10) NULL,
    Extend_Offer                 varchar(10) NULL,
    Hire_Process_Comment         varchar(254) NULL,
    Companies_Recruit_From       varchar(254) NULL,
    Companies_Not_Recruit_From   varchar(254) NULL,
    Other_Recruiters_Used        varchar(50) NULL,
    Typical_First_Review         varchar(50) NULL,
    Advancement_Comments         varchar(254) NULL,
    Typical_Percent_Increase     decimal(9,2) NULL,
    Division_ID                  char(8) NULL,
    CONSTRAINT PK_OrderCareerSupplement PRIMARY KEY (Order_ID)
)
GO
