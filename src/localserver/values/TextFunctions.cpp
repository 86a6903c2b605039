#include "localserver/values/Decimal.h"
#include "localserver/values/SqliteFunction.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <vector>

namespace korvelsql
{
namespace
{
// ---- Inside SQLite ----

Error InvalidLength(const char *function)
{
    return Error(std::string_view(function) == "RIGHT" ? 536 : 537,
                 std::string("Invalid length parameter passed to the ") + function + " function.", 16, 3);
}

void Length(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!IsNull(values[0]))
        sqlite3_result_int64(context, CharacterCount(WithoutTrailingBlanks(TextOf(values[0]))));
}

// The bytes that a text has in SQL Server: one a character, two when it is Unicode.
void DataLength(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]))
        return;
    const Type type = Type::FromCode(sqlite3_value_int64(values[1]));
    if (type.IsUnicode())
        sqlite3_result_int64(context, static_cast<int64_t>(Utf16Bytes(TextOf(values[0])).size()));
    else if (type.IsText())
        sqlite3_result_int64(context, CharacterCount(TextOf(values[0])));
    else
        sqlite3_result_int(context, SizeOf(type));
}

void Left(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const int64_t count = sqlite3_value_int64(values[1]);
    if (count < 0)
        throw InvalidLength("LEFT or SUBSTRING");
    const std::string_view text = TextOf(values[0]);
    ResultText(context, text.substr(0, OffsetOf(text, count)));
}

void Right(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const int64_t count = sqlite3_value_int64(values[1]);
    if (count < 0)
        throw InvalidLength("RIGHT");
    const std::string_view text = TextOf(values[0]);
    ResultText(context, text.substr(OffsetOf(text, CharacterCount(text) - count)));
}

// What a start from 1 and a length leave, when the start may lie before the text.
struct Slice {
    int64_t skip, count;
};
Slice SliceOf(sqlite3_value **values)
{
    const int64_t start = sqlite3_value_int64(values[1]), length = sqlite3_value_int64(values[2]);
    if (length < 0)
        throw InvalidLength("LEFT or SUBSTRING");
    const int64_t end = std::max<int64_t>(start + length, 1);
    return {std::max<int64_t>(start, 1) - 1, end - std::max<int64_t>(start, 1)};
}

void Substring(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const Slice slice = SliceOf(values);
    std::string_view text = TextOf(values[0]);
    text.remove_prefix(OffsetOf(text, slice.skip));
    ResultText(context, text.substr(0, OffsetOf(text, slice.count)));
}

void BinarySubstring(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const Slice slice = SliceOf(values);
    const auto *data = static_cast<const char *>(sqlite3_value_blob(values[0]));
    const int64_t size = sqlite3_value_bytes(values[0]);
    const int64_t from = std::min(slice.skip, size), count = std::min(slice.count, size - from);
    sqlite3_result_blob64(context, count > 0 ? data + from : "",
                          static_cast<sqlite3_uint64>(std::max<int64_t>(count, 0)), SQLITE_TRANSIENT);
}

// The same of a document in a table, named by its schema, table, column and row: only the piece is read.
void StoredSubstring(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values + 4, 2))
        return;
    const Slice slice = SliceOf(values + 3);
    const auto name = [&](int place) { return reinterpret_cast<const char *>(sqlite3_value_text(values[place])); };
    sqlite3_blob *document = nullptr;
    int code = sqlite3_blob_open(sqlite3_context_db_handle(context), name(0), name(1), name(2),
                                 sqlite3_value_int64(values[3]), 0, &document);
    std::string piece;
    if (code == SQLITE_OK) {
        const int64_t size = sqlite3_blob_bytes(document), from = std::min(slice.skip, size);
        piece.resize(static_cast<size_t>(std::clamp<int64_t>(slice.count, 0, size - from)));
        code = sqlite3_blob_read(document, piece.data(), static_cast<int>(piece.size()), static_cast<int>(from));
    }
    sqlite3_blob_close(document);
    if (code == SQLITE_OK)
        sqlite3_result_blob64(context, piece.data(), piece.size(), SQLITE_TRANSIENT);
    else
        sqlite3_result_error_code(context, code);
}

template <std::string (*change)(std::string_view)> void Change(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!IsNull(values[0]))
        ResultText(context, change(TextOf(values[0])));
}

