#include "ledger/CheckbookCategories.h"

#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"

#include <algorithm>

std::optional<int> TGLCheckbookCategory::BAITransactionCode() const
{
    const int code = Description.startsWith(u"BAI ") ? JexStrToInt(GetLastToken(Description.trimmed(), u' ')) : 0;
    return code > 0 ? std::optional(code) : std::nullopt;
}

void TGLCheckbookCategoryList::ReadFromDatabase(TJexDatabase &database)
{
    FCategories.clear();
    for (const TNamedRow &row :
         database.Rows("SELECT Code, Description, Account, Subaccount FROM GL_CHECKBOOK_CATEGORY ORDER BY Code"))
        FCategories.push_back({int(row.Number("Code")), row.Text("Description"), int(row.Number("Account")),
                               int(row.Number("Subaccount"))});
}

const TGLCheckbookCategory *TGLCheckbookCategoryList::CategoryByName(const QString &name) const
{
    const auto found = std::find_if(FCategories.begin(), FCategories.end(), [&](const TGLCheckbookCategory &category) {
        return category.Description.compare(name, Qt::CaseInsensitive) == 0;
    });
    return found == FCategories.end() ? nullptr : &*found;
}
