#include "platform/forms/RtfReader.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/RtfContent.h"
#include <QBuffer>
#include <QHash>
#include <QImageReader>
#include <QTextDocument>
#include <deque>

using namespace Rtf;

namespace
{
constexpr double TwipsAPixel = 15; // 1440 an inch, 96 pixels an inch
constexpr int MostOnALine = 64;    // tabs, cells
constexpr int Widest = 100 * 1440; // paper and tables, in twips

enum class Place {
    Text,
    Skipped,
    Fonts,
    Colors,
    Lists,
    ListOverrides,
    FieldCode,
    Picture,
    Shape // its properties are skipped, the text inside is not
};

struct Font {
    QString name;
    int codePage = 0; // 0: the document's
    bool symbol = false;
};

struct CharState {
    int font = 0, size = 24, color = 0, back = 0;
    bool bold = false, italic = false, underline = false, strike = false, hidden = false, capitals = false;
    int script = 0; // 1 above, -1 below the line
};

struct ParagraphState {
    int left = 0, right = 0, first = 0, before = 0, after = 0, line = 0, list = 0, level = 0;
    bool lineIsMultiple = false, inTable = false, pageBreak = false, ruled = false; // a line below it
    Qt::Alignment alignment = Qt::AlignLeft;
    QList<QTextOption::Tab> tabs;
};

// One run of text with its paragraphs and tables: the body, the headers, the footers.
struct Flow {
    std::vector<Block> blocks;
    std::vector<Run> runs; // of the paragraph that is being read
    std::vector<Paragraph> cell;
    std::vector<std::vector<Paragraph>> cells;
};

struct Group {
    Place place = Place::Text;
    CharState character;
    ParagraphState paragraph;
    Flow *flow = nullptr;
    int fallback = 1; // characters that stand for one of Unicode
    QString link;
    bool starred = false, footnote = false;
};

class Reader
{
public:
    Reader(const QByteArray &rtf) : FRtf(rtf) {}

    Content Read(RtfResult &result)
    {
        FResult = &result;
        FGroups.push_back({});
        FGroups.back().flow = &FBody;
        while (FAt < FRtf.size() && !FGroups.empty())
            ReadNext();
        if (FGroups.empty())
            FGroups.push_back({});
        Flush();
        for (Flow *flow : {&FHeader, &FBody, &FFooter})
            if (!flow->runs.empty() || !flow->cells.empty() || !flow->cell.empty())
                EndFlow(*flow);
        Content content;
        content.lists = FLists;
        content.textWidth = std::max(1440, result.Page.Width - result.Page.Left - result.Page.Right);
        for (Flow *flow : {&FHeader, &FBody, &FFooter})
            std::move(flow->blocks.begin(), flow->blocks.end(), std::back_inserter(content.blocks));
        return content;
    }

private:
    Group &Now() { return FGroups.back(); }

    void Lose(const char *what)
    {
        if (!FResult->Losses.contains(QLatin1String(what)))
            FResult->Losses << QLatin1String(what);
    }

    // ---- Signs

    void ReadNext()
    {
        const char c = FRtf[FAt++];
        if (c == '{' || c == '}')
            FSkip = 0;
        switch (c) {
        case '{':
            Flush();
            if (FGroups.size() < 1000) { // more is no text
                FGroups.push_back(Now());
                Now().starred = Now().footnote = false;
            } else {
                FAt = FRtf.size();
            }
            break;
        case '}':
            Flush();
            EndGroup();
            break;
        case '\\':
            ReadControl();
            break;
        case '\r':
        case '\n':
        case '\0': // ends a text that a mail program saved
        case '\x1a':
            break;
        default:
            AddByte(c);
        }
    }

