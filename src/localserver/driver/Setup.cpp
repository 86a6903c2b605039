// What the ODBC installer calls to make, change and remove a data source of this driver.
#pragma GCC visibility push(default)
#include <odbcinst.h>
#pragma GCC visibility pop

#include "localserver/server/Names.h"

#include <string_view>
#include <vector>

using namespace korvelsql;

namespace
{
struct Entry {
    std::string key, value;
};

// "DSN=payroll\0Server=(local)\0\0"
std::vector<Entry> EntriesOf(const char *attributes)
{
    std::vector<Entry> entries;
    for (std::string_view each = attributes ? attributes : ""; !each.empty(); each = each.data() + each.size() + 1)
        if (const auto equals = each.find('='); equals != each.npos)
            entries.push_back(
                {std::string(Trimmed(each.substr(0, equals))), std::string(Trimmed(each.substr(equals + 1)))});
    return entries;
}

} // namespace

extern "C" int ConfigDSN(HWND, WORD request, LPCSTR driver, LPCSTR attributes)
{
    std::string source;
    const std::vector<Entry> entries = EntriesOf(attributes);
    for (const Entry &entry : entries)
        if (SameName(entry.key, "DSN"))
            source = entry.value;
    if (source.empty() || !SQLValidDSN(source.c_str())) {
        SQLPostInstallerError(ODBC_ERROR_INVALID_DSN, "The data source needs a name");
        return 0;
    }
    if (request == ODBC_REMOVE_DSN)
        return SQLRemoveDSNFromIni(source.c_str());
    if (request == ODBC_ADD_DSN && !SQLWriteDSNToIni(source.c_str(), driver))
        return 0;
    for (const Entry &entry : entries) {
        // A password doesn't belong into a file that others read.
        if (SameName(entry.key, "DSN") || SameName(entry.key, "PWD") || SameName(entry.key, "Password"))
            continue;
        if (!SQLWritePrivateProfileString(source.c_str(), entry.key.c_str(), entry.value.c_str(), "odbc.ini"))
            return 0;
    }
    return 1;
}
