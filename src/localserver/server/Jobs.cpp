#include "localserver/server/Jobs.h"

#include "localserver/Session.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Names.h"
#include "localserver/server/ServerPrivate.h"

#include <chrono>
#include <condition_variable>
#include <ctime>
#include <set>
#include <thread>

namespace korvelsql
{
namespace
{
// The jobs that run in this program. Its end waits a little for them; one that takes longer is cancelled, and its
// transaction with it.
class Runner
{
public:
    ~Runner()
    {
        std::unique_lock guard(lock);
        if (ended.wait_for(guard, std::chrono::seconds(5), [this] { return running.empty(); }))
            return;
        for (Connection *connection : connections)
            connection->Cancel();
        ended.wait_for(guard, std::chrono::seconds(5), [this] { return running.empty(); });
    }

    std::mutex lock;
    std::condition_variable ended;
    std::set<std::string> running; // folder and name
    std::set<Connection *> connections;
};

Runner &TheRunner()
{
    static Runner runner;
    return runner;
}

std::string KeyOf(const Server &server, const std::string &name)
{
    return server.Folder() + "\n" + Lower(name);
}

// What a step answers is kept as the last message, for the history.
class LastMessage : public Results
{
public:
    void Columns(std::vector<ResultColumn>) override {}
    void Row(sqlite3_stmt *) override {}
    void Row(std::span<const Value>) override {}
    void EndRows() override {}
    void Count(std::int64_t) override {}
    void Show(const Message &shown) override
    {
        if (!message.IsError() || shown.IsError())
            message = shown;
    }
    Message message{.number = 0, .severity = 0};
};

std::string Now()
{
    const std::time_t now = std::time(nullptr);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", std::localtime(&now));
    return text;
}

struct Step {
    int number;
    std::string name, command, database;
    int onSuccess, onFailure;
};

} // namespace

bool Jobs::IsRunning(Server &server, const std::string &name)
{
    {
        Runner &runner = TheRunner();
        const std::lock_guard guard(runner.lock);
        if (runner.running.contains(KeyOf(server, name)))
            return true;
    }
    for (int spid : server.d->processes->Living())
        if (SameName(server.d->processes->Of(spid).application, ApplicationOf(name)))
            return true;
    return false;
}

void Jobs::Start(const std::shared_ptr<Server> &server, const std::string &name)
{
    Runner &runner = TheRunner();
    {
        const std::lock_guard guard(runner.lock);
        if (!runner.running.insert(KeyOf(*server, name)).second)
            return;
    }
    std::thread([server, name, &runner] {
        Run(server, name);
        const std::lock_guard guard(runner.lock);
        runner.running.erase(KeyOf(*server, name));
        runner.ended.notify_all();
    }).detach();
}

void Jobs::Run(const std::shared_ptr<Server> &server, const std::string &name)
{
    Server::Private &own = *server->d;
    std::int64_t job = 0;
    std::string owner;
    std::vector<Step> steps;
    {
        const std::lock_guard guard(own.lock);
        Sql row(own.handle, "SELECT id, owner FROM jobs WHERE name = ? AND isEnabled");
        if (!row.With(name).Row())
            return;
        job = row.Int(0);
        owner = row.Text(1);
        Sql step(
            own.handle,
            "SELECT number, name, command, database, onSuccess, onFailure FROM jobSteps WHERE job = ? ORDER BY number");
        step.With(job);
        while (step.Row())
            steps.push_back({static_cast<int>(step.Int(0)), step.Text(1), step.Text(2), step.Text(3),
                             static_cast<int>(step.Int(4)), static_cast<int>(step.Int(5))});
    }

    Runner &runner = TheRunner();
    for (const Step &step : steps) {
        const std::string started = Now();
        const auto since = std::chrono::steady_clock::now();
        LastMessage last;
        try {
            Connection connection(server, owner, step.database, ApplicationOf(name));
            {
                const std::lock_guard guard(runner.lock);
                runner.connections.insert(&connection);
            }
            Session(connection).Run(step.command, {}, last);
            const std::lock_guard guard(runner.lock);
            runner.connections.erase(&connection);
        } catch (const Error &error) {
            last.message = {.number = error.number, .severity = error.severity, .text = error.text};
        }
        const bool succeeded = !last.message.IsError();
        const auto seconds =
            std::chrono::duration_cast<std::chrono::seconds>(std::chrono::steady_clock::now() - since).count();
        try {
            ServerWork work(own.handle, own.lock);
            Sql(own.handle,
                "INSERT INTO jobHistory(job, step, name, status, number, severity, message, started, seconds) "
                "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)")
                .With(job, step.number, step.name, succeeded, last.message.number, last.message.severity,
                      last.message.text, started, seconds)
                .Run();
            Sql(own.handle,
                "DELETE FROM jobHistory WHERE job = ?1 AND id <= (SELECT max(id) FROM jobHistory WHERE job = ?1) - 100")
                .With(job)
                .Run();
            work.Done();
        } catch (const Error &) {
            // The job was deleted meanwhile: nobody asks for its history.
        }
        if ((succeeded ? step.onSuccess : step.onFailure) != 3)
            break;
    }
}

} // namespace korvelsql
