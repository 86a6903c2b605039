#pragma once

#include <QString>
#include <QStringList>

class TUser;

// The options the program was started with, and those that the server adds for every workstation.
class TCLOptions
{
public:
    int paramcount = 0;

    // The login. It asks nothing when all three are known.
    QString username, password, dsn;
    QString AutoLoginFileName; // holds them, enciphered, for the next start
    QString AutoLoginUser;     // whose they are: the file stays his when others log in at his desk
    QString LoginCUsr;         // the operating system's user, while such a file is in use

    // Paths and addresses.
    QString ForcedPath;  // for the user's own files
    QString LogFileName; // the log of all SQL commands
    QString TransactionFileName;
    QString MailErrorsTo;
    QString PackageUpdaterFilename;
    QString AlternateMD5Value;

    // Switches.
    bool DeveloperMode = false;
    bool Reload = false;
    bool ProofingPreview = true;
    bool NoHandleBlocking = false, NoLockBlocking = false, NoTransactions = false; // of the connections
    bool AutoLogout = false; // log the system's user off when the program ends
    bool DoRoaming = false;  // the user's settings files travel through the database
    bool ExportDravik = false, SendAV = false, SENDLOG = false;
    bool AutoDeployFromBetaSite = false;

    // Takes one parameter: false when it is none of these options. What comes from the server cannot change the login.
    bool Take(const QString &parameter, bool fromServer = false);
    void Take(const QStringList &parameters, bool fromServer = false);
    void StartLogs() const;

    void ReadAutoLogin(); // replaces the login by that of the file, when there is one
    void WriteAutoLogin(const TUser &user) const;
};

extern TCLOptions CLOptions;
