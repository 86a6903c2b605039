#include "reports/engine/Layout.h"

#include "foundation/values/Formats.h"
#include "platform/forms/BankSigns.h"

#include <QFileInfo>
#include <algorithm>
#include <numeric>

namespace
{
constexpr const char *SpecialNames[ReportNames::SpecialCount] = {"today", "page", "pages", "row"};
constexpr Value::Kind SpecialKinds[ReportNames::SpecialCount] = {Value::Moment, Value::Number, Value::Text,
                                                                 Value::Number};
} // namespace

ReportNames::ReportNames(const Template &report, const std::vector<ReportRows> &rows, const ReportValues &values)
    : FReport(report), FRows(rows), FValues(values), FNames(std::max<size_t>(rows.size(), 1))
{
    for (size_t source = 0; source < FNames.size(); ++source) {
        FNames[source].Owner = this;
        FNames[source].Source = int(source);
    }
}

std::optional<FormulaNames::Name> ReportNames::Names::Find(const QString &written) const
{
    const auto same = [](const QString &a, const QString &b) { return a.compare(b, Qt::CaseInsensitive) == 0; };
    const Template &report = Owner->FReport;
    for (size_t i = 0; i < report.Filled.size(); ++i)
        if (const auto &[formula, name] = report.Filled[i]; same(formula + u'.' + name, written)) {
            const auto value = Owner->FValues.Filled.find(written.toLower());
            return Name{Id(FilledIn, int(i)), value == Owner->FValues.Filled.end() ? Value::Text : value->What};
        }
    // "V_Invoice.Amount": the data's name, or that of what it comes from, may stand in front.
    QString field = written;
    std::vector<int> sources = {Source, 0};
    if (const qsizetype point = written.indexOf(u'.'); point > 0) {
        const QString table = written.left(point);
        field = written.mid(point + 1);
        sources.clear();
        for (size_t i = 0; i < report.Sources.size(); ++i)
            if (same(report.Sources[i].Name, table) || same(report.Sources[i].Object, table))
                sources.push_back(int(i));
    }
    for (const int source : sources)
        if (size_t(source) < Owner->FRows.size())
            if (const int column = Owner->FRows[size_t(source)].Column(field); column >= 0)
                return Name{Id(Field, column, source), Owner->FRows[size_t(source)].Kind(column)};
    if (field != written)
        return {};
    for (size_t i = 0; i < report.Parameters.size(); ++i)
        if (same(report.Parameters[i].Name, written))
            return Name{Id(Parameter, int(i)), report.Parameters[i].Kind};
    for (size_t i = 0; i < report.Formulas.size(); ++i)
        if (same(report.Formulas[i].Name, written) && !report.Formulas[i].Value->Reckoned.IsEmpty()) // stands above
            return Name{Id(Reckoned, int(i)), report.Formulas[i].Value->Reckoned.Kind()};
    for (int i = 0; i < SpecialCount; ++i)
        if (same(SpecialNames[i], written))
            return Name{Id(Built, i), SpecialKinds[i]};
    return {};
}

QStringList ReportNames::Names::All() const
{
    const Template &report = Owner->FReport;
    QStringList all;
    for (const int source : {Source, 0})
        if (size_t(source) < Owner->FRows.size())
            all << Owner->FRows[size_t(source)].Names();
    for (const auto &[formula, name] : report.Filled)
        all << formula + u'.' + name;
    for (const auto &parameter : report.Parameters)
        all << parameter.Name;
    for (const auto &formula : report.Formulas)
        all << formula.Name;
    for (const char *name : SpecialNames)
        all << name;
    return all;
}

namespace
{
constexpr double Gap = 1.2;        // millimetres between a column's edge and its text
constexpr double RowSpace = 1.1;   // and above and below a row's text, together
constexpr double GroupSpace = 1.5; // behind a group's total
constexpr QRgb LineColor = qRgb(150, 160, 153), Muted = qRgb(100, 108, 103), Warning = qRgb(178, 34, 34),
               Shade = qRgb(236, 241, 237);

class Layouter
{
public:
    Layouter(const Template &report, const std::vector<ReportRows> &rows, const ReportValues &values)
        : T(report), FRows(rows), FValues(values), FPaper(report.Landscape ? report.Paper.transposed() : report.Paper),
          FWidth(T.Width()), FColumns(Spread(T)),
          FTotalsOnly(report.TotalsOnly || values.Filled.value("suppressdetails.suppressdetailrows").IsTrue())
    {
        FSums.resize(FColumns.size());
        FRowHeight = Pages::LineHeight(T.Font) + RowSpace;
        FBottom = FPaper.height() - T.Bottom - FooterHeight();
    }

    bool Fits(const Formula &condition, int row) const { return condition.Holds(Scope(*this, row)); }

