#include "controls/layout/ScreenFields.h"
#include "desktop/workstation/Workstation.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"
#include "history/AddAppointment.h"
#include "history/CallReportParts.h"
#include "history/MergeFields.h"
#include "orders/orders.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"

#include <QPlainTextEdit>

// How the fields of the history editor follow one another, and the records that an entry is about.

namespace
{
constexpr char NoTemplate[] = "No Template - Manual Entry";

// What the date of a health coverage event means, and its reasons.
struct THealthEvent {
    TSetting Event;
    const char *DateLabel, *Reasons;
};
constexpr THealthEvent HealthEvents[] = {{Setting::HealthcareHCA, "Coverage Begin Date", "HEALTHCARE_HCA_REASONS"},
                                         {Setting::HealthcareHCC, "Coverage End Date", "HEALTHCARE_HCC_REASONS"},
                                         {Setting::HealthcareHCD, "Decline Date", "HEALTHCARE_HCD_REASONS"},
                                         {Setting::HealthcareHCE, "Notification Date", "HEALTHCARE_HCE_REASONS"},
                                         {Setting::HealthcareHCN, "No Offer Date", "HEALTHCARE_HCN_REASONS"},
                                         {Setting::HealthcareHCO, "Coverage Begin Date", "HEALTHCARE_HCO_REASONS"}};

const THealthEvent *HealthEventOf(const QString &event)
{
    if (!event.isEmpty())
        for (const THealthEvent &each : HealthEvents)
            if (db1->ConfigSysReadString(each.Event) == event)
                return &each;
    return nullptr;
}

constexpr const char *MoodLetters[] = {"A", "B", "C", ""};
} // namespace

int DefaultLength()
{
    return WorkStation.DefaultAppointmentLength;
}

int AlarmItem(qint64 minutes)
{
    const auto alarm = std::ranges::lower_bound(Alarms, std::max<qint64>(minutes, 0), {}, &TAlarm::Minutes);
    return int(std::min(alarm - Alarms, std::ssize(Alarms) - 1));
}

TJexContext MainRecord(const TRecordKeys &keys)
{
    for (const TJexContext context : {ctAssignment, ctOrder, ctContact, ctDivision, ctCustomer, ctEmployee})
        if (!keys[context].isEmpty())
            return context;
    return ctLink;
}

// ---- Rules

void TfrmHistoryCallReport::EventChanged()
{
    const QString event = pdcbEvent->GetCDCode();
    if (event == u"RS" && (FWasNew || pdcbEvent->CheckChange())) {
        FMood->SetEditText({});
        ShowMood();
    }
    SetVisible(gbMood, event != u"RS");

    const THealthEvent *health = IsItem() ? nullptr : HealthEventOf(event);
    tsACA->SetTabVisible(health);
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pddHealthDate, pdcbHealthReason, pdcbHealthTaxGroup})
        field->SetRequired(health);
    if (!health) {
        pddHealthDate->Clear();
        pdcbHealthReason->ClearItemIndex();
        pdcbHealthTaxGroup->ClearItemIndex();
        return;
    }
    pddHealthDate->SetLabel(health->DateLabel);
    const QString reason = pdcbHealthReason->GetCDCode();
    pdcbHealthReason->SetCodes(health->Reasons, ioCodeDescription);
    pdcbHealthReason->FillCombo();
    if (!reason.isEmpty())
        LoadCombo(*pdcbHealthReason, reason);
}

void TfrmHistoryCallReport::SalesCallChanged()
{
    const bool ofContact = !Keys()[ctContact].isEmpty() && !IsItem(), isReport = FKind == TKind::CallReport;
    SetEnabled(pdckAutoPlanning, ofContact);
    SetEnabled(pdckSalesCall, ofContact && !isReport);
    const bool isCall = pdckSalesCall->GetChecked();
    SetEnabled(pdcbClassification, isCall);
    pdcbClassification->SetRequired(isCall);
    pdcbMethod->RequireIf(isCall);
    if (!isCall)
        pdcbClassification->ClearItemIndex();
}

void TfrmHistoryCallReport::ScheduleChanged()
{
    const bool isAppointment = IsItem() && rbAppointment->GetChecked();
    SetEnabled(pddtEnd, isAppointment);
    SetEnabled(pdcbAlarm, isAppointment);
    if (!IsItem())
        return;
    if (!isAppointment) {
        pddtEnd->Clear();
    } else if (MomentOf(*pddtEnd).IsNull()) {
        ShowMoment(*pddtEnd, MomentOf(*pddtActualDateTime).AddMinutes(DefaultLength()));
        pdcbAlarm->SetItemIndex(0);
    }
    if (FKind == TKind::OpenAppointment)
        return SetEnabled(pdcbUser, false); // it stays in its calendar
    const bool mayChooseUser = !isAppointment || MayUseOtherCalendars();
    if (isAppointment && (FKind == TKind::NewItem || !mayChooseUser))
        User.SelectUser(*pdcbUser);
    SetEnabled(pdcbUser, mayChooseUser);
    SetTitle(FormTitle());
}

