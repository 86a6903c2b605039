IF OBJECT_ID('dbo.HEALTHCARE_EVENT', 'V') IS NOT NULL DROP VIEW dbo.HEALTHCARE_EVENT
GO
-- What the history tells about somebody's health coverage from a day on: the code of the offer and the employee's share
-- (1H: no offer), and whether he is covered. NULL: the event says nothing about it.
CREATE VIEW dbo.HEALTHCARE_EVENT AS
SELECT H.Employee_ID, H.healthcare_date, H.History_ID, H.healthcare_tax_group_company AS tax_group,
  CASE K.ConfigKey
    WHEN 'Healthcare\Events\HCO' THEN NULLIF(O.Offer_Code, '')
    WHEN 'Healthcare\Events\HCN' THEN ISNULL(NULLIF(N.No_Offer_Code, ''), '1H')
    WHEN 'Healthcare\Events\HCC' THEN CASE E.IsTerminated WHEN 1 THEN '1H' END
  END AS Offer,
  CASE K.ConfigKey WHEN 'Healthcare\Events\HCO' THEN O.employee_premium_share ELSE 0 END AS Share,
  CASE K.ConfigKey
    WHEN 'Healthcare\Events\HCA' THEN A.IsMinimumEssentialCoverage
    WHEN 'Healthcare\Events\HCC' THEN 0
    WHEN 'Healthcare\Events\HCD' THEN 0
  END AS IsCovered
FROM dbo.History H
JOIN dbo.JexSysConfig K
  ON K.ValueString = H.Event
    AND K.ConfigKey IN ('Healthcare\Events\HCO', 'Healthcare\Events\HCN', 'Healthcare\Events\HCA',
      'Healthcare\Events\HCC', 'Healthcare\Events\HCD')
LEFT JOIN dbo.HEALTHCARE_HCO_REASONS O ON O.Code = H.healthcare_reason
LEFT JOIN dbo.HEALTHCARE_HCN_REASONS N ON N.Code = H.healthcare_reason
LEFT JOIN dbo.HEALTHCARE_HCA_REASONS A ON A.Code = H.healthcare_reason
LEFT JOIN dbo.HEALTHCARE_HCC_REASONS E ON E.Code = H.healthcare_reason
WHERE H.healthcare_date IS NOT NULL
GO