    void ReadControl()
    {
        if (FAt >= FRtf.size())
            return;
        const char c = FRtf[FAt];
        if (!std::isalpha(uchar(c))) {
            ++FAt;
            return ReadSymbol(c);
        }
        const qsizetype begin = FAt;
        while (FAt < FRtf.size() && std::isalpha(uchar(FRtf[FAt])))
            ++FAt;
        const QByteArray word = FRtf.mid(begin, FAt - begin);
        const qsizetype number = FAt;
        if (FAt < FRtf.size() && FRtf[FAt] == '-')
            ++FAt;
        while (FAt < FRtf.size() && std::isdigit(uchar(FRtf[FAt])) && FAt - number < 11)
            ++FAt;
        bool given = false;
        const int value = FRtf.mid(number, FAt - number).toInt(&given);
        if (!given)
            FAt = number;
        if (FAt < FRtf.size() && FRtf[FAt] == ' ')
            ++FAt;
        Control(word, given ? value : 1, given);
    }

    void ReadSymbol(char c)
    {
        switch (c) {
        case '\'': {
            bool readable = false;
            const int code = FRtf.mid(FAt, 2).toInt(&readable, 16);
            FAt += 2;
            if (readable)
                AddByte(char(code));
            break;
        }
        case '*':
            Now().starred = true;
            break;
        case '~':
            AddText(QChar(QChar::Nbsp));
            break;
        case '_':
            AddText(QChar(0x2011));
            break;
        case '\r':
        case '\n':
            EndParagraph();
            break;
        case '{':
        case '}':
        case '\\':
            AddByte(c);
            break;
        default:
            break; // an optional hyphen and index marks
        }
    }

    void AddByte(char c)
    {
        if (FSkip > 0) {
            --FSkip;
            return;
        }
        if (Now().place == Place::Picture) {
            FPicture += c;
        } else if (Now().place != Place::Colors) {
            FBytes += c;
        } else if (c == ';') {
            FColors.push_back(FColorGiven ? QColor(FRed, FGreen, FBlue) : QColor());
            FRed = FGreen = FBlue = 0;
            FColorGiven = false;
        }
    }

    void AddText(const QString &text)
    {
        DecodeBytes();
        FText += text;
    }

    void DecodeBytes()
    {
        if (FBytes.isEmpty())
            return;
        const Font font = FFonts.value(Now().character.font);
        if (font.symbol && Now().place == Place::Text) {
            for (const char c : std::as_const(FBytes))
                FText += SymbolSign(uchar(c));
        } else {
            FText += DecodeCodePage(FBytes, font.codePage && Now().place == Place::Text ? font.codePage : FCodePage);
        }
        FBytes.clear();
    }

    // Signs of symbol fonts stand for bullets nearly always; letters and figures are themselves.
    static QChar SymbolSign(int code)
    {
        if (code == 0xA7 || code == 'n' || code == 'q')
            return QChar(0x25AA);
        if (code == 0xD8)
            return QChar(0x27A2);
        if (code == 0xFC)
            return QChar(0x2713);
        return code < 0x80 ? QChar(code) : QChar(0x2022);
    }

    // ---- Groups

    void EndGroup()
    {
        const Group ended = Now();
        FGroups.pop_back();
        if (FGroups.empty())
            return;
        if (ended.place == Place::Picture && Now().place != Place::Picture)
            EndPicture();
        if (ended.footnote)
            AddText("]");
        if (FOldList)
            Now().paragraph.list = std::exchange(FOldList, 0);
        if (ended.flow == Now().flow)
            return;
        EndFlow(*ended.flow);
        if (ended.flow == &FHeader || ended.flow == &FFooter)
            return;
        // A text box stands before the paragraph, or in the cell, that it hangs on.
        Flow &around = *Now().flow;
        for (Block &block : std::exchange(ended.flow->blocks, {})) {
            if (!Now().paragraph.inTable)
                around.blocks.push_back(std::move(block));
            else if (block.table.empty())
                around.cell.push_back(std::move(block.paragraph));
        }
    }

    void Enter(Place place)
    {
        Flush();
        Now().place = place;
    }

    void EnterFlow(Flow &flow)
    {
        Enter(Place::Text);
        Now().flow = &flow;
        Now().paragraph = {};
        Now().character = {.font = FDefaultFont};
    }

