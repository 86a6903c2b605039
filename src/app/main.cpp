#include "desktop/login/StartUp.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/Database.h"
#include "platform/forms/Application.h"
#include "platform/forms/Handler.h"
#include "platform/system/SysInfo.h"
#include "screens/shared/LentDocument.h"

int main(int argc, char **argv)
{
    const DatabaseLayer database;
    Application application(argc, argv);
    G_SYSINFO(); // the machine as it is now
    TeDesk2 *mainWindow = MakeDesktop();
    if (!Guarded([&] { mainWindow->Show(); }))
        return 1;
    const int result = application.exec();
    TLentDocument::AwaitAll(); // somebody may still be writing a letter
    return result;
}
