#pragma once

#include <QString>
#include <optional>
#include <vector>

class TJexDatabase;

// What an entry of a checkbook is for, and the account that it goes to.
struct TGLCheckbookCategory {
    int Code;
    QString Description;
    int Account, Subaccount;
    // The number by which bank statements name the category: 275 of "BAI Transfer in 275".
    std::optional<int> BAITransactionCode() const;
};

class TGLCheckbookCategoryList
{
public:
    void ReadFromDatabase(TJexDatabase &database);
    const TGLCheckbookCategory *CategoryByName(const QString &name) const; // in any letter case
    const std::vector<TGLCheckbookCategory> &Categories() const { return FCategories; }

private:
    std::vector<TGLCheckbookCategory> FCategories;
};
