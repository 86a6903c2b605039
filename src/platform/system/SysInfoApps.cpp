#include "platform/system/SysInfoApps.h"

#include "platform/forms/MessageBox.h"
#include "platform/system/AppExec.h"
#include "platform/system/Processes.h"
#include "platform/system/WinList.h"

#include <QStandardPaths>

namespace
{
QString FirstInstalled(std::initializer_list<const char *> names)
{
    for (const char *name : names) {
        const QString program = QStandardPaths::findExecutable(QLatin1String(name));
        if (!program.isEmpty())
            return program;
    }
    return {};
}

} // namespace

QString TSysInfoApps::WordProcessor()
{
    return FirstInstalled({"lowriter", "soffice", "libreoffice"});
}

QString TSysInfoApps::Spreadsheet()
{
    return FirstInstalled({"localc", "soffice", "libreoffice", "gnumeric"});
}

void TSysInfoApps::ShowCalculator()
{
    TAppExec calculator;
    calculator.ExeName = FirstInstalled(
        {"gnome-calculator", "kcalc", "mate-calc", "galculator", "qalculate-gtk", "qalculate-qt", "xcalc", "calc.exe"});
    if (calculator.ExeName.isEmpty()) {
        ShowMessageBox({.Text = QStringLiteral("The calculator application has not been installed.")});
        return;
    }
    const QList<qint64> running = ProcessesOf(calculator.ExeName);
    for (const TWindowObject &window : TWinList().WindowLst)
        if (running.contains(window.ProcessID))
            return BringWindowToFront(window);
    calculator.Execute();
}
