#include "ledger/setup/CodeList.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

constexpr int NewCodeLength = 3;

TGLCodeList::TGLCodeList(const char *table, const char *page, const char *procedure)
    : TSetupForm("GL80", QString(GLConfigurationTitle) + page, procedure, "Code"), FTable(table)
{
}

void TGLCodeList::DesignCode(Page &page, QWidget *place)
{
    page.Add(pdeCode, "Code", "Code").Length(NewCodeLength).Width(100);
    page.New<TJexxEdit>("pdeDescription", "Description", "Description").Length(50).Required();
    page.Add(pdckDefault, "Default", "IsDefault");
    FParts.push_back({.Table = FTable, .Fields = place, .Key = [this] { return TTableRecord{{"Code", FKey}}; }});
}

void TGLCodeList::Loaded()
{
    pdeCode->SetMaxLength(std::max(NewCodeLength, int(FKey.size()))); // stored ones may be longer
    pdeCode->LoadValue(FKey);
}

void TGLCodeList::EditBegins(int)
{
    pdeCode->A_IncludeWhenSave = !AddingRecord(); // a new one is stored as the key
}

void TGLCodeList::ShowMode()
{
    SetEnabled(pdeCode, !Browsing());
}

bool TGLCodeList::MayBeSaved(int)
{
    const QString code = pdeCode->GetEditText();
    if (code.isEmpty())
        return Refuse("Please enter a code.", pdeCode);
    if (!AddingRecord() && code.compare(FKey, Qt::CaseInsensitive) == 0)
        return true;
    return !db1->DoesTableRowExist(FTable, Sql("Code = ?", code)) || Refuse(AlreadyUsed("code", code), pdeCode);
}

void TGLCodeList::SaveRelated(int)
{
    FKey = pdeCode->GetEditText();
    if (pdckDefault->GetChecked()) // there is one
        db1->ExecuteCommand(Sql("UPDATE ? SET IsDefault = 0 WHERE Code <> ?", SqlName(FTable), FKey));
}

void TGLCodeList::DeleteRecord()
{
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE Code = ?", SqlName(FTable), FKey));
}
