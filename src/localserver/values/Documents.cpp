// The readable text of documents kept as bytes, for full-text search.
#include "localserver/values/FullText.h"
#include "localserver/values/OfficeFiles.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace korvelsql
{
namespace
{
class RichText
{
public:
    explicit RichText(std::string_view source) : source(source) {}

    std::string Read()
    {
        std::vector<State> outer;
        while (at < source.size()) {
            const char c = source[at++];
            if (c == '{') {
                outer.push_back(state);
                isGroupStart = true;
                continue;
            }
            if (c == '}') {
                if (!outer.empty()) {
                    state = outer.back();
                    outer.pop_back();
                }
            } else if (c == '\\') {
                Control();
                continue;
            } else if (c != '\r' && c != '\n') {
                Add(FromCodePage(static_cast<uint8_t>(c)));
            }
            isGroupStart = false;
        }
        return std::move(text);
    }

private:
    struct State {
        bool isHidden = false;
        int charactersAfterUnicode = 1;
    };

    void Add(char32_t c)
    {
        if (toSkip > 0)
            toSkip--;
        else if (!state.isHidden)
            AppendCharacter(text, c);
    }

    void Control()
    {
        if (at >= source.size())
            return;
        const char first = source[at];
        if ((first | 32) < 'a' || (first | 32) > 'z') {
            at++;
            if (first == '\'') {
                Add(FromCodePage(
                    static_cast<uint8_t>(std::strtol(std::string(source.substr(at, 2)).c_str(), nullptr, 16))));
                at = std::min(at + 2, source.size());
            } else if (first == '*') {
                state.isHidden = true; // a destination that readers may leave out
            } else if (first == '\\' || first == '{' || first == '}') {
                Add(static_cast<unsigned char>(first));
            } else if (first == '~' || first == '_') {
                Add(first == '~' ? ' ' : '-');
            }
            return;
        }
        const size_t start = at;
        while (at < source.size() && (source[at] | 32) >= 'a' && (source[at] | 32) <= 'z')
            at++;
        const std::string_view word = source.substr(start, at - start);
        const size_t numberStart = at;
        while (at < source.size() &&
               ((source[at] >= '0' && source[at] <= '9') || (at == numberStart && source[at] == '-')))
            at++;
        const int number = std::atoi(std::string(source.substr(numberStart, at - numberStart)).c_str());
        if (at < source.size() && source[at] == ' ')
            at++;
        Obey(word, number);
        isGroupStart = false;
    }

    void Obey(std::string_view word, int number)
    {
        constexpr std::array<std::string_view, 9> destinations = {
            "fonttbl", "colortbl", "stylesheet", "info", "pict", "object", "themedata", "datastore", "listtable"};
        constexpr std::array<std::string_view, 7> breaks = {"par", "line", "tab", "cell", "row", "page", "sect"};
        if (isGroupStart && std::ranges::find(destinations, word) != destinations.end()) {
            state.isHidden = true;
        } else if (std::ranges::find(breaks, word) != breaks.end()) {
            if (!state.isHidden)
                text += '\n';
        } else if (word == "u") {
            Add(static_cast<char32_t>(number < 0 ? number + 65536 : number));
            toSkip = state.charactersAfterUnicode;
        } else if (word == "uc") {
            state.charactersAfterUnicode = number;
        } else if (word == "bin") {
            at = std::min(at + static_cast<size_t>(std::max(number, 0)), source.size());
        }
    }

    std::string_view source;
    size_t at = 0;
    State state;
    bool isGroupStart = false;
    int toSkip = 0;
    std::string text;
};

// Of "&#8211;" and "&#x2013;".
char32_t NumberedCharacter(std::string_view number)
{
    const bool isHex = number.starts_with('x') || number.starts_with('X');
    const long code = std::strtol(std::string(number.substr(isHex)).c_str(), nullptr, isHex ? 16 : 10);
    return code < ' ' || code > 0x10FFFF ? U' ' : static_cast<char32_t>(code);
}

std::string MarkupText(std::string_view source)
{
    std::string text;
    const std::string lower = Lower(source);
    for (size_t at = 0; at < source.size();) {
        if (source[at] == '<') {
            size_t end = source.find('>', at);
            for (const std::string_view hidden : {"script", "style"}) {
                if (lower.compare(at + 1, hidden.size(), hidden) == 0) {
                    const size_t closing = lower.find("</" + std::string(hidden), at);
                    end = closing == std::string::npos ? closing : source.find('>', closing);
                }
            }
            text += ' ';
            at = end == std::string_view::npos ? source.size() : end + 1;
        } else if (source[at] == '&') {
            constexpr size_t longest = 8;
            const std::string_view next = source.substr(at + 1, longest + 1);
            const size_t length = next.find(';'), end = at + 1 + length;
            const std::string_view name = next.substr(0, length == std::string_view::npos ? 0 : length);
            if (name.empty()) {
                text += source[at++];
                continue;
            }
            constexpr std::array<std::pair<std::string_view, char32_t>, 5> names = {
                {{"amp", '&'}, {"lt", '<'}, {"gt", '>'}, {"quot", '"'}, {"nbsp", ' '}}};
            const auto known = std::ranges::find(names, name, &std::pair<std::string_view, char32_t>::first);
            if (known != names.end())
                AppendCharacter(text, known->second);
            else if (name[0] == '#')
                AppendCharacter(text, NumberedCharacter(name.substr(1)));
            at = end + 1;
        } else {
            text += source[at++];
        }
    }
    return text;
}

// Runs of readable characters, one or two bytes each: what an old word-processor file holds of its text.
std::string ReadableRuns(std::string_view source)
{
    constexpr size_t shortestRun = 4;
    std::string text;
    const auto isReadable = [](unsigned char c) { return c >= ' ' || c == '\t' || c == '\r' || c == '\n'; };
    for (const size_t width : {size_t{1}, size_t{2}}) {
        std::string run;
        const auto end = [&] {
            if (run.size() >= shortestRun)
                text += FromCodePageBytes(run) + '\n';
            run.clear();
        };
        for (size_t at = 0; at + width <= source.size(); at += run.empty() && width == 2 ? 1 : width) {
            const bool fits = isReadable(static_cast<unsigned char>(source[at])) && (width == 1 || source[at + 1] == 0);
            if (fits)
                run += source[at];
            else
                end();
        }
        end();
    }
    return text;
}

bool IsUtf8(std::string_view text)
{
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const char32_t c = NextCharacter(text, at);
        if (c >= 0x80 && at == start + 1)
            return false;
    }
    return true;
}

} // namespace

