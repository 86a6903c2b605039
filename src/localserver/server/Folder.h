#pragma once

#include <string>
#include <string_view>

namespace korvelsql
{
// Where servers are on this computer.

std::string ComputerName();

// The folder that a connection string's server name means: the default folder for this computer's own names, an
// absolute path as it stands. Error 17 for any other name.
std::string FolderOf(std::string_view serverName);

// The user's setting: KORVELSQL_FOLDER, else "folder=" in ~/.config/korvel/localserver.conf, else
// ~/.local/share/korvel/server.
std::string DefaultFolder();

// Refuses a folder on a network file system: its locks don't hold between computers, and data would be lost.
void RequireLocalDisk(const std::string &folder);
bool IsNetworkFileSystem(std::string_view type); // a type's name in /proc/self/mountinfo

} // namespace korvelsql
