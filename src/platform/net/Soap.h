#pragma once

#include "platform/net/Http.h"

#include <QHash>

// The service reported a failure of its own.
class ESoapFault : public Exception
{
    using Exception::Exception;
};

// A web service that takes and gives XML messages: an operation with its fields, answered by fields.
class SoapService
{
public:
    using Fields = QList<std::pair<QString, QString>>; // in the order in which the service expects them
    using Answer = QHash<QString, QString>;

    SoapService(const QString &address, const QString &nameSpace) : FAddress(address), FNameSpace(nameSpace) {}
    Answer Call(const QString &operation, const Fields &fields) const; // raises EHttp or ESoapFault

private:
    QString FAddress, FNameSpace;
};
