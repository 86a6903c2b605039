IF OBJECT_ID('dbo.DivisionMaster_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.DivisionMaster_Changed
GO
-- Keeps when and by whom a row of DivisionMaster was changed; city, state and county follow the place. A division that
-- moves to another customer takes its orders, assignments and open tasks along; open orders are billed and taxed by
-- its new profile, with the purchase order and the invoice fields of that. Worksite supplements go along when the
-- former customer has no other order for them.
CREATE TRIGGER dbo.DivisionMaster_Changed ON dbo.DivisionMaster FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(GeoLocationKey)
  UPDATE T SET City = L.City, StateCode = L.StateCode, County = L.County, Country = L.Country
  FROM dbo.DivisionMaster T
  JOIN inserted I ON I.Division_ID = T.Division_ID
  JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.GeoLocationKey
  WHERE T.GeoLocationKey > 0
IF UPDATE(Customer_ID) AND EXISTS (SELECT * FROM deleted)
BEGIN
  SELECT O.Order_ID, P.BillingProfileKey, P.TaxSchedule, P.PurchaseOrder, P.InvoiceField01Data, P.InvoiceField02Data,
    P.InvoiceField03Data
  INTO #billed
  FROM dbo.OrderMaster O
  JOIN inserted I ON I.Division_ID = O.Division_ID
  JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey AND P.CustomerKey = I.Customer_ID
  WHERE ISNULL(O.Customer_ID, '') <> I.Customer_ID AND O.Status <> '4'
  UPDATE O
  SET BillingProfileKey = B.BillingProfileKey, TaxSchedule = ISNULL(NULLIF(B.TaxSchedule, ''), O.TaxSchedule),
    PurchaseOrder = B.PurchaseOrder, InvoiceField01Data = B.InvoiceField01Data,
    InvoiceField02Data = B.InvoiceField02Data, InvoiceField03Data = B.InvoiceField03Data
  FROM dbo.OrderMaster O
  JOIN #billed B ON B.Order_ID = O.Order_ID
  UPDATE A
  SET PurchaseOrder = B.PurchaseOrder, InvoiceField01Data = B.InvoiceField01Data,
    InvoiceField02Data = B.InvoiceField02Data, InvoiceField03Data = B.InvoiceField03Data
  FROM dbo.OrderAssignment A
  JOIN #billed B ON B.Order_ID = A.Order_ID
  UPDATE O SET Customer_ID = I.Customer_ID
  FROM dbo.OrderMaster O
  JOIN inserted I ON I.Division_ID = O.Division_ID
  WHERE ISNULL(O.Customer_ID, '') <> I.Customer_ID
  UPDATE A SET Customer_ID = I.Customer_ID
  FROM dbo.OrderAssignment A
  JOIN inserted I ON I.Division_ID = A.Division_ID
  WHERE ISNULL(A.Customer_ID, '') <> I.Customer_ID
  UPDATE P SET CustomerKey = I.Customer_ID
  FROM dbo.Planner P
  JOIN inserted I ON I.Division_ID = P.DivisionKey
  WHERE P.IsCompleted = 0 AND P.CustomerKey <> I.Customer_ID
  UPDATE S SET Customer_ID = I.Customer_ID
  FROM dbo.WorksiteSupplement S
  JOIN dbo.OrderMaster O ON O.Supplement_ID = S.Supplement_ID
  JOIN inserted I ON I.Division_ID = O.Division_ID
  WHERE NOT EXISTS (SELECT * FROM dbo.OrderMaster
    WHERE Supplement_ID = S.Supplement_ID AND Customer_ID = S.Customer_ID)
END
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.DivisionMaster T
  JOIN inserted I ON I.Division_ID = T.Division_ID
GO
