#include "platform/net/Soap.h"

#include <QXmlStreamReader>
#include <QXmlStreamWriter>

namespace
{
const QString EnvelopeSpace = QStringLiteral("http://schemas.xmlsoap.org/soap/envelope/");

// Control characters have no place in XML.
QString Writable(const QString &text)
{
    QString clean;
    for (const QChar c : text)
        if (c >= u' ' || c == u'\t' || c == u'\n' || c == u'\r')
            clean += c;
    return clean;
}

QByteArray Envelope(const QString &nameSpace, const QString &operation, const SoapService::Fields &fields)
{
    QByteArray message;
    QXmlStreamWriter xml(&message);
    xml.writeStartDocument();
    xml.writeNamespace(EnvelopeSpace, QStringLiteral("soap"));
    xml.writeStartElement(EnvelopeSpace, QStringLiteral("Envelope"));
    xml.writeStartElement(EnvelopeSpace, QStringLiteral("Body"));
    xml.writeStartElement(operation);
    xml.writeDefaultNamespace(nameSpace);
    for (const auto &[name, value] : fields)
        xml.writeTextElement(name, Writable(value));
    xml.writeEndDocument();
    return message;
}

// Of the element and all within it. The reader's own function calls itself for each: of thousands the stack has no
// room.
QString TextWithin(QXmlStreamReader &xml)
{
    QString text;
    for (int depth = 1; depth > 0 && !xml.atEnd();) {
        const auto token = xml.readNext();
        depth += (token == QXmlStreamReader::StartElement) - (token == QXmlStreamReader::EndElement);
        if (token == QXmlStreamReader::Characters || token == QXmlStreamReader::EntityReference)
            text += xml.text();
    }
    return text;
}
} // namespace

SoapService::Answer SoapService::Call(const QString &operation, const Fields &fields) const
{
    const HttpResponse response =
        HttpSend({.Url = FAddress,
                  .Body = Envelope(FNameSpace, operation, fields),
                  .ContentType = "text/xml; charset=utf-8",
                  .Headers = {QStringLiteral("SOAPAction: \"%1%2\"").arg(FNameSpace, operation)}});

    // Envelope, Body, then the response element (or a fault) with its fields.
    QXmlStreamReader xml(response.Body);
    Answer answer;
    bool isMessage = xml.readNextStartElement() && xml.name() == u"Envelope";
    while (isMessage && xml.readNextStartElement() && xml.name() != u"Body")
        xml.skipCurrentElement();
    isMessage = isMessage && xml.name() == u"Body" && xml.readNextStartElement();
    const bool isFault = xml.name() == u"Fault";
    while (isMessage && xml.readNextStartElement()) {
        const QString name = xml.name().toString();
        answer.insert(name, TextWithin(xml));
    }
    if (isMessage && isFault)
        throw ESoapFault(answer.value(QStringLiteral("faultstring"), QStringLiteral("The service reported an error")));
    if (!isMessage || xml.hasError() || !response.Ok())
        throw EHttp(QStringLiteral("The service at %1 returned an unreadable response (%2)")
                        .arg(FAddress)
                        .arg(response.Status));
    return answer;
}
