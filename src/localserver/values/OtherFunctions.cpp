#include "localserver/values/DateTime.h"
#include "localserver/values/Decimal.h"
#include "localserver/values/Format.h"
#include "localserver/values/FullText.h"
#include "localserver/values/Guid.h"
#include "localserver/values/SqliteFunction.h"
#include "localserver/values/Text.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <bit>

namespace korvelsql
{
namespace
{
// ---- Inside SQLite ----

void IsNumeric(sqlite3_context *context, int, sqlite3_value **values)
{
    bool isNumeric = false;
    if (!IsNull(values[0])) {
        const Value value = Value::Text(std::string(TextOf(values[0])));
        // An empty text would do as an int, but isn't called a number.
        if (!WithoutTrailingBlanks(value.Bytes()).empty()) {
            for (const TypeId id : {TypeId::Money, TypeId::Float}) {
                try {
                    Settings strict;
                    Convert(value, id, strict);
                    isNumeric = true;
                } catch (const Error &) { // then it may be the other
                }
            }
        }
    }
    sqlite3_result_int(context, isNumeric);
}

void NewId(sqlite3_context *context, int, sqlite3_value **)
{
    Value::Bytes(TypeId::UniqueIdentifier, NewGuid()).Result(context);
}

// Pairs of a value and its type.
uint32_t Checksum(int count, sqlite3_value **values, bool withCase)
{
    uint32_t sum = 0;
    for (int i = 0; i + 1 < count; i += 2) {
        const Value value = Value::From(values[i], Type::FromCode(sqlite3_value_int64(values[i + 1])));
        uint32_t own = 0;
        if (value.IsNull()) {
            own = 0x7FFFFFFF;
        } else if (value.GetType().IsInteger()) {
            own = static_cast<uint32_t>(value.Int64()) ^
                  static_cast<uint32_t>(value.GetType().id == TypeId::BigInt ? value.Int64() >> 32 : 0);
        } else {
            std::string text =
                value.GetType().IsFloat() || value.GetType().IsExact() ? value.ToString() : value.Bytes();
            if (value.GetType().IsText())
                text = std::string(WithoutTrailingBlanks(withCase ? text : Upper(text)));
            for (const char c : text)
                own = std::rotl(own, 4) ^ static_cast<uint8_t>(c);
        }
        sum = std::rotl(sum, 4) ^ own;
    }
    return sum;
}

template <bool withCase> void ChecksumFunction(sqlite3_context *context, int count, sqlite3_value **values)
{
    sqlite3_result_int(context, static_cast<int32_t>(Checksum(count, values, withCase)));
}

// algorithm, value, type
void HashBytes(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]) || IsNull(values[1]))
        return;
    constexpr std::array<std::array<std::string_view, 2>, 5> names = {
        {{"MD5", "MD5"}, {"SHA", "SHA1"}, {"SHA1", "SHA1"}, {"SHA2_256", "SHA256"}, {"SHA2_512", "SHA512"}}};
    const std::string wanted = Upper(TextOf(values[0]));
    const auto row = std::ranges::find(names, wanted, [](const auto &pair) { return pair[0]; });
    const EVP_MD *digest = row == names.end() ? nullptr : EVP_get_digestbyname((*row)[1].data());
    if (!digest)
        return; // NULL for what isn't known
    Settings &settings = SettingsOf(context);
    const Value value = Value::From(values[1], Type::FromCode(sqlite3_value_int64(values[2])));
    const std::string bytes = Convert(value, Type(TypeId::VarBinary, Type::max), settings).Bytes();
    std::array<unsigned char, EVP_MAX_MD_SIZE> result{};
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), result.data(), &size, digest, nullptr);
    sqlite3_result_blob(context, result.data(), static_cast<int>(size), SQLITE_TRANSIENT);
}

// bytes or text of a document, its kind (".rtf"): what a full-text index takes of it
void Document(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const auto *bytes = static_cast<const char *>(sqlite3_value_blob(values[0]));
    const auto size = static_cast<size_t>(sqlite3_value_bytes(values[0]));
    ResultText(context,
               DocumentText({bytes ? bytes : "", size}, IsNull(values[1]) ? std::string_view() : TextOf(values[1])));
}