std::string DocumentText(std::string_view bytes, std::string_view extension)
{
    while (!extension.empty() && extension.front() == '.')
        extension.remove_prefix(1);
    const std::string kind = Lower(WithoutTrailingBlanks(extension));
    if (kind == "rtf" || bytes.starts_with("{\\rtf"))
        return RichText(bytes).Read();
    if (kind == "htm" || kind == "html" || kind == "xml")
        return MarkupText(IsUtf8(bytes) ? std::string(bytes) : FromCodePageBytes(bytes));
    if (bytes.starts_with("PK\x03\x04") && (kind.empty() || kind == "docx" || kind == "odt"))
        return MarkupText(WordProcessorText(bytes));
    if (bytes.starts_with("%PDF"))
        return PdfText(bytes);
    if (kind == "doc" || bytes.starts_with("\xD0\xCF\x11\xE0"))
        return ReadableRuns(bytes);
    if (bytes.starts_with("\xFF\xFE"))
        return FromUtf16Bytes(bytes.substr(2));
    if (kind.empty() || kind == "txt" || kind == "csv" || kind == "ini" || kind == "log")
        return IsUtf8(bytes) ? std::string(bytes) : FromCodePageBytes(bytes);
    return {}; // a format that nobody here can read isn't searched
}

} // namespace korvelsql
