-- Templates of user rights.
IF OBJECT_ID('dbo.USERROLE', 'U') IS NULL
CREATE TABLE dbo.USERROLE (
    USERROLEKEY                     nvarchar(8) NOT NULL,
    LabelGroup                      nvarchar(50) NULL DEFAULT 'DEFAULT',
    SCREENGROUPKEY                  nvarchar(50) NULL,
    BRANCHKEY                       nvarchar(8) NULL,
    DefaultRoleTab                  nvarchar(20) NULL,
    IsAdministrator                 bit NOT NULL DEFAULT 0,
    IsPrintDossier                  bit NOT NULL DEFAULT 0,
    IsPrintReporter                 bit NOT NULL DEFAULT 0,
    IsPayrollEdit                   bit NOT NULL DEFAULT 0,
    IsPayrollView                   bit NOT NULL DEFAULT 0,
    IsBillingEdit                   bit NOT NULL DEFAULT 0,
    IsBillingView                   bit NOT NULL DEFAULT 0,
    IsPennonEdit                    bit NOT NULL DEFAULT 0,
    IsHistoryEdit                   bit NOT NULL DEFAULT 0,
    IsLogViewable                   bit NOT NULL DEFAULT 0,
    IsWebPublisher                  bit NOT NULL DEFAULT 0,
    IsPennonStatus                  bit NOT NULL DEFAULT 0,
    IsDynamicsControl               bit NOT NULL DEFAULT 0,
    IsCommission                    bit NOT NULL DEFAULT 0,
    IsCommAllowed                   bit NOT NULL DEFAULT 0,
    IsUtilityAllowed                bit NOT NULL DEFAULT 0,
    IsEnhancedInvoicing             bit NOT NULL DEFAULT 0,
    IsInternetPasswordEdit          bit NOT NULL DEFAULT 0,
    IsAutoUpdate                    bit NOT NULL DEFAULT 0,
    IsFullSSNVisible                bit NOT NULL DEFAULT 0,
    IsPersonalRole                  bit NOT NULL DEFAULT 0,
    IsChangeRoles                   bit NOT NULL DEFAULT 0,
    IsBackgroundCheckRequestAllowed bit NOT NULL DEFAULT 0,
    IsBackgroundCheckResultsAllowed bit NOT NULL DEFAULT 0,
    IsTwitterUser                   bit NOT NULL DEFAULT 0,
    PrePayrollOnly                  bit NOT NULL DEFAULT 0,
    IsACAFeeEdit                    bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_USERROLE PRIMARY KEY (USERROLEKEY)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.USERROLE TO KORVEL_USER
GO
