#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "matching/career/CareerPlacement.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

// What is planned and what was done with a candidate of a career order, and with the order's contact.
class TFormProcessManager : public TBaseOKCancelForm
{
public:
    TFormProcessManager(const TCareerCandidate &candidate, bool fallOff);

    void Design() override;
    void FormShow() override;

private:
    struct TSide { // the candidate's page, or the contact's
        const char *Name, *Grid, *History;
        QString Key;
        TTabSheet *Page;
        QLabel *Who;
        TJexRadioButton *ItemsOfOrder, *AllItems, *HistoryOfOrder, *AllHistory;
        TJexGridSQL *Items;
        TJexCombo *Event;
        TJexxMemo *Comments;
    };
    void DesignSide(TSide &side);
    void ShowItems(const TSide &side);
    void ShowHistory(const TSide &side);
    void Refresh();
    void Then(const std::function<void()> &work); // and shows what has become of it

    const TCareerCandidate FCandidate;
    const bool FFallOff;
    TPageControl *FPages = Own<TPageControl>("pcProcess");
    std::vector<TSide> FSides;
    QLabel *LabelResponseText = Own<QLabel>("LabelResponseText");
};
