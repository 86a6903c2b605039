#include "desktop/login/CreateConnection.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexComboControl.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "platform/forms/Cursor.h"

#include <QApplication>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpression>
#include <QVBoxLayout>

#include <sql.h>

#include <sqlext.h>

namespace
{
constexpr char SelectServer[] = "Select Server", SelectDatabase[] = "Select Database", TestSource[] = "Korvel_Test";
constexpr unsigned FindServersMessage = 0xA03F;
constexpr int LoginSeconds = 5; // a server that is away must not hold up the dialog

// "ODBC Help"
class TfrmODBCHelp : public TForm
{
public:
    QLabel *lblText = Own<QLabel>("lblText");
    TJexButton *btnClose = Own<TJexButton>("btnClose");

    void Design() override
    {
        SetCaption("ODBC Help");
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(24, 16, 24, 16);
        column->addWidget(lblText);
        column->addWidget(btnClose, 0, Qt::AlignRight);
        lblText->setText(
            "<h3>To create a Korvel database connection:</h3>"
            "<p>You'll need the following information to set up an ODBC connection to your database:</p><ul>"
            "<li>SQL Server Name that you will log in to.</li><li>Database Name on that Server.</li>"
            "<li>Authorized User Name on that Server and Database.</li><li>Correct Password for that User Name.</li>"
            "</ul><p>You can use the ODBC Connection button on the left side of the login screen<br>"
            "to create or update any SQL Server connections on your workstation.</p>"
            "<p>Enter the fields in the order they are listed on the screen, then click OK to save your<br>"
            "completed connection.  You'll be taken back to the login screen where you can click on<br>"
            "the OK button to use the connection.</p>");
        btnClose->setText("&Close");
        btnClose->setDefault(true);
        btnClose->SetOnClick([this] { SetModalResult(mrOk); });
        SetCancelButton(btnClose);
    }
};
} // namespace

Tfrmodbc::Tfrmodbc(QWidget *parent) : TBForm(parent)
{
    setObjectName("frmodbc");
    OnMessage(FindServersMessage, [this](TMessage &) { FindServers(); });
}

void Tfrmodbc::Design()
{
    SetCaption("Create ODBC Connection");
    Page page(this);
    const auto explain = [&](const char *text) {
        page.Gap();
        page.Add(new QLabel(this), text);
    };
    explain("First, select the server on which your Korvel database is located.  You may either drop down\n"
            "the list of machines on your local network or you may type the server's name or its IP address.");
    page.Add(Machines, "Serve&r").Width(240);
    explain("Next, enter the Username and Password for the Korvel database\n"
            "which you will select in the next step.");
    page.Add(LoginUser, "&Login ID").Width(240);
    LoginUser->SetMaxLength(36);
    page.Add(loginpassword, "&Password").Width(240).Password();
    explain("Next, enter the name of your Korvel database on this server.");
    page.Add(databases, "&Database").Width(240);
    explain("You can click this button to test this database connection and verify your settings.");
    page.Add(btnTest, "&Test").OnClick([this] { Test(); });
    explain("Type or select the name that you would like to use\nfor this connection to your Korvel database.");
    page.Add(dsname, "&ODBC Name").Width(240);
    page.Add(lblStatus);
    lblStatus->setAlignment(Qt::AlignCenter);
    lblStatus->setWordWrap(true);
    Page &buttons = page.Buttons();
    buttons.Add(btnSave, "&Save").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    buttons.Add(new QLabel(this), "(Use F1 for help)");
    SetCancelButton(btnCancel);

    for (TJexCombo *combo : {Machines, databases, dsname}) {
        combo->SetStyleDropDown(true);
        On(combo->Box(), &QComboBox::editTextChanged, [this] { FieldChanged(); });
    }
    for (TJexxEdit *edit : {LoginUser, loginpassword})
        edit->A_OnChange = [this] { FieldChanged(); };
    databases->OnEnter = [this] { ListDatabases(); };
}

void Tfrmodbc::FormShow()
{
    TBForm::FormShow();
    Machines->SetEditText(SelectServer);
    databases->SetEditText(SelectDatabase);
    dsname->SetEditText({});
    OfferName(false);
    FieldChanged();
    Machines->SetFocus();
    PostMessage(this, FindServersMessage);
}

void Tfrmodbc::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F1 && shift == Qt::NoModifier) {
        key = 0;
        MakeDialog<TfrmODBCHelp>()->ShowModal();
        return;
    }
    TBForm::FormKeyDown(key, shift);
}

void Tfrmodbc::ShowStatus(const QString &text)
{
    lblStatus->setText(text);
    lblStatus->repaint();
}

