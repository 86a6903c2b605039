#include "platform/forms/Application.h"
#include "platform/forms/Form.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

Application::Application(int &argc, char **argv) : QApplication(argc, argv)
{
    setApplicationName(QStringLiteral("korvel"));
    setApplicationDisplayName(QStringLiteral("Korvel"));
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
