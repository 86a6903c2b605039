#include "platform/system/SysInfoApps.h"

#include "platform/forms/MessageBox.h"
#include "platform/system/AppExec.h"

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
    if (calculator.ExeName.isEmpty())
        ShowMessageBox({.Text = QStringLiteral("The calculator application has not been installed.")});
    else
        calculator.Execute();
}