    ReportResult Run()
    {
        const int rows = FRows[0].Count();
        FRow = 0;
        if (!rows) {
            if (!FColumns.empty())
                SayEmpty();
        } else if (T.Across) {
            PrintLabels(rows);
        } else {
            FLast = rows - 1;
            if (T.ReportHeader.Exists)
                PrintBand(T.ReportHeader);
            std::vector<Sum> total = FSums;
            const bool documents = !T.Groups.empty() && T.Groups[0].NewPage, totalled = !documents && HasTotals();
            FTotalsBehind = totalled ? TotalHeight() : 0;
            PrintGroup(0, 0, rows - 1, total);
            SetRange(rows - 1, 0, rows - 1);
            if (totalled && (T.Groups.empty() || FOutermost > 1)) // else the group's total says it
                PrintTotal(T.Groups.empty() ? QStringLiteral("Total") : QStringLiteral("Grand total"), total, 0.5);
            if (T.ReportFooter.Exists)
                PrintBand(T.ReportFooter);
            for (const Rest &rest : std::exchange(FRest, {}))
                PrintRest(rest);
        }
        EndPages();
        return std::move(FResult);
    }

private:
    struct Sum {
        bool Any = false; // of its values is there
        Decimal Figure;
        Value::Kind Kind = Value::Number;

        void Add(const Value &value)
        {
            if (value.IsMissing())
                return;
            Any = true;
            Figure = Figure + value.Figure;
            if (value.What == Value::Money)
                Kind = Value::Money;
        }
        Value Total() const { return Any ? Value(Figure, Kind) : Value(); }
    };

    // The current row, or a row of a list beside it.
    struct Scope : FormulaScope {
        Scope(const Layouter &layouter, int row, int source = 0, int listRow = 0,
              const std::vector<int> *list = nullptr)
            : L(layouter), Row(row), Source(source), ListRow(listRow), List(list)
        {
        }
        Value Get(int id) const override
        {
            const int number = id & 0xffff, source = id >> 16 & 0xff;
            switch (ReportNames::Kind(id >> 24)) {
            case ReportNames::Field: {
                const int row = source ? ListRow : Row;
                return row < L.FRows[size_t(source)].Count() ? L.FRows[size_t(source)].At(row, number) : Value();
            }
            case ReportNames::Parameter:
                return L.FValues.Parameters.value(L.T.Parameters[size_t(number)].Name.toLower());
            case ReportNames::FilledIn: {
                const auto &[formula, name] = L.T.Filled[size_t(number)];
                return L.FValues.Filled.value((formula + u'.' + name).toLower());
            }
            case ReportNames::Reckoned:
                return L.T.Formulas[size_t(number)].Value->Reckoned.Evaluate(*this);
            case ReportNames::Built:
                break;
            }
            switch (number) {
            case ReportNames::Today:
                return L.FToday;
            case ReportNames::PageNumber:
                return Value(Decimal(L.PageNumber()));
            case ReportNames::PageCount:
                return Value(PageCountMark);
            default:
                return Value(Decimal(Row + 1));
            }
        }
        void EachRow(const std::function<void(const FormulaScope &)> &work) const override
        {
            if (List)
                for (const int row : *List)
                    work(Scope(L, Row, Source, row, List));
            else
                for (int row = L.FFirst; row <= L.FLast; ++row)
                    work(Scope(L, row));
        }
        const Layouter &L;
        int Row, Source, ListRow;
        const std::vector<int> *List;
    };

    // The current rows together: a field is its sum.
    struct SumScope : Scope {
        explicit SumScope(const Layouter &layouter) : Scope(layouter, layouter.FRow) {}
        Value Get(int id) const override
        {
            if (id >> 24 != ReportNames::Field)
                return Scope::Get(id);
            Sum sum;
            for (int row = L.FFirst; row <= L.FLast; ++row)
                sum.Add(Scope(L, row).Get(id));
            return sum.Total();
        }
    };

    Scope Now() const { return {*this, FRow}; }
    void SetRange(int row, int first, int last)
    {
        FRow = row;
        FFirst = first;
        FLast = last;
    }
    static double WidthOf(const std::vector<Template::Column> &columns)
    {
        return std::accumulate(columns.begin(), columns.end(), 0.0,
                               [](double sum, const auto &column) { return sum + column.Width; });
    }
    // A list under the report's own title is as wide as the paper allows.
    static std::vector<Template::Column> Spread(const Template &report)
    {
        std::vector<Template::Column> columns = report.Columns;
        const double width = WidthOf(columns);
        if (!report.PageHeader.Exists)
            for (Template::Column &column : columns)
                column.Width *= std::max(1.0, report.Width() / width);
        return columns;
    }
    bool Holds(Template::Part condition) const { return !condition || condition->Reckoned.Holds(Now()); }
    static QString Write(Template::Part part, const FormulaScope &scope, Format format = Format::Auto)
    {
        return part ? part->Pattern.Write(scope, format) : QString();
    }

