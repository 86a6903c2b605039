#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "screens/bases/BForm.h"

#include <QLabel>

// "Create ODBC Connection": leads through server, login, database and name, tests them, and makes the data source.
class Tfrmodbc : public TBForm
{
public:
    explicit Tfrmodbc(QWidget *parent = nullptr);

    TJexCombo *Machines = Own<TJexCombo>("Machines");
    TJexxEdit *LoginUser = Own<TJexxEdit>("LoginUser");
    TJexxEdit *loginpassword = Own<TJexxEdit>("loginpassword");
    TJexCombo *databases = Own<TJexCombo>("databases");
    TJexCombo *dsname = Own<TJexCombo>("dsname");
    TJexButton *btnTest = Own<TJexButton>("btnTest");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
    TJexButton *btnSave = Own<TJexButton>("btnSave");

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

private:
    void FindServers();
    void FieldChanged();
    void ListDatabases();
    void Test();
    void Save();
    void ShowStatus(const QString &text);
    void OfferName(bool valid);

    QLabel *lblStatus = Own<QLabel>("lblStatus");
    QString server, db, user, password;
    QStringList FListed; // whose databases are offered
};

// 0 when the database can be reached with these credentials, else why not (TJexDatabase::EarlyError).
int IsSqlOK(const QString &computer, const QString &database, const QString &user, int timeout,
            const QString &password);

// "server_database" in at most 32 characters.
QString ProposedDataSourceName(const QString &server, const QString &database);
