// What SQLite asks us for row by row, by "korvel_rows": table functions, the right side of an APPLY, inserted and
// deleted.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"
#include "localserver/values/Text.h"

namespace korvelsql
{
// SQLite compares some arguments once more with what the table says, and NULL equals nothing: a mark stands for it.
static std::string ArgumentSql(const std::string &argument)
{
    return ", ifnull(" + argument + ", x'" + std::string(noArgument) + "')";
}

std::string Binder::RowsFrom(const std::shared_ptr<RowSource> &rows, const std::string &arguments,
                             const std::string &alias)
{
    const int id = around.Register(rows);
    sentence->sources.push_back(rows);
    return "korvel_rows(" + std::to_string(id) + arguments + ") AS " + alias;
}

// What a trigger sees as inserted or deleted, held in a table of its own, so that joins may look rows up.
std::string Binder::AddTriggerRows(Source &source, const TablePtr &table, bool inserted)
{
    const std::string alias = NewAlias();
    int position = 0;
    std::string list;
    for (const Column &column : table->columns)
        if (!column.IsComputed()) {
            ++position;
            list += (list.empty() ? "" : ", ") + std::string("c") + std::to_string(position) +
                    (column.type.IsText() ? CollateBy(column.collation) : "") + " AS " + Quoted(column.stored);
        }
    AddColumns(source, table, [&](const Column &column) { return alias + "." + Quoted(column.stored); });
    for (SourceColumn &column : source.columns) {
        column.updatable = false;
        column.key = -1;
    }
    return "(SELECT " + list + " FROM " + RowsFrom(around.TriggerRows(inserted), "", "r") + " LIMIT -1 OFFSET 0) AS " +
           alias;
}

// ---------------------------------------------------------------- functions

// STRING_SPLIT (text, ','): a row for each part.
class SplitSource : public RowSource
{
public:
    explicit SplitSource(const Type &type) : type(type) {}

