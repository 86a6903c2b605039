#pragma once

#include "foundation/Context.h"

#include <QStringList>
#include <array>
#include <functional>

// What other areas ask of the history: the record of every dealing with a person or a company. A context is the kind of
// a record: "EM", "CM", "DV", "CT", "OM" or "OA".

void LoadHistoryView(const QString &context, const QString &key, bool careerOrder = false);
// Lets the user choose among an employee's stored resumes. The file is there until the function returns.
void ChooseResumeFromHistory(const QString &employeeId, const std::function<void(const QString &file)> &onChosen);
void LoadHistoryAddQuick(const QString &context, const QString &key); // a note without further ado

struct TRecordDates {
    QString Created, Modified, CreatedBy;
};
void LoadAuditTrailForm(const QString &context, const QString &key, const TRecordDates &dates);

// ---- The editor of history entries, tasks and appointments

// What is prepared when candidates' resumes are sent to a contact.
struct THistoryPreset {
    QString Event, Comment;                                // of the entry itself
    QString Attachment;                                    // a file
    bool AttachmentIsResume = false, MailRequired = false; // without a recipient nothing is saved
    QString MailFolder;                                    // whose *.rtf files go with every message
    // A further entry for each candidate, and the state of the resume.
    QStringList Candidates;
    QString CandidateEvent, CandidateComment, OrderID, ContactID;
    bool OnlyResumeStatus = false;
    bool Saved = false; // set by the save
};

struct THistoryRequest {
    // HISTORY, CONTACT CALL REPORT, CREATECAREERHISTORY, L3OOHISTORY (tells the owner of an order), TASK, APPOINTMENT,
    // CAREERAGENDANOFALLOFF, CAREERAGENDAFALLOFF, COMPLETECAREERAGENDA, SCHEDULEAPPOINTMENT, OPENAPPOINTMENT,
    // RESCHEDULETASK; in any letter case. Anything else is a task.
    QString FormType = "HISTORY";
    QString HistoryID = {}; // an entry to change
    QString Key = {};       // the record that a new one is about
    TJexContext Context = ctLink;
    QString PlannerID = {};  // the planned item: HISTORY completes it
    QString EmployeeID = {}; // the candidate of a career order
    QString Event = {}, Subject = {}, Comment = {};
    bool Editable = true;
    bool IsPlannedCall = false; // which the automatic planner has proposed
    QStringList Keys = {};      // one entry for each of many records: "EM 00000004"
    QStringList Tasks = {};     // planned items that are completed together
    THistoryPreset *Preset = nullptr;
};
bool LoadCompletePlannerForm(THistoryRequest request); // true when it was saved
bool LoadContactCallReportForm(const QString &contactId, const QString &historyId = {});
bool LoadCompleteAgendaForm(const QString &plannerId, const QString &event = {}); // done: it becomes history
bool LoadOpenPlannerForm(const QString &plannerId);                               // changes an appointment

// ---- Tasks and the calendar

void LoadViewTasks();
void ShowCalendar();
void RefreshDayView(); // when the calendar is open
void AlarmRefresh();   // the calendar if it is open, and the reminders

// ---- The hot list: whom the recruiters want to place soon

void LoadHotList();
void RefreshHotList(); // when it is open

// ---- What became of the resumes that were sent

void ShowOrderResumeStatus(const QString &orderId);
void ShowEmployeeResumeStatus(const QString &employeeId);

// ---- Evaluations

// Lets the user change the three lines that a branch prints on its evaluation forms; true when they are to be stored.
bool EditBranchTamsin(std::array<QString, 3> &lines);
