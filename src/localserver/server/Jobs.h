#pragma once

#include <memory>
#include <string>

namespace korvelsql
{
class Server;

// The server's jobs, run in the background of the program that starts them, each in a session of its own as its owner.
class Jobs
{
public:
    // Returns at once. What happens to the job is in msdb..sysjobhistory.
    static void Start(const std::shared_ptr<Server> &server, const std::string &name);

    static bool IsRunning(Server &server, const std::string &name); // in whatever program

    // What sysprocesses shows as the program of a running job.
    static std::string ApplicationOf(const std::string &name) { return "SQLAgent - TSQL JobStep (Job " + name + ")"; }

private:
    static void Run(const std::shared_ptr<Server> &server, const std::string &name);
};

} // namespace korvelsql