    void Produce(std::span<sqlite3_value *const> arguments, const Emit &emit) override
    {
        const Value text = Value::From(arguments[0], type), separator = Value::From(arguments[1], type);
        if (text.IsNull())
            return;
        if (separator.IsNull() || CharacterCount(separator.Bytes()) != 1)
            throw Error(214, "Procedure expects parameter 'separator' of type 'nchar(1)/nvarchar(1)'.");
        std::size_t begin = 0;
        for (bool isLast = false; !isLast;) {
            const auto end = Find(separator.Bytes(), text.Bytes(), begin);
            isLast = !end;
            const std::string part = text.Bytes().substr(begin, end ? end->begin - begin : text.Bytes().npos);
            emit(std::vector{Value::Bytes(type, part)});
            begin = end ? end->end : 0;
        }
    }

private:
    Type type;
};

static bool IsSplit(const TableSource &from)
{
    return from.name.schema.empty() && SameWord(from.name.name, "STRING_SPLIT");
}

std::string Binder::BindSplit(const TableSource &from)
{
    if (from.arguments.size() != 2)
        throw LocatedError(from.line, 174, "The string_split function requires 2 argument(s).");
    if (!from.columnAliases.empty())
        throw LocatedError(from.line, 102, "Incorrect syntax near '" + from.columnAliases[0] + "'.");
    std::vector<Term> arguments{BindValue(*from.arguments[0]), BindValue(*from.arguments[1])};
    const bool isUnicode = arguments[0].type.IsUnicode() || arguments[1].type.IsUnicode();
    Column value;
    value.name = "value";
    value.type = {isUnicode ? TypeId::NVarChar : TypeId::VarChar,
                  arguments[0].type.IsText() ? arguments[0].type.length : 8000};
    for (Term &argument : arguments)
        argument = Convert(argument, Type(value.type.id, Type::max));
    auto source = std::make_shared<Source>();
    source->aliased = !from.alias.empty();
    source->alias = source->aliased ? from.alias : "STRING_SPLIT";
    Check(*source, from.line);
    std::string sql = AddFunctionRows(*source, {value}, std::make_shared<SplitSource>(value.type), arguments, {});
    scope->sources.push_back(std::move(source));
    return sql;
}

std::string Binder::BindTableFunction(const TableSource &from)
{
    if (IsSplit(from))
        return BindSplit(from);
    const auto function = std::dynamic_pointer_cast<const Module>(FindObject(from.name));
    if (!function || (function->kind != ObjectKind::InlineFunction && function->kind != ObjectKind::TableFunction))
        throw LocatedError(from.line, 208, "Invalid object name '" + from.name.ToString() + "'.", 16);
    Use(*function, "SELECT");
    auto source = std::make_shared<Source>();
    source->aliased = !from.alias.empty();
    source->alias = source->aliased ? from.alias : function->name;
    const std::vector<Term> arguments = FunctionArguments(*function, from.arguments, from.line);
    Check(*source, from.line);
    std::vector<Type> types;
    for (const Term &argument : arguments)
        types.push_back(argument.type);
    std::string sql = function->kind == ObjectKind::InlineFunction
                          ? AddInlineFunction(*source, function, arguments, from)
                          : AddFunctionRows(*source, function->columns, around.FunctionRows(function, types), arguments,
                                            from.columnAliases);
    scope->sources.push_back(std::move(source));
    return sql;
}

// Brought to the types of the parameters.
std::vector<Term> Binder::FunctionArguments(const Module &function, const std::vector<ExprPtr> &given, int line)
{
    const std::vector<ParameterDef> &parameters = around.Parsed(function).parameters;
    const std::string name = function.schema + "." + function.name;
    const auto refuseTooFew = [&] {
        throw LocatedError(
            line, 313, "An insufficient number of arguments were supplied for the procedure or function " + name + ".",
            16);
    };
    if (given.size() < parameters.size())
        refuseTooFew();
    if (given.size() > parameters.size())
        throw LocatedError(line, 8144, "Procedure or function " + name + " has too many arguments specified.", 16, 2);
    std::vector<Term> terms;
    for (std::size_t i = 0; i < given.size(); ++i) {
        const Expr *argument = given[i].get();
        if (argument->kind == ExprKind::Default)
            argument = parameters[i].defaultValue.get();
        if (!argument)
            refuseTooFew();
        const Term value = BindValue(*argument);
        const std::string outer = std::exchange(database, function.database);
        const Type type = FindType(parameters[i].type, TypePlace::Declaration);
        database = outer;
        terms.push_back(Assign(value, type, false));
        bool hasVariable = false;
        terms.back().fixed = IsFixed(*argument, hasVariable);
    }
    return terms;
}

// Its query stands in place of it. What the function reads is its own matter, as with a view.
std::string Binder::AddInlineFunction(Source &source, const ModulePtr &function, const std::vector<Term> &given,
                                      const TableSource &from)
{
    const ModuleStatement &definition = around.Parsed(*function);
    BindContext text = FunctionText(*function, given);
    text.dialect.rowCount = 0;
    QueryUse use;
    use.ordered = definition.query->top != nullptr;
    BoundQuery query;
    {
        const Within own(*this, std::move(text));
        query = BindQuery(*definition.query, use);
    }
    return AddQuery(source, query, from.columnAliases, from.line);
}

std::string Binder::AddFunctionRows(Source &source, const std::vector<Column> &columns,
                                    const std::shared_ptr<RowSource> &rows, const std::vector<Term> &given,
                                    const std::vector<std::string> &names)
{
    const std::string alias = NewAlias();
    std::string list;
    for (const Term &term : given)
        list += ArgumentSql(term.sql);
    for (const Column &column : columns) {
        const std::size_t position = source.columns.size();
        SourceColumn added;
        added.name = position < names.size() ? names[position] : column.name;
        added.term.type = column.type;
        added.term.nullable = column.nullable;
        added.term.sql = alias + "." + OutputName(position);
        if (column.type.IsText())
            added.term.sql = "(" + added.term.sql + CollateBy(column.collation) + ")";
        added.term.collated = column.type.IsText();
        added.term.collation = column.collation;
        source.columns.push_back(std::move(added));
    }
    return RowsFrom(rows, list, alias);
}

// ---------------------------------------------------------------- APPLY

// The right side of an APPLY as a text of its own that SQLite runs for each row of the left side.
class ApplySource : public RowSource
{
public:
    ApplySource(Connection &connection, Sentence &&text) : connection(connection), text(std::move(text)) {}

