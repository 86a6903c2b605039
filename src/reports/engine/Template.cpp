#include "reports/engine/Template.h"

#include <QRegularExpression>

namespace
{
struct Word {
    QString Text;
    enum Kind { Plain, Quoted, Braced } What = Plain;
    qsizetype From = 0; // where it begins in the line
};

// Takes one line apart: plain words, "texts", {fields}. A remark begins with # at the start or behind a blank.
std::vector<Word> WordsOf(const QString &line)
{
    std::vector<Word> words;
    for (qsizetype i = 0; i < line.size();) {
        const QChar c = line[i];
        const qsizetype from = i;
        if (c.isSpace()) {
            ++i;
        } else if (c == u'#') {
            break;
        } else if (c == u'"') {
            QString text;
            for (++i;; ++i) {
                if (i >= line.size())
                    throw EReportError("a text has no closing \"");
                if (line[i] == u'"' && (++i >= line.size() || line[i] != u'"'))
                    break;
                text += line[i];
            }
            words.push_back({text, Word::Quoted, from});
        } else if (c == u'{') {
            const qsizetype end = line.indexOf(u'}', i);
            if (end < 0)
                throw EReportError("a field has no closing }");
            words.push_back({line.mid(i, end - i + 1), Word::Braced, from});
            i = end + 1;
        } else {
            while (i < line.size() && !line[i].isSpace() && line[i] != u'"' && line[i] != u'{')
                ++i;
            words.push_back({line.mid(from, i - from), Word::Plain, from});
        }
    }
    return words;
}

bool Same(const QString &a, const char *b)
{
    return a.compare(QLatin1StringView(b), Qt::CaseInsensitive) == 0;
}

constexpr std::pair<const char *, QRgb> Colors[] = {{"black", qRgb(0, 0, 0)},    {"gray", qRgb(100, 108, 103)},
                                                    {"red", qRgb(178, 34, 34)},  {"green", qRgb(46, 112, 78)},
                                                    {"blue", qRgb(32, 78, 138)}, {"white", qRgb(255, 255, 255)}};
constexpr std::pair<const char *, Format> Formats[] = {
    {"date", Format::Date},   {"time", Format::Time}, {"datetime", Format::DateAndTime}, {"money", Format::Money},
    {"hours", Format::Hours}, {"rate", Format::Rate}, {"number", Format::Number},        {"percent", Format::Percent}};

class Reader
{
public:
    explicit Reader(Template &result) : T(result) {}

    void Read(const QString &text)
    {
        const QStringList lines = text.split(u'\n');
        for (const QString &line : lines) {
            ++FNumber;
            try {
                FLine = line;
                FWords = WordsOf(line);
                FNext = 0;
                if (FWords.empty())
                    continue;
                const QString first = Take("").Text.toLower();
                static const QMap<QString, void (Reader::*)()> kinds = Kinds();
                const auto kind = kinds.find(first);
                if (kind == kinds.end())
                    throw EReportError(QString("a line can't start with \"%1\"").arg(first) +
                                       Proposal(first, kinds.keys()));
                (this->**kind)();
                if (More())
                    throw EReportError(QString("\"%1\" is not expected here").arg(FWords[FNext].Text));
            } catch (const EReportError &fault) {
                T.Faults.push_back({FNumber, fault.Message()});
            }
        }
    }

private:
    static QMap<QString, void (Reader::*)()> Kinds()
    {
        return {{"report", &Reader::Report},    {"subtitle", &Reader::SubTitle},
                {"paper", &Reader::Paper},      {"landscape", &Reader::Landscape},
                {"copies", &Reader::Copies},    {"margins", &Reader::Margins},
                {"font", &Reader::Font},        {"parameter", &Reader::Parameters},
                {"filled", &Reader::Filled},    {"data", &Reader::Data},
                {"select", &Reader::Select},    {"sort", &Reader::Sort},
                {"formula", &Reader::Formulas}, {"style", &Reader::Style},
                {"group", &Reader::Group},      {"labels", &Reader::Labels},
                {"header", &Reader::Header},    {"footer", &Reader::Footer},
                {"row", &Reader::Row},          {"columns", &Reader::Columns},
                {"column", &Reader::Column},    {"text", &Reader::Text},
                {"line", &Reader::Line},        {"box", &Reader::Box},
                {"picture", &Reader::Picture},  {"list", &Reader::List},
                {"micr", &Reader::BankLine},    {"record", &Reader::Record},
                {"empty", &Reader::Empty},      {"branches", &Reader::Branches}};
    }