std::string Reversed(std::string_view text)
{
    std::string result;
    result.reserve(text.size());
    for (size_t end = text.size(); end > 0;) {
        size_t start = end - 1;
        while (start > 0 && (text[start] & 0xC0) == 0x80)
            start--;
        result += text.substr(start, end - start);
        end = start;
    }
    return result;
}

void CharIndex(sqlite3_context *context, int count, sqlite3_value **values)
{
    if (AnyNull(values, count))
        return;
    const std::string_view text = TextOf(values[1]);
    const int64_t start = count == 3 ? std::max<int64_t>(sqlite3_value_int64(values[2]), 1) : 1;
    const auto place = Find(TextOf(values[0]), text, OffsetOf(text, start - 1));
    sqlite3_result_int64(context, place ? CharacterCount(text.substr(0, place->begin)) + 1 : 0);
}

void PatIndex(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!AnyNull(values, 2))
        sqlite3_result_int64(context, PatternIndex(TextOf(values[0]), TextOf(values[1])));
}

void Replace(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const std::string_view text = TextOf(values[0]), what = TextOf(values[1]), with = TextOf(values[2]);
    std::string result;
    size_t done = 0;
    while (const auto place = Find(what, text, done)) {
        result += text.substr(done, place->begin - done);
        result += with;
        done = place->end;
    }
    ResultText(context, done == 0 ? text : (result += text.substr(done)));
}

void Stuff(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const std::string_view text = TextOf(values[0]);
    const int64_t start = sqlite3_value_int64(values[1]), length = sqlite3_value_int64(values[2]);
    if (start < 1 || length < 0 || start > CharacterCount(text))
        return;
    const size_t from = OffsetOf(text, start - 1);
    const std::string_view rest = text.substr(from);
    std::string result(text.substr(0, from));
    if (!IsNull(values[3]))
        result += TextOf(values[3]);
    ResultText(context, result += rest.substr(OffsetOf(rest, length)));
}

void Replicate(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3) || sqlite3_value_int64(values[1]) < 0)
        return;
    const std::string_view text = TextOf(values[0]);
    const int64_t most = sqlite3_value_int64(values[2]); // characters of the result's type
    std::string result;
    const int64_t times = text.empty() ? 0 : std::min<int64_t>(sqlite3_value_int64(values[1]), most);
    result.reserve(std::min<size_t>(static_cast<size_t>(times) * text.size(), 16000));
    for (int64_t i = 0; i < times && static_cast<int64_t>(result.size()) < most * 4; i++)
        result += text;
    ResultText(context, std::string_view(result).substr(0, OffsetOf(result, most)));
}

void Space(sqlite3_context *context, int, sqlite3_value **values)
{
    if (!IsNull(values[0]) && sqlite3_value_int64(values[0]) >= 0)
        ResultText(context,
                   std::string(static_cast<size_t>(std::min<int64_t>(sqlite3_value_int64(values[0]), 8000)), ' '));
}

void Ascii(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]) || TextOf(values[0]).empty())
        return;
    size_t at = 0;
    sqlite3_result_int(context, ToCodePage(NextCharacter(TextOf(values[0]), at)).value_or('?'));
}

void Unicode(sqlite3_context *context, int, sqlite3_value **values)
{
    if (IsNull(values[0]) || TextOf(values[0]).empty())
        return;
    size_t at = 0;
    sqlite3_result_int64(context, NextCharacter(TextOf(values[0]), at));
}

template <int64_t end> void Character(sqlite3_context *context, int, sqlite3_value **values)
{
    const int64_t code = sqlite3_value_int64(values[0]);
    if (IsNull(values[0]) || code < 0 || code >= end)
        return;
    std::string text;
    AppendCharacter(text, end == 256 ? FromCodePage(static_cast<uint8_t>(code)) : static_cast<char32_t>(code));
    ResultText(context, text);
}

void Str(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 3))
        return;
    const int64_t length = sqlite3_value_int64(values[1]);
    if (length < 0 || length > 8000 || sqlite3_value_int64(values[2]) < 0)
        return;
    // Whole digits come first; the places take what is left of the length.
    const double number = sqlite3_value_double(values[0]);
    int places = static_cast<int>(std::min<int64_t>(sqlite3_value_int64(values[2]), 16));
    std::string text;
    for (;; places--) {
        const auto rounded = DoubleToDecimal(number, places);
        text = rounded ? DecimalText(*rounded, places) : std::string(static_cast<size_t>(length) + 1, '*');
        if (places == 0 || static_cast<int64_t>(text.size()) <= length)
            break;
    }
    const auto width = static_cast<size_t>(length);
    ResultText(context, text.size() > width ? std::string(width, '*') : std::string(width - text.size(), ' ') + text);
}

