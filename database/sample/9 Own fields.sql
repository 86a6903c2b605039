-- What the agency calls its own fields: in its profile and in the settings text that workstations copy.
CREATE TABLE #names (Field nvarchar(50), Name nvarchar(50))
INSERT INTO #names (Field, Name) VALUES
  ('Employee_UD_1', 'Transportation'), ('Employee_UD_2', 'Shirt Size'), ('Employee_UD_3', 'Safety Shoes'),
  ('Employee_UD_Phone_1', 'Message Phone'), ('Employee_UD_Phone_2', 'Work Phone'),
  ('Application_UD_1', 'Position Wanted'), ('Application_UD_2', 'Referred By'), ('Application_UD_3', 'Worked Here Before'),
  ('Availability_UD_1', 'Farthest Drive'), ('Availability_UD_2', 'Days Off'),
  ('Interview_UD_1', 'Appearance'), ('Interview_UD_2', 'References'), ('Interview_UD_3', 'Follow Up'),
  ('Payroll_UD_1', 'Tool Deposit'), ('Payroll_UD_2', 'Uniform'), ('Payroll_UD_3', 'Badge'),
  ('Customer_UD_1', 'Parent Company'), ('Customer_UD_2', 'Fiscal Year End'), ('Customer_UD_3', 'Busy Season'),
  ('Division_UD_1', 'Dress Code'), ('Division_UD_2', 'Parking'), ('Division_UD_3', 'Entrance'),
  ('Contact_UD_1', 'Assistant'), ('Contact_UD_2', 'Interests'), ('Contact_UD_3', 'Met At'),
  ('Order_UD_1', 'Dress Code'), ('Order_UD_2', 'Bring Along'), ('Order_UD_3', 'Lunch'),
  ('Assignment_UD_1', 'Locker'), ('Assignment_UD_2', 'Gate Pass'), ('Assignment_UD_3', 'Team Leader'),
  ('Worksite_UD_1', 'First Aid'), ('Worksite_UD_2', 'Noise'), ('Worksite_UD_3', 'Lifting'),
  ('Vendor_UD_1', 'Our Account'), ('Vendor_UD_2', 'Discount Terms'), ('Vendor_UD_3', 'Insured Until'),
  ('Benefit_UD_1', 'Cafeteria'), ('Benefit_UD_2', 'Fitness Room'), ('Benefit_UD_3', 'Child Care'), ('Benefit_UD_4', 'Bus Line'),
  ('Benefit_UD_5', 'Employee Discount'), ('Benefit_UD_6', 'Flexible Hours'), ('Benefit_UD_7', 'Remote Days'), ('Benefit_UD_8', 'Holiday Party'),
  ('Credit_UD_1', 'Credit Rating'), ('Credit_UD_2', 'Guarantor'), ('Credit_UD_3', 'Reviewed By'),
  ('BillingMaster_UD_1', 'Cost Center'), ('BillingMaster_UD_2', 'Department'), ('BillingMaster_UD_3', 'Project'),
  ('BillingMaster_UD_4', 'Approved By'), ('BillingMaster_UD_5', 'Building'), ('BillingMaster_UD_6', 'Account Number'),
  ('BillingCode_UD_1', 'Cost Center'), ('BillingCode_UD_2', 'Department'), ('BillingCode_UD_3', 'Project'),
  ('Test_UD_1', 'Typing Words a Minute'), ('Test_UD_2', 'Typing Accuracy'), ('Test_UD_3', 'Data Entry Keys'), ('Test_UD_4', 'Ten-Key by Touch'),
  ('Test_UD_5', 'Spelling'), ('Test_UD_6', 'Grammar'), ('Test_UD_7', 'Proofreading'), ('Test_UD_8', 'Filing'), ('Test_UD_9', 'Office Math'),
  ('Test_UD_10', 'Reading'), ('Test_UD_11', 'Business Letters'), ('Test_UD_12', 'Dictation'), ('Test_UD_13', 'Telephone Manner'),
  ('Test_UD_14', 'Customer Service'), ('Test_UD_15', 'Receiving Visitors'), ('Test_UD_16', 'Scheduling'), ('Test_UD_17', 'Word Processing'),
  ('Test_UD_18', 'Long Documents'), ('Test_UD_19', 'Mail Merge'), ('Test_UD_20', 'Spreadsheets'), ('Test_UD_21', 'Formulas'),
  ('Test_UD_22', 'Charts'), ('Test_UD_23', 'Databases'), ('Test_UD_24', 'Presentations'), ('Test_UD_25', 'E-Mail'), ('Test_UD_26', 'Bookkeeping'),
  ('Test_UD_27', 'Payables'), ('Test_UD_28', 'Receivables'), ('Test_UD_29', 'Payroll'), ('Test_UD_30', 'Bank Reconciling'), ('Test_UD_31', 'Taxes'),
  ('Test_UD_32', 'Medical Terms'), ('Test_UD_33', 'Legal Terms'), ('Test_UD_34', 'Tape Measure'), ('Test_UD_35', 'Blueprints'),
  ('Test_UD_36', 'Assembly'), ('Test_UD_37', 'Soldering'), ('Test_UD_38', 'Sorting'), ('Test_UD_39', 'Inspection'), ('Test_UD_40', 'Packing'),
  ('Test_UD_41', 'Forklift'), ('Test_UD_42', 'Warehouse Safety'), ('Test_UD_43', 'Machine Safety'), ('Test_UD_44', 'Food Safety'),
  ('Test_UD_45', 'Driving Record'), ('Test_UD_46', 'Lifting'), ('Test_UD_47', 'Color Vision'), ('Test_UD_48', 'Spanish'),
  ('Test_UD_49', 'Attention'), ('Test_UD_50', 'Following Steps')
DECLARE @query nvarchar(max), @settings nvarchar(max), @field nvarchar(50), @name nvarchar(50)
SELECT @query = 'UPDATE dbo.CFG_Domain SET Domain_ID = Domain_ID', @settings = CONVERT(nvarchar(max), CONVERT(varbinary(max), BinaryImage)) FROM dbo.CFG_SystemFile WHERE Extension = 'INI'
WHILE EXISTS (SELECT * FROM #names)
BEGIN
  SELECT TOP 1 @field = Field, @name = Name FROM #names
  SELECT @query = @query + ', ' + @field + ' = ''' + @name + '''',
    @settings = REPLACE(REPLACE(@settings, CHAR(10) + @field + '=Test ' + SUBSTRING(@field, 9, 3) + CHAR(13),
        CHAR(10) + @field + '=' + CHAR(13)),
      CHAR(10) + @field + '=' + CHAR(13), CHAR(10) + @field + '=' + @name + CHAR(13))
  DELETE #names WHERE Field = @field
END
EXEC (@query)
UPDATE dbo.CFG_SystemFile SET BinaryImage = CONVERT(varbinary(max), @settings) WHERE Extension = 'INI'
DROP TABLE #names
GO
