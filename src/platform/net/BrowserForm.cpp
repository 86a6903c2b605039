#include "platform/net/BrowserForm.h"

#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/system/OpenUrl.h"

#include <QCoreApplication>
#include <QRandomGenerator>
#include <QTimer>
#include <QtNetwork/QTcpServer>
#include <QtNetwork/QTcpSocket>

namespace
{
QByteArray Page(const QUrl &page, const QList<std::pair<QString, QString>> &fields)
{
    QString html =
        "<!DOCTYPE html><meta charset=\"utf-8\"><body onload=\"document.forms[0].submit()\"><form method=\"post\" accept-charset=\"utf-8\" action=\"" +
        page.toString(QUrl::FullyEncoded).toHtmlEscaped() + "\">";
    for (const auto &[name, value] : fields)
        html += "<input type=\"hidden\" name=\"" + name.toHtmlEscaped() + "\" value=\"" + value.toHtmlEscaped() + "\">";
    return (html + "<noscript><button>Continue</button></noscript></form>").toUtf8();
}

QByteArray Answer(const char *status, const QByteArray &body)
{
    return QByteArray("HTTP/1.1 ") + status +
           "\r\nContent-Type: text/html; charset=utf-8\r\nCache-Control: no-store\r\nReferrer-Policy: "
           "no-referrer\r\nConnection: close\r\nContent-Length: " +
           QByteArray::number(body.size()) + "\r\n\r\n" + body;
}
} // namespace

void PostInBrowser(const QUrl &page, const QList<std::pair<QString, QString>> &fields)
{
    constexpr int patience = 60'000; // for a browser that starts
    auto *server = new QTcpServer(QCoreApplication::instance());
    std::array<quint64, 2> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    const QString path = '/' + QString::number(random[0], 36) + QString::number(random[1], 36);
    const QByteArray wanted = "GET " + path.toLatin1() + ' ', html = Page(page, fields);
    On(server, &QTcpServer::newConnection, [=] {
        QTcpSocket *browser = server->nextPendingConnection();
        On(browser, &QTcpSocket::disconnected, [browser] { browser->deleteLater(); });
        On(browser, &QTcpSocket::readyRead, [=] {
            if (!browser->peek(16'384).contains("\r\n\r\n"))
                return; // the rest follows
            const bool isKnown = browser->readAll().startsWith(wanted) && server->isListening();
            browser->write(isKnown ? Answer("200 OK", html) : Answer("404 Not Found", {}));
            browser->disconnectFromHost();
            if (isKnown)
                server->close();
        });
    });
    if (!server->listen(QHostAddress::LocalHost) ||
        !OpenUrl(QUrl(QString("http://127.0.0.1:%1%2").arg(server->serverPort()).arg(path)))) {
        delete server;
        throw Exception("No web browser could be started.");
    }
    QTimer::singleShot(patience, server, &QObject::deleteLater);
}
