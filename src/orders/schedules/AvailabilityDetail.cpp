#include "orders/schedules/AvailabilityDetail.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Shown.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/orders.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
// For the sample: a day with periods. Without any the screen asks for one at once.
QString NextFriday()
{
    const QDate today = QDate::currentDate();
    return today.addDays((7 + Qt::Friday - today.dayOfWeek()) % 7).toString("M/d/yyyy");
}

// The key is the employee, the context the day.
const ScreenEntered Entered{{.Loader = TLoader::LoadEmployeeAvailabilityDetail,
                             .ScreenID = "EM12",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (!request.Key.isEmpty() && g_wq.NewWindow() >= 0)
                                         MakeDialog<TfrmEmployeeAvailabilityDetail>(
                                             request.Key, JexStrToDate(request.Context, Today()))
                                             ->ShowModal();
                                 },
                             .Sample = {.Key = "00000010", .Context = NextFriday()},
                             .Of = KeyOf("EM")}};

// How many slots a mask has available in a row from its beginning, or up to its end. A whole day is no part of the day
// beside it.
int SlotsAtStart(const QString &mask)
{
    const auto end = mask.indexOf(TimeSlotUnAvailable);
    return int(std::max<qsizetype>(0, end));
}

int SlotsAtEnd(const QString &mask)
{
    const auto last = mask.lastIndexOf(TimeSlotUnAvailable);
    return last < 0 ? 0 : int(mask.size() - 1 - last);
}

QString Slots(int count, QChar slot)
{
    return QString(count, slot);
}
} // namespace

TfrmEmployeeAvailabilityDetail::TfrmEmployeeAvailabilityDetail(const QString &employeeId, QDate day, bool noYesterday)
    : FEmployeeID(employeeId), FDay(day), FNoYesterday(noYesterday)
{
    CheckForChanges();
    SetScreenID("EM12");
    SetTitle(GetEmployeeFullName(employeeId) + "'s availability on " + DateText(day));
    resize(Scaled(560, this), Scaled(noYesterday ? 240 : 340, this));
    FNew = mnuMain->Insert(2, "New", 0, [this] { Pick(nullptr); });
    FEdit = mnuMain->Insert(3, "Edit", 0, [this] { Pick(Selected()); });
    FDelete = mnuMain->Insert(4, "Delete", 0, [this] { Delete(); });
}

void TfrmEmployeeAvailabilityDetail::Design()
{
    Page page(Content());
    page.Add(lbxPeriods);
    page.Add(lblYesterday, "This time period starts on the previous day, so it cannot be edited from this screen");
    page.Add(btnYesterday, "Yesterday").Hint("Edit yesterday's schedule").OnClick([this] { Yesterday(); });
    On(lbxPeriods, &QListWidget::currentRowChanged, [this](int) { EnableDisable(); });
    On(lbxPeriods, &QListWidget::itemDoubleClicked, [this](QListWidgetItem *) { mnuMain->Click(FEdit); });
}

void TfrmEmployeeAvailabilityDetail::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Load();
    lbxPeriods->setFocus();
    FNew->SetEnabled(HereIAm1->MaySave());
    if (FPeriods.empty() && HereIAm1->MaySave()) // once it is on the screen
        Later(this, [this] { Pick(nullptr); });
}

// ---- The periods

void TfrmEmployeeAvailabilityDetail::Load()
{
    const auto mask = [this](int later) { return GetBitmask(*db1, FEmployeeID, FDay.addDays(later)); };
    const QString before = mask(-1), day = mask(0), after = mask(1);
    const int evening = day.startsWith(TimeSlotAvailable) ? SlotsAtEnd(before) : 0;
    const int morning = day.endsWith(TimeSlotAvailable) ? SlotsAtStart(after) : 0;
    FMask = Slots(ONE_DAY_BITMASK_LENGTH - evening, TimeSlotUnAvailable) + Slots(evening, TimeSlotAvailable) + day +
            Slots(morning, TimeSlotAvailable) + Slots(ONE_DAY_BITMASK_LENGTH - morning, TimeSlotUnAvailable);
    FStored = FMask;
    FillList();
}

