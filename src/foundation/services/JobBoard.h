#pragma once

#include "platform/net/Soap.h"

// The job board to which orders are published: it knows the agency's branches and its recruiters. Nothing is sent
// unless the link is switched on and its settings are filled, all under Korvel\JobPosting\DataFrenzy\.

// The board's administration service. An empty ErrorMessage means that the board took the request.
class AdminSoap
{
public:
    struct Response {
        QString Result;
        QString ErrorMessage;
    };

    AdminSoap(const SoapService &service, const QString &account, const QString &password)
        : FService(service), FAccount(account), FPassword(password)
    {
    }
    // "Branch_Add", "Job_Inactivate" ... with the fields behind the service account's, in any order; raises EHttp or
    // ESoapFault.
    Response Call(const QString &operation, const SoapService::Fields &fields) const;
    QString List(const QString &operation, const SoapService::Fields &fields = {}) const; // those without an account

private:
    SoapService FService;
    QString FAccount, FPassword;
};

AdminSoap GetAdminSoap(); // from the settings; raises Exception when they are missing

bool IsDataFrenzyActivated();
int DataFrenzyCompanyCode(); // the agency's number at the board; 0, after telling so, when there is none

void AddCompanyToDataFrenzy(const AdminSoap &service); // makes the agency known there

// Tell the board of a branch or a user, and remember that it knows them. A refusal is shown.
void SyncBranchToDataFrenzy(const QString &branchId, const AdminSoap &service, int companyCode);
struct BoardContact {
    QString UserID, Name, BranchID, Email, Password;
    bool IsKnown = false;
};
bool TellDataFrenzy(const BoardContact &contact, const AdminSoap &service, int companyCode); // false when it refuses
void SyncUserToDataFrenzy(const QString &userId, const AdminSoap &service, int companyCode);

// The board's own page for a job, in the user's browser, with what is known of the job filled in.
void ShowDataFrenzyJob(const QList<std::pair<QString, QString>> &job, int companyCode);

void RefreshDataFrenzyProgress(); // opens the board's administration page for the user