// An appointment that is moved keeps its length, also when its new time is typed wrongly at first.
void TfrmHistoryCallReport::StartEntered()
{
    const DateTime start = MomentOf(*pddtActualDateTime);
    if (start.IsNull() && !FStart.IsNull())
        return;
    FStart = start;
    const DateTime end = MomentOf(*pddtEnd);
    FMinutes = end.IsNull() || FStart.IsNull() ? DefaultLength() : std::max<qint64>(0, FStart.MinutesTo(end));
}

void TfrmHistoryCallReport::StartLeft()
{
    const DateTime start = MomentOf(*pddtActualDateTime);
    const bool hasDate = !pddtActualDateTime->NoDate() && pddtActualDateTime->InvalidDataMessage() != u"Invalid Date";
    if (start.IsNull() && !hasDate && !FStart.IsNull())
        pddtActualDateTime->SetDate(FStart.Date());
    else if (!start.IsNull() && start != FStart && IsItem() && rbAppointment->GetChecked())
        pddtEnd->SetDateTime(MomentText(start.AddMinutes(FMinutes)));
    StartEntered();
}

void TfrmHistoryCallReport::MoodChanged()
{
    for (std::size_t i = 0; i < Moods.size(); ++i)
        if (Moods[i]->GetChecked())
            FMood->SetEditText(MoodLetters[i]);
}

void TfrmHistoryCallReport::ShowMood()
{
    std::size_t mood = 0;
    while (mood < 3 && FMood->GetEditText() != QLatin1String(MoodLetters[mood]))
        ++mood;
    Moods[mood]->SetStateWithNoEvent(true);
}

// ---- Templates

void TfrmHistoryCallReport::FillTemplates()
{
    QString statement = "SELECT DescriptionShort FROM HistoryTemplate WHERE ISNULL(template_type, 'zz') <> 'INV'";
    if (FContext != ctEmployee)
        statement += " AND ISNULL(HistoryEvent, '') NOT IN (SELECT ValueString FROM JexSysConfig "
                     "WHERE ConfigKey LIKE 'Healthcare\\Events\\%')";
    if (!FRequest.Keys.isEmpty()) // fields would say something else of each record
        statement += " AND ISNULL(HistorySubject, '') + ISNULL(TemplateText, '') NOT LIKE '%$$$%'";
    pdcbTemplate->SetItems(QStringList(NoTemplate) + db1->GetOneColumn(statement + " ORDER BY DescriptionShort", 1));
    pdcbTemplate->SetItemIndex(0);
}

void TfrmHistoryCallReport::TemplateChosen()
{
    const QString name = pdcbTemplate->GetEditText();
    const QStringList row = db1->GetArrayString(
        Sql("SELECT HistorySubject, TemplateText, HistoryEvent FROM HistoryTemplate WHERE DescriptionShort = ?", name));
    pdeSubject->SetEditText(row.value(0));
    pdmComment->SetMemoText(row.value(1));
    FillFields();
    ShowFirstError();
    pdcbTemplate->SetFocus(); // for another one
    if (!pdcbEvent->GetEn())
        return;
    if (name == QLatin1String(NoTemplate))
        pdcbEvent->SelectDefault();
    else
        SelectEvent(row.value(2).trimmed());
    EventChanged();
}

void TfrmHistoryCallReport::FillFields()
{
    QString subject = pdeSubject->GetEditText(), comment = pdmComment->GetMemoText();
    FillMergeFields(subject, FContext, FKey, FEmployeeID);
    FillMergeFields(comment, FContext, FKey, FEmployeeID);
    pdeSubject->SetEditText(subject);
    pdmComment->SetMemoText(comment);
    OfferCorrection();
}

// Fields that are not filled yet, or could not be.
void TfrmHistoryCallReport::OfferCorrection()
{
    const QString text = pdeSubject->GetEditText() + pdmComment->GetMemoText();
    SetVisible(pnlErrors, text.contains(MergeError) || text.contains("$$$"));
}

void TfrmHistoryCallReport::ShowFirstError()
{
    if (pdeSubject->GetEditText().contains(MergeError)) {
        pdeSubject->SetFocus();
    } else if (pdmComment->Box()->find(MergeError)) {
        pdmComment->SetFocus();
    }
}