    // ---- Text

    void Flush()
    {
        DecodeBytes();
        if (FText.isEmpty())
            return;
        const QString text = AsTyped(std::exchange(FText, {}));
        Group &now = Now();
        switch (now.place) {
        case Place::Text:
            if (now.character.hidden)
                return Lose("hidden text");
            if ((now.flow == &FHeader || now.flow == &FFooter) && !text.trimmed().isEmpty())
                Lose("headers and footers");
            now.flow->runs.push_back({now.character.capitals ? text.toUpper() : text, Format(now), {}, {}});
            break;
        case Place::Fonts: {
            constexpr int longest = 100; // no font has a longer name
            QString &name = FFonts[FFont].name;
            if (name.size() > longest)
                break;
            name += text;
            if (name.endsWith(';'))
                name.chop(1);
            const QString lower = name.toLower();
            FFonts[FFont].symbol = lower.startsWith("symbol") || lower.startsWith("wingdings");
            break;
        }
        case Place::FieldCode:
            FFieldCode += text;
            break;
        default:
            break;
        }
    }

    QTextCharFormat Format(const Group &group)
    {
        const CharState &state = group.character;
        QTextCharFormat format;
        const QString name = FFonts.value(state.font).name;
        if (!name.isEmpty() && !FFonts.value(state.font).symbol)
            format.setFontFamilies({name});
        format.setFontPointSize(std::clamp(state.size, 2, 400) / 2.0);
        if (state.bold)
            format.setFontWeight(QFont::Bold);
        if (state.italic)
            format.setFontItalic(true);
        if (state.underline)
            format.setFontUnderline(true);
        if (state.strike)
            format.setFontStrikeOut(true);
        if (state.script)
            format.setVerticalAlignment(state.script > 0 ? QTextCharFormat::AlignSuperScript
                                                         : QTextCharFormat::AlignSubScript);
        if (const QColor color = Color(state.color); color.isValid())
            format.setForeground(color);
        if (const QColor color = Color(state.back); color.isValid())
            format.setBackground(color);
        if (!group.link.isEmpty()) {
            format.setAnchor(true);
            format.setAnchorHref(group.link);
        }
        return format;
    }

    QColor Color(int index) const
    {
        return index > 0 && index < int(FColors.size()) ? FColors[std::size_t(index)] : QColor();
    }

    // ---- Paragraphs and tables

    Paragraph TakeParagraph(Flow &flow, const ParagraphState &state)
    {
        Paragraph paragraph;
        paragraph.runs = std::exchange(flow.runs, {});
        paragraph.list = state.list;
        paragraph.level = std::clamp(state.level, 0, 8);
        QTextBlockFormat &format = paragraph.format;
        format.setAlignment(state.alignment);
        if (!state.list) {
            format.setLeftMargin(std::max(0, state.left) / TwipsAPixel);
            if (state.first)
                format.setTextIndent(state.first / TwipsAPixel);
        }
        if (state.right > 0)
            format.setRightMargin(state.right / TwipsAPixel);
        format.setTopMargin(std::max(0, state.before) / TwipsAPixel);
        format.setBottomMargin(std::max(0, state.after) / TwipsAPixel);
        if (state.lineIsMultiple && state.line > 0 && state.line != 240)
            format.setLineHeight(state.line * 100.0 / 240, QTextBlockFormat::ProportionalHeight);
        if (!state.tabs.isEmpty())
            format.setTabPositions(state.tabs);
        if (state.pageBreak)
            format.setPageBreakPolicy(QTextFormat::PageBreak_AlwaysBefore);
        if (state.ruled)
            format.setProperty(QTextFormat::BlockTrailingHorizontalRulerWidth,
                               QTextLength(QTextLength::PercentageLength, 100));
        return paragraph;
    }

    void EndParagraph()
    {
        Flush();
        if (Now().place != Place::Text)
            return;
        Flow &flow = *Now().flow;
        Paragraph paragraph = TakeParagraph(flow, Now().paragraph);
        Now().paragraph.pageBreak = false;
        if (Now().paragraph.inTable) {
            flow.cell.push_back(std::move(paragraph));
            return;
        }
        EndFlow(flow);
        flow.blocks.push_back({std::move(paragraph), {}});
    }