    // ---- Looks
    TTextLook LookOf(const Template::Words &words, const FormulaScope &scope, TTextSide *side = nullptr) const
    {
        TTextLook look = T.Font;
        const auto apply = [&](const Template::Words &w) {
            look.Size = w.Size.value_or(look.Size);
            look.Color = w.Color.value_or(look.Color);
            look.Bold = look.Bold || w.Bold;
            look.Italic = look.Italic || w.Italic;
            look.Underline = look.Underline || w.Underline;
            if (side && w.Side)
                *side = *w.Side;
        };
        apply(words);
        for (const int style : words.Styles)
            if (const Template::Style &s = T.Styles[size_t(style)]; !s.When || s.When->Reckoned.Holds(scope))
                apply(s.Look);
        return look;
    }
    static bool IsFigure(Format format)
    {
        return format != Format::Auto && format != Format::Date && format != Format::Time &&
               format != Format::DateAndTime;
    }
    static TTextSide SideOf(const Template::Column &column)
    {
        if (column.Look.Side)
            return *column.Look.Side;
        const Formula *alone = column.Value->Pattern.Alone();
        const bool figure = alone && (alone->Kind() == Value::Number || alone->Kind() == Value::Money);
        return figure || IsFigure(column.Look.Shown) ? TTextSide::Right : TTextSide::Left;
    }
    static TTextFit FitOf(const QString &text) // a figure is never cut
    {
        return std::any_of(text.begin(), text.end(), [](QChar c) { return c.isLetter(); }) ? TTextFit::Cut
                                                                                           : TTextFit::Shrink;
    }

    // ---- Pages
    Pages &Paper() { return FResult.Document; }
    int PageNumber() const { return FResult.Document.Count() - FPagesBefore; }
    bool OwnHeading() const { return !T.PageHeader.Exists && !FColumns.empty(); }
    double FooterHeight() const { return T.PageFooter.Exists ? T.PageFooter.Height : OwnHeading() ? 6 : 0; }

    void NewPage()
    {
        Paper().NewPage(FPaper);
        FTop = FY = T.Top;
        FHeadingsDone = false;
        if (T.PageHeader.Exists) {
            if (Holds(T.PageHeader.When))
                FY += DrawBand(T.PageHeader, T.Top);
        } else if (OwnHeading()) {
            PrintTitle();
        }
        if (T.PageFooter.Exists && Holds(T.PageFooter.When))
            DrawBand(T.PageFooter, FBottom);
        else if (OwnHeading())
            Paper().Text(T.Left, FBottom + 2.5, QString("Page %1 of %2").arg(PageNumber()).arg(PageCountMark),
                         Small(Muted), FWidth, TTextSide::Right);
        FTop = FY;
    }
    TTextLook Small(QRgb color) const
    {
        return {.Font = T.Font.Font, .Size = std::min(8.0, T.Font.Size), .Color = color};
    }
    void PrintTitle()
    {
        const QString title = Write(T.Title, Now()), subtitle = Write(T.SubTitle, Now());
        const bool first = PageNumber() == 1;
        const TTextLook look = {.Font = T.Font.Font, .Size = first ? 15.0 : 10.0, .Bold = true};
        Paper().Text(T.Left, FY, title, look, FWidth - 34, TTextSide::Left, TTextFit::Cut);
        Paper().Text(T.Left, FY + (first ? 2 : 0.7),
                     DateTimeText(DateTime::Now()).section(u':', 0, 1) + u' ' +
                         DateTimeText(DateTime::Now()).section(u' ', -1),
                     Small(Muted), FWidth, TTextSide::Right);
        FY += Pages::LineHeight(look) + 0.6;
        for (const auto &[text, color] : {std::pair(subtitle, Muted), std::pair(FValues.LeftOut, Warning)}) {
            if (text.isEmpty() || !first)
                continue;
            const TTextLook below = {.Font = T.Font.Font, .Size = 9.5, .Color = color};
            for (const QString &line : Pages::Wrap(text, below, FWidth)) {
                Paper().Text(T.Left, FY, line, below);
                FY += Pages::LineHeight(below);
            }
        }
        FY += first ? 4 : 2;
    }
    void Need(double height)
    {
        if (!Paper().Count() || (FY + height > FBottom + 0.01 && FY > FTop + 0.01))
            NewPage();
    }
    // The number of pages is known now.
    void EndPages()
    {
        if (Paper().Count() > FPagesBefore)
            Paper().Replace(FPagesBefore + 1, PageCountMark, QString::number(PageNumber()));
        FPagesBefore = Paper().Count();
    }
    void SayEmpty()
    {
        NewPage();
        Paper().Text(T.Left, FY + 2, T.Empty, {.Font = T.Font.Font, .Size = 10, .Italic = true, .Color = Muted});
    }