    // ---- Words
    bool More() const { return FNext < FWords.size(); }
    Word Take(const char *what)
    {
        if (!More())
            throw EReportError(QString("%1 is missing").arg(what));
        return FWords[FNext++];
    }
    bool Takes(const char *words) // one or more, as "new page"
    {
        const QStringList wanted = QString(words).split(u' ');
        for (qsizetype i = 0; i < wanted.size(); ++i)
            if (FNext + size_t(i) >= FWords.size() || FWords[FNext + size_t(i)].What != Word::Plain ||
                QString(FWords[FNext + size_t(i)].Text).remove(u',').compare(wanted[i], Qt::CaseInsensitive) != 0)
                return false;
        FNext += size_t(wanted.size());
        return true;
    }
    double Figure(const char *what)
    {
        const Word word = Take(what);
        bool fine = false;
        const double figure = word.Text.toDouble(&fine);
        constexpr double most = 10'000; // also of millimeters
        if (!fine || !(std::abs(figure) <= most))
            throw EReportError(QString("%1 should be a number, not \"%2\"").arg(what, word.Text));
        return figure;
    }
    bool FigureFollows() const
    {
        bool fine = false;
        return More() && FWords[FNext].What == Word::Plain && (FWords[FNext].Text.toDouble(&fine), fine);
    }
    QString Rest() // to the end of the line, but for a remark
    {
        if (!More())
            return {};
        const qsizetype from = FWords[FNext].From;
        const Word last = FWords.back();
        FNext = FWords.size();
        static const QRegularExpression remark(R"(\s#.*$)");
        const qsizetype behind = last.From + std::max<qsizetype>(last.Text.size(), 1);
        QString rest = FLine.mid(from);
        if (const auto match = remark.match(FLine, behind); match.hasMatch())
            rest = FLine.mid(from, match.capturedStart() - from);
        return rest.trimmed();
    }
    Template::Part Keep(const QString &text, bool condition)
    {
        T.Texts.push_back({text, FNumber, condition, FSource, {}, {}});
        return &T.Texts.back();
    }
    Template::Part TextPart(const char *what)
    {
        const Word word = Take(what);
        if (word.What == Word::Plain)
            throw EReportError(QString("%1 should be in quotes or braces, not \"%2\"").arg(what, word.Text));
        return Keep(word.Text, false);
    }
    Template::Part Condition()
    {
        const QString rest = Rest();
        if (rest.isEmpty())
            throw EReportError("a condition is missing");
        return Keep(rest, true);
    }
    // "bold 11 right late when ..."
    void Looks(Template::Words &look, Template::Part *when, bool *total = nullptr)
    {
        while (More()) {
            if (when && Takes("when")) {
                *when = Condition();
                return;
            }
            if (FigureFollows()) {
                look.Size = Figure("a size");
                continue;
            }
            const QString word = Take("").Text.remove(u',').toLower();
            const auto color =
                std::find_if(std::begin(Colors), std::end(Colors), [&](auto &c) { return word == c.first; });
            const auto format =
                std::find_if(std::begin(Formats), std::end(Formats), [&](auto &f) { return word == f.first; });
            const auto style = std::find_if(T.Styles.begin(), T.Styles.end(), [&](const auto &s) {
                return s.Name.compare(word, Qt::CaseInsensitive) == 0;
            });
            if (word == "bold")
                look.Bold = true;
            else if (word == "italic")
                look.Italic = true;
            else if (word == "underline")
                look.Underline = true;
            else if (word == "wrap")
                look.Wrap = true;
            else if (word == "left")
                look.Side = TTextSide::Left;
            else if (word == "right")
                look.Side = TTextSide::Right;
            else if (word == "center")
                look.Side = TTextSide::Center;
            else if (word == "total" && total)
                *total = true;
            else if (color != std::end(Colors))
                look.Color = color->second;
            else if (format != std::end(Formats))
                look.Shown = format->second;
            else if (style != T.Styles.end())
                look.Styles.push_back(int(style - T.Styles.begin()));
            else {
                QStringList known = {"bold", "italic", "underline", "wrap", "left", "right", "center", "total", "when"};
                for (const auto &c : Colors)
                    known << c.first;
                for (const auto &f : Formats)
                    known << f.first;
                for (const auto &s : T.Styles)
                    known << s.Name;
                throw EReportError(QString("there is no style \"%1\"").arg(word) + Proposal(word, known));
            }
        }
    }

