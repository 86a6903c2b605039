#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexCombo.h"
#include "controls/JexGridSQL.h"
#include "controls/JexNumEdit.h"
#include "controls/JexPopupMenu.h"
#include "controls/JexxDate.h"
#include "controls/JexxEdit.h"
#include "controls/JexxMemo.h"

class Page;
class TOrderForm;
class TTabSheet;

// The page of an order that publishes it on the agency's web portal, and lists who has applied there. What is chosen
// for the posting happens with the next save of the order.
class TJobPosting
{
public:
    explicit TJobPosting(TOrderForm &order);
    void Design(TTabSheet *page);
    void Load(); // after the order's fields
    void Show(); // when the page comes forward
    enum TAction { None, Submit, Post, Remove };
    void Choose(TAction action);
    TAction Pending() const { return FPending; }
    void Send(); // after the save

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