    // ---- Free bands
    struct Placed {
        const Template::Item *Item;
        QStringList Lines;
        TTextLook Look;
        double Down = 0, Height = 0;
    };
    std::vector<Placed> Place(const Template::Band &band, double &height) const
    {
        std::vector<Placed> placed;
        const Scope scope = Now();
        for (const Template::Item &item : band.Items) {
            if (!Holds(item.When))
                continue;
            Placed p{&item, {}, {}, 0, item.Place.height()};
            if (item.What == Template::Item::Text) {
                p.Look = LookOf(item.Look, scope);
                const QString text = Write(item.Value, scope, item.Look.Shown);
                p.Lines = item.Look.Wrap ? Pages::Wrap(text, p.Look, item.Place.width()) : QStringList{text};
                p.Height = Pages::LineHeight(p.Look) * double(p.Lines.size());
            }
            placed.push_back(std::move(p));
        }
        // A text of several lines pushes down what begins below its first.
        for (Placed &p : placed)
            for (const Placed &above : placed)
                if (p.Item->What != Template::Item::BankLine && above.Lines.size() > 1 &&
                    p.Item->Place.y() > above.Item->Place.y() + 0.5 &&
                    p.Item->Place.left() < above.Item->Place.right() &&
                    p.Item->Place.right() > above.Item->Place.left())
                    p.Down += above.Height - above.Height / double(above.Lines.size());
        double needed = 0, pushed = 0;
        for (const Placed &p : placed) {
            if (p.Item->What != Template::Item::Record)
                needed = std::max(needed, p.Item->Place.y() + p.Down + p.Height);
            if (p.Lines.size() > 1)
                pushed += p.Height - p.Height / double(p.Lines.size());
        }
        height = band.Height > 0 ? std::max(band.Height, pushed > 0 ? needed : 0) : needed;
        return placed;
    }
    double DrawBand(const Template::Band &band, double top)
    {
        double height = 0;
        const Scope scope = Now();
        for (const Placed &p : Place(band, height)) {
            const Template::Item &item = *p.Item;
            const double x = T.Left + item.Place.x(), y = top + item.Place.y() + p.Down;
            const QRgb color = item.Look.Color.value_or(qRgb(0, 0, 0));
            switch (item.What) {
            case Template::Item::Text: {
                TTextSide side = IsFigure(item.Look.Shown) ? TTextSide::Right : TTextSide::Left;
                LookOf(item.Look, scope, &side);
                for (qsizetype i = 0; i < p.Lines.size(); ++i)
                    Paper().Text(x, y + double(i) * p.Height / double(p.Lines.size()), p.Lines[i], p.Look,
                                 item.Place.width(), side, FitOf(p.Lines[i]));
                break;
            }
            case Template::Item::Line:
                Paper().Line(x, y, x + item.Place.width(), y + item.Place.height(), item.Thickness, color);
                break;
            case Template::Item::Box:
                if (item.Thickness > 0)
                    Paper().Box({x, y, item.Place.width(), item.Place.height()}, item.Thickness, color);
                else
                    Paper().Fill({x, y, item.Place.width(), item.Place.height()}, color);
                break;
            case Template::Item::Picture:
                Paper().Image({x, y, item.Place.width(), item.Place.height()}, Picture(Write(item.Value, scope)));
                break;
            case Template::Item::BankLine: {
                const QString signs = Write(item.Value, scope);
                for (const QChar sign : signs)
                    if (sign != u' ' && BankSigns::Outline(sign).isEmpty())
                        throw EReportError(
                            QString(
                                "The bank line of a check can't show \"%1\". It can contain only digits and the symbols A, B, C and D.")
                                .arg(signs));
                Paper().Text(x, y - BankSigns::Height, signs, {.Font = TTextLook::BankLine, .Pitch = BankSigns::Pitch});
                break;
            }
            case Template::Item::List:
                DrawList(item, x, y);
                break;
            case Template::Item::Record:
                Remember(item);
                break;
            }
        }
        return height;
    }
    void PrintBand(const Template::Band &band)
    {
        if (!band.Exists || !Holds(band.When))
            return;
        double height = 0;
        Place(band, height);
        if (HasNewTitles())
            EnsureHeadings(height);
        else
            Need(height);
        if (band.AtBottom)
            FY = std::max(FY, FBottom - height);
        FY += DrawBand(band, FY);
    }
    QImage Picture(const QString &name)
    {
        const QString file = QFileInfo(name).fileName(); // beside the template, nowhere else
        if (!file.isEmpty() && !FPictures.contains(file))
            FPictures[file] = QImage(FValues.Folder + file);
        return FPictures.value(file);
    }
    void Remember(const Template::Item &item)
    {
        ReportResult::Record record{Paper().Count(), {}};
        for (qsizetype i = 0; i < item.Names.size(); ++i) {
            const Value value = item.Values[size_t(i)]->Reckoned.Evaluate(Now());
            if (value.IsMissing())
                throw EReportError(QString("\"%1\" has no value in row %2.").arg(item.Names[i]).arg(FRow + 1));
            record.Values[item.Names[i]] = value.IsFigure() ? value.Figure.ToString() : WriteValue(value);
        }
        FResult.Records.push_back(record);
    }

