#pragma once

#include "controls/fields/JexCheckbox.h"
#include "ledger/setup/Setup.h"

class Page;

// A page with a list of codes, one of which is the default. A code that nothing refers to may be renamed.
class TGLCodeList : public TSetupForm
{
protected:
    TGLCodeList(const char *table, const char *page, const char *procedure);
    void DesignCode(Page &page, QWidget *place); // code, description and default
    TJexxEdit *KeyField() const override { return pdeCode; }
    bool EditsKnownKeys() const override { return false; }
    void Loaded() override;
    void EditBegins(int part) override;
    void ShowMode() override;
    bool MayBeSaved(int part) override;
    void SaveRelated(int part) override;
    void DeleteRecord() override;

    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode");
    TJexCheckbox *pdckDefault = Own<TJexCheckbox>("pdckDefault");

private:
    const char *FTable;
};