    void Produce(std::span<sqlite3_value *const> arguments, const Emit &emit) override
    {
        sqlite3_stmt *statement = std::exchange(text.statement, nullptr); // a recursion makes one of its own
        if (!statement &&
            sqlite3_prepare_v2(connection.Handle(), text.sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
            throw connection.ErrorOf(sqlite3_errcode(connection.Handle()));
        const AtEnd giveBack{[&] {
            sqlite3_reset(statement);
            if (text.statement)
                sqlite3_finalize(statement);
            else
                text.statement = statement;
        }};
        for (std::size_t i = 0; i < arguments.size(); ++i)
            sqlite3_bind_value(statement, static_cast<int>(i + 1), arguments[i]);
        std::vector<Value> row(text.types.size());
        int code;
        while ((code = sqlite3_step(statement)) == SQLITE_ROW) {
            for (std::size_t i = 0; i < row.size(); ++i)
                row[i] = Value::Column(statement, static_cast<int>(i), text.types[i]);
            emit(row);
        }
        if (code != SQLITE_DONE)
            throw connection.ErrorOf(code);
    }

private:
    Connection &connection;
    Sentence text;
};

// Rows of expressions that are there whatever the tables hold, or where a condition is met.
struct FixedRows {
    struct Row {
        std::vector<const Expr *> values;
        const Expr *where = nullptr;
    };
    std::vector<Row> rows;
    std::vector<std::string> names;

    bool Add(const Query &query);
    bool MayStandForNames() const;
};

bool FixedRows::Add(const Query &query)
{
    if (!query.with.empty() || !query.order.empty() || query.offset || query.fetch || query.xmlPath)
        return false;
    if (query.operation == SetOperation::UnionAll)
        return Add(*query.left) && Add(*query.right);
    if (query.operation != SetOperation::None || query.from || !query.groupBy.empty() || query.having || query.top)
        return false;
    Row &row = rows.emplace_back();
    row.where = query.where.get();
    for (const SelectItem &item : query.items) {
        if (!item.variable.empty())
            return false;
        if (rows.size() == 1)
            names.push_back(!item.alias.empty() || item.expr->kind != ExprKind::Column ? item.alias
                                                                                       : item.expr->parts.back());
        row.values.push_back(item.expr.get());
    }
    return true;
}

bool FixedRows::MayStandForNames() const
{
    const auto isCheap = [](const Expr *expr) { return !expr || MayBeRepeated(*expr); };
    std::set<std::string> different;
    for (const std::string &name : names)
        different.insert(LowerCase(name));
    return different.size() == names.size() && !different.contains("") &&
           std::ranges::all_of(rows, [&](const Row &row) {
               return row.values.size() == names.size() && isCheap(row.where) &&
                      std::ranges::all_of(row.values, isCheap);
           });
}

// A column of several rows: the value of the one that is joined.
Term Binder::ValueOfRow(const std::vector<CompoundPart> &rows, std::size_t column, const std::string &number, int line)
{
    Term term;
    const Type common = CommonColumn(rows, column, line);
    term.type = common.IsNull() ? Type(TypeId::Int) : common;
    term.sql = "(CASE " + number;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const Term &value = rows[i].bound.columns[column].term;
        term.sql += " WHEN " + std::to_string(i + 1) + " THEN " + Convert(value, term.type).sql;
        term.sorting |= value.sorting;
    }
    term.sql += " END)";
    return term;
}

// The rows of an APPLY that reads no table: (SELECT a AS x UNION ALL SELECT b WHERE c), (VALUES (a), (b)) V (x), or a
// function that does nothing else. Each column stands for an expression over the neighbours wherever it is named.
// Answers what joins the rows: nothing for a single one that is always there. No answer: they are of another kind.
std::optional<std::string> Binder::BindFixedRows(const TableSource &from, bool isOuter)
{
    const auto function = from.kind == TableSource::Kind::Function && !IsSplit(from)
                              ? std::dynamic_pointer_cast<const Module>(FindObject(from.name))
                              : nullptr;
    const bool isInline = function && function->kind == ObjectKind::InlineFunction;
    const Query *const query = isInline ? around.Parsed(*function).query.get() : from.query.get();
    FixedRows fixed;
    for (const auto &values : from.rows)
        for (FixedRows::Row &row = fixed.rows.emplace_back(); const ExprPtr &value : values)
            row.values.push_back(value.get());
    if (scope->needsRows || from.isUnpivot || (fixed.rows.empty() && !(query && fixed.Add(*query))))
        return {};
    if (!from.columnAliases.empty())
        fixed.names = from.columnAliases;
    if (!fixed.MayStandForNames() ||
        !std::ranges::all_of(from.arguments, [](const ExprPtr &argument) { return MayBeRepeated(*argument); }))
        return {};

    auto source = std::make_shared<Source>();
    source->aliased = !from.alias.empty();
    source->alias = source->aliased ? from.alias : function->name;
    Check(*source, from.line);
    const bool isAlone = fixed.rows.size() == 1 && !fixed.rows[0].where;
    const std::string alias = isAlone ? "" : NewAlias();
    std::vector<CompoundPart> rows(fixed.rows.size());
    std::vector<std::vector<Term>> numbers;
    std::string conditions;
    {
        std::optional<Within> own;
        if (isInline) {
            Use(*function, "SELECT");
            own.emplace(*this, FunctionText(*function, FunctionArguments(*function, from.arguments, from.line)));
        }
        for (std::size_t i = 0; i < rows.size(); ++i) {
            Term &number = numbers.emplace_back(1).back();
            number.sql = std::to_string(i + 1);
            if (fixed.rows[i].where)
                conditions += " WHEN " + number.sql + " THEN " + BindCondition(*fixed.rows[i].where, true);
            for (const Expr *value : fixed.rows[i].values)
                rows[i].bound.columns.emplace_back().term = BindValue(*value);
        }
    }
    if (!conditions.empty())
        conditions = "(CASE " + alias + ".c1" + conditions + " ELSE 1 END)";
    // WHERE may ask for a value before the row's own condition is checked: a / b WHERE b <> 0.
    const std::string number =
        conditions.empty() ? alias + ".c1" : "(CASE WHEN " + conditions + " THEN " + alias + ".c1 END)";
    const std::size_t longest = isInline ? 10000 : 2000; // names that stand for each other grow fast
    for (std::size_t i = 0; i < fixed.names.size(); ++i) {
        SourceColumn &column = source->columns.emplace_back();
        column.name = fixed.names[i];
        column.term = isAlone ? rows[0].bound.columns[i].term : ValueOfRow(rows, i, number, from.line);
        if (column.term.constant || column.term.type.IsNull() || column.term.sql.size() > longest)
            return {}; // ORDER BY 1 would be the first column
        column.term.sql = Collated(column.term);
        column.term.collated = column.term.type.IsText();
        column.term.free = false;
        if (isInline)
            column.term.column = nullptr; // a value of its own
    }
    scope->sources.push_back(std::move(source));
    if (isAlone)
        return "";
    return (isOuter ? " LEFT JOIN (" : " CROSS JOIN (") + UnionOf(numbers) + ") AS " + alias + " ON " +
           (conditions.empty() ? "1" : conditions);
}

std::string Binder::BindApply(const TableSource &source)
{
    // A function's arguments may name the neighbours: SQLite hands them to its rows.
    if (source.kind == TableSource::Kind::Function) {
        const auto function = std::dynamic_pointer_cast<const Module>(FindObject(source.name));
        if (IsSplit(source) || (function && function->kind == ObjectKind::TableFunction))
            return BindTableFunction(source);
    }
    Binder inner(around, dialect);
    inner.parent = this;
    inner.database = database;
    inner.common = common;
    inner.plan = plan;
    inner.depth = depth;
    Sentence text;
    inner.sentence = &text;
    Scope own;
    inner.scope = &own;
    const std::string from = inner.BindFrom(source);
    if (own.sources.size() != 1)
        throw LocatedError(source.line, 40510,
                           "A join as the right side of APPLY is not supported by the local server.", 16);
    auto result = std::make_shared<Source>(*own.sources[0]);
    result->keys.clear();
    result->prefix.clear();
    result->sorted = false;
    Check(*result, source.line);
    std::string list;
    const std::string alias = NewAlias();
    int position = 0;
    for (SourceColumn &column : result->columns) {
        list += (position ? ", " : "") + column.term.sql;
        text.types.push_back(column.term.type);
        column.term.sql = alias + ".c" + std::to_string(++position);
        if (column.term.type.IsText())
            column.term.sql = "(" + column.term.sql + CollateBy(column.term.collation) + ")";
        column.key = -1;
        column.updatable = false;
    }
    text.sql = "SELECT " + list + " FROM " + from;
    std::string arguments;
    for (const std::string &argument : inner.captured)
        arguments += ArgumentSql(argument);
    const std::string sql =
        RowsFrom(std::make_shared<ApplySource>(around.GetConnection(), std::move(text)), arguments, alias);
    scope->sources.push_back(result);
    return sql;
}

} // namespace korvelsql
