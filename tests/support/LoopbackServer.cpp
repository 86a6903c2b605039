#include "support/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

LoopbackServer::LoopbackServer(std::function<Answer(const QByteArray &)> answer) : FAnswer(std::move(answer))
{
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    FSocket = socket(AF_INET, SOCK_STREAM, 0);
    if (bind(FSocket, reinterpret_cast<sockaddr *>(&place), size) != 0 || listen(FSocket, 8) != 0 ||
        getsockname(FSocket, reinterpret_cast<sockaddr *>(&place), &size) != 0)
        throw std::runtime_error("No free port on the loopback address");
    FPort = ntohs(place.sin_port);
    FThread = std::thread([this] { Serve(); });
}

LoopbackServer::~LoopbackServer()
{
    shutdown(FSocket, SHUT_RDWR);
    FThread.join();
    close(FSocket);
}

QString LoopbackServer::Address() const
{
    return QStringLiteral("http://127.0.0.1:%1").arg(FPort);
}

void LoopbackServer::Serve()
{
    for (int connection; (connection = accept(FSocket, nullptr, nullptr)) >= 0; close(connection)) {
        QByteArray request;
        char piece[4096];
        for (ssize_t count; (count = recv(connection, piece, sizeof piece, 0)) > 0;) {
            request.append(piece, count);
            const qsizetype head = request.indexOf("\r\n\r\n");
            const qsizetype length = request.toLower().indexOf("content-length:");
            const qsizetype body =
                length < 0 || length > head ? 0 : request.mid(length + 15, 12).split('\r')[0].trimmed().toInt();
            if (head >= 0 && request.size() >= head + 4 + body)
                break;
        }
        if (request.isEmpty())
            continue;
        ++FRequests;
        const Answer answer = FAnswer(request);
        if (answer.Status == 0)
            continue;
        const QByteArray reply = "HTTP/1.1 " + QByteArray::number(answer.Status) +
                                 " Status\r\nContent-Type: " + answer.ContentType +
                                 (answer.Header.isEmpty() ? "" : "\r\n" + answer.Header) +
                                 "\r\nContent-Length: " + QByteArray::number(answer.Body.size()) +
                                 "\r\nConnection: close\r\n\r\n" + answer.Body;
        send(connection, reply.constData(), size_t(reply.size()), MSG_NOSIGNAL);
    }
}