void StringEscape(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    if (Lower(TextOf(values[1])) != "json")
        throw Error(13618, "An invalid value was specified for argument 2.");
    constexpr std::string_view plain = "\"\\/\b\f\n\r\t", letters = "\"\\/bfnrt";
    std::string escaped;
    for (const char c : TextOf(values[0])) {
        if (const size_t at = plain.find(c); at != plain.npos) {
            escaped += {'\\', letters[at]};
        } else if (static_cast<unsigned char>(c) < ' ') {
            char code[8];
            std::snprintf(code, sizeof code, "\\u%04x", c);
            escaped += code;
        } else {
            escaped += c;
        }
    }
    ResultText(context, escaped);
}

void QuoteName(sqlite3_context *context, int count, sqlite3_value **values)
{
    if (AnyNull(values, count))
        return;
    const std::string_view text = TextOf(values[0]), quote = count == 2 ? TextOf(values[1]) : "[";
    constexpr std::string_view opening = "[{(<'\"`", closing = "]})>'\"`", known = "[]{}()<>'\"`";
    if (CharacterCount(text) > 128 || quote.size() != 1 || known.find(quote[0]) == std::string_view::npos)
        return;
    size_t kind = opening.find(quote[0]);
    if (kind == std::string_view::npos)
        kind = closing.find(quote[0]);
    std::string result(1, opening[kind]);
    for (const char c : text) {
        result += c;
        if (c == closing[kind])
            result += c;
    }
    ResultText(context, result + closing[kind]);
}

std::string Soundex(std::string_view text)
{
    constexpr std::string_view codes = "01230120022455012623010202"; // A to Z
    std::string result;
    char last = '0';
    for (const char c : Upper(WithoutLeadingBlanks(text))) {
        if (c < 'A' || c > 'Z')
            break;
        const char code = codes[static_cast<size_t>(c - 'A')];
        if (result.empty())
            result += c;
        else if (code != '0' && code != last)
            result += code;
        if (c != 'H' && c != 'W') // these don't part two letters of the same sound
            last = code;
        if (result.size() == 4)
            break;
    }
    result.resize(4, '0');
    return result;
}

void Difference(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    const std::string a = Soundex(TextOf(values[0])), b = Soundex(TextOf(values[1]));
    int same = 0;
    for (size_t i = 0; i < 4; i++)
        same += a[i] == b[i];
    sqlite3_result_int(context, same);
}

void Concat(sqlite3_context *context, int count, sqlite3_value **values)
{
    std::string result;
    for (int i = 0; i < count; i++) {
        if (!IsNull(values[i]))
            result += TextOf(values[i]);
    }
    ResultText(context, result);
}

// Part 1 to 4 of a name, counted from the end: object, schema, database, server.
void ParseName(sqlite3_context *context, int, sqlite3_value **values)
{
    if (AnyNull(values, 2))
        return;
    std::vector<std::string> parts(1);
    bool isQuoted = false;
    for (const char c : TextOf(values[0])) {
        if (c == '[' || c == ']')
            isQuoted = c == '[';
        else if (c == '.' && !isQuoted)
            parts.emplace_back();
        else
            parts.back() += c;
    }
    const int64_t part = sqlite3_value_int64(values[1]);
    if (part < 1 || part > static_cast<int64_t>(parts.size()) || parts.size() > 4)
        return;
    const std::string &found = parts[parts.size() - static_cast<size_t>(part)];
    if (!found.empty())
        ResultText(context, found);
}

// ---- For the binder ----

// An argument as text: numbers and dates become what CAST makes of them.
Type TextType(const Operand &operand, size_t n, std::string_view function, bool takesLong)
{
    if (operand.type.id == TypeId::Image || (operand.type.IsLongText() && !takesLong))
        RefuseArgument(operand, n + 1, function);
    if (operand.type.IsText())
        return operand.type;
    if (operand.type.IsNull())
        return Type(TypeId::VarChar, 1);
    if (operand.type.IsBinary())
        return Type(TypeId::VarChar, operand.type.length);
    return Type(TypeId::VarChar, static_cast<int32_t>(std::max<int64_t>(Odbc(operand.type).displaySize, 30)));
}

