#include "localserver/driver/ConnectionString.h"

#include "localserver/driver/Odbc.h"
#include "localserver/server/Names.h"

#include <array>
#include <odbcinst.h>

namespace korvelsql
{
ConnectionString::ConnectionString(std::string_view text)
{
    while (!text.empty()) {
        const auto equals = text.find_first_of("=;");
        if (equals == text.npos || text[equals] == ';') { // nothing that has a value
            text.remove_prefix(equals == text.npos ? text.size() : equals + 1);
            continue;
        }
        const std::string key(Trimmed(text.substr(0, equals)));
        text.remove_prefix(equals + 1);
        std::string value;
        text.remove_prefix(std::min(text.size(), text.find_first_not_of(' ')));
        if (text.starts_with('{')) {
            std::size_t at = 1;
            for (; at < text.size(); ++at) {
                if (text[at] == '}' && (at + 1 >= text.size() || text[++at] != '}'))
                    break;
                value += text[at];
            }
            text.remove_prefix(std::min(text.size(), at));
            text.remove_prefix(std::min(text.size(), text.find(';')));
        } else {
            const auto end = std::min(text.size(), text.find(';'));
            value = Trimmed(text.substr(0, end));
            text.remove_prefix(end);
        }
        if (!text.empty())
            text.remove_prefix(1);
        Add(key, std::move(value)); // the first of two counts
    }
}

const std::string *ConnectionString::Find(std::string_view key) const
{
    for (const Entry &entry : entries)
        if (SameName(entry.key, key))
            return &entry.value;
    return nullptr;
}

void ConnectionString::Add(std::string_view key, std::string value)
{
    if (!Find(key))
        entries.push_back({std::string(key), std::move(value)});
}

void ConnectionString::AddDataSource()
{
    const std::string *source = Find("DSN");
    if (!source || source->empty())
        return;
    const std::string name = *source;
    for (const char *key : {"Server", "Database", "UID", "PWD", "Trusted_Connection", "APP", "WSID"}) {
        char value[1024] = "";
        SQLGetPrivateProfileString(name.c_str(), key, "", value, sizeof value, "odbc.ini");
        if (*value)
            Add(key, value);
    }
}

ConnectRequest ConnectionString::Request() const
{
    const auto value = [this](std::initializer_list<std::string_view> keys) {
        for (std::string_view key : keys)
            if (const std::string *found = Find(key))
                return *found;
        return std::string();
    };
    ConnectRequest request;
    request.server = value({"Server", "Address", "Addr"});
    request.database = value({"Database", "Initial Catalog"});
    request.user = value({"UID", "User ID", "User"});
    request.password = value({"PWD", "Password"});
    request.application = value({"APP"});
    request.host = value({"WSID"});
    const std::string trusted = value({"Trusted_Connection"});
    request.isTrusted =
        SameName(trusted, "yes") || SameName(trusted, "true") || trusted == "1" || SameName(trusted, "sspi");
    return request;
}

std::string ConnectionString::Text() const
{
    std::string text;
    for (const Entry &entry : entries) {
        const bool needsBraces =
            entry.value.find_first_of(";{}[]()=?*!@, ") != std::string::npos && !SameName(entry.key, "DRIVER");
        text += entry.key + "=";
        if (needsBraces || (SameName(entry.key, "DRIVER") && !entry.value.starts_with('{'))) {
            text += '{';
            for (char c : entry.value)
                text.append(c == '}' ? 2 : 1, c);
            text += '}';
        } else {
            text += entry.value;
        }
        text += ';';
    }
    return text;
}

} // namespace korvelsql
