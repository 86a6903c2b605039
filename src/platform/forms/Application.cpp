#include "platform/forms/Application.h"
#include "platform/forms/Form.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QLocale>

Application::Application(int &argc, char **argv) : QApplication(argc, argv)
{
    setApplicationName(QStringLiteral("Korvel")); // a display name would stand behind every window's title
    setQuitOnLastWindowClosed(false);
    QLocale::setDefault(QLocale(QLocale::English, QLocale::UnitedStates)); // one way to write numbers, everywhere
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
