#include "payroll/run/Payroll01.h"

#include "foundation/Context.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "platform/forms/Form.h"

#include <QCoreApplication>
#include <QDir>
#include <QLibrary>
#include <array>
#include <cstring>
#ifdef Q_OS_WIN
#include <windows.h>
#endif

namespace
{
constexpr size_t BufferSize = 256;
using Buffer = std::array<char, BufferSize>;

enum NamePart { MunicipalityName = 5, SchoolName = 6, LocationName = 7 };

// Loaded once; a load that failed is tried again with the next call.
QLibrary &Library()
{
    static QLibrary library;
    if (!library.isLoaded()) {
        const QString program = QCoreApplication::applicationDirPath();
        const QString folder = !Payroll01Folder.isEmpty()             ? Payroll01Folder
                               : program.contains(u"/dll-payroll-01") ? program + "/../brevane/front office/libraries/"
                                                                      : program + "/libraries/";
#ifdef Q_OS_WIN // others that it needs lie beside it
        SetDllDirectoryW(reinterpret_cast<const wchar_t *>(QDir::toNativeSeparators(folder).utf16()));
#endif
        library.setFileName(folder + QStringLiteral("vask_korvel_payroll_01"));
        library.load();
    }
    return library;
}

template <typename Entry> Entry Find(const char *name)
{
    return Library().isLoaded() ? reinterpret_cast<Entry>(Library().resolve(name)) : nullptr;
}

// Hands the caller's session to the library, which works with it from then on.
template <typename Entry> Entry FindForSession(TJexDatabase &database, const char *name)
{
    using SetSession = void (*)(const char *source, const char *user, const char *password, unsigned char trusted);
    const auto entry = Find<Entry>(name);
    if (const auto setSession = entry ? Find<SetSession>("DllPayroll01SetSession") : nullptr) {
        const bool trusted = database.ConnectUserID().trimmed().isEmpty();
        const QString source = trusted ? database.GetServerName() : database.FDataSource,
                      user = trusted ? database.GetDatabaseName() : database.FUserName;
        setSession(source.toLocal8Bit(), user.toLocal8Bit(), database.FPassword.toLocal8Bit(), trusted);
    }
    return entry;
}

Buffer ToBuffer(const QString &text)
{
    Buffer buffer{};
    const QByteArray bytes = text.toLocal8Bit().left(BufferSize - 1);
    std::memcpy(buffer.data(), bytes.constData(), size_t(bytes.size()));
    return buffer;
}

QString FromBuffer(Buffer &buffer)
{
    buffer.back() = '\0';
    return QString::fromLocal8Bit(buffer.data()).trimmed();
}

QString GnisName(TJexDatabase &database, const TGnisCodes &codes, NamePart part)
{
    using Entry = void (*)(const char *location, const char *municipality, const char *school, int part, char *name);
    Buffer name{};
    if (const auto entry = FindForSession<Entry>(database, "DllPayroll01GnisName"))
        entry(codes.Location.toLocal8Bit(), codes.Municipality.toLocal8Bit(), codes.School.toLocal8Bit(), part,
              name.data());
    return FromBuffer(name);
}

QString ForLabel(QString text)
{
    return text.replace(u'&', QStringLiteral("&&"));
}
} // namespace

bool Payroll01Has(const char *entry)
{
    return Find<void (*)()>(entry);
}

void Payroll01Calculate(TJexDatabase &database, int processId)
{
    if (const auto entry = FindForSession<void (*)(int)>(database, "DllPayroll01Calculate"))
        entry(processId);
}

void Payroll01GnisWorksiteSetup(TJexDatabase &database, const QString &employeeId, const QString &assignmentId)
{
    using Entry = void (*)(const char *employee, const char *assignment);
    if (const auto entry = FindForSession<Entry>(database, "DllPayroll01GnisWorksiteSetup"))
        entry(employeeId.toLocal8Bit(), assignmentId.toLocal8Bit());
}

void SetUpTaxLocations(const QString &employee, const QString &assignment)
{
    if (UsingSTEEngine(*db1))
        Payroll01GnisWorksiteSetup(*db1, employee, assignment);
}

QString Payroll01GnisLocationName(TJexDatabase &database, const QString &location)
{
    return GnisName(database, {location, {}, {}}, LocationName);
}

QString Payroll01GnisMunicipalityName(TJexDatabase &database, const QString &location, const QString &municipality)
{
    return GnisName(database, {location, municipality, {}}, MunicipalityName);
}

QString Payroll01GnisSchoolName(TJexDatabase &database, const QString &location, const QString &school)
{
    return GnisName(database, {location, {}, school}, SchoolName);
}

int Payroll01GnisSelect(TJexDatabase &database, int context, const QString &id, TGnisCodes &codes)
{
    using Entry = int (*)(int context, const char *id, char *location, char *municipality, char *school);
    const auto entry = FindForSession<Entry>(database, "DllPayroll01GnisSelect");
    if (!entry)
        return 0;
    Buffer location = ToBuffer(codes.Location), municipality = ToBuffer(codes.Municipality),
           school = ToBuffer(codes.School);
    const int result = entry(context, id.toLocal8Bit(), location.data(), municipality.data(), school.data());
    codes = {FromBuffer(location), FromBuffer(municipality), FromBuffer(school)};
    return result;
}

QStringList Payroll01GnisFullLocationHtml(TJexDatabase &database, const TGnisCodes &codes)
{
    if (codes.Location.isEmpty())
        return {QStringLiteral("Press the 'Setup' button to assign")};
    QStringList lines{codes.Location + ": " + ForLabel(Payroll01GnisLocationName(database, codes.Location))};
    const auto add = [&lines](const QString &code, const QString &name) {
        lines << QStringLiteral("<br>") << code + ": " << ForLabel(name);
    };
    if (!codes.Municipality.isEmpty())
        add(codes.Municipality, Payroll01GnisMunicipalityName(database, codes.Location, codes.Municipality));
    if (!codes.School.isEmpty())
        add(codes.School, Payroll01GnisSchoolName(database, codes.Location, codes.School));
    return lines;
}

bool ChooseTaxPlace(const QString &division, TGnisCodes &codes)
{
    return Payroll01GnisSelect(*db1, ctDivision, division, codes) == mrOk;
}

QString TaxPlaceHtml(const TGnisCodes &codes)
{
    return Payroll01GnisFullLocationHtml(*db1, codes).join(QString());
}

// By the alphabetical order of the full names. An empty code is 56, the first free place of the library's own table.
int StateAbbreviationToCode(const QString &state)
{
    static const QStringList states =
        QStringLiteral(
            "AL AK AS AZ AR CA CO CT DE DC FL GA GU HI ID IL IN IA KS KY LA ME MD MA MI MN MS MO MT NE NV NH NJ NM NY NC ND MP OH OK OR PA PR RI SC SD TN TX UT VT VI VA WA WV WI WY")
            .split(u' ');
    return state.isEmpty() ? int(states.size()) : int(states.indexOf(state.toUpper()));
}