    // ---- Tables
    // A text keeps its distance from the figures at its left.
    static double Inset(const std::vector<Template::Column> &columns, size_t column)
    {
        return column && SideOf(columns[column]) == TTextSide::Left && SideOf(columns[column - 1]) == TTextSide::Right
                   ? Gap + 2
                   : Gap;
    }
    struct Cell {
        double X, Width;
        TTextLook Look;
        TTextSide Side;
        TTextFit Fit;
        QStringList Lines;
    };
    std::vector<Cell> Cells(const std::vector<Template::Column> &columns, const FormulaScope &scope, double left,
                            double scale = 1, bool wrap = true)
    {
        std::vector<Cell> cells;
        cells.reserve(columns.size());
        for (size_t i = 0; i < columns.size(); left += columns[i++].Width) {
            const Template::Column &column = columns[i];
            if (column.When && !column.When->Reckoned.Holds(scope))
                continue;
            const double inset = Inset(columns, i);
            Cell cell{.X = left + inset, .Width = column.Width - inset - Gap, .Side = SideOf(column)};
            cell.Look = LookOf(column.Look, scope, &cell.Side);
            cell.Look.Size *= scale;
            const QString text = Write(column.Value, scope, column.Look.Shown);
            cell.Fit = FitOf(text);
            cell.Lines =
                cell.Fit == TTextFit::Cut && wrap ? Pages::Wrap(text, cell.Look, cell.Width) : QStringList{text};
            cells.push_back(std::move(cell));
        }
        return cells;
    }
    static int Highest(const std::vector<Cell> &cells)
    {
        qsizetype lines = 1;
        for (const Cell &cell : cells)
            lines = std::max(lines, cell.Lines.size());
        return int(lines);
    }
    void Draw(const std::vector<Cell> &cells, double top, int firstLine = 0, int lines = 1000)
    {
        for (const Cell &cell : cells)
            for (int line = firstLine; line < cell.Lines.size() && line < firstLine + lines; ++line)
                Paper().Text(cell.X, top + (line - firstLine) * Pages::LineHeight(cell.Look), cell.Lines[line],
                             cell.Look, cell.Width, cell.Side, cell.Fit);
    }
    void Headings(const std::vector<Template::Column> &columns, double left, double &y, double scale = 1)
    {
        const TTextLook look = {
            .Font = T.Font.Font, .Size = std::min(8.5, T.Font.Size) * scale, .Bold = true, .Color = Muted};
        const double line = Pages::LineHeight(look);
        qsizetype highest = 1;
        std::vector<QStringList> texts;
        for (size_t i = 0; i < columns.size(); ++i) {
            const double room = columns[i].Width - Inset(columns, i) - Gap;
            texts.push_back(Pages::Wrap(Write(columns[i].Heading, Now()), look, room));
            highest = std::max(highest, texts.back().size());
        }
        double x = left;
        for (size_t i = 0; i < columns.size(); ++i) {
            const QStringList &lines = texts[i];
            const double inset = Inset(columns, i);
            for (qsizetype n = 0; n < lines.size(); ++n)
                Paper().Text(x + inset, y + double(highest - lines.size() + n) * line, lines[n], look,
                             columns[i].Width - inset - Gap, SideOf(columns[i]), TTextFit::Cut);
            x += columns[i].Width;
        }
        y += double(highest) * line + 0.5;
        Paper().Line(left, y, x, y, 0.3, LineColor);
        y += 0.9 * scale;
    }
    // Prints what stands above the next row, on one page with the height that this needs: the columns' headings, and
    // the titles of the groups that begin with it.
    void EnsureHeadings(double needed)
    {
        if (!Paper().Count())
            NewPage();
        Need(needed + NewTitlesHeight() + (FHeadingsDone ? 0 : 6));
        if (!FHeadingsDone && !FColumns.empty()) {
            Headings(FColumns, T.Left, FY);
            FHeadingsDone = true;
            QStringList broken; // groups that began on the page before
            for (const Title &title : FTitles)
                if (title.Printed)
                    broken << title.Text;
            if (!broken.isEmpty()) {
                TTextLook look = T.Font;
                look.Bold = true;
                const QStringList lines = Pages::Wrap(broken.join(", ") + " (continued)", look, TableWidth() - 2 * Gap);
                PrintLines(lines, look, FY + RowSpace / 2);
                FY += Pages::LineHeight(look) * double(lines.size()) + RowSpace;
            }
        }
        for (Title &title : FTitles)
            if (!title.Printed)
                PrintGroupTitle(title);
    }
    void PrintLines(const QStringList &lines, const TTextLook &look, double top)
    {
        for (const QString &line : lines) {
            Paper().Text(T.Left + Gap, top, line, look);
            top += Pages::LineHeight(look);
        }
    }
    double TableWidth() const { return WidthOf(FColumns); }
    bool HasTotals() const
    {
        return std::any_of(FColumns.begin(), FColumns.end(), [](const auto &column) { return column.Total; });
    }
    double TotalHeight() const { return FRowHeight + 1.2; }