    void EndCell()
    {
        Flush();
        if (Now().place != Place::Text)
            return;
        Flow &flow = *Now().flow;
        if (!flow.runs.empty() || flow.cell.empty())
            flow.cell.push_back(TakeParagraph(flow, Now().paragraph));
        flow.cells.push_back(std::exchange(flow.cell, {}));
    }

    void EndRow()
    {
        Flush();
        Flow &flow = *Now().flow;
        if (flow.cells.empty() || Now().place != Place::Text)
            return;
        Row row = FRow;
        row.cells = std::exchange(flow.cells, {});
        if (row.places.size() < row.cells.size()) {
            int right = row.places.empty() ? row.left : row.places.back().right;
            while (row.places.size() < row.cells.size())
                row.places.push_back({.right = right += 1440});
        }
        if (flow.blocks.empty() || flow.blocks.back().table.empty())
            flow.blocks.push_back({});
        flow.blocks.back().table.push_back(std::move(row));
    }

    // A text that ends in the midst of a paragraph or of a row keeps what it has.
    void EndFlow(Flow &flow)
    {
        if (flow.cells.empty() && flow.cell.empty()) {
            if (!flow.runs.empty())
                flow.blocks.push_back({TakeParagraph(flow, Now().paragraph), {}});
            return;
        }
        for (auto &cell : std::exchange(flow.cells, {}))
            std::move(cell.begin(), cell.end(), std::back_inserter(flow.cell));
        for (Paragraph &paragraph : std::exchange(flow.cell, {}))
            flow.blocks.push_back({std::move(paragraph), {}});
        if (!flow.runs.empty())
            flow.blocks.push_back({TakeParagraph(flow, Now().paragraph), {}});
    }

    // A small file can hold pictures that fill the memory.
    bool HasRoomFor(const QByteArray &picture)
    {
        QBuffer buffer;
        buffer.setData(picture);
        const QSize size = QImageReader(&buffer).size();
        constexpr qint64 most = 250'000'000; // twenty photos
        if (FPixels + qint64(size.width()) * size.height() > most)
            return false;
        FPixels += qint64(size.width()) * size.height();
        return true;
    }

    void EndPicture()
    {
        const QByteArray data = FPictureIsHex ? QByteArray::fromHex(FPicture) : FPicture;
        FPicture.clear();
        if (Now().place != Place::Text)
            return;
        if (!FPictureKnown || data.isEmpty() || !HasRoomFor(data))
            return Lose("some of its pictures");
        const QSizeF size(FPictureWidth * FPictureScaleX / 100 / TwipsAPixel,
                          FPictureHeight * FPictureScaleY / 100 / TwipsAPixel);
        Now().flow->runs.push_back({{}, Format(Now()), data, size});
    }

    // ---- Control words

    void Control(const QByteArray &word, int value, bool given)
    {
        if (word == "u") {
            AddText(QChar(char16_t(value)).unicode() >= 0xF000 && QChar(char16_t(value)).unicode() < 0xF100
                        ? QString(SymbolSign(char16_t(value) & 0xFF))
                        : QString(QChar(char16_t(value))));
            FSkip = Now().fallback;
            return;
        }
        if (word == "bin") {
            if (Now().place == Place::Picture) {
                FPicture = FRtf.mid(FAt, value);
                FPictureIsHex = false;
            }
            FAt = std::min<qsizetype>(FRtf.size(), FAt + std::max(0, value));
            return;
        }
        FSkip = 0;
        if (Destination(word))
            return;
        if (Now().starred && Now().place == Place::Text && !FKnownStarred.contains(word)) {
            Now().starred = false;
            return Enter(Place::Skipped); // marked as to be skipped by those who don't know it
        }
        Now().starred = false;
        switch (Now().place) {
        case Place::Text:
            if (!CharacterWord(word, value, given) && !ParagraphWord(word, value, given))
                TableWord(word, value);
            break;
        case Place::Fonts:
            if (word == "f") {
                Flush();
                FFont = value;
                FFonts[FFont] = {};
            } else if (word == "fcharset") {
                FFonts[FFont].codePage = CodePageOfCharset(value);
            }
            break;
        case Place::Colors:
            FColorGiven = true;
            if (word == "red")
                FRed = std::clamp(value, 0, 255);
            else if (word == "green")
                FGreen = std::clamp(value, 0, 255);
            else if (word == "blue")
                FBlue = std::clamp(value, 0, 255);
            break;
        case Place::Lists:
            ListWord(word, value);
            break;
        case Place::ListOverrides:
            if (word == "listid")
                FListId = value;
            else if (word == "ls")
                FLists[value] = FListTable.value(FListId);
            break;
        case Place::Picture:
            PictureWord(word, value);
            break;
        default:
            break;
        }
    }

