#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "orders/master/BoardPosting.h"

class TTabSheet;

// The page of an order that publishes it on the agency's web portal, and lists who has applied there. What is chosen
// for the posting happens with the next save of the order.
class TJobPosting
{
public:
    explicit TJobPosting(TOrderForm &order);
    void Design(TTabSheet *page, bool withCompany = false); // at the job board
    void Load();                                            // after the order's fields
    void Show();                                            // when the page comes forward
    void BecomeNew();                                       // of a copy, which nobody has posted
    enum TAction { None, Submit, Post, Remove };
    void Choose(TAction action);
    TAction Pending() const { return FPending; }
    void Send();                   // after the save
    QString LostWithOrder() const; // what somebody who deletes the order should know

    TJexGridSQL *gridApplied;
    QLabel *lblState;
    TJexxEdit *pdeTitle;

private:
    void DesignJob(Page &group);
    void DesignPortal(Page &group);
    void MakeMenus();
    void ShowState();
    void FillSubCategories();
    void TakeDefaults();
    void AddToMatch();
    QString Applicant() const;

    TOrderForm &FOrder;
    TBoardPosting FBoard{FOrder};
    TJexxMemo *pdmExperience;
    TJexCheckbox *pdckSponsorship, *pdckRelocate;
    TJexCombo *pdcbEmployType, *pdcbCategory, *pdcbSubCategory, *pdcbEducation, *pdcbYears, *pdcbTravel, *pdcbReplyTo;
    TJexxDate *pdmeBegin, *pdmeEnd;
    TJexNumEdit *pdneRateFrom, *pdneRateTo;
    QLabel *lblLocation;
    TJexButton *pbAction;
    TJexPopupMenu *FActions, *FCommands;
    std::array<QAction *, 4> FChoices; // by TAction
    TAction FPending = None;
};
