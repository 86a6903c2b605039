#include "platform/forms/Application.h"
#include "platform/forms/Form.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

Application::Application(int &argc, char **argv) : QApplication(argc, argv)
{
    setApplicationName(QStringLiteral("Korvel")); // a display name would stand behind every window's title
    setQuitOnLastWindowClosed(false);
    ApplyLook(*this);
}

Application::~Application()
{
    while (!OpenForms().empty())
        OpenForms().back()->Free();
    DeleteFreedForms();
}

bool Application::notify(QObject *receiver, QEvent *event)
{
    try {
        return QApplication::notify(receiver, event);
    } catch (...) {
        ReportCurrentException();
        return false;
    }
}