    // ---- Lines about the whole report
    void Report() { T.Title = TextPart("the title"); }
    void SubTitle() { T.SubTitle = TextPart("the subtitle"); }
    void Branches() { T.OfBranches = true; }
    void Empty() { T.Empty = Take("a text").Text; }
    void Landscape() { T.Landscape = true; }
    void Copies() { T.Copies = std::clamp(int(Figure("the number of copies")), 1, 99); }
    void Paper()
    {
        if (Takes("Letter"))
            T.Paper = Pages::Letter;
        else if (Takes("Legal"))
            T.Paper = Pages::Legal;
        else if (Takes("A4"))
            T.Paper = Pages::A4;
        else {
            const double width = Figure("the paper's width"), height = Figure("the paper's height");
            if (width < 20 || height < 20 || width > 2000 || height > 2000)
                throw EReportError("paper must be 20 to 2000 millimeters");
            T.Paper = {width, height};
        }
        T.Landscape = T.Landscape || Takes("landscape");
    }
    void Margins()
    {
        T.Left = Figure("the left margin");
        T.Top = Figure("the top margin");
        T.Right = Figure("the right margin");
        T.Bottom = Figure("the bottom margin");
    }
    void Font()
    {
        T.Font.Font = Take("a font").Text;
        if (FigureFollows())
            T.Font.Size = std::clamp(Figure("a size"), 4.0, 72.0);
    }
    void Parameters()
    {
        while (More()) {
            const QString name = Take("a name").Text.remove(u',');
            const Word kind = Take("text, number, money, date or yesno");
            const QString word = QString(kind.Text).remove(u',').toLower();
            static const QMap<QString, Value::Kind> kinds = {{"text", Value::Text},
                                                             {"number", Value::Number},
                                                             {"money", Value::Money},
                                                             {"date", Value::Moment},
                                                             {"yesno", Value::YesNo}};
            if (!kinds.contains(word))
                throw EReportError(
                    QString("a parameter must be text, number, money, date or yesno, not \"%1\"").arg(word));
            T.Parameters.push_back({name, kinds[word]});
        }
    }
    void Filled()
    {
        const QString formula = Take("a name").Text;
        while (More())
            T.Filled.emplace_back(formula, Take("").Text.remove(u','));
    }
    void Data()
    {
        Template::Source source;
        source.Line = FNumber;
        source.Name = Take("a name").Text;
        if (!Takes("from"))
            throw EReportError("\"from\" is missing after the name of the data");
        const QString rest = Rest();
        static const QRegularExpression shape(R"(^(?:dbo\.)?(\w+)\s*(\(((?:[^()']|'[^']*')*)\))?\s*(?:by\s+(\w+))?$)",
                                              QRegularExpression::CaseInsensitiveOption);
        const auto match = shape.match(rest);
        if (!match.hasMatch())
            throw EReportError(
                QString(
                    "data must come from a view or a procedure, such as \"RP_CHECKS(batch) by CheckKey\", not from \"%1\"")
                    .arg(rest));
        source.Object = match.captured(1);
        source.By = match.captured(4);
        const QString name = source.Object.toUpper();
        source.IsProcedure = name.startsWith("RP_");
        if (!source.IsProcedure && !name.startsWith("RPT_") && !name.startsWith("V_"))
            throw EReportError(
                QString(
                    "data must come from a view \"RPT_...\" or \"V_...\" or a procedure \"RP_...\", not from \"%1\"")
                    .arg(source.Object));
        static const QRegularExpression argument(R"((?:[^,']|'[^']*')+)");
        for (auto each = argument.globalMatch(match.captured(3)); each.hasNext();)
            source.Arguments << each.next().captured().trimmed();
        if (!T.Sources.empty() && source.By.isEmpty())
            throw EReportError("additional data needs \"by\" and the field that finds its rows");
        T.Sources.push_back(source);
    }
    void Select()
    {
        T.SelectionLine = FNumber;
        T.Selection = Rest();
    }
    void Sort()
    {
        while (More()) {
            const QString field = Take("").Text.remove(u',');
            T.Sort << field + (Takes("desc") ? " DESC" : "");
        }
    }
    void Formulas()
    {
        const QString name = Take("a name").Text;
        if (!Takes("="))
            throw EReportError("\"=\" is missing after the formula's name");
        T.Formulas.push_back({name, Condition()});
    }
    void Style()
    {
        Template::Style style;
        style.Name = Take("a name").Text;
        Looks(style.Look, &style.When);
        T.Styles.push_back(style);
    }
    void Group()
    {
        Template::Group group;
        group.Line = FNumber;
        group.Field = Take("a field").Text.remove(u',');
        group.Key = Keep(group.Field, true);
        while (More())
            if (Takes("new page"))
                group.NewPage = true;
            else if (Takes("pages from 1"))
                group.PagesFromOne = true;
            else if (Takes("title"))
                group.Title = TextPart("the title");
            else if (Takes("total"))
                group.Total = TextPart("the total's text");
            else
                throw EReportError(
                    QString("a group can have \"new page\", \"pages from 1\", \"title\" or \"total\", not \"%1\"")
                        .arg(FWords[FNext].Text));
        T.Groups.push_back(group);
        FBand = nullptr; // it may have moved
        FColumns = nullptr;
    }
    void Labels()
    {
        T.Across = int(Figure("the number of labels in a row"));
        T.Label = {Figure("a label's width"), Figure("a label's height")};
        if (T.Across < 1 || T.Label.width() < 5 || T.Label.height() < 5)
            throw EReportError("labels are too small");
    }

