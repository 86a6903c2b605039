-- Training was delivered as miscellaneous pay. These hours are worked: they earn leave and count for overtime.
UPDATE dbo.CodePayBill
SET EarningsType = 'RG'
WHERE Code = 'TRAIN' AND Description = 'Training' AND EarningsType = 'MSC'
GO