void Tfrmodbc::FindServers()
{
    const WaitCursor hourglass;
    const QString typed = Machines->GetEditText();
    ShowStatus("Searching for other computers on your network...");
    QStringList names{"(local)"};
    try {
        names << TNetworkNeighborhood::ListComputers();
    } catch (const ECannotFindNetwork &) {
        // The name can still be typed.
    }
    Machines->SetItems(names);
    Machines->SetEditText(typed);
    if (typed == QLatin1String(SelectServer))
        Machines->Box()->lineEdit()->selectAll(); // what is typed replaces it
    ShowStatus({});
}

void Tfrmodbc::FieldChanged()
{
    server = IsolateNetworkMachineName(Machines->GetEditText());
    db = databases->GetEditText();
    user = LoginUser->GetEditText();
    password = loginpassword->Box()->text();
    const bool hasServer = !server.isEmpty() && server != QLatin1String(SelectServer);
    const bool hasLogin = hasServer && !user.isEmpty() && !password.isEmpty();
    LoginUser->SetEn(hasServer);
    loginpassword->SetEn(hasServer);
    databases->SetEn(hasLogin);
    SetEnabled(btnTest, hasLogin && !db.isEmpty() && db != QLatin1String(SelectDatabase));
    ShowStatus({});
}

// Once for each server and login: choosing one of them brings the focus back as well.
void Tfrmodbc::ListDatabases()
{
    if (const QStringList of{server, user, password}; std::exchange(FListed, of) == of)
        return;
    const WaitCursor hourglass;
    const QString typed = databases->GetEditText();
    struct TestDataSource {
        explicit TestDataSource(const QString &server) { adddsn(TestSource, server, "master", false); }
        ~TestDataSource() { removedsn(TestSource); }
    } const source(server);
    TJexDatabase connection;
    const QuietErrors quiet(connection);
    try {
        connection.FE2K = false;
        connection.SetConnectOption(SQL_ATTR_LOGIN_TIMEOUT, LoginSeconds);
        connection.DSNConnect(TestSource, user, password);
        databases->SetItems(connection.GetOneColumn("SELECT RTRIM(NAME) FROM SysDatabases ORDER BY NAME", 1));
        databases->SetEditText(typed);
        QStringList sources = connection.GetDSNList();
        sources.removeAll(TestSource);
        const QString name = dsname->GetEditText();
        dsname->SetItems(sources);
        dsname->SetEditText(name);
    } catch (const Exception &) {
        FListed.clear();
        ShowStatus("Login failed.  Please use different settings.");
    }
}

int IsSqlOK(const QString &computer, const QString &database, const QString &user, int timeout, const QString &password)
{
    TJexDatabase connection;
    const QuietErrors quiet(connection);
    connection.FAppName = "Korvel Connection Test";
    connection.FQueryTimeout = unsigned(timeout);
    connection.SetConnectOption(SQL_ATTR_LOGIN_TIMEOUT, timeout);
    try {
        connection.DriverConnect(
            ServerConnection(computer) +
                QString("DATABASE=%1;Trusted_Connection=No;Network=dbmssocn;UID=%2;PWD=%3;")
                    .arg(ConnectionValue(database), ConnectionValue(user), ConnectionValue(password)),
            false, true);
    } catch (const Exception &) {
        return connection.EarlyError() ? int(connection.EarlyError()) : 2;
    }
    return int(connection.EarlyError());
}

void Tfrmodbc::Test()
{
    FieldChanged();
    const WaitCursor hourglass;
    ShowStatus("Checking Server / Database validity....");
    const bool valid = IsSqlOK(server, db, user, LoginSeconds, password) == 0;
    OfferName(valid); // which clears the status
    ShowStatus(valid ? QString("Success: Verified Korvel database \"%1\" on this machine.").arg(db)
                     : QString("No valid Korvel database was found on this machine for your username and password"));
    if (!valid)
        QApplication::beep();
}

void Tfrmodbc::OfferName(bool valid)
{
    dsname->SetEn(valid);
    SetEnabled(btnSave, valid);
    if (valid)
        dsname->SetEditText(ProposedDataSourceName(server, db));
}

QString ProposedDataSourceName(const QString &server, const QString &database)
{
    constexpr int longest = 32;
    const QString machine = QString(server).remove(u'(').remove(u')');
    return machine + u'_' + database.left(std::max<qsizetype>(0, longest - 1 - machine.size()));
}

void Tfrmodbc::Save()
{
    static const QRegularExpression unusual("[^0-9A-Za-z_]");
    QString name = dsname->GetEditText();
    name.replace(unusual, "_");
    if (name.isEmpty())
        return dsname->SetFocus();
    adddsn(name, server, db, false);
    dsname->SetEditText(name);
    SetModalResult(mrOk);
}