std::string TextArgument(Operands operands, size_t n, std::string_view function, bool takesLong = false)
{
    return Brought(operands, n, TextType(operands[n], n, function, takesLong));
}

std::string IntArgument(Operands operands, size_t n)
{
    if (operands[n].type.IsInteger() || operands[n].type.IsNull())
        return "$" + std::to_string(n + 1);
    return Brought(operands, n, TypeId::Int);
}

Type Varying(Type type, int32_t length)
{
    const bool isUnicode = type.IsUnicode();
    if (type.IsLongText() && length == 0)
        length = isUnicode ? 4000 : 8000;
    return Type(isUnicode ? TypeId::NVarChar : TypeId::VarChar, length);
}

int32_t ConstantOr(const Operand &operand, int32_t otherwise)
{
    if (!operand.constant || operand.constant->IsNull() || !operand.type.IsInteger())
        return otherwise;
    const int64_t number = operand.constant->Int64();
    return number > 0 && number < 8000 ? static_cast<int32_t>(number) : otherwise;
}

int32_t Shorter(int32_t a, int32_t b)
{
    return a == Type::max ? b : b == Type::max ? a : std::min(a, b);
}

Computation BindLength(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    return {type.length == Type::max ? TypeId::BigInt : TypeId::Int, Call("k_len", {TextArgument(operands, 0, name)})};
}

Computation BindDataLength(std::string_view, Operands operands, const Settings &)
{
    const Type &type = operands[0].type;
    if (type.IsBinary()) // SQLite knows it without reading the document
        return {type.length == Type::max ? TypeId::BigInt : TypeId::Int, Call("length", {"$1"})};
    return {type.length == Type::max ? TypeId::BigInt : TypeId::Int,
            Call("k_datalength", {"$1", Code(type.IsNull() ? Type(TypeId::Int) : type)})};
}

// LEFT and RIGHT
Computation BindEnd(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    return {Varying(type, Shorter(type.length, ConstantOr(operands[1], type.length))),
            Call("k_" + std::string(name), {TextArgument(operands, 0, name), IntArgument(operands, 1)})};
}

Type BinaryPiece(Operands operands)
{
    const int32_t length = operands[0].type.length;
    return Type(TypeId::VarBinary, ConstantOr(operands[2], length > 0 ? length : 8000));
}

Computation BindSubstring(std::string_view name, Operands operands, const Settings &)
{
    const Type &given = operands[0].type;
    if (given.IsBinary())
        return {BinaryPiece(operands),
                Call("k_binary_substring", {"$1", IntArgument(operands, 1), IntArgument(operands, 2)})};
    if (!given.IsText())
        RefuseArgument(operands[0], 1, name);
    const Type type = TextType(operands[0], 0, name, true);
    const int32_t length = type.IsLongText() ? (type.IsUnicode() ? 4000 : 8000) : type.length;
    return {Varying(type, Shorter(length, ConstantOr(operands[2], length))),
            Call("k_substring", {"$1", IntArgument(operands, 1), IntArgument(operands, 2)})};
}

// A text made of a text of the same length.
Computation BindSame(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    return {Varying(type, type.length), Call("k_" + std::string(name), {TextArgument(operands, 0, name)})};
}

Computation BindTrim(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    return {Varying(type, type.length),
            Call(name, {TextArgument(operands, 0, name)})}; // SQLite's own: blanks only, too
}

Computation BindCharIndex(std::string_view name, Operands operands, const Settings &)
{
    Computation result{TypeId::Int, {}};
    const std::string what = TextArgument(operands, 0, name), text = TextArgument(operands, 1, name);
    result.sql = operands.size() == 3 ? Call("k_charindex", {what, text, IntArgument(operands, 2)})
                                      : Call("k_charindex", {what, text});
    return result;
}

Computation BindPatIndex(std::string_view name, Operands operands, const Settings &)
{
    if (!operands[1].type.IsText() && !operands[1].type.IsNull())
        RefuseArgument(operands[1], 2, name);
    return {TypeId::Int, Call("k_patindex", {TextArgument(operands, 0, name), TextArgument(operands, 1, name, true)})};
}

