#pragma once

#include "platform/forms/Pages.h"
#include "reports/engine/Formula.h"

#include <deque>

// A report template: a text file in which an office manager can change a report. One thing a line; docs/reports.md
// describes them all. Read in two steps: the constructor takes the lines apart; Bind, once the data is known, reckons
// out what each name means. Faults are gathered, each with its line.
struct Template {
    explicit Template(const QString &text);
    Template(const Template &) = delete;
    Template &operator=(const Template &) = delete;

    struct Fault {
        int Line;
        QString Text;
    };
    // Something written in the template that names fields.
    struct Written {
        QString Text;
        int Line = 0;
        bool IsCondition = false; // else a text with fields in it
        int Source = 0;           // whose fields come first: the list's it stands in
        TextPattern Pattern;
        Formula Reckoned;
    };
    using Part = Written *; // null: none

    struct Words { // how a text looks: "bold 11 right gray late"
        std::optional<double> Size;
        std::optional<QRgb> Color;
        bool Bold = false, Italic = false, Underline = false, Wrap = false;
        std::optional<TTextSide> Side;
        Format Shown = Format::Auto;
        std::vector<int> Styles;
    };
    struct Style {
        QString Name;
        Words Look;
        Part When = nullptr;
    };
    struct Column {
        double Width = 0;
        Part Heading = nullptr, Value = nullptr, When = nullptr;
        Words Look;
        bool Total = false;
    };
    struct Item {
        enum Kind { Text, Line, Box, Picture, BankLine, List, Record };
        Kind What = Text;
        int AtLine = 0;
        QRectF Place;
        Part Value = nullptr, When = nullptr;
        Words Look;
        double Thickness = 0.2;
        int Source = 0;              // of lists
        std::vector<Column> Columns; // of lists
        QStringList Names;           // of records
        std::vector<Part> Values;
    };
    struct Band {
        bool Exists = false, NewPage = false, AtBottom = false;
        double Height = 0; // 0: as high as what is in it
        Part When = nullptr;
        std::vector<Item> Items;
    };
    struct Group {
        QString Field;
        int Line = 0;
        bool NewPage = false, PagesFromOne = false;
        Part Title = nullptr, Total = nullptr, Key = nullptr;
        Band Header, Footer;
    };
    struct Source {
        QString Name, Object; // "RP_CHECKS", "V_INVOICE"
        bool IsProcedure = false;
        QStringList Arguments; // parameters, numbers, quoted texts
        QString By;            // the field that finds the rows of the first data's
        int Line = 0;
    };
    struct Parameter {
        QString Name;
        Value::Kind Kind;
    };
    struct Reckoned {
        QString Name;
        Part Value;
    };

    Part Title = nullptr, SubTitle = nullptr;
    QSizeF Paper = Pages::Letter;
    bool Landscape = false;
    int Copies = 1;
    double Left = 14, Top = 12, Right = 14, Bottom = 12;
    TTextLook Font;
    std::vector<Parameter> Parameters;
    std::vector<std::pair<QString, QString>> Filled; // formula and name, as "invoiceinfo" and "address1"
    std::vector<Source> Sources;
    QString Selection;
    int SelectionLine = 0;
    QStringList Sort;
    std::vector<Reckoned> Formulas;
    std::vector<Style> Styles;
    std::vector<Group> Groups;
    Band PageHeader, PageFooter, ReportHeader, ReportFooter, Row;
    std::vector<Column> Columns;
    bool OfBranches = false; // has only those that the user may see
    bool TotalsOnly = false, GridLines = false;
    int Across = 0; // of labels
    QSizeF Label;
    QString Empty = QStringLiteral("There is nothing to report."); // what a list without rows says

    std::vector<Fault> Faults;
    std::deque<Written> Texts;

    double Width() const { return (Landscape ? Paper.height() : Paper.width()) - Left - Right; }

    // Names become fields. The names of a list's own data come first in the list.
    using NamesOf = std::function<const FormulaNames &(int source)>;
    void Bind(const NamesOf &names);
    void CheckWidths();
};

// "INVOICE.RPT, line 4: there is no ..." for each fault, in the order of the lines.
QString FaultText(const QString &file, std::vector<Template::Fault> faults);
