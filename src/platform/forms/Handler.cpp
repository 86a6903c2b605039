#include "platform/forms/Handler.h"
#include "platform/Exception.h"
#include "platform/forms/Form.h"
#include "platform/forms/FormLife.h"
#include "platform/forms/MessageBox.h"
#include <vector>

std::function<void(const QString &text)> ErrorLog = [](const QString &text) { qWarning("%s", qUtf8Printable(text)); };

namespace
{
std::vector<quint64> Running;
quint64 LastSerial = 0;
} // namespace

HandlerScope::HandlerScope()
{
    Running.push_back(++LastSerial);
}

HandlerScope::~HandlerScope()
{
    Running.pop_back();
    DeleteFreedFormsLater(); // the control whose event called us still has its own end to reach
}

quint64 HandlerScope::Innermost()
{
    return Running.empty() ? 0 : Running.back();
}

// Empty for one that ends the operation without a word.
static QString CurrentExceptionText()
{
    try {
        throw;
    } catch (const Exception &error) {
        if (error.Silent())
            return {};
        if (!error.Message().isEmpty())
            return error.Message();
    } catch (const std::exception &error) {
        return QString::fromUtf8(error.what());
    } catch (...) { // told below
    }
    return QStringLiteral("An unknown error occurred.");
}

void LogCurrentException()
{
    if (const QString text = CurrentExceptionText(); ErrorLog && !text.isEmpty())
        ErrorLog(text);
}

void ReportCurrentException()
{
    const QString text = CurrentExceptionText();
    if (text.isEmpty())
        return;
    try {
        if (ErrorLog)
            ErrorLog(text);
        ShowMessageBox({.Text = text, .Type = TMsgType::Error});
    } catch (...) {
        qWarning("%s", qUtf8Printable(text)); // not even the message can be shown
    }
}

bool Guarded(const std::function<void()> &work)
{
    const HandlerScope scope;
    try {
        work();
        return true;
    } catch (...) {
        ReportCurrentException();
        return false;
    }
}

bool TakesEvents(const QObject *component)
{
    const TForm *form = FormOf(component);
    return !form || !form->Freed();
}