    // Without a line above it, it is a row like others: what totals alone leave of the innermost group.
    void PrintTotal(const QString &label, const std::vector<Sum> &sums, double thickness)
    {
        const double height = thickness > 0 ? TotalHeight() : FRowHeight, down = thickness > 0 ? 0.9 : RowSpace / 2;
        EnsureHeadings(height);
        double x = T.Left, before = 0;
        bool any = false;
        TTextLook look = T.Font;
        look.Bold = thickness > 0;
        for (size_t i = 0; i < FColumns.size(); ++i) {
            const Template::Column &column = FColumns[i];
            if (column.Total) {
                any = true;
                // A share isn't the sum of its rows' shares, but that of their sums.
                const bool share = column.Look.Shown == Format::Percent;
                const QString text = share ? Write(column.Value, SumScope(*this), Format::Percent)
                                           : WriteValue(sums[i].Total(), column.Look.Shown);
                if (thickness > 0 && !text.isEmpty())
                    Paper().Line(x + Gap, FY + 0.2, x + column.Width - Gap, FY + 0.2, thickness, LineColor);
                Paper().Text(x + Gap, FY + down, text, look, column.Width - 2 * Gap, SideOf(column), TTextFit::Shrink);
            }
            x += column.Width;
            before += any ? 0 : column.Width;
        }
        const QStringList lines = before > 0 ? Pages::Wrap(label, look, before - 2 * Gap) : QStringList{label};
        PrintLines(lines, look, FY + down);
        FY += height + double(lines.size() - 1) * Pages::LineHeight(look);
    }

    void PrintRow(std::vector<Sum> &sums, double behind)
    {
        const Scope scope = Now();
        for (size_t i = 0; i < FColumns.size(); ++i)
            if (FColumns[i].Total && (!FColumns[i].When || FColumns[i].When->Reckoned.Holds(scope)))
                if (const Formula *alone = FColumns[i].Value->Pattern.Alone())
                    sums[i].Add(alone->Evaluate(scope));
        if (FTotalsOnly)
            return;
        const double line = Pages::LineHeight(T.Font);
        const std::vector<Cell> cells = Cells(FColumns, scope, T.Left);
        int lines = Highest(cells);
        // A row that fits on no page begins right below its headings.
        const double height = lines * line + RowSpace + behind;
        EnsureHeadings(height + NewTitlesHeight() > FBottom - FTop - 8 ? FRowHeight : height);
        for (int first = 0; lines > 0;) {
            const int fit = std::clamp(int((FBottom - FY + 0.01 - RowSpace / 2) / line), 1, lines);
            Draw(cells, FY + RowSpace / 2, first, fit);
            FY += fit * line + RowSpace;
            first += fit;
            lines -= fit;
            if (lines > 0) {
                NewPage();
                EnsureHeadings(0);
            }
        }
        if (T.GridLines)
            Paper().Line(T.Left, FY, T.Left + TableWidth(), FY, 0.1, LineColor);
    }

    void PrintRows(int first, int last, std::vector<Sum> &sums)
    {
        for (int row = first; row <= last; ++row) {
            SetRange(row, first, last);
            if (T.Row.Exists && Holds(T.Row.When)) {
                if (T.Row.NewPage)
                    NewPage();
                PrintBand(T.Row);
            }
            // No total stands alone on a page: the last row keeps room for those behind it.
            if (!FColumns.empty())
                PrintRow(sums, row == last ? FTotalsBehind : 0);
        }
    }

    // ---- Groups, from the outermost to the rows
    void PrintGroup(size_t level, int first, int last, std::vector<Sum> &sums)
    {
        if (level == T.Groups.size())
            return PrintRows(first, last, sums);
        const Template::Group &group = T.Groups[level];
        const auto key = [&](int row) { return WriteValue(group.Key->Reckoned.Evaluate(Scope(*this, row))); };
        for (int from = first, to = first; from <= last; from = to + 1) {
            const QString value = key(from);
            for (to = from; to < last && key(to + 1) == value;)
                ++to;
            SetRange(from, from, to);
            FOutermost += level == 0;
            if (group.PagesFromOne)
                EndPages();
            if (group.NewPage)
                NewPage();
            const int page = std::max(1, Paper().Count());
            if (group.Header.Exists) {
                PrintBand(group.Header);
                FHeadingsDone = false;
            }
            const bool innermost = level + 1 == T.Groups.size();
            const bool titled = group.Title && !(FTotalsOnly && innermost);
            std::vector<Sum> own = FSums;
            const bool totalled = group.Total && HasTotals();
            const double behind = FTotalsBehind;
            double footer = 0;
            if (group.Footer.Exists)
                Place(group.Footer, footer);
            FTotalsBehind = (to == last ? behind + GroupSpace : 0) + (totalled ? TotalHeight() : 0) + footer;
            if (titled)
                FTitles.push_back(TitleOf(group, level));
            PrintGroup(level + 1, from, to, own);
            FTotalsBehind = behind;
            if (titled) {
                if (HasNewTitles()) // nothing is printed of this group's rows
                    EnsureHeadings(0);
                FTitles.pop_back();
            }
            SetRange(to, from, to);
            if (totalled)
                PrintTotal(Write(group.Total, Now()), own, !innermost ? 0.35 : FTotalsOnly ? 0 : 0.2);
            PrintBand(group.Footer);
            if (titled || (totalled && !FTotalsOnly))
                FY += GroupSpace;
            for (size_t i = 0; i < sums.size(); ++i)
                sums[i].Add(own[i].Total());
            if (level == 0 && group.NewPage)
                FResult.Sections.push_back({value, page, Paper().Count()});
            if (group.PagesFromOne)
                EndPages();
        }
    }