    // Words that say where the text of a group belongs.
    bool Destination(const QByteArray &word)
    {
        static const QHash<QByteArray, Place> places = {{"fonttbl", Place::Fonts},
                                                        {"colortbl", Place::Colors},
                                                        {"listtable", Place::Lists},
                                                        {"listoverridetable", Place::ListOverrides},
                                                        {"fldinst", Place::FieldCode},
                                                        {"stylesheet", Place::Skipped},
                                                        {"info", Place::Skipped},
                                                        {"listtext", Place::Skipped},
                                                        {"pntext", Place::Skipped},
                                                        {"pntxtb", Place::Skipped},
                                                        {"pntxta", Place::Skipped},
                                                        {"nonshppict", Place::Skipped},
                                                        {"shprslt", Place::Skipped},
                                                        {"sn", Place::Skipped},
                                                        {"sv", Place::Skipped},
                                                        {"objdata", Place::Skipped},
                                                        {"objclass", Place::Skipped},
                                                        {"themedata", Place::Skipped},
                                                        {"colorschememapping", Place::Skipped},
                                                        {"datastore", Place::Skipped},
                                                        {"latentstyles", Place::Skipped},
                                                        {"generator", Place::Skipped},
                                                        {"bkmkstart", Place::Skipped},
                                                        {"bkmkend", Place::Skipped},
                                                        {"rsidtbl", Place::Skipped},
                                                        {"filetbl", Place::Skipped},
                                                        {"revtbl", Place::Skipped},
                                                        {"xe", Place::Skipped},
                                                        {"tc", Place::Skipped},
                                                        {"falt", Place::Skipped},
                                                        {"panose", Place::Skipped},
                                                        {"mmathPr", Place::Skipped},
                                                        {"nesttableprops", Place::Skipped},
                                                        {"nonesttables", Place::Skipped},
                                                        {"leveltext", Place::Skipped},
                                                        {"levelnumbers", Place::Skipped},
                                                        {"listname", Place::Skipped},
                                                        {"ftnsep", Place::Skipped},
                                                        {"ftnsepc", Place::Skipped},
                                                        {"aftnsep", Place::Skipped}};
        if (Now().place == Place::Skipped && word != "ud")
            return true;
        if (const auto found = places.find(word); found != places.end()) {
            if (*found == Place::Lists || *found == Place::ListOverrides)
                FListId = 0;
            if (*found == Place::FieldCode)
                FFieldCode.clear();
            Enter(*found);
            Now().starred = false;
            return true;
        }
        if (word == "pict") {
            if (Now().place != Place::Text && Now().place != Place::Picture)
                return Enter(Place::Skipped), true;
            Enter(Place::Picture);
            FPicture.clear();
            FPictureIsHex = true;
            FPictureKnown = false;
            FPictureWidth = FPictureHeight = 0;
            FPictureScaleX = FPictureScaleY = 100;
        } else if (word == "shpinst" || word == "do") {
            Enter(Place::Shape);
            Lose("text boxes and drawings");
        } else if (word == "shptxt" || word == "dptxbxtext") {
            EnterFlow(FBoxes.emplace_back());
        } else if (word == "ud") {
            Enter(Place::Text);
        } else if (word == "upr") {
            Enter(Place::Skipped);
        } else if (word == "header" || word == "headerl" || word == "headerr" || word == "headerf") {
            EnterFlow(FHeader);
        } else if (word == "footer" || word == "footerl" || word == "footerr" || word == "footerf") {
            EnterFlow(FFooter);
        } else if (word == "footnote") {
            Lose("footnotes");
            AddText(" [");
            Flush();
            Now().footnote = true;
        } else if (word == "object") {
            Lose("embedded objects"); // their pictures stay
        } else if (word == "annotation" || word == "atnid" || word == "atnauthor") {
            Lose("comments");
            Enter(Place::Skipped);
        } else if (word == "fldrslt") {
            Flush();
            TakeLink();
        } else {
            return false;
        }
        Now().starred = false;
        return true;
    }

