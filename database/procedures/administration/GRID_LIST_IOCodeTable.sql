IF OBJECT_ID('dbo.GRID_LIST_IOCodeTable', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_IOCodeTable
GO
-- All rows of a list that the administration can edit, in one wide layout for all lists: each has its own columns at
-- their places, the others are NULL.
CREATE PROCEDURE dbo.GRID_LIST_IOCodeTable @sort nvarchar(100) = '1', @name nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @table nvarchar(50), @class char(1), @key nvarchar(50), @text nvarchar(50), @places nvarchar(max),
  @names nvarchar(max), @place int, @at int, @column nvarchar(100), @query nvarchar(max), @none nvarchar(20)
SET @none = ''
SELECT @table = TableKey, @class = IOClass FROM dbo.PHYSICAL_OB_TABLE WHERE PrettyName = @name
IF @table IS NULL SELECT @table = 'IO_ActivityLevel', @none = ' WHERE 1 = 0'
SELECT @key = CASE @class WHEN 'L' THEN NULL WHEN 'T' THEN NULL ELSE 'Code' END,
  @text = CASE @class WHEN 'L' THEN 'Literal' ELSE 'Description' END
SELECT @key = KeyColumn, @text = TextColumn
FROM (VALUES ('CodeGeoState', 'StateCode', 'Description'),
  ('GL_CORPORATION', 'Corporation', 'Description'),
  ('GL_DEPARTMENT', 'Department', 'Description'),
  ('PR_TAX_GROUP', 'PRTaxGroupKey', 'CompanyName1'),
  ('GL_CHECKBOOK', 'CheckbookKey', 'Description50'),
  ('PR_DEDUCTION', 'DeductionKey', 'Description50'),
  ('CodeVacation', 'Code', 'Description50'),
  ('CodeSick', 'Code', 'Description50')) K (TableKey, KeyColumn, TextColumn) WHERE TableKey = @table
-- Further columns with their places.
SELECT @places = ' ' + Places + ' ' FROM (VALUES
  ('CodeVendorClassification', '48:Account 49:Subaccount'),
  ('IO_HistoryEvent', '30:CodeClass'),
  ('IO_EducationDegree', '31:Degree_Weight'),
  ('CodeCareerGuarantee', '46:NumOfDays'),
  ('CodeSMSCarrier', '107:DomainName'),
  ('IO_DivisionLevel', '32:Upper_Bound 33:Auto_Planning_Count'),
  ('CodeRMPaymentTerms',
  '34:DueType 35:DueDays 36:DiscountType 37:DiscountDays 38:DiscountCalc 39:DiscountAmount 40:DiscountPercent ' +
  '41:IsPurchases 42:IsDiscount 43:IsFreight 44:IsMisc 45:IsTax'),
  ('CodePayBill',
  '3:SortOrder 4:Occurrences 5:IsAmountOnly 6:IsCopyPay 7:EarningsType 8:CostingPercentPay 9:CostingPercentBill ' +
  '10:IsSubjectFIT 11:IsSubjectOASDI 12:IsSubjectMED 13:IsSubjectFUTA 14:IsSubjectSIT 15:IsSubjectSUI ' +
  '16:IsSubjectSDI 17:IsSubjectSOP1 18:IsSubjectSOP2 19:IsSubjectSOP3 20:IsSubjectCITY 21:IsSubjectCOUNTY ' +
  '22:IsSubjectSCHOOL 23:IsSubjectLO 24:IsSubjectDEDUCTION 25:IsSubjectADE 26:IsSubjectWC 27:IsSubjectSalesTax ' +
  '48:wages_account 49:wages_subaccount 185:IsShowOnOMAndOA 190:sales_account 191:sales_subaccount ' +
  '194:is_healthcare_hours 197:is_aca_fee_related 198:aca_fee_copy_billunits_code 214:is_covid19_sick_leave_related ' +
  '215:is_covid19_sick_leave_related_200PerDay 216:is_covid19_family_leave_related ' +
  '217:is_covid19_emp_retention_related'),
  ('CodeRMSalesTax', '48:sales_tax_account 49:sales_tax_subaccount 79:Calculation 80:PercentRate'),
  ('AR_DISCOUNT_TYPE', '48:Account 49:Subaccount'),
  ('PR_TAX_GROUP',
  '138:FederalEIN 139:EmployerOASDIRate 140:EmployerOASDILimit 143:EmployeeOASDIRate 144:EmployeeOASDILimit ' +
  '147:EmployerMEDRate 148:EmployerMEDLimit 151:EmployeeMEDRate 152:EmployeeMEDLimit'),
  ('CodeOrderPipelineStage', '52:probability_min 53:probability_max 54:is_lost'),
  ('IO_Credential',
  '179:IsIssueDateRequired 180:IsExpirationDateRequired 181:DefaultRestrictAssignment ' +
  '182:DefaultAlertUponExpiration 183:DefaultAlertDays 184:DefaultUserToAlert'),
  ('IO_AssignmentRequirements', '186:SystemCode 211:IsZozuDudidRequirement'),
  ('HEALTHCARE_HCO_REASONS', '204:Offer_Code 206:employee_premium_share'),
  ('HEALTHCARE_HCN_REASONS', '205:No_Offer_Code'),
  ('HEALTHCARE_HCA_REASONS', '207:IsMinimumEssentialCoverage'),
  ('HEALTHCARE_HCC_REASONS', '208:IsTerminated'),
  ('CodeTBCategories', '209:Billing_Code'),
  ('CodeTBHourRules', '210:PayBillCode'),
  ('CodePRCheckHandling', '47:IsVisible'),
  ('CodeVacation',
  '149:IgnoreOT 150:IgnoreDT 175:CalcType 176:RateAmount 177:YearlyMax 178:BalanceMax 199:Program_Days_Trigger ' +
  '200:Program_Hours_Trigger 201:Include_In_Incentive 202:RolloverMax 203:PayoutPayCode 212:Inactive'),
  ('CodeSick',
  '149:IgnoreOT 150:IgnoreDT 175:CalcType 176:RateAmount 177:YearlyMax 178:BalanceMax 199:Program_Days_Trigger ' +
  '200:Program_Hours_Trigger 201:Include_In_Incentive 202:RolloverMax 203:PayoutPayCode 212:Inactive'),
  ('GL_CHECKBOOK',
  '47:IsVisible 48:account 49:Subaccount 50:undeposited_account 51:undeposited_subaccount 57:NextCheck ' +
  '58:NextDeposit 59:NextDirectDeposit 60:BranchKey 61:ACH_ActivePaycard 62:BankRTN 63:DD_AccountNumber ' +
  '64:AccountType 65:ACH_ActivateDD 66:ACH_CompanyID 67:ACH_CompanyName 68:ACH_ImmediateOrigin ' +
  '69:ACH_ImmediateOriginName 70:ACH_ImmediateDestination 71:ACH_ImmediateDestinationName ' +
  '72:ACH_OriginatingInstitution 73:ACH_DiscretionaryData 74:ACH_EntryDescription 75:ACH_FileLocation ' +
  '76:ACH_FileNamePrefix 77:ACH_HeaderLabel 78:ACH_FooterLabel 159:PP_FORMAT 160:PP_AccountNumber 161:PP_CustomerID ' +
  '166:CalculateBlockCount 167:CalculateOffsettingAmounts 168:IncludeRowsOfNines 169:IncludeVoids ' +
  '170:IncludeVoidsAfterDate 171:TrimTrailingSpaces 172:TenCharacterImmediateOrigin 173:IncludeOffsettingAmountRow ' +
  '174:offsetting_row_bank_rtn 188:PayCard_FORMAT 189:NextPaycard 193:ap_check_template 213:ACH_FillCharacter'),
  ('PR_DEDUCTION',
  '47:IsVisible 48:deduction_account 49:deduction_subaccount 63:pa_psd_code 83:IsActive 84:Classification ' +
  '85:IsVoluntary 86:Frequency 87:Level01Limit 88:Level02Limit 89:Level03Limit 90:Level04Limit 91:Level05Limit ' +
  '92:Level06Limit 93:Level01Amount 94:Level02Amount 95:Level03Amount 96:Level04Amount 97:Level05Amount ' +
  '98:Level06Amount 99:Level01Percent 100:Level02Percent 101:Level03Percent 102:Level04Percent 103:Level05Percent ' +
  '104:Level06Percent 105:LimitCheck 108:IsTrackArrears 109:MaximumYTD 110:MaximumLTD 111:IsPretaxFIT ' +
  '112:IsPretaxOASDI 113:IsPretaxMED 114:IsPretaxFUTA 115:IsPretaxSIT 116:IsPretaxSUI 117:IsPretaxSDI ' +
  '118:IsPretaxSOP1 119:IsPretaxSOP2 120:IsPretaxSOP3 121:IsPretaxCITY 122:IsPretaxCOUNTY 123:IsPretaxSCHOOL ' +
  '124:IsPretaxLO 125:W2Box 126:W2Label 127:Step01 128:Step02 129:Step03 130:Step04 131:Step05 132:Step06 ' +
  '133:Step07 134:Step08 135:Step09 136:Step10 137:MAGMEDIASTATE 163:MAGMEDIAMUNCIPLE 164:MAGMEDIALOCALITY ' +
  '165:IsProrated 187:LeaveMinimum 192:cost_monthly 195:is_healthcare_deduction 196:healthcare_employer_cost'))
  P (TableKey, Places)
  WHERE TableKey = @table
-- What the places are called, whatever the list's own column is named.
SET @names =
  ' 3:SortOrder 4:Occurrences 5:IsAmountOnly 6:IsCopyPay 7:EarningsType 8:CostingPercentPay 9:CostingPercentBill ' +
  '10:IsSubjectFIT 11:IsSubjectOASDI 12:IsSubjectMED 13:IsSubjectFUTA 14:IsSubjectSIT 15:IsSubjectSUI ' +
  '16:IsSubjectSDI 17:IsSubjectSOP1 18:IsSubjectSOP2 19:IsSubjectSOP3 20:IsSubjectCITY 21:IsSubjectCOUNTY ' +
  '22:IsSubjectSCHOOL 23:IsSubjectLO 24:IsSubjectDEDUCTION 25:IsSubjectADE 26:IsSubjectWC 27:IsSubjectSalesTax ' +
  '28:FilingStatus 29:ISJexOnly 30:CodeClass 31:Degree_Weight 32:Upper_Bound 33:Auto_Planning_Count 34:DueType ' +
  '35:DueDays 36:DiscountType 37:DiscountDays 38:DiscountCalc 39:DiscountAmount 40:DiscountPercent 41:IsPurchases ' +
  '42:IsDiscount 43:IsFreight 44:IsMisc 45:IsTax 46:NumOfDays 47:IsVisible 48:AccountNumber 49:SubaccountNumber ' +
  '50:UndepositedAccountNumber 51:UndepositedSubaccountNumber 52:OrderPipelineProbabilityMin ' +
  '53:OrderPipelineProbabilityMax 54:OrderPipelineOrderIsLost 55:InvoicePrefix 56:SalesDiscountAccount 57:NextCheck ' +
  '58:NextDeposit 59:NextDirectDeposit 60:CheckBookBranchKey 61:ACH_ActivePaycard 62:BankRTN 63:DD_AccountNumber ' +
  '64:AccountType 65:ACH_ActivateDD 66:ACH_CompanyID 67:ACH_CompanyName 68:ACH_ImmediateOrigin ' +
  '69:ACH_ImmediateOriginName 70:ACH_ImmediateDestination 71:ACH_ImmediateDestinationName ' +
  '72:ACH_OriginatingInstitution 73:ACH_DiscretionaryData 74:ACH_EntryDescription 75:ACH_FileLocation ' +
  '76:ACH_FileNamePrefix 77:ACH_HeaderLabel 78:ACH_FooterLabel 79:Calculation 80:PercentRate 83:IsActive ' +
  '84:Classification 85:IsVoluntary 86:Frequency 87:Level01Limit 88:Level02Limit 89:Level03Limit 90:Level04Limit ' +
  '91:Level05Limit 92:Level06Limit 93:Level01Amount 94:Level02Amount 95:Level03Amount 96:Level04Amount ' +
  '97:Level05Amount 98:Level06Amount 99:Level01Percent 100:Level02Percent 101:Level03Percent 102:Level04Percent ' +
  '103:Level05Percent 104:Level06Percent 105:LimitCheck 107:SMSDomainName 108:IsTrackArrears 109:MaximumYTD ' +
  '110:MaximumLTD 111:IsPretaxFIT 112:IsPretaxOASDI 113:IsPretaxMED 114:IsPretaxFUTA 115:IsPretaxSIT ' +
  '116:IsPretaxSUI 117:IsPretaxSDI 118:IsPretaxSOP1 119:IsPretaxSOP2 120:IsPretaxSOP3 121:IsPretaxCITY ' +
  '122:IsPretaxCOUNTY 123:IsPretaxSCHOOL 124:IsPretaxLO 125:W2Box 126:W2Label 127:Step01 128:Step02 129:Step03 ' +
  '130:Step04 131:Step05 132:Step06 133:Step07 134:Step08 135:Step09 136:Step10 137:MAGMEDIASTATE 138:FederalEIN ' +
  '139:EmployerOASDIRate 140:EmployerOASDILimit 143:EmployeeOASDIRate 144:EmployeeOASDILimit 147:EmployerMEDRate ' +
  '148:EmployerMEDLimit 149:VacSickIgnoreOTHours 150:VacSickIgnoreDTHours 151:EmployeeMEDRate 152:EmployeeMEDLimit ' +
  '158:IsDefault 159:PP_FORMAT 160:PP_AccountNumber 161:PP_CustomerID 162:MAGMEDIAACCOUNT 163:MAGMEDIAMUNCIPLE ' +
  '164:MAGMEDIALOCALITY 165:ISPRORATED 166:CalculateBlockCount 167:CalculateOffsettingAmounts ' +
  '168:IncludeRowsOfNines 169:IncludeVoids 170:IncludeVoidsAfterDate 171:TrimTrailingSpaces ' +
  '172:TenCharacterImmediateOrigin 173:IncludeOffsettingAmountRow 174:OffsettingBankRTN 175:VacSickCalcType ' +
  '176:VacSickRateAmount 177:VacSickYearlyMax 178:VacSickBalanceMax 179:IsIssueDateRequired ' +
  '180:IsExpirationDateRequired 181:DefaultRestrictAssignment 182:DefaultAlertUponExpiration 183:DefaultAlertDays ' +
  '184:DefaultUserToAlert 185:IsShowOnOMAndOA 186:AssignReqSystemCode 187:LeaveMinimum 188:PayCard_FORMAT ' +
  '189:NextPayCard 190:SalesAccountNumber 191:SalesSubaccountNumber 192:MonthlyCost 193:APCheckTemplate ' +
  '194:IsHealthCareHours 195:IsHealthcareDeduction 196:HealthcareEmployerCost 197:is_aca_fee_related ' +
  '198:aca_fee_copy_billunits_code 199:VacSickProgramDaysTrigger 200:VacSickProgramHoursTrigger ' +
  '201:VacSickIncludeInIncentive 202:VacSickRolloverMax 203:VacSickPayoutPayCode 204:HCO_Offer_Code ' +
  '205:HCN_No_Offer_Code 206:HCO_Employee_Premium_Share 207:HCA_IsMinimumEssentialCoverage 208:HCC_IsTerminated ' +
  '209:JobBillCode 210:PayBillCode 211:IsZozuDudidRequirement 212:VacSickInactive 213:ACHFillCharacter ' +
  '214:is_covid19_sick_leave_related 215:is_covid19_sick_leave_related_200PerDay ' +
  '216:is_covid19_family_leave_related 217:is_covid19_emp_retention_related '
SET @query = 'SELECT ' + ISNULL('CONVERT(nvarchar(50), ' + @key + ')', 'NULL') + ' AS ' + ISNULL(@key, 'Code') + ', '
  + @text
-- A plain list ends at IsDefault: the empty places after it would only slow a long one.
SET @place = 3
WHILE @place <= CASE WHEN @places IS NULL THEN 158 ELSE 217 END
BEGIN
  SET @at = CHARINDEX(' ' + CONVERT(nvarchar(3), @place) + ':', @places)
  SET @column =
    CASE
      WHEN @at > 0
        THEN SUBSTRING(@places, CHARINDEX(':', @places, @at) + 1,
          CHARINDEX(' ', @places, @at + 1) - CHARINDEX(':', @places, @at) - 1)
      WHEN @place = 29 AND COL_LENGTH('dbo.' + @table, 'IsJexOnly') IS NOT NULL THEN 'IsJexOnly'
    END
  SET @query = @query + ', '
    + CASE
        WHEN @place = 158 AND COL_LENGTH('dbo.' + @table, 'IsDefault') IS NOT NULL
          THEN 'CASE WHEN IsDefault = 1 THEN ''Yes'' ELSE ''No'' END'
        WHEN @column IS NULL THEN 'NULL'
        WHEN (SELECT DATA_TYPE FROM INFORMATION_SCHEMA.COLUMNS
          WHERE TABLE_NAME = @table AND COLUMN_NAME = @column) = 'bit' THEN 'CONVERT(int, ' + @column + ')'
        ELSE @column
      END
  SET @at = CHARINDEX(' ' + CONVERT(nvarchar(3), @place) + ':', @names)
  SET @query = @query + ' AS '
    + CASE
        WHEN @at > 0
          THEN QUOTENAME(SUBSTRING(@names, CHARINDEX(':', @names, @at) + 1,
            CHARINDEX(' ', @names, @at + 1) - CHARINDEX(':', @names, @at) - 1))
        ELSE '[Unused ' + CONVERT(nvarchar(3), @place) + ']'
      END
  SET @place = @place + 1
END
SET @query = @query + ' FROM dbo.' + QUOTENAME(@table) + @none
  + dbo.GridOrder(CASE WHEN @key IS NULL AND @sort = '1' THEN '2' ELSE @sort END)
EXEC (@query)
GO
