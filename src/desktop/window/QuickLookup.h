#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseViewGridForm.h"

// "Quick Lookup": one field that searches all records of the front office. Each row opens its record and offers the
// commands of its kind.
class TfrmQuickLookup : public TBaseViewGridForm
{
public:
    explicit TfrmQuickLookup(QWidget *parent = nullptr);

    void FormCreate() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { btnSearchClick(); }
    void EnableDisable() override;
    void btnSearchClick();

    TJexCombo *pdcbSearch = Own<TJexCombo>("pdcbSearch");
    TJexButton *btnSearch = Own<TJexButton>("btnSearch");
    TJexCheckbox *pdckShowSearchTipsWindow = Own<TJexCheckbox>("pdckShowSearchTipsWindow");

private:
    struct Kind;
    static const std::vector<Kind> &Kinds();
    const Kind *KindOfRow() const;
    QString KeyOf(const Kind &kind) const;
    void MakeMenus();
    void OfferCommands(); // of the current row
    void Run(const Kind &kind, int command);
    void ShowTips();

    std::vector<TJexPopupMenu *> FMenus; // one for each kind
    const Kind *FOffered = nullptr;
};