    void TakeLink()
    {
        const qsizetype at = FFieldCode.indexOf("HYPERLINK", 0, Qt::CaseInsensitive);
        const qsizetype open = at < 0 ? -1 : FFieldCode.indexOf('"', at);
        const qsizetype close = open < 0 ? -1 : FFieldCode.indexOf('"', open + 1);
        if (close > 0)
            Now().link = FFieldCode.mid(open + 1, close - open - 1);
        FFieldCode.clear();
    }

    bool CharacterWord(const QByteArray &word, int value, bool given)
    {
        static const QHash<QByteArray, QString> signs = {{"tab", "\t"},
                                                         {"line", QChar(QChar::LineSeparator)},
                                                         {"emdash", QChar(0x2014)},
                                                         {"endash", QChar(0x2013)},
                                                         {"bullet", QChar(0x2022)},
                                                         {"lquote", QChar(0x2018)},
                                                         {"rquote", QChar(0x2019)},
                                                         {"ldblquote", QChar(0x201C)},
                                                         {"rdblquote", QChar(0x201D)},
                                                         {"emspace", QChar(0x2003)},
                                                         {"enspace", QChar(0x2002)}};
        if (const auto sign = signs.find(word); sign != signs.end()) {
            AddText(*sign);
            return true;
        }
        static const QHash<QByteArray, bool CharState::*> flags = {
            {"b", &CharState::bold},           {"i", &CharState::italic},       {"ul", &CharState::underline},
            {"ulw", &CharState::underline},    {"uld", &CharState::underline},  {"uldb", &CharState::underline},
            {"uldash", &CharState::underline}, {"ulth", &CharState::underline}, {"ulwave", &CharState::underline},
            {"strike", &CharState::strike},    {"striked", &CharState::strike}, {"v", &CharState::hidden},
            {"deleted", &CharState::hidden},   {"caps", &CharState::capitals},  {"scaps", &CharState::capitals}};
        static const QHash<QByteArray, int CharState::*> numbers = {
            {"f", &CharState::font},         {"fs", &CharState::size}, {"cf", &CharState::color},
            {"highlight", &CharState::back}, {"cb", &CharState::back}, {"chcbpat", &CharState::back}};
        Flush(); // the text so far has the look so far
        CharState &state = Now().character;
        const bool on = !given || value != 0;
        if (const auto flag = flags.find(word); flag != flags.end())
            state.*(*flag) = on;
        else if (const auto number = numbers.find(word); number != numbers.end())
            state.*(*number) = given ? value : CharState().*(*number);
        else if (word == "ulnone")
            state.underline = false;
        else if (word == "super" || word == "sub")
            state.script = !on ? 0 : word == "super" ? 1 : -1;
        else if (word == "nosupersub")
            state.script = 0;
        else if (word == "plain")
            state = {.font = FDefaultFont};
        else
            return false;
        return true;
    }

