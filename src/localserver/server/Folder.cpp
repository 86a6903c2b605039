#include "localserver/server/Folder.h"

#include "localserver/server/Names.h"
#include "localserver/values/Error.h"

#include <array>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <sstream>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <unistd.h>

namespace korvelsql
{
namespace
{
std::string Environment(const char *name)
{
    const char *value = std::getenv(name);
    return value ? value : "";
}

std::string Home()
{
    if (const std::string home = Environment("HOME"); !home.empty())
        return home;
    const passwd *user = getpwuid(geteuid());
    return user ? user->pw_dir : "/";
}

} // namespace

std::string ComputerName()
{
    char name[256] = "";
    gethostname(name, sizeof name - 1);
    return name;
}

std::string DefaultFolder()
{
    if (const std::string folder = Environment("KORVELSQL_FOLDER"); !folder.empty())
        return folder;
    const std::string config = Environment("XDG_CONFIG_HOME");
    std::ifstream settings((config.empty() ? Home() + "/.config" : config) + "/korvel/localserver.conf");
    for (std::string line; std::getline(settings, line);)
        if (const auto equals = line.find('=');
            equals != line.npos && SameName(Trimmed(line.substr(0, equals)), "folder"))
            return std::string(Trimmed(std::string_view(line).substr(equals + 1)));
    const std::string data = Environment("XDG_DATA_HOME");
    return (data.empty() ? Home() + "/.local/share" : data) + "/korvel/server";
}

std::string FolderOf(std::string_view serverName)
{
    const std::string_view name = Trimmed(serverName);
    if (name.starts_with('/'))
        return std::filesystem::path(name).lexically_normal().string();
    const std::string computer = ComputerName();
    const std::array<std::string_view, 7> own = {"",
                                                 ".",
                                                 "(local)",
                                                 "localhost",
                                                 "127.0.0.1",
                                                 computer,
                                                 std::string_view(computer).substr(0, computer.find('.'))};
    for (std::string_view each : own)
        if (SameName(name, each))
            return std::filesystem::path(DefaultFolder()).lexically_normal().string();
    throw Error(17, "SQL Server does not exist or access denied.");
}

bool IsNetworkFileSystem(std::string_view type)
{
    static constexpr std::array<std::string_view, 24> network = {
        "nfs",        "nfs4",           "cifs",        "smb3",      "smbfs",       "ncpfs",    "afs",      "ceph",
        "coda",       "lustre",         "gfs2",        "ocfs2",     "glusterfs",   "davfs",    "beegfs",   "gpfs",
        "fuse.sshfs", "fuse.glusterfs", "fuse.rclone", "fuse.ceph", "fuse.davfs2", "fuse.smb", "fuse.nfs", "fuse.s3fs"};
    return std::find(network.begin(), network.end(), type) != network.end();
}

void RequireLocalDisk(const std::string &folder)
{
    struct stat status;
    if (stat(folder.c_str(), &status) != 0)
        return;
    const std::string device = std::to_string(major(status.st_dev)) + ":" + std::to_string(minor(status.st_dev));
    std::ifstream mounts("/proc/self/mountinfo");
    for (std::string line; std::getline(mounts, line);) {
        // 36 35 98:0 /root /point options - type source options
        std::istringstream fields(line);
        std::string number, parent, id, rest;
        fields >> number >> parent >> id;
        const auto dash = line.find(" - ");
        if (id != device || dash == line.npos)
            continue;
        const std::string type = line.substr(dash + 3, line.find(' ', dash + 3) - dash - 3);
        if (IsNetworkFileSystem(type))
            throw Error(17, "SQL Server does not exist or access denied. The folder " + folder +
                                " is on a network file system (" + type +
                                "). The local server keeps its data on this computer's own disk.");
        return;
    }
}

} // namespace korvelsql
