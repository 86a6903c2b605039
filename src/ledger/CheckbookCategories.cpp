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
    for (const QStringList &row :
         database.GetRows("SELECT Code, Description, Account, Subaccount FROM GL_CHECKBOOK_CATEGORY ORDER BY Code"))
        FCategories.push_back({JexStrToInt(row[0]), row[1], JexStrToInt(row[2]), JexStrToInt(row[3])});
}

const TGLCheckbookCategory *TGLCheckbookCategoryList::CategoryByName(const QString &name) const
{
    const auto found = std::find_if(FCategories.begin(), FCategories.end(), [&](const TGLCheckbookCategory &category) {
        return category.Description.compare(name, Qt::CaseInsensitive) == 0;
    });
    return found == FCategories.end() ? nullptr : &*found;
}