    // A group's title is printed with the first row below it, so that it never ends a page.
    struct Title {
        QString Text;
        QStringList Lines;
        TTextLook Look;
        double Height;
        bool Shaded, Printed = false;
    };
    Title TitleOf(const Template::Group &group, size_t level) const
    {
        const bool outer = level == 0 && T.Groups.size() > 1;
        TTextLook look = T.Font;
        look.Bold = true;
        look.Size += outer ? 1 : 0;
        const QString text = Write(group.Title, Now());
        const QStringList lines = Pages::Wrap(text, look, TableWidth() - 2 * Gap);
        return {text, lines, look, Pages::LineHeight(look) * double(lines.size()) + RowSpace, outer};
    }
    void PrintGroupTitle(Title &title)
    {
        if (title.Shaded)
            Paper().Fill({T.Left, FY, TableWidth(), title.Height}, Shade);
        PrintLines(title.Lines, title.Look, FY + RowSpace / 2);
        FY += title.Height + (title.Shaded ? 0.6 : 0);
        title.Printed = true;
    }
    double NewTitlesHeight() const
    {
        return std::accumulate(FTitles.begin(), FTitles.end(), 0.0, [](double sum, const Title &title) {
            return sum + (title.Printed ? 0 : title.Height + 0.6);
        });
    }
    bool HasNewTitles() const { return !FTitles.empty() && !FTitles.back().Printed; }

    // ---- Lists beside a record
    void DrawList(const Template::Item &item, double x, double y)
    {
        const std::vector<int> &rows = RowsOf(item);
        const bool totals = std::any_of(item.Columns.begin(), item.Columns.end(), [](auto &c) { return c.Total; });
        const double line = Pages::LineHeight(T.Font), room = item.Place.height() - 6 - (totals ? line + 1.4 : 0);
        std::vector<std::vector<Cell>> cells(rows.size());
        std::vector<double> heights(rows.size()); // a row may take several lines
        const auto measure = [&](double scale, bool wrap) {
            for (size_t i = 0; i < rows.size(); ++i) {
                cells[i] = Cells(item.Columns, Scope(*this, FRow, item.Source, rows[i], &rows), x, scale, wrap);
                heights[i] = scale * (0.4 + line * Highest(cells[i]));
            }
            return std::accumulate(heights.begin(), heights.end(), 0.0);
        };
        // Many rows are printed smaller, then on one line each; what finds no place even so is summed up in a last
        // line.
        double needed = measure(1, true);
        const double scale = std::clamp(room / std::max(needed, 1.0), 0.62, 1.0);
        if (scale < 1)
            needed = measure(scale, true);
        if (needed > room + 0.01)
            needed = measure(scale, false);
        int shown = int(rows.size());
        if (needed > room + 0.01)
            for (needed += (line + 0.4) * scale; shown > 0 && needed > room + 0.01;)
                needed -= heights[size_t(--shown)];
        Headings(item.Columns, x, y, std::max(scale, 0.8));
        std::vector<Sum> sums(item.Columns.size()), rest(item.Columns.size());
        for (int i = 0; i < int(rows.size()); ++i) {
            const Scope scope(*this, FRow, item.Source, rows[size_t(i)], &rows);
            for (size_t c = 0; c < item.Columns.size(); ++c)
                if (const Formula *alone = item.Columns[c].Total ? item.Columns[c].Value->Pattern.Alone() : nullptr) {
                    const Value value = alone->Evaluate(scope);
                    sums[c].Add(value);
                    if (i >= shown)
                        rest[c].Add(value);
                }
            if (i < shown) {
                Draw(cells[size_t(i)], y);
                y += heights[size_t(i)];
            }
        }
        if (shown < int(rows.size())) {
            if (item.Value)
                FRest.push_back({&item, FRow, size_t(shown)});
            ListSums(item, x, y, rest, QString("%1 more").arg(int(rows.size()) - shown), scale, false);
            y += (line + 0.4) * scale;
        }
        if (totals && !rows.empty())
            ListSums(item, x, y + 0.6, sums, "Total", scale, true);
    }
    // What a list had no room for follows on sheets of its own, behind all others: those may be numbered.
    struct Rest {
        const Template::Item *List;
        int Row;
        size_t First; // of the list's rows
    };
    void PrintRest(const Rest &rest)
    {
        SetRange(rest.Row, rest.Row, rest.Row);
        const Template::Item &item = *rest.List;
        const double left = T.Left + item.Place.x(), line = Pages::LineHeight(T.Font), margin = 12;
        const std::vector<int> &rows = RowsOf(item);
        double y = FPaper.height();
        for (size_t i = rest.First; i < rows.size(); ++i) {
            const auto cells = Cells(item.Columns, Scope(*this, FRow, item.Source, rows[i], &rows), left);
            const double height = 0.4 + line * Highest(cells);
            if (y + height > FPaper.height() - margin) {
                Paper().NewPage(FPaper);
                Paper().Text(left, margin, Write(item.Value, Now()), {.Font = T.Font.Font, .Size = 10, .Bold = true});
                y = margin + 8;
                Headings(item.Columns, left, y);
            }
            Draw(cells, y);
            y += height;
        }
    }
    // Those of the record that is being printed.
    const std::vector<int> &RowsOf(const Template::Item &list) const
    {
        const int key = FRows[0].Column(T.Sources[size_t(list.Source)].By);
        return FRows[size_t(list.Source)].RowsOf(key < 0 ? QString() : FRows[0].Cell(FRow, key));
    }
    void ListSums(const Template::Item &item, double x, double y, const std::vector<Sum> &sums, const QString &label,
                  double scale, bool total)
    {
        TTextLook look = T.Font;
        look.Size *= scale;
        look.Bold = total;
        Paper().Text(x + Gap, y, label, look);
        for (size_t c = 0; c < item.Columns.size(); ++c) {
            const Template::Column &column = item.Columns[c];
            if (column.Total) {
                const QString text = WriteValue(sums[c].Total(), column.Look.Shown);
                if (total && !text.isEmpty())
                    Paper().Line(x + Gap, y - 0.3, x + column.Width - Gap, y - 0.3, 0.2, LineColor);
                Paper().Text(x + Gap, y, text, look, column.Width - 2 * Gap, SideOf(column), TTextFit::Shrink);
            }
            x += column.Width;
        }
    }

