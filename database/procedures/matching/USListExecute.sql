IF OBJECT_ID('dbo.USListExecute', 'P') IS NOT NULL DROP PROCEDURE dbo.USListExecute
GO
-- Fills a prospect list: contacts for whom all required criteria hold and, of each optional group, one at least. Expanded
-- lists take all contacts of the customers found; merging ones keep what they have.
CREATE PROCEDURE dbo.USListExecute @list int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @expanded int, @merge int, @withOrders int
SELECT @expanded = IsExpanded, @merge = IsMerge FROM dbo.USList WHERE USListKey = @list
SELECT L.*, CASE L.Condition WHEN 'CONTAINS' THEN '%' + dbo.LikeText(L.ConditionValue) + '%' WHEN 'BEGINS' THEN dbo.LikeText(L.ConditionValue) + '%' ELSE dbo.LikeText(L.ConditionValue) END AS Pattern
INTO #criteria FROM dbo.USListCriteria L WHERE L.USListKey = @list
SET @withOrders = CASE WHEN EXISTS (SELECT * FROM #criteria WHERE USCriteriaKey IN (4, 40, 41, 42, 43, 44)) THEN 1 ELSE 0 END
SELECT C.Customer_ID, D.Division_ID, T.Contact_ID, O.Order_ID, K.Grouping, COUNT(*) AS Holds
INTO #found
FROM dbo.CustomerMaster C
JOIN dbo.DivisionMaster D ON D.Customer_ID = C.Customer_ID AND D.is_hidden = 0
LEFT JOIN dbo.ContactMaster T ON T.Division_ID = D.Division_ID AND T.INACTIVE = 0
LEFT JOIN dbo.OrderMaster O ON O.Division_ID = D.Division_ID AND @withOrders = 1
JOIN #criteria K ON K.USCriteriaKey = 1 AND (EXISTS (SELECT * FROM dbo.DivisionTargetSkill X WHERE X.Division_ID = D.Division_ID AND X.Skill_ID LIKE K.Pattern))
  OR K.USCriteriaKey = 2 AND (C.Industry_Code LIKE K.Pattern OR D.Industry_Code LIKE K.Pattern)
  OR K.USCriteriaKey = 3 AND (EXISTS (SELECT * FROM dbo.DivisionTargetDOT X WHERE X.Division_ID = D.Division_ID AND X.DOT_Code LIKE K.Pattern))
  OR K.USCriteriaKey = 4 AND (O.Service_Area LIKE K.Pattern)
  OR K.USCriteriaKey = 6 AND (C.Customer_Name LIKE K.Pattern)
  OR K.USCriteriaKey = 7 AND (D.PostalCode LIKE K.Pattern)
  OR K.USCriteriaKey = 8 AND (D.PostalCode BETWEEN K.ConditionValue AND K.ConditionValue2 + '~')
  OR K.USCriteriaKey = 10 AND (EXISTS (SELECT * FROM dbo.ContactEventDetail X WHERE X.Contact_ID = T.Contact_ID AND X.Event_ID = K.ConditionValue))
  OR K.USCriteriaKey = 11 AND (T.Title LIKE K.Pattern)
  OR K.USCriteriaKey = 12 AND (T.UserOwner LIKE K.Pattern)
  OR K.USCriteriaKey = 20 AND (D.Sales_Level LIKE K.Pattern)
  OR K.USCriteriaKey = 21 AND (D.Branch_ID LIKE K.Pattern)
  OR K.USCriteriaKey = 22 AND (D.User_Service LIKE K.Pattern)
  OR K.USCriteriaKey = 23 AND (D.User_Sales LIKE K.Pattern)
  OR K.USCriteriaKey = 24 AND (D.User_Defined_1 LIKE K.Pattern)
  OR K.USCriteriaKey = 25 AND (D.User_Defined_2 LIKE K.Pattern)
  OR K.USCriteriaKey = 26 AND (D.User_Defined_3 LIKE K.Pattern)
  OR K.USCriteriaKey = 27 AND (D.City LIKE K.Pattern)
  OR K.USCriteriaKey = 28 AND (D.StateCode LIKE K.Pattern)
  OR K.USCriteriaKey = 29 AND (D.Phone LIKE K.Pattern)
  OR K.USCriteriaKey = 40 AND (O.Client_Job_Title LIKE K.Pattern)
  OR K.USCriteriaKey = 41 AND (O.Billing_Code LIKE K.Pattern)
  OR K.USCriteriaKey = 42 AND (O.Position_Title LIKE K.Pattern)
  OR K.USCriteriaKey = 43 AND (O.WCCode LIKE K.Pattern)
  OR K.USCriteriaKey = 44 AND (O.User_Owner LIKE K.Pattern)
  OR K.USCriteriaKey = 45 AND (C.UserDefined1 LIKE K.Pattern)
  OR K.USCriteriaKey = 46 AND (C.UserDefined2 LIKE K.Pattern)
  OR K.USCriteriaKey = 47 AND (C.UserDefined3 LIKE K.Pattern)
  OR K.USCriteriaKey = 48 AND (C.Source LIKE K.Pattern)
  OR K.USCriteriaKey = 49 AND (T.user_defined_1 LIKE K.Pattern)
  OR K.USCriteriaKey = 50 AND (T.user_defined_2 LIKE K.Pattern)
  OR K.USCriteriaKey = 51 AND (EXISTS (SELECT * FROM dbo.DivisionProject X WHERE X.Division_ID = D.Division_ID AND X.ProjectMonth LIKE K.Pattern))
  OR K.USCriteriaKey = 52 AND (T.user_defined_3 LIKE K.Pattern)
GROUP BY C.Customer_ID, D.Division_ID, T.Contact_ID, O.Order_ID, K.Grouping
SELECT F.Customer_ID, F.Division_ID, F.Contact_ID, MAX(F.Order_ID) AS Order_ID
INTO #hits
FROM #found F
WHERE F.Grouping = 0 AND F.Holds = (SELECT COUNT(*) FROM #criteria WHERE Grouping = 0)
  AND NOT EXISTS (SELECT * FROM #criteria K WHERE K.Grouping > 0 AND NOT EXISTS (
    SELECT * FROM #found G WHERE G.Grouping = K.Grouping AND G.Division_ID = F.Division_ID AND ISNULL(G.Contact_ID, '') = ISNULL(F.Contact_ID, '') AND ISNULL(G.Order_ID, '') = ISNULL(F.Order_ID, '')))
GROUP BY F.Customer_ID, F.Division_ID, F.Contact_ID
IF @expanded = 1
  INSERT INTO #hits (Customer_ID, Division_ID, Contact_ID)
  SELECT D.Customer_ID, D.Division_ID, T.Contact_ID FROM dbo.ContactMaster T JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID
  WHERE T.INACTIVE = 0 AND D.Customer_ID IN (SELECT Customer_ID FROM #hits) AND T.Contact_ID NOT IN (SELECT Contact_ID FROM #hits WHERE Contact_ID IS NOT NULL)
IF ISNULL(@merge, 0) = 0 DELETE dbo.USListResult WHERE USListKey = @list
INSERT INTO dbo.USListResult (USListKey, CustomerKey, DivisionKey, ContactKey, OrderKey, CustomerName, DivisionName, ContactName, Phone)
SELECT @list, H.Customer_ID, H.Division_ID, H.Contact_ID, H.Order_ID, C.Customer_Name, D.Division_Name, RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name), ISNULL(T.Phone, D.Phone)
FROM #hits H JOIN dbo.CustomerMaster C ON C.Customer_ID = H.Customer_ID JOIN dbo.DivisionMaster D ON D.Division_ID = H.Division_ID LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = H.Contact_ID
WHERE NOT EXISTS (SELECT * FROM dbo.USListResult R WHERE R.USListKey = @list AND R.DivisionKey = H.Division_ID AND ISNULL(R.ContactKey, '') = ISNULL(H.Contact_ID, ''))
GO