void TfrmHistoryCallReport::RemoveErrors(bool wholeLines)
{
    QStringList lines = pdmComment->GetMemoText().split('\n');
    if (wholeLines)
        lines.removeIf([](const QString &line) { return line.contains(MergeError); });
    else
        lines.replaceInStrings(MergeError, "");
    pdmComment->SetMemoText(lines.join('\n'));
    OfferCorrection();
}

// ---- Records

TRecordKeys TfrmHistoryCallReport::Keys() const
{
    TRecordKeys keys;
    for (std::size_t i = 0; i < FKeyFields.size(); ++i)
        keys[i + 1] = FKeyFields[i]->GetEditText();
    return keys;
}

TRecordKeys TfrmHistoryCallReport::ShownKeys() const
{
    TRecordKeys keys = Keys();
    for (int context = ctEmployee; context <= ctAssignment; ++context)
        if (QString &key = keys[std::size_t(context)]; key.isEmpty())
            key = ContextBrowser->GetKey(context);
    return keys;
}

void TfrmHistoryCallReport::SetKeys(const QStringList &keys)
{
    for (std::size_t i = 0; i < FKeyFields.size(); ++i)
        FKeyFields[i]->setLEditText(keys.value(int(i)));
}

void TfrmHistoryCallReport::SetRecord(TJexContext context, const QString &key)
{
    if (context >= ctEmployee && context <= ctAssignment)
        FKeyFields[std::size_t(context - 1)]->setLEditText(key);
    if (context == ctOrder && !FEmployeeID.isEmpty())
        FKeyFields[ctEmployee - 1]->setLEditText(FEmployeeID);
}

void TfrmHistoryCallReport::ShowRecords()
{
    const TRecordKeys keys = Keys();
    if (!AnyKey(keys)) {
        ContextBrowser->Clear();
        return;
    }
    for (int context = ctEmployee; context <= ctAssignment; ++context)
        ContextBrowser->SetKey(context, keys[std::size_t(context)]);
    ContextBrowser->DBPopulate({}, {}, {}, {});
}

void TfrmHistoryCallReport::OfferLinks()
{
    const TRecordKeys keys = Keys();
    FLink->SetVisible(FRequest.Keys.isEmpty() && FRequest.Tasks.isEmpty() &&
                      db1->ConfigSysReadString(Setting::ManualLinkAllow).toUpper() == u"YES");
    FLinkEmployee->SetEnabled(keys[ctEmployee].isEmpty());
    FLinkContact->SetEnabled(keys[ctContact].isEmpty());
    FLinkOrder->SetEnabled(keys[ctOrder].isEmpty());
    FLink->SetEnabled(FLinkEmployee->Enabled() || FLinkContact->Enabled() || FLinkOrder->Enabled());
}

void TfrmHistoryCallReport::Link(TJexContext context)
{
    QString key;
    if (context == ctEmployee) {
        if (const auto chosen = LookupEmployee())
            key = chosen->Key;
    } else if (context == ctOrder) {
        if (const auto chosen = LookUpOrder(TOrderLookup::History))
            key = chosen->OrderID;
    } else if (TContactChoice chosen; LookUpContact(Keys()[ctCustomer], Keys()[ctDivision], chosen)) {
        key = chosen.Key;
    }
    if (key.isEmpty())
        return;
    FKeyFields[std::size_t(context - 1)]->SetEditText(key);
    ShowRecords();
    OfferLinks();
}

// The editor stands above all other windows: it makes room for the record.
void TfrmHistoryCallReport::JumpTo(TJexContext context, const QString &key)
{
    static constexpr TLoader loaders[ContextCount] = {TLoader::None,
                                                      TLoader::LoadEmployeeMasterForm,
                                                      TLoader::LoadCustomerMasterForm,
                                                      TLoader::LoadDivisionMasterForm,
                                                      TLoader::LoadContactMasterForm,
                                                      TLoader::LoadOrderMasterForm,
                                                      TLoader::LoadAssignmentForm,
                                                      TLoader::LoadOrderCareerMasterForm};
    const bool career = context == ctOrder && db1->DoesTableRowExist("OrderCareer", Sql("Order_ID = ?", key));
    const TLoader loader = loaders[career ? ctOrderCareer : context];
    if (!AskToOpen(loader, {.Key = key}))
        return;
    Next = [loader, key] { OpenScreen(loader, {.Key = key}); };
    Close();
}

void TfrmHistoryCallReport::FormClose(TCloseAction &action)
{
    TBaseOKCancelForm::FormClose(action);
    if (action == TCloseAction::None)
        Next = {}; // the user stays
}