    // ---- Bands and what is in them
    void BandOptions(Template::Band &band)
    {
        band.Exists = true;
        FBand = &band;
        FColumns = nullptr;
        FSource = 0;
        while (More())
            if (Takes("height"))
                band.Height = Figure("the height");
            else if (Takes("new page"))
                band.NewPage = true;
            else if (Takes("at bottom"))
                band.AtBottom = true;
            else if (Takes("when"))
                band.When = Condition();
            else
                throw EReportError(
                    QString("a band can have \"height\", \"new page\", \"at bottom\" or \"when\", not \"%1\"")
                        .arg(FWords[FNext].Text));
    }
    void HeaderOrFooter(bool header)
    {
        if (!Takes("of"))
            throw EReportError(
                "\"of\" is missing, as in \"header of page\", \"header of report\" or \"header of\" a group");
        const QString of = Take("page, report or a group").Text;
        if (Same(of, "page"))
            return BandOptions(header ? T.PageHeader : T.PageFooter);
        if (Same(of, "report"))
            return BandOptions(header ? T.ReportHeader : T.ReportFooter);
        QStringList groups = {"page", "report"};
        for (Template::Group &group : T.Groups) {
            if (group.Field.compare(of, Qt::CaseInsensitive) == 0)
                return BandOptions(header ? group.Header : group.Footer);
            groups << group.Field;
        }
        FBand = nullptr;
        FNext = FWords.size();
        throw EReportError(QString("there is no group \"%1\"").arg(of) + Proposal(of, groups));
    }
    void Header() { HeaderOrFooter(true); }
    void Footer() { HeaderOrFooter(false); }
    void Row() { BandOptions(T.Row); }
    void Columns()
    {
        FBand = nullptr;
        FColumns = &T.Columns;
        FSource = 0;
        while (More())
            if (Takes("totals only"))
                T.TotalsOnly = true;
            else if (Takes("lines"))
                T.GridLines = true;
            else
                throw EReportError(
                    QString("columns can have \"totals only\" or \"lines\", not \"%1\"").arg(FWords[FNext].Text));
    }
    void Column()
    {
        if (!FColumns)
            throw EReportError("a column must come after \"columns\" or a list");
        Template::Column column;
        column.Width = Figure("the column's width");
        column.Heading = TextPart("the heading");
        column.Value = TextPart("the value");
        Looks(column.Look, &column.When, &column.Total);
        FColumns->push_back(column);
    }
    Template::Item &Add(Template::Item::Kind kind)
    {
        if (!FBand)
            throw EReportError("this must come after a header, a footer or \"row\"");
        FColumns = nullptr;
        FSource = 0;
        FBand->Items.emplace_back();
        FBand->Items.back().What = kind;
        FBand->Items.back().AtLine = FNumber;
        return FBand->Items.back();
    }
    void When(Template::Item &item)
    {
        if (Takes("when"))
            item.When = Condition();
    }
    void Text()
    {
        Template::Item &item = Add(Template::Item::Text);
        const double x = Figure("the distance from the left"), y = Figure("the distance from the top"),
                     width = Figure("the width");
        item.Place = {x, y, width, 0};
        item.Value = TextPart("the text");
        Looks(item.Look, &item.When);
    }
    void Line()
    {
        Template::Item &item = Add(Template::Item::Line);
        const double x = Figure("the distance from the left"), y = Figure("the distance from the top"),
                     width = Figure("the width");
        item.Place = {x, y, width, FigureFollows() ? Figure("the height") : 0};
        Stroke(item);
    }
    void Box()
    {
        Template::Item &item = Add(Template::Item::Box);
        const double x = Figure("the distance from the left"), y = Figure("the distance from the top"),
                     width = Figure("the width");
        item.Place = {x, y, width, Figure("the height")};
        Stroke(item);
    }
    void Stroke(Template::Item &item)
    {
        while (More() && !item.When) {
            if (Takes("thick"))
                item.Thickness = 0.6;
            else if (Takes("thin"))
                item.Thickness = 0.1;
            else if (Takes("filled"))
                item.Thickness = 0;
            else if (Takes("when"))
                item.When = Condition();
            else {
                const QString word = Take("").Text.toLower();
                const auto color =
                    std::find_if(std::begin(Colors), std::end(Colors), [&](auto &c) { return word == c.first; });
                if (word == "light")
                    item.Look.Color = qRgb(236, 241, 237);
                else if (color != std::end(Colors))
                    item.Look.Color = color->second;
                else
                    throw EReportError(
                        QString("a line can be thick, thin, filled or have a color, not \"%1\"").arg(word));
            }
        }
    }
    void Picture()
    {
        Template::Item &item = Add(Template::Item::Picture);
        const double x = Figure("the distance from the left"), y = Figure("the distance from the top"),
                     width = Figure("the width");
        item.Place = {x, y, width, Figure("the height")};
        item.Value = TextPart("the picture's file");
        When(item);
    }
    // Places and height are the bank's: each sign takes 1/8 inch, place 1 ends 5/16 inch from the right, all stand 1/4
    // inch above the lower edge.
    void BankLine()
    {
        Template::Item &item = Add(Template::Item::BankLine);
        constexpr double inch = 25.4;
        const double place = Figure("the position of the first character");
        const QSizeF paper = T.Landscape ? T.Paper.transposed() : T.Paper;
        item.Value = TextPart("the characters");
        item.Place = {paper.width() - T.Left - (5 / 16.0 + place / 8) * inch, paper.height() - T.Top - inch / 4, 0, 0};
        When(item);
    }
    void List()
    {
        const QString name = Take("the data's name").Text;
        Template::Item &item = Add(Template::Item::List);
        QStringList names;
        for (const Template::Source &source : T.Sources)
            names << source.Name;
        item.Source =
            int(names.indexOf(QRegularExpression(QRegularExpression::anchoredPattern(QRegularExpression::escape(name)),
                                                 QRegularExpression::CaseInsensitiveOption)));
        const double x = Figure("the distance from the left"), y = Figure("the distance from the top"),
                     width = Figure("the width");
        item.Place = {x, y, width, Figure("the height")};
        if (Takes("rest"))
            item.Value = TextPart("the title of the rest");
        When(item);
        if (item.Source < 1)
            throw EReportError(QString("there is no additional data \"%1\"").arg(name) + Proposal(name, names.mid(1)));
        FColumns = &item.Columns;
        FSource = item.Source;
    }
    void Record()
    {
        Template::Item &item = Add(Template::Item::Record);
        while (More()) {
            const QString name = Take("").Text;
            item.Names << name.section(u'.', -1);
            item.Values.push_back(Keep(name, true));
        }
    }

