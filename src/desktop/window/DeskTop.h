#pragma once

#include "platform/forms/Form.h"

class Exception;
class TeDesk2;
class TLoginForm;
class Tfrmlogstatus;

// The main window's hidden companion: it logs the user in and prepares the session.
class TDeskTop : public TForm
{
public:
    explicit TDeskTop(TeDesk2 &mainWindow);

    void FormCreate() override;
    void FormShow() override; // the first login; called by the main window's own first showing
    void FormClose(TCloseAction &action) override;
    void FormDestroy() override;

    // 0: logged in. A change of user or database comes from the running main window. A new login asks for the
    // credentials, otherwise those of CLOptions are used.
    int relog(bool changeOfDatabase, bool newLogin);
    void after_relog();

    void doCommand(const QString &argument, bool fromCommandLine);  // one switch
    void SetupDesktopAppointments();                                // the rights of the reminders
    void NewOrd(const QString &orderKey, const QString &orderName); // keeps the five most recent orders
    void BailOutUnconditionally(); // an update is being installed: changes can be saved, but no screen can stay
    void SaveLocalINIsIntoDBWhenExitingKorvel();

    QString LocalPath; // the connection's local folder
    Tfrmlogstatus *TheStatus = nullptr;

private:
    struct Credentials {
        QString User, Password, DSN;
        bool IsAdministrator() const { return User.compare(u"SA", Qt::CaseInsensitive) == 0; }
    };
    bool AskCredentials(bool changeOfDatabase, Credentials &login);
    bool ChooseLoginGroup(Credentials &login);
    void Connect(Credentials &login, bool newLogin);
    void ConnectTrusted(Credentials &login);
    void CheckLoginMode(const Credentials &login) const;
    void CheckUser(const Credentials &login) const;
    void ConnectSecond(const Credentials &login);
    void ReportFailure(const Credentials &login, const Exception &failure) const;
    void TakeOverDesk(const Credentials &login);
    void Status(const QString &text);

    // The session, in this order.
    bool SetUpSession(const Credentials &login, bool changeOfDatabase);
    void ReadAgencySettings();
    bool AdministrationComesFirst();
    void EnterAdministration();
    void TakeServerCommandLine();
    bool IsSynchronisationDue() const;
    void ReadUser(const Credentials &login);
    bool OwnPasswordIsChosen();
    void ReadUserDependentSettings();
    void GetDBINIsIntoLocalINIs();
    void ReadWorkstation();
    void GetServerNameAndDescription();
    void SynchronizeWorkstationFiles();
    void ReadPrintSettings();
    void ReadLists();

    TeDesk2 &FMain;
    QString FSAPasswordParameter;
    bool shown = false, FFirstLogin = true;
    bool FSynchronize = false; // the user asks for new local copies
};

extern TDeskTop *DeskTop;
