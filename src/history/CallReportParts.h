#pragma once

#include "history/HistoryCallReport.h"

// What the files of the history editor share.

// Whom an entry can be mailed to. The addresses come from JexSYS_GetEmailAddressesForHistory; the second address of a
// person isn't kept with the entry.
struct TRecipientKind {
    const char *Caption, *AddressOf, *Column;
    bool TMailedTo::*Flag = nullptr;
};
inline constexpr std::array<TRecipientKind, TfrmHistoryCallReport::RecipientCount> RecipientKinds{{
    {"Primary Employee", "EmployeeEMailAddress1", "IsSMTPEmployee", &TMailedTo::Employee},
    {"Other Employee", "EmployeeEMailAddress2", ""},
    {"Primary Contact", "ContactEMailAddress1", "IsSMTPContact", &TMailedTo::Contact},
    {"Other Contact", "ContactEMailAddress2", ""},
    {"Primary Customer", "CustomerEMailAddress1", "IsSMTPCustomer", &TMailedTo::Customer},
    {"Other Customer", "CustomerEMailAddress2", ""},
    {"Primary Division", "DivisionEMailAddress1", "IsSMTPDivision", &TMailedTo::Division},
    {"Other Division", "DivisionEMailAddress2", ""},
    {"Caller Name", "TakenContactEmailAddress", "IsSMTPOrderTaken", &TMailedTo::OrderTaken},
    {"Report To Name", "StartContactEmailAddress", "IsSMTPOrderStart", &TMailedTo::OrderStart},
    {"Supervisor Name", "SupervisorContactEmailAddress", "IsSMTPOrderSupervisor", &TMailedTo::OrderSupervisor},
}};

// How long before an appointment its reminder comes.
struct TAlarm {
    const char *Caption;
    int Minutes; // -1: no reminder
};
inline constexpr TAlarm Alarms[] = {{"No Alarm", -1},   {"0 Minutes", 0},   {"5 Minutes", 5}, {"10 Minutes", 10},
                                    {"15 Minutes", 15}, {"30 Minutes", 30}, {"1 Hour", 60},   {"2 Hours", 120},
                                    {"3 Hours", 180},   {"4 Hours", 240},   {"5 Hours", 300}, {"6 Hours", 360},
                                    {"7 Hours", 420},   {"8 Hours", 480},   {"9 Hours", 540}, {"10 Hours", 600},
                                    {"11 Hours", 660},  {"0.5 Day", 720},   {"1 Day", 1440},  {"2 Days", 2880}};
int AlarmItem(qint64 minutes); // the next earlier one for any other time
int DefaultLength();           // of an appointment, in minutes

void TakeRoom(TJexxMemo &text, int least); // a text that is as high as its window allows

QString MomentText(const DateTime &when);                   // as the date and time fields take it
void ShowMoment(TJexDateTime &field, const DateTime &when); // as loaded value
DateTime MomentOf(const TJexDateTime &field);
TJexContext MainRecord(const TRecordKeys &keys); // which of the records an entry is first of all about