    bool ParagraphWord(const QByteArray &word, int value, bool given)
    {
        static const QHash<QByteArray, Qt::AlignmentFlag> alignments = {
            {"ql", Qt::AlignLeft}, {"qr", Qt::AlignRight}, {"qc", Qt::AlignHCenter}, {"qj", Qt::AlignJustify}};
        static const QHash<QByteArray, QTextOption::TabType> tabs = {
            {"tqr", QTextOption::RightTab}, {"tqc", QTextOption::CenterTab}, {"tqdec", QTextOption::DelimiterTab}};
        static const QHash<QByteArray, int ParagraphState::*> numbers = {
            {"li", &ParagraphState::left},   {"lin", &ParagraphState::left}, {"ri", &ParagraphState::right},
            {"rin", &ParagraphState::right}, {"fi", &ParagraphState::first}, {"sb", &ParagraphState::before},
            {"sa", &ParagraphState::after},  {"sl", &ParagraphState::line},  {"ls", &ParagraphState::list},
            {"ilvl", &ParagraphState::level}};
        ParagraphState &state = Now().paragraph;
        if (const auto alignment = alignments.find(word); alignment != alignments.end()) {
            state.alignment = *alignment;
        } else if (const auto tab = tabs.find(word); tab != tabs.end()) {
            FTab = *tab;
        } else if (const auto number = numbers.find(word); number != numbers.end()) {
            state.*(*number) = given ? value : 0;
        } else if (word == "par" || word == "sect") {
            EndParagraph();
        } else if (word == "pard") {
            state = {};
        } else if (word == "slmult") {
            state.lineIsMultiple = value == 1;
        } else if (word == "pnlvlblt" || word == "pnlvlbody") {
            FOldList = word == "pnlvlblt" ? -1 : -2; // holds for the paragraph around this group
            FLists[-1][0] = QTextListFormat::ListDisc;
            FLists[-2][0] = QTextListFormat::ListDecimal;
        } else if (word == "tx") {
            if (state.tabs.size() < MostOnALine)
                state.tabs << QTextOption::Tab(value / TwipsAPixel, FTab, '.');
            FTab = QTextOption::LeftTab;
        } else if (word == "page" || word == "pagebb") {
            state.pageBreak = true;
        } else if (word == "intbl") {
            state.inTable = true;
        } else if (word == "brdrb") {
            FBelow = true; // the next word says which line
        } else if (std::exchange(FBelow, false)) {
            state.ruled = word != "brdrnone" && word != "brdrnil";
        } else if (word == "cols") {
            if (value > 1)
                Lose("newspaper columns");
        } else {
            return PageWord(word, value);
        }
        return true;
    }

    bool PageWord(const QByteArray &word, int value)
    {
        RtfPage &page = FResult->Page;
        int *const measure = word == "paperw"   ? &page.Width
                             : word == "paperh" ? &page.Height
                             : word == "margl"  ? &page.Left
                             : word == "margr"  ? &page.Right
                             : word == "margt"  ? &page.Top
                             : word == "margb"  ? &page.Bottom
                                                : nullptr;
        if (measure && value > 0)
            *measure = std::min(value, Widest);
        else if (word == "ansicpg")
            FCodePage = value;
        else if (word == "mac")
            FCodePage = 10000;
        else if (word == "deff")
            FDefaultFont = Now().character.font = value;
        else if (word == "uc")
            Now().fallback = std::max(0, value);
        else
            return measure != nullptr;
        return true;
    }

    void TableWord(const QByteArray &word, int value)
    {
        if (word == "trowd") {
            FRow = {};
            FPlace = {};
        } else if (word == "trleft") {
            FRow.left = std::clamp(value, -Widest, Widest);
        } else if (word == "clvmrg") {
            FPlace.mergedWithAbove = true;
        } else if (word == "brdrs" || word == "brdrth" || word == "brdrdb") {
            FPlace.border = true;
        } else if (word == "clcbpat") {
            FPlace.back = Color(value);
        } else if (word == "cellx") {
            if (FRow.places.size() < MostOnALine) {
                FPlace.right = std::clamp(value, -Widest, Widest);
                FRow.places.push_back(FPlace);
            }
            FPlace = {};
        } else if (word == "cell") {
            EndCell();
        } else if (word == "row") {
            EndRow();
        } else if (word == "nestcell") {
            Lose("tables inside tables");
            AddText("\t");
        } else if (word == "nestrow") {
            EndParagraph();
        }
    }

