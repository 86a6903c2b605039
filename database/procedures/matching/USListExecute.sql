IF OBJECT_ID('dbo.USListExecute', 'P') IS NOT NULL DROP PROCEDURE dbo.USListExecute
GO
-- Fills a prospect list: contacts for whom all required criteria hold and, of each optional group, one at least.
-- Expanded lists take all contacts of the customers found; merging ones keep whom they have, while he can be called.
CREATE PROCEDURE dbo.USListExecute @list int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL, XACT_ABORT ON
DECLARE @expanded int, @merge int, @group int, @holds nvarchar(max), @query nvarchar(max)
SELECT @expanded = IsExpanded, @merge = IsMerge FROM dbo.USList WHERE USListKey = @list
-- What each criterion asks: "?" stands for its value as a pattern, in quotes. Telephone numbers are stored as digits.
SELECT L.Grouping,
  CASE WHEN L.USCriteriaKey IN (4, 40, 41, 42, 43, 44) THEN 1 ELSE 0 END AS OfOrder,
  REPLACE(K.Asks, '?',
    ''''
      + REPLACE(
        CASE L.Condition
          WHEN 'CONTAINS' THEN '%' + dbo.LikeText(L.ConditionValue) + '%'
          WHEN 'BEGINS' THEN dbo.LikeText(L.ConditionValue) + '%'
          WHEN 'BETWEEN' THEN L.ConditionValue
          ELSE dbo.LikeText(L.ConditionValue)
        END,
        '''', '''''') + '''')
    + CASE L.USCriteriaKey
        WHEN 8 THEN ' AND D.PostalCode <= ''' + REPLACE(ISNULL(L.ConditionValue2, ''), '''', '''''') + '~'''
        ELSE ''
      END AS Asks
INTO #criteria
FROM (SELECT Grouping, USCriteriaKey, Condition, ConditionValue2,
    CASE USCriteriaKey
      WHEN 29 THEN ISNULL(NULLIF(dbo.PhoneDigits(ConditionValue), ''), ConditionValue)
      ELSE ConditionValue
    END AS ConditionValue
  FROM dbo.USListCriteria
  WHERE USListKey = @list) L
JOIN (VALUES (1,
      'EXISTS (SELECT * FROM dbo.DivisionTargetSkill X WHERE X.Division_ID = D.Division_ID AND X.Skill_ID LIKE ?)'),
    (2, '(C.Industry_Code LIKE ? OR D.Industry_Code LIKE ?)'),
    (3, 'EXISTS (SELECT * FROM dbo.DivisionTargetDOT X WHERE X.Division_ID = D.Division_ID AND X.DOT_Code LIKE ?)'),
    (4, 'O.Service_Area LIKE ?'), (6, 'C.Customer_Name LIKE ?'), (7, 'D.PostalCode LIKE ?'), (8, 'D.PostalCode >= ?'),
    (10, 'EXISTS (SELECT * FROM dbo.ContactEventDetail X WHERE X.Contact_ID = T.Contact_ID AND X.Event_ID LIKE ?)'),
    (11, 'T.Title LIKE ?'), (12, 'T.UserOwner LIKE ?'), (20, 'D.Sales_Level LIKE ?'), (21, 'D.Branch_ID LIKE ?'),
    (22, 'D.User_Service LIKE ?'), (23, 'D.User_Sales LIKE ?'), (24, 'D.User_Defined_1 LIKE ?'),
    (25, 'D.User_Defined_2 LIKE ?'), (26, 'D.User_Defined_3 LIKE ?'), (27, 'D.City LIKE ?'), (28, 'D.StateCode LIKE ?'),
    (29, 'D.Phone LIKE ?'), (40, 'O.Client_Job_Title LIKE ?'), (41, 'O.Billing_Code LIKE ?'),
    (42, 'O.Position_Title LIKE ?'), (43, 'O.WCCode LIKE ?'), (44, 'O.User_Owner LIKE ?'),
    (45, 'C.UserDefined1 LIKE ?'), (46, 'C.UserDefined2 LIKE ?'), (47, 'C.UserDefined3 LIKE ?'),
    (48, 'C.Source LIKE ?'), (49, 'T.user_defined_1 LIKE ?'), (50, 'T.user_defined_2 LIKE ?'),
    (52, 'T.user_defined_3 LIKE ?'),
    (51,
      'EXISTS (SELECT * FROM dbo.DivisionProject X WHERE X.Division_ID = D.Division_ID AND X.ProjectMonth LIKE ?)')) K
  (USCriteriaKey, Asks) ON K.USCriteriaKey = L.USCriteriaKey
IF NOT EXISTS (SELECT * FROM #criteria WHERE Grouping = 0) RETURN
SET @holds = dbo.Joined((SELECT N' AND ' + Asks FROM #criteria WHERE Grouping = 0 FOR XML PATH('')))
SET @group = 0
WHILE EXISTS (SELECT * FROM #criteria WHERE Grouping > @group)
BEGIN
  SELECT @group = MIN(Grouping) FROM #criteria WHERE Grouping > @group
  SET @holds = @holds + N' AND (1 = 0' + dbo.Joined((SELECT N' OR ' + Asks FROM #criteria
    WHERE Grouping = @group FOR XML PATH(''))) + N')'
END
CREATE TABLE #hits (Customer_ID char(8) COLLATE DATABASE_DEFAULT NOT NULL,
  Division_ID char(8) COLLATE DATABASE_DEFAULT NOT NULL, Contact_ID char(8) COLLATE DATABASE_DEFAULT NULL,
  Order_ID char(8) COLLATE DATABASE_DEFAULT NULL)
SET @query = N'INSERT INTO #hits (Customer_ID, Division_ID, Contact_ID, Order_ID) '
  + N'SELECT C.Customer_ID, D.Division_ID, T.Contact_ID, '
  + CASE WHEN EXISTS (SELECT * FROM #criteria WHERE OfOrder = 1) THEN N'MAX(O.Order_ID)' ELSE N'NULL' END
  + N' FROM dbo.CustomerMaster C' + N' JOIN dbo.DivisionMaster D ON D.Customer_ID = C.Customer_ID AND D.is_hidden = 0'
  + N' LEFT JOIN dbo.ContactMaster T ON T.Division_ID = D.Division_ID AND T.INACTIVE = 0'
  + CASE
      WHEN EXISTS (SELECT * FROM #criteria WHERE OfOrder = 1)
        THEN N' LEFT JOIN dbo.OrderMaster O ON O.Division_ID = D.Division_ID'
      ELSE N''
    END + N' WHERE C.DoNotService = 0' + @holds + N' GROUP BY C.Customer_ID, D.Division_ID, T.Contact_ID'
EXEC sp_executesql @query
IF @expanded = 1
  INSERT INTO #hits (Customer_ID, Division_ID, Contact_ID)
  SELECT D.Customer_ID, D.Division_ID, T.Contact_ID
  FROM dbo.ContactMaster T
  JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID AND D.is_hidden = 0
  WHERE T.INACTIVE = 0 AND D.Customer_ID IN (SELECT Customer_ID FROM #hits)
    AND T.Contact_ID NOT IN (SELECT Contact_ID FROM #hits WHERE Contact_ID IS NOT NULL)
BEGIN TRANSACTION
IF @merge = 1
  INSERT INTO #hits (Customer_ID, Division_ID, Contact_ID, Order_ID)
  SELECT D.Customer_ID, D.Division_ID, T.Contact_ID, R.OrderKey
  FROM dbo.USListResult R
  JOIN dbo.DivisionMaster D ON D.Division_ID = R.DivisionKey AND D.is_hidden = 0
  JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID AND C.DoNotService = 0
  LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = R.ContactKey AND T.Division_ID = D.Division_ID AND T.INACTIVE = 0
  WHERE R.USListKey = @list
    AND (T.Contact_ID IS NOT NULL OR R.ContactKey IS NULL)
    AND NOT EXISTS (SELECT * FROM #hits H
      WHERE H.Division_ID = D.Division_ID AND ISNULL(H.Contact_ID, '') = ISNULL(T.Contact_ID, ''))
DELETE dbo.USListResult WHERE USListKey = @list
INSERT INTO dbo.USListResult (USListKey, CustomerKey, DivisionKey, ContactKey, OrderKey, CustomerName, DivisionName,
  ContactName, Phone)
SELECT @list, H.Customer_ID, H.Division_ID, H.Contact_ID, H.Order_ID, C.Customer_Name, D.Division_Name,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name), ISNULL(T.Phone, D.Phone)
FROM #hits H
JOIN dbo.CustomerMaster C ON C.Customer_ID = H.Customer_ID
JOIN dbo.DivisionMaster D ON D.Division_ID = H.Division_ID
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = H.Contact_ID
COMMIT
GO