Computation BindReplace(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    const bool isUnicode =
        std::ranges::any_of(operands, [](const Operand &operand) { return operand.type.IsUnicode(); });
    const int32_t length = type.length == Type::max ? Type::max : isUnicode ? 4000 : 8000;
    return {Type(isUnicode ? TypeId::NVarChar : TypeId::VarChar, length),
            Call("k_replace",
                 {TextArgument(operands, 0, name), TextArgument(operands, 1, name), TextArgument(operands, 2, name)})};
}

Computation BindStuff(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false), with = TextType(operands[3], 3, name, false);
    const bool isMax = type.length == Type::max || with.length == Type::max;
    const bool isUnicode = type.IsUnicode() || with.IsUnicode();
    const int32_t length = isMax ? Type::max : std::min(type.length + with.length, isUnicode ? 4000 : 8000);
    return {Varying(isUnicode ? Type(TypeId::NVarChar) : type, length),
            Call("k_stuff", {TextArgument(operands, 0, name), IntArgument(operands, 1), IntArgument(operands, 2),
                             TextArgument(operands, 3, name)})};
}

Computation BindReplicate(std::string_view name, Operands operands, const Settings &)
{
    const Type type = TextType(operands[0], 0, name, false);
    const int32_t most = type.IsUnicode() ? 4000 : 8000;
    const int32_t length =
        type.length == Type::max ? Type::max : std::min(most, std::max(1, type.length) * ConstantOr(operands[1], most));
    return {Varying(type, length),
            Call("k_replicate", {TextArgument(operands, 0, name), IntArgument(operands, 1),
                                 std::to_string(type.length == Type::max ? 500'000'000 : most)})};
}

Computation BindSpace(std::string_view, Operands operands, const Settings &)
{
    return {Type(TypeId::VarChar, ConstantOr(operands[0], 8000)), Call("k_space", {IntArgument(operands, 0)})};
}

Computation BindCode(std::string_view name, Operands operands, const Settings &)
{
    return {TypeId::Int, Call("k_" + std::string(name), {TextArgument(operands, 0, name)})};
}

Computation BindCharacter(std::string_view name, Operands operands, const Settings &)
{
    return {Type(name == "char" ? TypeId::Char : TypeId::NChar, 1),
            Call("k_" + std::string(name), {IntArgument(operands, 0)})};
}

Computation BindStr(std::string_view, Operands operands, const Settings &)
{
    const std::string length = operands.size() > 1 ? IntArgument(operands, 1) : "10";
    const std::string places = operands.size() > 2 ? IntArgument(operands, 2) : "0";
    return {Type(TypeId::VarChar, operands.size() > 1 ? ConstantOr(operands[1], 8000) : 10),
            Call("k_str", {Brought(operands, 0, TypeId::Float), length, places})};
}

Computation BindQuoteName(std::string_view name, Operands operands, const Settings &)
{
    const std::string text = TextArgument(operands, 0, name);
    return {Type(TypeId::NVarChar, 258), operands.size() == 2
                                             ? Call("k_quotename", {text, TextArgument(operands, 1, name)})
                                             : Call("k_quotename", {text})};
}

Computation BindStringEscape(std::string_view name, Operands operands, const Settings &)
{
    return {Type(TypeId::NVarChar, Type::max),
            Call("k_string_escape", {TextArgument(operands, 0, name), TextArgument(operands, 1, name)})};
}

Computation BindSoundex(std::string_view name, Operands operands, const Settings &)
{
    return {Type(TypeId::VarChar, 4), Call("k_soundex", {TextArgument(operands, 0, name)})};
}

Computation BindDifference(std::string_view name, Operands operands, const Settings &)
{
    return {TypeId::Int, Call("k_difference", {TextArgument(operands, 0, name), TextArgument(operands, 1, name)})};
}

Computation BindConcat(std::string_view name, Operands operands, const Settings &)
{
    Computation result;
    int32_t length = 0;
    bool isUnicode = false;
    std::string sql = "k_concat(";
    for (size_t i = 0; i < operands.size(); i++) {
        const Type type = TextType(operands[i], i, name, true);
        isUnicode = isUnicode || type.IsUnicode();
        length = length == Type::max || type.length == Type::max ? Type::max : length + type.length;
        sql += (i ? "," : "") + TextArgument(operands, i, name, true);
    }
    if (length != Type::max)
        length = std::min(length, isUnicode ? 4000 : 8000);
    result.type = Type(isUnicode ? TypeId::NVarChar : TypeId::VarChar, length);
    result.sql = sql + ")";
    result.mayBeNull = false;
    return result;
}

