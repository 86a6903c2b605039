#include "matching/criteria/AdvancedCriterion.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "matching/criteria/ChangeColumn.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/CriterionText.h"

namespace
{
enum ColumnKey { PostalCode = 70, ServiceArea = 73, CareerArea = 128, WeeklyHours = 172, ResidencePostalCode = 189 };
// Compared by the database with more than one look at an employee.
const QStringList Special{"265", "266", "281"};
constexpr char OfSchedule[] = "266"; // makes sense for scheduled orders alone

bool IsPostalCode(const QString &column)
{
    return column.toInt() == PostalCode || column.toInt() == ResidencePostalCode;
}

QString KeyTypeOf(const QString &column)
{
    return column.toInt() == ServiceArea ? "T" : column.toInt() == CareerArea ? "P" : "";
}
} // namespace

TfrmQuillonAdvancedCriteria::TfrmQuillonAdvancedCriteria(const QString &match, const QString &orderId,
                                                         const QString &sequence, const QString &columnKey)
    : FMatch(match), FOrderID(orderId), FSequence(sequence), FColumnKey(columnKey)
{
    SetScreenID("UM08");
    SetCaption("Quillon - Advanced Criteria");
    resize(Scaled(600, this), Scaled(540, this)); // room for a column of two parts
    for (int part = 1; part <= 3; ++part)
        Parts.emplace_back(*this, part);
    static constexpr const char *names[] = {"radRequired", "radGroup1", "radGroup2", "radGroup3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        Groups[i] = Own<TJexRadioButton>(names[i]);
}

// As the agency calls them.
QList<TfrmQuillonAdvancedCriteria::TColumn> TfrmQuillonAdvancedCriteria::ReadColumns() const
{
    const bool isScheduled = db1->DoesTableRowExist("ORDER_SCHEDULE", Sql("ORDER_ID = ?", FOrderID));
    std::map<QString, QString> custom = CustomCriteriaNames();
    QList<TColumn> columns;
    for (const TNamedRow &row : db1->Rows(Sql("EXECUTE JexQuillon_QuillonCOLUMN_SELECT ?, ?", FOrderID, HideDOTs)))
        if (row.Text("ColumnKey") != QLatin1String(OfSchedule) || isScheduled)
            columns.append(
                {row.Text("ColumnKey"), row.Text("Category"),
                 custom.contains(row.Text("ColumnKey")) ? custom.at(row.Text("ColumnKey")) : row.Text("Label"),
                 row.Text("SearchDataType"), row.Text("SearchIOTable"), row.Flag("IsBetweenDriven"),
                 row.Flag("SecondCriteriaBetweenDriven")});
    return columns;
}

// ---- Design

void TfrmQuillonAdvancedCriteria::Design()
{
    Page page(Content());
    Page &column = page.Group(" Criteria ");
    Column.Design(column, "C&ategory", "C&riteria");
    Column.OnChosen = [this] { ShowColumn(); };
    for (TCriterionField &part : Parts) {
        part.Design(column);
        part.OnCondition = [this] { ShowGroups(); };
    }
    Page &schedule = column.Panel(pnlSchedule);
    schedule.Add(pbCreateCustomSchedule).OnClick([this] { MakeSchedule(); });
    schedule
        .Add(
            new QLabel,
            "Note: Only employees who have calendar schedules set up on the employee master will be returned in these search results.")
        ->setWordWrap(true);

    Page &groups = page.Group(" Group ").Row();
    static constexpr const char *captions[] = {"Re&quired", "Group &1", "Group &2", "Group &3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        groups.Add(Groups[i], captions[i]).CaptionRight().InGroup(9).NotSaved();
}

// ---- Showing

void TfrmQuillonAdvancedCriteria::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FColumns = ReadColumns();
    Groups[0]->SetStateWithNoEvent(true);
    Column.SetColumns(FColumns);
    if (!FColumnKey.isEmpty())
        ShowCriterion();
}

void TfrmQuillonAdvancedCriteria::ShowCriterion()
{
    const TNamedRow stored = db1->Row(Sql("SELECT Group_Number, Condition, DataValue FROM WORK_QuillonCriteriaAdvance "
                                          "WHERE QuillonKey = ? AND Column_ID = ? AND Sequence = ?",
                                          FMatch, FColumnKey, FSequence));
    if (stored.Text("Condition").isEmpty() || !Column.Choose(FColumnKey))
        throw Exception("This criterion no longer exists.");
    const bool isCombined = FColumn->DataType.startsWith("COMBO-");
    for (std::size_t i = 0; i < Parts.size(); ++i) {
        const int place = int(i);
        const auto own = [&](const QString &text) {
            return isCombined ? text.section('*', place, place) : i == 0 ? text : QString();
        };
        Parts[i].Show(own(stored.Text("Condition")), own(stored.Text("DataValue")));
    }
    Groups[std::size_t(qBound(0, stored.Number("Group_Number"), 3))]->SetStateWithNoEvent(true);
    Column.SetEnabled(false);
    ShowGroups();
}

void TfrmQuillonAdvancedCriteria::ShowColumn()
{
    if (Column.Chosen() < 0)
        return;
    FColumn = &FColumns[Column.Chosen()];
    const QString combined = "COMBO-";
    const bool isCombined = FColumn->DataType.startsWith(combined);
    const QStringList types =
        isCombined ? FColumn->DataType.mid(combined.size()).split('*') : QStringList{FColumn->DataType};
    for (int i = 0; i < int(Parts.size()); ++i)
        Parts[std::size_t(i)].SetColumn(
            {.DataType = types.value(i),
             .CodeTable = FColumn->CodeTables.section('*', i, i),
             .KeyType = KeyTypeOf(FColumn->Key),
             .IsBetweenDriven = i == 0 ? FColumn->IsBetweenDriven : i == 1 && FColumn->SecondIsBetweenDriven,
             .MayBeRadius = i == 0 && IsPostalCode(FColumn->Key)});
    if (FColumn->Key.toInt() == WeeklyHours && FColumnKey.isEmpty()) {
        const QString hours =
            db1->ExecuteCommand(Sql("SELECT Schedule_Weekly_Hours FROM OrderMaster WHERE Order_ID = ?", FOrderID));
        Parts[0].Show(">=", hours.isEmpty() ? "40" : hours);
    } else if (FColumn->DataType == u"PERCENTMATCH") {
        Parts[0].Show(">=", "100");
    } else if (FColumn->DataType == u"CUSTOMERID" && FColumnKey.isEmpty()) {
        Parts[0].Show("=",
                      db1->ExecuteCommand(Sql("SELECT Customer_ID FROM OrderMaster WHERE Order_ID = ?", FOrderID)));
    }
    SetVisible(pnlSchedule, FColumn->DataType == u"CUSTOMSCHEDULE");
    SetEnabled(pbCreateCustomSchedule, MayOpen(TLoader::LoadAdvancedScheduleManager));
    pbCreateCustomSchedule->setText(FColumnKey.isEmpty() ? "Create Custom Schedule" : "Edit Custom Schedule");
    ShowGroups();
}

// What the database compares is always required. A further group makes sense once there is one before it.
void TfrmQuillonAdvancedCriteria::ShowGroups()
{
    const int highest = db1->ExecuteCommand(Sql("SELECT MAX(Group_Number) FROM WORK_QuillonCriteriaAdvance "
                                                "WHERE QuillonKey = ?",
                                                FMatch))
                            .toInt();
    SetVisible(Groups[0]->parentWidget(), !IsSpecial());
    for (int group = 0; group < int(Groups.size()); ++group)
        SetVisible(Groups[std::size_t(group)], !IsSpecial() && group <= std::max(1, highest + 1));
    if (IsSpecial())
        Groups[0]->SetStateWithNoEvent(true);
}

bool TfrmQuillonAdvancedCriteria::IsSpecial() const
{
    return FColumn && (Special.contains(FColumn->Key) || Parts[0].Condition() == u"RADIUS");
}

void TfrmQuillonAdvancedCriteria::MakeSchedule()
{
    OpenScreen(TLoader::LoadAdvancedScheduleManager, {.Key = FOrderID, .Context = "MATCH", .Modal = true});
}

// ---- Saving

bool TfrmQuillonAdvancedCriteria::MayBeSaved()
{
    return std::ranges::all_of(Parts, [](const TCriterionField &part) { return part.Valid(); });
}

bool TfrmQuillonAdvancedCriteria::Save()
{
    QStringList conditions, values;
    for (const TCriterionField &part : Parts) {
        if (!part.Condition().isEmpty()) {
            conditions << part.Condition();
            values << part.Value();
        }
    }
    if (FColumn->DataType == u"CUSTOMSCHEDULE")
        values = {"Custom Schedule"};
    const int group =
        int(std::ranges::find_if(Groups, [](const auto *one) { return one->GetChecked(); }) - Groups.begin());
    const QString condition = conditions.join('*'), value = values.join('*');
    if (FColumnKey.isEmpty())
        db1->ExecuteCommand(Sql("INSERT INTO WORK_QuillonCriteriaAdvance (QuillonKey, Bitmap, Sequence, Column_ID, "
                                "Group_Number, Condition, DataValue, IsSpecialCriteria) "
                                "SELECT ?, 1031, ISNULL(MAX(Sequence), 0) + 1, ?, ?, ?, ?, ? "
                                "FROM WORK_QuillonCriteriaAdvance WHERE QuillonKey = ?",
                                FMatch, FColumn->Key, group, condition, value, IsSpecial(), FMatch));
    else
        db1->ExecuteCommand(
            Sql("UPDATE WORK_QuillonCriteriaAdvance "
                "SET Group_Number = ?, Condition = ?, DataValue = ?, IsSpecialCriteria = ?, Bitmap = CASE Bitmap "
                "WHEN 1031 THEN 1031 ELSE 1030 END WHERE QuillonKey = ? AND Column_ID = ? AND Sequence = ?",
                group, condition, value, IsSpecial(), FMatch, FColumnKey, FSequence));
    return true;
}
