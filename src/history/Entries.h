#pragma once

#include "foundation/Context.h"
#include "foundation/values/DateTime.h"

#include <QString>
#include <array>

// The two tables of the history: what has happened (History) and what is planned (Planner).

// Who got an entry by mail, as it is stored with it.
struct TMailedTo {
    bool Employee = false, Customer = false, Division = false, Contact = false;
    bool OrderTaken = false, OrderStart = false, OrderSupervisor = false; // caller, report-to person, supervisor
    QString Other;                                                        // further addresses
};

using TRecordKeys = std::array<QString, ContextCount>; // by TJexContext; from ctEmployee to ctAssignment
bool AnyKey(const TRecordKeys &keys);
// What to tell when the record has been deleted while an entry about it was being written; empty when it is there.
QString MissingRecord(TJexContext context, const QString &key);

struct THistoryEntry {
    QString Event, Method, Subject, Comment;
    DateTime When = DateTime::Now();
    QString User; // empty: who is logged on
    QString Mood; // "A" happy, "B" normal, "C" sad
    bool AutoPlanning = false, IsPayrollRelated = false;
    QString SalesClassification; // makes it the report of a sales call
    TMailedTo Mailed;
    TRecordKeys Keys;
    QString PlannerKey; // the planned item that it completes
    QString HealthReason, HealthTaxGroup;
    QDate HealthDate;
};
QString InsertHistory(const THistoryEntry &entry); // its key

struct TPlannedItem {
    QString Event, Subject, Comment, User;
    DateTime Due; // of an appointment: its start
    bool IsAppointment = false;
    int Minutes = 0; // its length
    DateTime Alarm;  // null: none
    TMailedTo Mailed;
    TRecordKeys Keys;
    bool IsInCalendar = false; // the user's own one has it already
};
QString InsertPlannerItem(const TPlannedItem &item); // its key
void CompletePlannerItem(const QString &plannerKey);

void PlannerHasChanged(); // the open calendar, the task list and the reminders follow