// value, pattern, its type, culture
void Format(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    if (const std::string culture = IsNull(values[3]) ? "" : Lower(TextOf(values[3]));
        !culture.empty() && culture != "en-us" && culture != "en")
        throw Error(9818, "The culture parameter '" + culture + "' provided in the function call is not supported.");
    const Value value = Value::From(values[0], Type::FromCode(sqlite3_value_int64(values[2])));
    const Settings &settings = SettingsOf(context);
    const auto offset = static_cast<int>((settings.now - settings.utcNow) / (60 * ticksPerSecond));
    if (const auto text = value.GetType().IsDate() ? FormattedDate(value, TextOf(values[1]), offset)
                                                   : FormattedNumber(value, TextOf(values[1])))
        ResultText(context, *text);
}

// ---- For the binder ----

Computation BindIsNumeric(std::string_view, Operands operands, const Settings &)
{
    const Type &type = operands[0].type;
    Computation result{TypeId::Int, "0"};
    if (type.IsText())
        result.sql = "k_isnumeric($1)";
    else if (type.IsNumber())
        result.sql = "($1 IS NOT NULL)";
    return result;
}

Computation BindNewId(std::string_view, Operands, const Settings &)
{
    Computation result{TypeId::UniqueIdentifier, "k_newid()"};
    result.isConstant = false;
    return result;
}

Computation BindChecksum(std::string_view name, Operands operands, const Settings &)
{
    std::string sql = "k_" + std::string(name) + "(";
    for (size_t i = 0; i < operands.size(); i++) {
        if (operands[i].type.IsLong())
            RefuseArgument(operands[i], i + 1, name);
        sql += (i ? ",$" : "$") + std::to_string(i + 1) + "," + Code(operands[i].type);
    }
    return {TypeId::Int, sql + ")"};
}

Computation BindHashBytes(std::string_view name, Operands operands, const Settings &)
{
    if (operands[1].type.IsLong() ||
        (!operands[1].type.IsText() && !operands[1].type.IsBinary() && !operands[1].type.IsNull()))
        RefuseArgument(operands[1], 2, name);
    return {Type(TypeId::VarBinary, 8000), Call("k_hashbytes", {"$1", "$2", Code(operands[1].type)})};
}

Computation BindFormat(std::string_view name, Operands operands, const Settings &)
{
    const Type &type = operands[0].type;
    if ((!type.IsNumber() && !type.IsDate()) || type.id == TypeId::Bit)
        RefuseArgument(operands[0], 1, name);
    for (size_t i = 1; i < operands.size(); i++)
        if (!operands[i].type.IsText())
            RefuseArgument(operands[i], i + 1, name);
    return {Type(TypeId::NVarChar, 4000),
            Call("k_format", {"$1", "$2", Code(type), operands.size() > 2 ? "$3" : "NULL"})};
}

constexpr std::array rows = {
    FunctionRow{"isnumeric", 1, 1, BindIsNumeric},
    FunctionRow{"newid", 0, 0, BindNewId},
    FunctionRow{"newsequentialid", 0, 0, BindNewId},
    FunctionRow{"checksum", 1, -1, BindChecksum},
    FunctionRow{"binary_checksum", 1, -1, BindChecksum},
    FunctionRow{"hashbytes", 2, 2, BindHashBytes},
    FunctionRow{"format", 2, 3, BindFormat},
};

} // namespace

std::span<const FunctionRow> OtherFunctions()
{
    return rows;
}

void RegisterOtherFunctions(Registrar &to)
{
    to.Add<IsNumeric>("k_isnumeric", 1);
    to.Add<NewId>("k_newid", 0, false);
    to.Add<ChecksumFunction<false>>("k_checksum", -1);
    to.Add<ChecksumFunction<true>>("k_binary_checksum", -1);
    to.Add<HashBytes>("k_hashbytes", 3);
    to.Add<Format>("k_format", 4);
    to.Add<Document>("k_document", 2);
}

} // namespace korvelsql
