#pragma once

#include <QString>
#include <stdexcept>

// The base of the program's own exceptions: its message is a text for the user.
class Exception : public std::runtime_error
{
public:
    explicit Exception(const QString &message) : std::runtime_error(message.toStdString()) {}
    QString Message() const { return QString::fromUtf8(what()); }
};

// Ends the running operation in silence: whoever raises it has told the user all there is to tell.
class EAbort : public Exception
{
public:
    explicit EAbort(const QString &reason = QStringLiteral("Operation aborted")) : Exception(reason) {}
};

// A text that cannot be read as the number, date, time or amount that was asked for.
class EConvertError : public Exception
{
    using Exception::Exception;
};
