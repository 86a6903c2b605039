IF OBJECT_ID('dbo.DIVISIONMASTER_BASIC_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.DIVISIONMASTER_BASIC_INSERT
GO
-- The first division of a new customer, at the first stage of the pipeline.
CREATE PROCEDURE dbo.DIVISIONMASTER_BASIC_INSERT @Division_ID char(8), @Customer_ID char(8), @BillingProfileKey char(8),
  @Division_Name nvarchar(50), @Branch_ID nvarchar(8),
  @User_Service nvarchar(36), @User_Sales nvarchar(36), @Sales_Level nvarchar(10), @Address1 nvarchar(50),
  @Address2 nvarchar(50), @City nvarchar(50), @StateCode nvarchar(4),
  @PostalCode nvarchar(10), @PostalCodePlus nvarchar(4), @County nvarchar(10), @Country nvarchar(10),
  @GeoLocationKey int, @Phone nvarchar(20), @Facsimile nvarchar(20),
  @InternetSMTPEmail nvarchar(100), @InternetHTTPWeb nvarchar(200), @Industry_Code nvarchar(10),
  @LocalTaxCode nvarchar(20) = NULL, @pa_psd_code nvarchar(10) = NULL,
  @StateTaxCode nvarchar(4) = NULL AS
SET NOCOUNT ON
DECLARE @stage nvarchar(10), @probability int
SELECT @stage = Code, @probability = probability_min FROM dbo.CodeOrderPipelineStage WHERE IsDefault = 1
INSERT INTO dbo.DivisionMaster (Division_ID, Customer_ID, BillingProfileKey, Division_Name, Branch_ID, User_Service,
  User_Sales, Sales_Level, Address1, Address2, City, StateCode, PostalCode, PostalCodePlus, County, Country,
  GeoLocationKey, Phone, Facsimile, InternetSMTPEmail, InternetHTTPWeb, Industry_Code, LocalTaxCode, pa_psd_code,
  StateTaxCode, pipeline_stage, pipeline_probability)
VALUES (@Division_ID, @Customer_ID, @BillingProfileKey, @Division_Name, @Branch_ID, @User_Service, @User_Sales,
  @Sales_Level, @Address1, @Address2, @City, @StateCode, @PostalCode, @PostalCodePlus, @County, @Country,
  ISNULL(@GeoLocationKey, 0), @Phone, @Facsimile, @InternetSMTPEmail, @InternetHTTPWeb, @Industry_Code, @LocalTaxCode,
  @pa_psd_code, @StateTaxCode, ISNULL(@stage, 'NEW'), ISNULL(@probability, 10))
GO
