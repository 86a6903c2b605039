#include "orders/search/OrderSearchAdvanced.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

TfrmOrderSearchAdvancedCriteria::TfrmOrderSearchAdvancedCriteria()
{
    SetScreenID("OS04");
    SetCaption("Order Search - Advanced Criteria");
    static constexpr const char *groups[] = {"radRequired", "radGroup1", "radGroup2", "radGroup3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        Groups[i] = Own<TJexRadioButton>(groups[i]);
}

void TfrmOrderSearchAdvancedCriteria::CreateID(const QString &sequence, const QString &columnKey,
                                               const QString &searchKey)
{
    FSequence = sequence;
    FColumnKey = columnKey;
    FSearchKey = searchKey;
}

// ---- Design

void TfrmOrderSearchAdvancedCriteria::Design()
{
    resize(Scaled(600, this), Scaled(350, this)); // room for every kind of value
    Page page(Content());
    Page &column = page.Group(" Criteria ");
    Column.Design(column, "C&ategory", "C&riteria");
    Column.OnChosen = [this] { ShowColumn(); };
    Criterion.Design(column);

    Page &groups = page.Group(" Group ").Row();
    static constexpr const char *captions[] = {"Re&quired", "Group &1", "Group &2", "Group &3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        groups.Add(Groups[i], captions[i]).CaptionRight().InGroup(2);
}

// ---- Showing

void TfrmOrderSearchAdvancedCriteria::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Groups[0]->SetStateWithNoEvent(true);
    Column.SetColumns(FColumns);
    if (!FColumnKey.isEmpty())
        ShowCriterion();
    OfferGroups();
}

// A second group makes sense once there is a first one.
void TfrmOrderSearchAdvancedCriteria::OfferGroups()
{
    const int highest = db1->ExecuteCommand(Sql("SELECT MAX(Group_Number) FROM OrderSearchCriteria "
                                                "WHERE SearchKey = ? AND Criteria_Type = 'A'",
                                                FSearchKey))
                            .toInt();
    for (int group = 2; group <= 3; ++group)
        SetVisible(Groups[std::size_t(group)], highest >= group - 1);
}

void TfrmOrderSearchAdvancedCriteria::ShowCriterion()
{
    const TNamedRow stored =
        db1->Row(Sql("SELECT Group_Number, Condition, DataValue FROM OrderSearchCriteria "
                     "WHERE SearchKey = ? AND Criteria_Type = 'A' AND Column_ID = ? AND Sequence = ?",
                     FSearchKey, FColumnKey, FSequence));
    if (stored.Text("Condition").isEmpty() || !Column.Choose(FColumnKey))
        throw Exception("This criterion no longer exists.");
    Criterion.Show(stored.Text("Condition"), stored.Text("DataValue"));
    Groups[std::size_t(qBound(0, stored.Number("Group_Number"), 3))]->SetStateWithNoEvent(true);
    Column.SetEnabled(false);
}

void TfrmOrderSearchAdvancedCriteria::ShowColumn()
{
    if (Column.Chosen() < 0)
        return;
    FColumn = &FColumns[std::size_t(Column.Chosen())];
    const QString &type = FColumn->DataType;
    Criterion.SetColumn({.DataType = type == u"STRING" ? "TEXT" : type,
                         .CodeTable = FColumn->CodeTable,
                         .IsBetweenDriven = FColumn->IsBetweenDriven,
                         .Proposed = type == u"FLOAT" ? ">=" : "="});
}

// ---- Saving

bool TfrmOrderSearchAdvancedCriteria::Save()
{
    const auto group = std::ranges::find_if(Groups, [](const auto *button) { return button->GetChecked(); });
    if (!FColumnKey.isEmpty())
        db1->ExecuteCommand(Sql("DELETE FROM OrderSearchCriteria "
                                "WHERE SearchKey = ? AND Criteria_Type = 'A' AND Column_ID = ? AND Sequence = ?",
                                FSearchKey, FColumnKey, FSequence));
    db1->ExecuteCommand(Sql(
        "INSERT INTO OrderSearchCriteria (SearchKey, Sequence, Column_ID, Criteria_Type, Group_Number, Condition, "
        "DataValue) SELECT ?, ISNULL(MAX(Sequence), 0) + 21, ?, 'A', ?, ?, ? FROM OrderSearchCriteria "
        "WHERE SearchKey = ?",
        FSearchKey, FColumn->Key, int(group - Groups.begin()), Criterion.Condition(), Criterion.Value(), FSearchKey));
    return true;
}
