#pragma once

#include "reports/engine/Value.h"

#include <QMap>
#include <QStringList>
#include <functional>
#include <memory>
#include <vector>

// The names that a formula may use: fields, parameters, what the program fills in.
class FormulaNames
{
public:
    struct Name {
        int Id;
        Value::Kind Kind;
    };
    virtual ~FormulaNames() = default;
    virtual std::optional<Name> Find(const QString &name) const = 0;
    virtual QStringList All() const = 0; // for proposals
};

// Where a formula is reckoned: the current row, and the rows that sums count.
class FormulaScope
{
public:
    virtual ~FormulaScope() = default;
    virtual Value Get(int id) const = 0;
    virtual void EachRow(const std::function<void(const FormulaScope &)> &work) const = 0;
};

// One grammar for all that a template reckons and for the selections that screens send:
//
//     {V_Invoice.BPTemplateCode} = 'C' AND NOT ({V_Invoice.DocumentKey} IN ['1','2'])
//
// fields with or without braces, texts in either quote (doubled inside), numbers, True and False,
// = <> < > <= >=  IN [..]  AND OR NOT  + - * / &  and IsNull If Sum Count Words Upper Trim Abs. A missing value makes
// all that is reckoned with it missing, as in SQL; a condition holds only when it is true.
class Formula
{
public:
    Formula() = default;
    // Without names, fields stay as they are written: enough for ToSql. Raises EReportError.
    explicit Formula(const QString &text, const FormulaNames *names = nullptr);

    bool IsEmpty() const { return !FRoot; }
    Value Evaluate(const FormulaScope &scope) const;
    bool Holds(const FormulaScope &scope) const { return IsEmpty() || Evaluate(scope).IsTrue(); }
    Value::Kind Kind() const; // what it gives when nothing is missing
    // As a condition of a statement, values quoted; names that are known become their values. Raises EReportError for
    // what a selection can't hold.
    QString ToSql(const QMap<QString, Value> &known = {}) const;
    QStringList Fields() const;

    struct Node;

private:
    std::shared_ptr<const Node> FRoot;
};

// A text with fields in it: "Check {CheckNumber:000000} of {CheckDate}", or a field alone: {CheckNumber}.
class TextPattern
{
public:
    TextPattern() = default;
    TextPattern(const QString &text, const FormulaNames &names);

    bool IsEmpty() const { return FPieces.empty(); }
    QString Write(const FormulaScope &scope, Format format = Format::Auto) const;
    const Formula *Alone() const; // the formula when it is all there is

private:
    struct Piece {
        QString Letters;
        Formula Reckoned;
        QString Mask;
    };
    std::vector<Piece> FPieces;
};

// What a caller sends to fill a formula: "Global stringvar name := 'A'; Global booleanVar TrimZeros := True;". Names
// come in lower case.
QMap<QString, Value> ReadAssignments(const QString &text);

QString ValueToSql(const Value &value); // as it stands in a statement: quoted, NULL when it is missing

// " Did you mean ...?", or empty.
QString Proposal(const QString &wrong, const QStringList &known);
