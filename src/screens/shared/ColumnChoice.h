#pragma once

#include "controls/fields/JexCombo.h"

class Page;
class TForm;

// A column to search by or to show, out of a long catalogue: first its category, then its name.
class TColumnChoice
{
public:
    explicit TColumnChoice(TForm &screen);
    void Design(Page &page, const QString &categoryCaption, const QString &columnCaption);
    // Of anything with a Key, a Category and a Label. The first one is chosen.
    template <class Columns> void SetColumns(const Columns &columns)
    {
        FColumns.clear();
        for (const auto &column : columns)
            FColumns.append({column.Key, column.Category, column.Label});
        ShowCategories();
    }
    bool Choose(const QString &key); // false when there is no such column
    int Chosen() const;              // its place in the catalogue, -1 without one
    void SetEnabled(bool enabled);
    std::function<void()> OnChosen;

    TJexCombo *pdcbCategory, *pdcbColumn;

private:
    struct TColumn {
        QString Key, Category, Label;
    };
    void ShowCategories();
    void ShowColumns();
    QList<TColumn> FColumns;
};
