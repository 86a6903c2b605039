#pragma once

#include <QByteArray>
#include <atomic>
#include <functional>
#include <thread>

// A web server on this machine for tests: it hands each request (head and body) to a function and sends the answer.
class LoopbackServer
{
public:
    struct Answer {
        QByteArray Body;
        int Status = 200; // 0: the line goes dead before an answer
        QByteArray ContentType = "text/plain";
        QByteArray Header = {}; // a further one: "ETag: \"1\""
    };
    explicit LoopbackServer(std::function<Answer(const QByteArray &request)> answer);
    ~LoopbackServer();
    QString Address() const; // "http://127.0.0.1:40123"
    int Requests() const { return FRequests; }

private:
    void Serve();
    std::function<Answer(const QByteArray &)> FAnswer;
    std::atomic<int> FRequests = 0;
    int FSocket = -1;
    int FPort = 0;
    std::thread FThread;
};
