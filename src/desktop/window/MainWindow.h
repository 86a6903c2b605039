#pragma once

#include "controls/fields/JexCombo.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/Globals.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Timer.h"
#include "screens/bases/BForm.h"
#include "screens/register/ScreenRegister.h"

#include <QDate>
#include <QLabel>
#include <QPointer>
#include <QStringList>
#include <QToolButton>

class MessagePanel;
class TDeskTop;
class TJexDatabase;
class TLoginForm;

// Private messages of the main window. Texts travel as a new QString, which the main window deletes.
inline constexpr unsigned WM_DOMINIMIZE = 0xA030;     // WParam: 0 minimise all screens, 1 show them again
inline constexpr unsigned WM_ADDHISTORY = 0xA048;     // WParam: a record's key; LParam: its context
inline constexpr unsigned WM_CHECKDUPEMP = 0xA04E;    // LParam: a new TDuplicateCheck
inline constexpr unsigned WM_DOMAXIMIZE = 0xA04F;     // lays the window out again
inline constexpr unsigned WM_UPDATECAPTIONS = 0xA050; // customised captions have changed
inline constexpr unsigned WM_DOSSIERDONE = 0xA052;    // WParam: 1 when the job was cancelled
inline constexpr unsigned WM_ENDPROGRAM = 0xA053;
inline constexpr unsigned WM_LOGINWARNING = 0xA054;
inline constexpr unsigned WM_SYNCHOUTLOOK = 0xA057;
inline constexpr unsigned WM_UPDATECOLOURS = 0xA06F;
inline constexpr unsigned WM_INITTABPAGES = 0xA070;

struct TDuplicateCheck {
    QString EmployeeID, FirstName, LastName;
};

// The user's desktop: everything that can be opened at the left, the role's screens on tabs in the middle, the open
// screens at the top, tools at the right.
class TeDesk2 : public TForm
{
public:
    explicit TeDesk2(QWidget *parent = nullptr);

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormDestroy() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    // ---- Login (MainWindow.cpp)
    void InitializeSecurity(); // reads the user's rights
    void AllowForUser();       // what they and the profile leave of the menus
    void LookForRights();
    void AfterRelog();
    void SetDesktopCaption();
    void FollowTheDay();
    void Accounting1Click(); // the back office tells whether it can be entered

    // ---- Menus (MainMenu.cpp)
    void RefreshRecentFennicks();
    void RefreshRecentMarketingSearches();
    void SynchronizeOutlook(bool wait = false);

    // ---- Role tabs (RoleTabs.cpp)
    void InitTabPages();
    void SetRoleTabs(const QString &role); // empty: the role that is shown, else the user's own
    bool ClearRoleTabs();                  // false: the user goes on with a record whose changes aren't saved
    void PersonalTabsChanged();

    // ---- Open screens (OpenScreens.cpp)
    void AddForm(TForm &form);
    void RemoveForm(TForm &form);
    void MinimizeAllForms();
    void ReshowWindows();

    // ---- The end, and another login (ShutDown.cpp)
    bool GetOutPhase1(); // true: all screens are closed, or the user wants to leave all the same
    void swapdb(bool newLogin);
    void RestartDBs();

    TLoginForm *FLoginForm = nullptr;
    TJexDatabase *UnLockDB = nullptr; // the second connection: it runs the deferred commands
    bool bailingout = false;          // the login has not succeeded
    bool DoTrusted = false, DoOnboardingDecrypt = false, NOFRAME = false;

    QLabel *lblUser = Own<QLabel>("lblUser");
    QToolButton *btnHome = Own<QToolButton>("btnHome");
    TJexCombo *pdcbUserRole = Own<TJexCombo>("pdcbUserRole");
    TJexCombo *pdcbOpenScreens = Own<TJexCombo>("pdcbOpenScreens");
    TJexSmoothMenu *mnuUser = Own<TJexSmoothMenu>("mnuUser");
    TJexSmoothMenu *mnuAdmin = Own<TJexSmoothMenu>("mnuAdmin");
    TPageControl *pcRoles = Own<TPageControl>("pcRoles");
    QLabel *lblScreenID = Own<QLabel>("lblScreenID");
    QLabel *lblBuildVersion = Own<QLabel>("lblBuildVersion");
    QLabel *lblDate = Own<QLabel>("lblDate");
    MessagePanel *pnlTwitter = nullptr;

protected:
    void changeEvent(QEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    // ---- Menus
    void FillUserMenu();
    void FillToolsMenu();
    // An item that opens a registered screen; one that isn't built is disabled.
    TMenuItem *Screen(TMenuSection &section, const char *caption, TLoader loader, TOpenRequest request = {});
    TMenuItem *Screen(const char *caption, TLoader loader);
    TMenuItem *Command(TMenuSection &section, const char *caption, std::function<void()> command);
    static void Allow(TMenuItem *item, bool allowed);
    TMenuItem *Item(const char *top, const char *item) const;
    void AllowWhatIsBuilt();
    void DisableEmptyMenus();
    void RunRecentSearch(const QString &searchKey);
    void RunRecentMarketingSearch(const QString &listKey, int mode);
    void Administration();

    // ---- Messages (MainMessages.cpp)
    void ListenToMessages();
    void ForAllWindows(const std::function<void(TForm *)> &work);
    void MyDoUnlock(const QString &command, int kind);
    void RunDeferred(int kind, const QString &text);

    // ---- Role tabs
    void AddRoleTab(const QString &line);
    TForm *DockedForm(const TTabSheet *page) const;
    void TabChanged();
    void RoleChosen();

    // ---- Open screens
    void ListOpenScreens();
    void NameScreenInFront();
    void OpenScreenChosen();
    void FollowActiveForm();

    TDeskTop *FEDesk = nullptr;
    QString CurrentTabRole, FBrandCaption;
    TTimer FClock; // the caption tells the time
    int FHour = -1;
    QDate FDay = QDate::currentDate();
    QStringList UnlockSQLList;
    std::vector<QPointer<TForm>> FOpenScreens; // what the drop-down list names, in its order
    std::vector<QPointer<TForm>> FMinimized;
    QPointer<TForm> FTopmost; // the floating screen that was worked in last
    bool bExecutingUnlock = false, FMinimizing = false, windowlistIsActive = false;
    bool InitializationComplete = false, FClosing = false, FFirstActivate = true;
    friend class TDeskTop;
};

extern TeDesk2 *zOrez2;
