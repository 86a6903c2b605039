#pragma once

#include "platform/Exception.h"

#include <QByteArray>
#include <QStringList>

// No answer came: no connection, a certificate that does not prove the server, a time-out, a refused address.
class EHttp : public Exception
{
    using Exception::Exception;
};

struct HttpRequest {
    QString Url;
    QByteArray Body = {};        // with a content type it is posted; else the request is a GET
    QByteArray ContentType = {}; // "text/xml; charset=utf-8"
    QStringList Headers = {};    // "SOAPAction: ..."
    QByteArray Method = {};      // another one: "PUT", "DELETE", "REPORT"
    QString UserName = {}, Password = {};
    int TimeoutSeconds = 60;
    bool AllowPlain = false; // an address without https, outside of this machine
    bool IsBrowsing = false; // a page to look at: it may have moved, and nobody waits for it when the program ends
};

struct HttpResponse {
    int Status = 0; // 200 when all is well
    QByteArray ContentType;
    QByteArray Body;
    QByteArray ETag; // which version of a file this is
    QString Url;     // where it was found
    bool Ok() const { return Status >= 200 && Status < 300; }
};

// Sends a request and waits for the answer. Windows repaint meanwhile; keys and the mouse wait. Certificates are
// checked.
HttpResponse HttpSend(const HttpRequest &request);

// The body of a form: "name=value&...", with everything unusual escaped.
QByteArray FormBody(const QList<std::pair<QString, QString>> &fields);