Computation BindParseName(std::string_view name, Operands operands, const Settings &)
{
    return {Type(TypeId::NVarChar, 128),
            Call("k_parsename", {TextArgument(operands, 0, name), IntArgument(operands, 1)})};
}

constexpr std::array rows = {
    FunctionRow{"len", 1, 1, BindLength},
    FunctionRow{"datalength", 1, 1, BindDataLength},
    FunctionRow{"left", 2, 2, BindEnd},
    FunctionRow{"right", 2, 2, BindEnd},
    FunctionRow{"substring", 3, 3, BindSubstring},
    FunctionRow{"upper", 1, 1, BindSame},
    FunctionRow{"lower", 1, 1, BindSame},
    FunctionRow{"reverse", 1, 1, BindSame},
    FunctionRow{"ltrim", 1, 1, BindTrim},
    FunctionRow{"rtrim", 1, 1, BindTrim},
    FunctionRow{"charindex", 2, 3, BindCharIndex},
    FunctionRow{"patindex", 2, 2, BindPatIndex},
    FunctionRow{"replace", 3, 3, BindReplace},
    FunctionRow{"stuff", 4, 4, BindStuff},
    FunctionRow{"replicate", 2, 2, BindReplicate},
    FunctionRow{"space", 1, 1, BindSpace},
    FunctionRow{"ascii", 1, 1, BindCode},
    FunctionRow{"unicode", 1, 1, BindCode},
    FunctionRow{"char", 1, 1, BindCharacter},
    FunctionRow{"nchar", 1, 1, BindCharacter},
    FunctionRow{"str", 1, 3, BindStr},
    FunctionRow{"quotename", 1, 2, BindQuoteName},
    FunctionRow{"string_escape", 2, 2, BindStringEscape},
    FunctionRow{"soundex", 1, 1, BindSoundex},
    FunctionRow{"difference", 2, 2, BindDifference},
    FunctionRow{"concat", 2, 254, BindConcat},
    FunctionRow{"parsename", 2, 2, BindParseName},
};

} // namespace

Computation BindStoredSubstring(std::span<const Operand> operands)
{
    return {BinaryPiece(operands),
            "iif($1 IS NULL, NULL, " +
                Call("k_stored_substring", {"$4", IntArgument(operands, 1), IntArgument(operands, 2)}) + ")"};
}

std::span<const FunctionRow> TextFunctions()
{
    return rows;
}

void RegisterTextFunctions(Registrar &to)
{
    to.Add<Length>("k_len", 1);
    to.Add<DataLength>("k_datalength", 2);
    to.Add<Left>("k_left", 2);
    to.Add<Right>("k_right", 2);
    to.Add<Substring>("k_substring", 3);
    to.Add<BinarySubstring>("k_binary_substring", 3);
    to.Add<StoredSubstring>("k_stored_substring", 6);
    to.Add<Change<Upper>>("k_upper", 1);
    to.Add<Change<Lower>>("k_lower", 1);
    to.Add<Change<Reversed>>("k_reverse", 1);
    to.Add<Change<WithoutAccents>>("k_without_accents", 1);
    to.Add<Change<WithCase>>("k_with_case", 1);
    to.Add<Change<WithoutCase>>("k_without_case", 1);
    to.Add<CharIndex>("k_charindex", 2);
    to.Add<CharIndex>("k_charindex", 3);
    to.Add<PatIndex>("k_patindex", 2);
    to.Add<Replace>("k_replace", 3);
    to.Add<Stuff>("k_stuff", 4);
    to.Add<Replicate>("k_replicate", 3);
    to.Add<Space>("k_space", 1);
    to.Add<Ascii>("k_ascii", 1);
    to.Add<Unicode>("k_unicode", 1);
    to.Add<Character<256>>("k_char", 1);
    to.Add<Character<0x10000>>("k_nchar", 1);
    to.Add<Str>("k_str", 3);
    to.Add<StringEscape>("k_string_escape", 2);
    to.Add<QuoteName>("k_quotename", 1);
    to.Add<QuoteName>("k_quotename", 2);
    to.Add<Change<Soundex>>("k_soundex", 1);
    to.Add<Difference>("k_difference", 2);
    to.Add<Concat>("k_concat", -1);
    to.Add<ParseName>("k_parsename", 2);
}

} // namespace korvelsql
