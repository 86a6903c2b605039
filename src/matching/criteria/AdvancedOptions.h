#pragma once

#include "controls/fields/JexxMemo.h"
#include "screens/bases/BaseViewGridForm.h"

// The advanced criteria of a match. They are changed in a working copy, which takes their place when it is saved.
class TfrmQuillonAdvancedOptions : public TBaseViewGridForm
{
public:
    // The quick criteria stand above, in words.
    TfrmQuillonAdvancedOptions(const QString &match, const QString &orderId, const QStringList &quickCriteria);

    void Design() override;
    void FormShow() override;
    void mnuSelectClick() override; // saves
    void mnuRefreshClick() override { DoSearch(); }
    void EnableDisable() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    void AddCriterion();
    void EditCriterion();
    void DeleteCriterion();
    void DeleteAllCriteria();

    TJexxMemo *pdmQuickCriteria = Own<TJexxMemo>("pdmQuickCriteria");

private:
    void DoSearch();
    void LoadPrettyNames(int row);
    bool GroupsAreComplete();
    QString CurrentColumn() const;

    const QString FMatch, FOrderID;
    const QStringList FQuickCriteria;
    TMenuItem *FEdit, *FDelete, *FDeleteAll;
};
