IF OBJECT_ID('dbo.DIVISIONMASTER_BASIC_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.DIVISIONMASTER_BASIC_INSERT
GO
-- The first division of a new customer, at the first stage of the pipeline.
CREATE PROCEDURE dbo.DIVISIONMASTER_BASIC_INSERT @Division_ID char(8), @Customer_ID char(8), @BillingProfileKey char(8), @Division_Name varchar(50), @Branch_ID varchar(8),
  @User_Service varchar(36), @User_Sales varchar(36), @Sales_Level varchar(10), @Address1 varchar(50), @Address2 varchar(50), @City varchar(50), @StateCode varchar(4),
  @PostalCode varchar(10), @PostalCodePlus varchar(4), @County varchar(10), @Country varchar(10), @GeoLocationKey int, @Phone varchar(20), @Facsimile varchar(20),
  @InternetSMTPEmail varchar(100), @InternetHTTPWeb varchar(200), @Industry_Code varchar(10), @LocalTaxCode varchar(20) = NULL, @pa_psd_code varchar(10) = NULL,
  @StateTaxCode varchar(4) = NULL AS
SET NOCOUNT ON
DECLARE @stage varchar(10), @probability int
SELECT @stage = Code, @probability = probability_min FROM dbo.CodeOrderPipelineStage WHERE IsDefault = 1
INSERT INTO dbo.DivisionMaster (Division_ID, Customer_ID, BillingProfileKey, Division_Name, Branch_ID, User_Service, User_Sales, Sales_Level, Address1, Address2, City, StateCode,
  PostalCode, PostalCodePlus, County, Country, GeoLocationKey, Phone, Facsimile, InternetSMTPEmail, InternetHTTPWeb, Industry_Code, LocalTaxCode, pa_psd_code, StateTaxCode,
  pipeline_stage, pipeline_probability)
VALUES (@Division_ID, @Customer_ID, @BillingProfileKey, @Division_Name, @Branch_ID, @User_Service, @User_Sales, @Sales_Level, @Address1, @Address2, @City, @StateCode,
  @PostalCode, @PostalCodePlus, @County, @Country, ISNULL(@GeoLocationKey, 0), @Phone, @Facsimile, @InternetSMTPEmail, @InternetHTTPWeb, @Industry_Code, @LocalTaxCode, @pa_psd_code,
  @StateTaxCode, ISNULL(@stage, 'NEW'), ISNULL(@probability, 10))
GO
