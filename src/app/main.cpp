#include "desktop/login/StartUp.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/Database.h"
#include "platform/forms/Application.h"
#include "platform/forms/Handler.h"

int main(int argc, char **argv)
{
    const DatabaseLayer database;
    Application application(argc, argv);
    TeDesk2 *mainWindow = MakeDesktop();
    if (!Guarded([&] { mainWindow->Show(); }))
        return 1;
    return application.exec();
}