    Template &T;
    QString FLine;
    std::vector<Word> FWords;
    size_t FNext = 0;
    int FNumber = 0;
    Template::Band *FBand = nullptr;
    std::vector<Template::Column> *FColumns = nullptr;
    int FSource = 0;
};
} // namespace

Template::Template(const QString &text)
{
    Reader(*this).Read(text);
    if (Sources.empty())
        Faults.push_back({0, "there is no \"data\""});
}

void Template::Bind(const NamesOf &names)
{
    for (Written &written : Texts)
        try {
            if (written.IsCondition)
                written.Reckoned = Formula(written.Text, &names(written.Source));
            else
                written.Pattern = TextPattern(written.Text, names(written.Source));
        } catch (const EReportError &fault) {
            Faults.push_back({written.Line, fault.Message()});
        }
}

void Template::CheckWidths()
{
    double width = 0;
    for (const Column &column : Columns)
        width += column.Width;
    if (!Columns.empty() && width > Width() + 0.05)
        Faults.push_back(
            {Columns.front().Value->Line,
             QString("the columns are %1 mm wide, but the paper has room for only %2 mm").arg(width).arg(Width())});
    const auto check = [&](const Band &band) {
        for (const Item &item : band.Items)
            if (item.What != Item::Record && item.Place.right() > Width() + Right + 0.05)
                Faults.push_back({item.AtLine, QString("this ends at %1 mm, but the paper ends at %2 mm")
                                                   .arg(item.Place.right())
                                                   .arg(Width() + Right)});
    };
    for (const Band *band : {&PageHeader, &PageFooter, &ReportHeader, &ReportFooter, &Row})
        check(*band);
    for (const Group &group : Groups) {
        check(group.Header);
        check(group.Footer);
    }
}

QString FaultText(const QString &file, std::vector<Template::Fault> faults)
{
    std::stable_sort(faults.begin(), faults.end(), [](const auto &a, const auto &b) { return a.Line < b.Line; });
    QStringList lines;
    for (const Template::Fault &fault : faults)
        lines << (fault.Line ? QString("%1, line %2: %3").arg(file).arg(fault.Line).arg(fault.Text)
                             : QString("%1: %2").arg(file, fault.Text)) +
                     (fault.Text.endsWith(u'?') || fault.Text.endsWith(u'.') ? "" : ".");
    return lines.join(u'\n');
}
