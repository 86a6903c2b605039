#include "desktop/MainWindow.h"
#include "desktop/StartUp.h"
#include "foundation/Database.h"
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