void TfrmEmployeeAvailabilityDetail::FillList(int selectedStart)
{
    FPeriods.clear();
    lbxPeriods->clear();
    const QString mask = FMask + TimeSlotUnAvailable;
    for (auto start = mask.indexOf(TimeSlotAvailable); start >= 0;) {
        const auto end = mask.indexOf(TimeSlotUnAvailable, start);
        const TTimePeriod period(IndexToTime(int(start) + 1, FDay), IndexToTime(int(end) + 1, FDay), FDay);
        const bool isYesterdays = period.FStartTime.Date() < FDay;
        auto *item = new QListWidgetItem(
            period.TimeRange() + (isYesterdays ? " (" + DateText(period.FStartTime.Date()) + ")" : QString()),
            lbxPeriods);
        if (isYesterdays)
            item->setForeground(Qt::gray);
        FPeriods.push_back(period);
        if (selectedStart ? period.FStartIndex == selectedStart : !isYesterdays && lbxPeriods->currentRow() < 0)
            lbxPeriods->setCurrentItem(item);
        start = mask.indexOf(TimeSlotAvailable, end);
    }
    if (lbxPeriods->currentRow() < 0)
        lbxPeriods->setCurrentRow(0);
    EnableDisable();
}

const TTimePeriod *TfrmEmployeeAvailabilityDetail::Selected() const
{
    const int row = lbxPeriods->currentRow();
    return row >= 0 && row < int(FPeriods.size()) ? &FPeriods[std::size_t(row)] : nullptr;
}

bool TfrmEmployeeAvailabilityDetail::MayChange() const
{
    return HereIAm1->MaySave() && Selected() && Selected()->FStartIndex > ONE_DAY_BITMASK_LENGTH;
}

void TfrmEmployeeAvailabilityDetail::EnableDisable()
{
    FEdit->SetEnabled(MayChange());
    FDelete->SetEnabled(MayChange() && HereIAm1->MayDelete());
    const bool isYesterdays = Selected() && !MayChange() && !FNoYesterday;
    SetEnabled(btnYesterday, isYesterdays);
    SetVisible(lblYesterday, isYesterdays);
}

// ---- Changing

void TfrmEmployeeAvailabilityDetail::Mark(const TTimePeriod &period, QChar slot)
{
    for (int index = period.FStartIndex; index <= period.FEndIndex; ++index)
        FMask[index - 1] = slot;
}

void TfrmEmployeeAvailabilityDetail::Pick(const TTimePeriod *before)
{
    const QTime morning(8, 0);
    const auto hours = EditAvailability(FDay, before ? before->FStartTime.Time() : morning,
                                        before ? before->FEndTime.Time() : morning);
    if (!hours)
        return;
    if (before)
        Mark(*before, TimeSlotUnAvailable);
    const TTimePeriod period({FDay, hours->Start}, {FDay, hours->End}, FDay);
    Mark(period, TimeSlotAvailable);
    FillList(period.FStartIndex);
}

void TfrmEmployeeAvailabilityDetail::Delete()
{
    const int row = lbxPeriods->currentRow();
    Mark(*Selected(), TimeSlotUnAvailable);
    FillList();
    lbxPeriods->setCurrentRow(std::min(row, lbxPeriods->count() - 1));
}

void TfrmEmployeeAvailabilityDetail::Yesterday()
{
    const int answer = ChangesMade() ? Message5185(Caption()) : mrNo; // that day has a part in this one
    if (answer == mrCancel)
        return;
    if (answer == mrYes)
        Save();
    MakeDialog<TfrmEmployeeAvailabilityDetail>(FEmployeeID, FDay.addDays(-1), true)->ShowModal();
    Load();
}

// Only what was changed here: a colleague may have entered other hours meanwhile.
bool TfrmEmployeeAvailabilityDetail::Save()
{
    Transaction transaction(*db1);
    const HoldWhatIsRead hold(*db1);
    bool anyGone = false;
    for (const int later : {0, 1}) {
        QString mask = GetBitmask(*db1, FEmployeeID, FDay.addDays(later));
        for (int slot = 0, at = (1 + later) * ONE_DAY_BITMASK_LENGTH; slot < ONE_DAY_BITMASK_LENGTH; ++slot, ++at)
            if (FMask[at] != FStored[at]) {
                mask[slot] = FMask[at];
                anyGone |= FStored[at] == TimeSlotAvailable;
            }
        PutBitmask(*db1, FEmployeeID, mask, FDay.addDays(later));
    }
    // Somebody can be on a shift for which no time was given until now.
    db1->ExecuteCommand(Sql("EXECUTE FIX_AVAILABILITY_BITMASK ?", FEmployeeID));
    if (anyGone)
        db1->ExecuteCommand(Sql("EXECUTE EM_CALENDAR_GONE ?, ?, ?", FEmployeeID, FDay, FDay.addDays(1)));
    transaction.Commit();
    FStored = FMask;
    return true;
}

void TfrmEmployeeAvailabilityDetail::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool inList = ActiveControl() == lbxPeriods && IsEnter(key);
    TMenuItem *item = inList || (key == Qt::Key_F9 && FEdit->Enabled()) ? FEdit
                      : key == Qt::Key_Delete                           ? FDelete
                                                                        : nullptr;
    if (!item)
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    key = 0;
    mnuMain->Click(item);
}
