// Stands in for the outside payroll library: it knows one place, and repeats what it was told.
#include <cstdio>
#include <cstring>
#include <string>

static std::string Session;

extern "C" {
void DllPayroll01SetSession(const char *source, const char *user, const char *password, unsigned char trusted)
{
    Session = std::string(source) + '|' + user + '|' + password + '|' + std::to_string(trusted);
}

void DllPayroll01GnisName(const char *location, const char *municipality, const char *school, int part, char *name)
{
    std::snprintf(name, 256, "%s/%s/%s & %d ", location, municipality, school, part);
}

int DllPayroll01GnisSelect(int type, const char *employee, char *location, char *municipality, char *school)
{
    std::snprintf(location, 256, "%s-%s ", location[0] ? "new" : "first", employee);
    std::strcpy(municipality, Session.c_str());
    std::memset(school, 'x', 256); // forgets the end of the text
    return type;
}
}