    void PrintLabels(int rows)
    {
        const int down = std::max(1, int((FPaper.height() - T.Top - T.Bottom + 0.5) / T.Label.height()));
        const double left = T.Left;
        for (int row = 0; row < rows; ++row) {
            SetRange(row, 0, rows - 1);
            const int place = row % (T.Across * down);
            if (!place)
                Paper().NewPage(FPaper);
            FShift = place % T.Across * T.Label.width();
            DrawLabel(left + FShift, T.Top + place / T.Across * T.Label.height());
        }
    }
    void DrawLabel(double left, double top)
    {
        const double shift = left - T.Left;
        double height = 0;
        const Scope scope = Now();
        // Lines without a text (a second address) leave no gap.
        double up = 0;
        for (const Placed &p : Place(T.Row, height)) {
            if (p.Item->What == Template::Item::Text && p.Lines.join(QString()).trimmed().isEmpty()) {
                up += p.Height + 0.6;
                continue;
            }
            TTextSide side = TTextSide::Left;
            LookOf(p.Item->Look, scope, &side);
            for (qsizetype i = 0; i < p.Lines.size(); ++i)
                Paper().Text(T.Left + shift + p.Item->Place.x(),
                             top + p.Item->Place.y() + p.Down - up + double(i) * Pages::LineHeight(p.Look), p.Lines[i],
                             p.Look, p.Item->Place.width(), side, TTextFit::Shrink);
        }
    }

    const Template &T;
    const std::vector<ReportRows> &FRows;
    const ReportValues &FValues;
    const QSizeF FPaper;
    const double FWidth;
    const std::vector<Template::Column> FColumns;
    const bool FTotalsOnly;
    const Value FToday{DateTime(QDate::currentDate())};
    ReportResult FResult;
    std::vector<Sum> FSums; // empty ones, to begin with
    QMap<QString, QImage> FPictures;
    std::vector<Rest> FRest;
    std::vector<Title> FTitles; // of the groups whose rows are being printed
    double FRowHeight = 0, FBottom = 0, FTop = 0, FY = 0, FTotalsBehind = 0, FShift = 0;
    int FOutermost = 0; // groups so far
    int FRow = 0, FFirst = 0, FLast = 0, FPagesBefore = 0;
    bool FHeadingsDone = false;
};
} // namespace

void SelectRows(const Template &report, std::vector<ReportRows> &rows, const ReportValues &values,
                const QString &condition)
{
    const ReportNames names(report, rows, values);
    const Formula formula(condition, &names.Of(0));
    const Layouter layouter(report, rows, values);
    std::vector<bool> fits;
    for (int row = 0; row < rows[0].Count(); ++row)
        fits.push_back(layouter.Fits(formula, row));
    rows[0].Keep([&](int row) { return fits[size_t(row)]; });
}

ReportResult LayOut(const Template &report, const std::vector<ReportRows> &rows, const ReportValues &values)
{
    return Layouter(report, rows, values).Run();
}
