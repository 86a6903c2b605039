#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "matching/search/Searches.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <optional>

// Where a full-text search is typed, new or as a change of an older one. Saving runs it.
class TfrmFennickCriteria : public TBaseOKCancelForm
{
public:
    TfrmFennickCriteria(const QString &searchKey, bool advanced);

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    bool MayBeSaved() override;
    QString FoundSearchKey; // the search has run

    TJexRadioButton *rbBasicSearch = Own<TJexRadioButton>("rbBasicSearch"),
                    *rbAdvancedSearch = Own<TJexRadioButton>("rbAdvancedSearch");
    TJexxEdit *pdeQuickSearchText = Own<TJexxEdit>("pdeQuickSearchText");
    TJexxMemo *pdeBooleanSearch = Own<TJexxMemo>("pdeBooleanSearch");
    TJexCheckbox *pdcbFreeTextQuery = Own<TJexCheckbox>("pdcbFreeTextQuery");
    TJexCheckbox *pdcbSearchActiveResume = Own<TJexCheckbox>("pdcbSearchActiveResume"),
                 *pdcbSearchArchiveResume = Own<TJexCheckbox>("pdcbSearchArchiveResume"),
                 *pdcbSearchBIO = Own<TJexCheckbox>("pdcbSearchBIO"),
                 *pdcbSearchHistoryComment = Own<TJexCheckbox>("pdcbSearchHistoryComment"),
                 *pdcbSearchAttachment = Own<TJexCheckbox>("pdcbSearchAttachment");
    TJexCheckbox *pdcbUseApplicationDateRange = Own<TJexCheckbox>("pdcbUseApplicationDateRange"),
                 *pdcbUseEmployeeStatus = Own<TJexCheckbox>("pdcbUseEmployeeStatus");
    TJexxDate *pdmeAppDateStart = Own<TJexxDate>("pdmeAppDateStart"),
              *pdmeAppDateEnd = Own<TJexxDate>("pdmeAppDateEnd");
    TJexCombo *pdcbStatus = Own<TJexCombo>("pdcbStatus");

private:
    std::array<std::pair<TJexCheckbox *, bool TSearchScope::*>, 5> Places() const;
    void DesignText(class Page &page);
    void DesignScope(class Page &page);
    void ShowForm(); // of the query
    void ShowLimits();
    void ShowScope(const TSearchScope &scope);
    TSearchScope Scope() const;

    const QString FSearchKey;
    const bool FAdvanced;
    TFennickSearch FSearch;
};

// Asks how a search is called in the library.
std::optional<QString> AskSearchDescription();
