#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// A statement as the caller wrote it, with ODBC's own forms turned into T-SQL: "?" becomes @P1, @P2 ...;
// { call p(?, ?) } and { ? = call p } become EXECUTE; {d '...'}, {t '...'}, {ts '...'}, {guid '...'}, {fn ...}, {oj
// ...}, {escape ...} lose their braces.
class Template
{
public:
    explicit Template(std::string_view text);

    std::size_t Markers() const { return markers; }
    // The batch. Asks for each argument of a call (by its marker's number, from 1) how the caller has bound it.
    enum class Use { Input, Output, Default };
    std::string Text(const std::function<Use(std::size_t)> &use) const;

private:
    struct Piece {
        std::string text;
        std::size_t argument = 0; // the marker that follows the text
    };
    void Translate(std::string_view text, bool inCall);
    void Escape(std::string_view inside);
    void Marker(bool inCall);

    std::vector<Piece> pieces;
    std::size_t markers = 0;
};

} // namespace korvelsql
