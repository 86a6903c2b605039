#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "matching/criteria/CriteriaEngine.h"
#include "screens/bases/BaseOKCancelForm.h"

class QProgressBar;

// What a match asks of its candidates, in short. Saving it looks for them.
class TfrmQuillonQuickCriteria : public TBaseOKCancelForm
{
public:
    // Of a match, and of the order that it is for.
    explicit TfrmQuillonQuickCriteria(const TMatchRun &match);
    bool ASAPQuillonCriteria = false; // the stored criteria are run at once

    void Design() override;
    void FormShow() override;
    bool MayBeSaved() override;

    std::array<TJexxEditKey *, 2> Skills;
    TJexxEditKey *pdeDOTCode = Own<TJexxEditKey>("pdeDOTCode");
    TJexxEdit *pdeFind = Own<TJexxEdit>("pdeFind"), *pdePlacementComment = Own<TJexxEdit>("pdePlacementComment");
    TJexCombo *pdcbServiceArea = Own<TJexCombo>("pdcbServiceArea"), *pdcbStatus = Own<TJexCombo>("pdcbStatus"),
              *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexRadioButton *rbAllBranches = Own<TJexRadioButton>("rbAllBranches"),
                    *rbSpecific = Own<TJexRadioButton>("rbSpecific");
    TJexRadioButton *rbNeverAssigned = Own<TJexRadioButton>("rbNeverAssigned"),
                    *rbNotAssigned = Own<TJexRadioButton>("rbNotAssigned"),
                    *rbByCustomer = Own<TJexRadioButton>("rbByCustomer"), *rbAll = Own<TJexRadioButton>("rbAll");
    TJexCheckbox *pdckCareer = Own<TJexCheckbox>("pdckCareer"), *pdckTempToHire = Own<TJexCheckbox>("pdckTempToHire"),
                 *pdckTemporary = Own<TJexCheckbox>("pdckTemporary"), *pdckContract = Own<TJexCheckbox>("pdckContract"),
                 *pdckOther = Own<TJexCheckbox>("pdckOther");
    TJexCheckbox *pdckDNSB = Own<TJexCheckbox>("pdckDNSB"), *pdckResponses = Own<TJexCheckbox>("pdckResponses"),
                 *pdckAdd = Own<TJexCheckbox>("pdckAdd");

private:
    void DesignWhat(class Page &page);
    void DesignWhom(class Page &page);
    void DesignProgress(class Page &page);
    void ShowStored();
    void ShowStored(int column, const QString &value);
    void ShowDefaults();
    void ShowNotes();
    void ShowOther();
    void ShowBranch();
    void SaveAllQuickCriteriaInformation();
    bool ExecuteCriteria();
    QStringList Summary() const; // in words, for the advanced criteria
    void OpenAdvanced();

    TMatchRun FMatch;
    std::array<QLabel *, 2> FSkillNames;
    QLabel *FDOTName = Own<QLabel>("lblDOTCode"), *FAdvancedNote = Own<QLabel>("lblAdvanced"),
           *FWaitingNote = Own<QLabel>("lblACAWaiting"), *FEligibilityNote = Own<QLabel>("lblEligibility");
    QWidget *pnlStatus = Own<QWidget>("pnlStatus");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    QProgressBar *Gauge;
    bool CancelPressed = false;
};
