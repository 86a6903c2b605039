#pragma once
#include <QString>
#include <exception>

// The root of the program's own errors: a message that a user can read.
class Exception : public std::exception
{
public:
    explicit Exception(QString message) : FMessage(std::move(message)), FBytes(FMessage.toUtf8()) {}
    const QString &Message() const { return FMessage; }
    const char *what() const noexcept override { return FBytes.constData(); }

    // True when the user has been told already, or need not be told: the operation ends without a further word.
    virtual bool Silent() const { return false; }

private:
    QString FMessage;
    QByteArray FBytes;
};

// Ends the current operation without a word.
class EAbort : public Exception
{
public:
    EAbort() : Exception(QStringLiteral("Operation aborted")) {}
    explicit EAbort(QString message) : Exception(std::move(message)) {}
    bool Silent() const override { return true; }
};

[[noreturn]] inline void Abort()
{
    throw EAbort();
}

// A text that cannot be read as the number, date, time or amount that was asked for.
class EConvertError : public Exception
{
    using Exception::Exception;
};