    void ListWord(const QByteArray &word, int value)
    {
        if (word == "list") {
            FLevel = -1;
            FLevels.clear();
        } else if (word == "listlevel") {
            ++FLevel;
        } else if (word == "levelnfc" || word == "levelnfcn") {
            FLevels[FLevel] = value == 0 || value == 22 ? QTextListFormat::ListDecimal
                              : value == 1              ? QTextListFormat::ListUpperRoman
                              : value == 2              ? QTextListFormat::ListLowerRoman
                              : value == 3              ? QTextListFormat::ListUpperAlpha
                              : value == 4              ? QTextListFormat::ListLowerAlpha
                                                        : QTextListFormat::ListDisc;
        } else if (word == "listid") {
            FListTable[value] = FLevels;
        }
    }

    void PictureWord(const QByteArray &word, int value)
    {
        if (word == "pngblip" || word == "jpegblip")
            FPictureKnown = true;
        else if (word == "picwgoal")
            FPictureWidth = value;
        else if (word == "pichgoal")
            FPictureHeight = value;
        else if (word == "picscalex")
            FPictureScaleX = value;
        else if (word == "picscaley")
            FPictureScaleY = value;
    }

    static inline const QList<QByteArray> FKnownStarred = {"shppict", "cs", "pn", "fldinst"};

    const QByteArray &FRtf;
    qsizetype FAt = 0;
    RtfResult *FResult = nullptr;
    std::vector<Group> FGroups;
    Flow FBody, FHeader, FFooter;
    std::deque<Flow> FBoxes;
    QByteArray FBytes; // text not yet decoded
    QString FText, FFieldCode;
    int FSkip = 0, FCodePage = 1252, FDefaultFont = 0;

    QHash<int, Font> FFonts;
    int FFont = 0;
    std::vector<QColor> FColors;
    int FRed = 0, FGreen = 0, FBlue = 0;
    bool FColorGiven = false;
    QMap<int, QMap<int, QTextListFormat::Style>> FListTable, FLists;
    QMap<int, QTextListFormat::Style> FLevels;
    int FLevel = -1, FListId = 0, FOldList = 0;
    Row FRow;
    CellPlace FPlace;
    QTextOption::TabType FTab = QTextOption::LeftTab;
    bool FBelow = false;
    QByteArray FPicture;
    bool FPictureIsHex = true, FPictureKnown = false;
    qint64 FPixels = 0; // of all pictures so far
    int FPictureWidth = 0, FPictureHeight = 0, FPictureScaleX = 100, FPictureScaleY = 100;
};
} // namespace

bool IsRtf(const QByteArray &text)
{
    return text.trimmed().startsWith("{\\rtf");
}

RtfResult ReadRtf(const QByteArray &rtf, QTextDocument &document)
{
    RtfResult result;
    const Content content = Reader(rtf).Read(result);
    BuildDocument(content, document);
    return result;
}

QString RtfToPlainText(const QByteArray &rtf)
{
    if (!IsRtf(rtf))
        return DecodeCodePage(rtf, 0);
    RtfResult result;
    QStringList lines;
    const auto write = [&lines](const Paragraph &paragraph) {
        QString line;
        for (const Run &run : paragraph.runs)
            line += run.text;
        lines << line.replace(QChar::LineSeparator, '\n').replace(QChar::Nbsp, ' ');
    };
    for (const Block &block : Reader(rtf).Read(result).blocks) {
        if (block.table.empty())
            write(block.paragraph);
        for (const Row &row : block.table)
            for (const auto &cell : row.cells)
                for (const Paragraph &paragraph : cell)
                    write(paragraph);
    }
    return lines.join('\n');
}
