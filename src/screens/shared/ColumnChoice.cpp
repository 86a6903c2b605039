#include "screens/shared/ColumnChoice.h"

#include "controls/layout/Page.h"
#include "platform/forms/Form.h"

TColumnChoice::TColumnChoice(TForm &screen)
    : pdcbCategory(screen.Own<TJexCombo>("pdcbCategory")), pdcbColumn(screen.Own<TJexCombo>("pdcbColumn"))
{
}

void TColumnChoice::Design(Page &page, const QString &categoryCaption, const QString &columnCaption)
{
    page.Add(pdcbCategory, categoryCaption).NoClear().NotSaved().Width(320).OnClick([this] { ShowColumns(); });
    page.Add(pdcbColumn, columnCaption).NoClear().NotSaved().Width(320).OnClick([this] { Fire(OnChosen); });
}

void TColumnChoice::ShowCategories()
{
    QStringList categories;
    for (const TColumn &column : FColumns)
        if (!categories.contains(column.Category))
            categories << column.Category;
    pdcbCategory->SetItems(categories);
    pdcbCategory->SetItemIndex(0);
    ShowColumns();
}

void TColumnChoice::ShowColumns()
{
    QStringList labels;
    for (const TColumn &column : FColumns)
        if (column.Category == pdcbCategory->GetEditText())
            labels << column.Label;
    pdcbColumn->SetItems(labels);
    pdcbColumn->SetItemIndex(0);
    Fire(OnChosen);
}

bool TColumnChoice::Choose(const QString &key)
{
    const auto column = std::ranges::find(FColumns, key, &TColumn::Key);
    if (column == FColumns.end())
        return false;
    pdcbCategory->SelectItem(column->Category);
    ShowColumns();
    pdcbColumn->SelectItem(column->Label);
    Fire(OnChosen);
    return true;
}

int TColumnChoice::Chosen() const
{
    const auto column = std::ranges::find_if(FColumns, [this](const TColumn &one) {
        return one.Category == pdcbCategory->GetEditText() && one.Label == pdcbColumn->GetEditText();
    });
    return column == FColumns.end() ? -1 : int(column - FColumns.begin());
}

void TColumnChoice::SetEnabled(bool enabled)
{
    ::SetEnabled(pdcbCategory, enabled);
    ::SetEnabled(pdcbColumn, enabled);
}
