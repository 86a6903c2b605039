#include "controls/captions/CustomLabels.h"
#include "controls/grids/GridMetrics.h"
#include "desktop/login/AdminPassword.h"
#include "desktop/login/TrustedLogin.h"
#include "desktop/window/DeskTop.h"
#include "desktop/window/MainWindow.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LoginMode.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/values/TextLib.h"
#include "platform/system/SysInfo.h"

namespace
{
struct Switch {
    const char *Name;
    bool *Value;
};
const Switch Switches[] = {
    {"-NEWVERSION", &NewVersion},
    {"--SENDALLERRORS", &SendAllErrors},
    {"--CUSTOMLEM", &CustomLabelEditMode},
    {"--CONTACTSYNC", &ContactSynch},
    {"--FORCENOCITRIXUPDATES", &ForceNoCitrixUpdates},
    {"--FORCEDEVUPDATES", &ForceDevUpdates},
    {"--FORCENOUPDATES", &ForceNoUpdates},
    {"--PICTUREON", &PictureOn},
    {"--BIOFIRST", &BIOFirst},
    {"--ONLYPRINTERRORS", &NoProofPrint},
    {"--ENCRYPTPASSWORD", &EncryptedPasswords},
    {"--MAKEBUILDMIN", &MakeBuildMin},
    {"--DEBUGCITRIX", &DebugCitrix},
};
} // namespace

// The login's own switches, and those of the whole program (foundation/user/CommandLine.h). What comes from the server
// for every workstation changes neither the login nor the folders, and brings no password.
void TDeskTop::doCommand(const QString &argument, bool fromCommandLine)
{
    const QString name = argument.section(u'=', 0, 0).toUpper(), value = argument.section(u'=', 1);
    for (const Switch &known : Switches)
        if (name == QLatin1String(known.Name)) {
            *known.Value = true;
            return;
        }
    if (name == u"-CUSTOMIZE")
        LabelList.ChangeLabels(true);
    else if (name == u"-DOONBOARDINGDECRYPT")
        FMain.DoOnboardingDecrypt = true;
    else if (name == u"--NOFRAME")
        FMain.NOFRAME = true;
    else if (name == u"--QUERYTIMEOUT") {
        if (const int seconds = JexStrToInt(value); seconds != 0)
            DEFAULTQUERYTIMEOUT = unsigned(std::max(0, seconds));
        for (TJexDatabase *connection : {db1, FMain.UnLockDB}) // they were made before
            if (connection)
                connection->FQueryTimeout = DEFAULTQUERYTIMEOUT;
    } else if (name == u"--SAPWD") {
        if (fromCommandLine) {
            FSAPasswordParameter = value;
            SetSAPassword(value);
        }
    } else if (name.startsWith(u"-DOTRUSTED")) {
        if (fromCommandLine)
            FMain.DoTrusted = !NoNTTrusted();
    } else if (name == u"-TRUSTED") {
        if (fromCommandLine) {
            Trusted.ParseParameters(argument);
            Trusted.SetActive(Trusted.ValidData());
        }
    } else if (CLOptions.Take(argument, !fromCommandLine) && name == u"-RWPATH" && fromCommandLine) {
        SetForcedPath(CLOptions.ForcedPath);
        CopyGridIniFiles();
    }
}
