#include "localserver/language/AtEnd.h"
#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/Parser.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

namespace korvelsql
{
void Binder::AddColumns(Source &source, const TablePtr &table, const std::function<std::string(const Column &)> &sql)
{
    source.table = table;
    for (const Column &column : table->columns) {
        SourceColumn added;
        added.name = column.name;
        added.term.type = column.type;
        added.term.nullable = column.nullable;
        added.term.column = &column;
        added.term.table = table;
        added.term.userType = column.userType;
        if (column.type.IsText())
            added.term.sorting = column.foreign ? Term::AsTempdb : Term::AsDatabase;
        added.term.collation = column.collation;
        added.key = 0;
        added.updatable = !column.IsComputed();
        if (!column.IsComputed()) {
            added.term.sql = sql(column);
            added.term.collated = column.type.IsText();
        }
        source.columns.push_back(std::move(added));
    }
    // Computed columns are their expressions over the others.
    for (SourceColumn &column : source.columns) {
        if (!column.term.column->IsComputed())
            continue;
        const ExprPtr expr = ParseExpressionText(column.term.column->computed);
        Scope own;
        own.sources.push_back(std::make_shared<Source>(source));
        BindContext row = OwnText(table->database);
        row.scope = &own;
        const Within expression(*this, std::move(row));
        const Term term = BindValue(*expr);
        column.term.sql = Collated(term);
        column.term.collated = term.type.IsText();
    }
}

std::string Binder::AddTable(const TablePtr &table, Source &source)
{
    const std::string alias = NewAlias();
    AddColumns(source, table, [&](const Column &column) { return alias + "." + Quoted(column.stored); });
    source.prefix = alias + ".";
    source.keys.push_back({table, alias + ".rowid", nullptr});
    source.isApart = true;
    return table->location + " AS " + alias;
}

// A derived table's columns take the names that its query gave them, or the list behind its alias.
std::string Binder::AddQuery(Source &source, const BoundQuery &query, const std::vector<std::string> &names, int line)
{
    if (!names.empty() && names.size() != query.columns.size()) {
        const bool more = query.columns.size() > names.size();
        throw LocatedError(line, more ? 8158 : 8159,
                           "'" + source.alias + "' has " + (more ? "more" : "fewer") +
                               " columns than were specified in the column list.",
                           16);
    }
    const std::string alias = NewAlias();
    for (std::size_t i = 0; i < query.columns.size(); ++i) {
        SourceColumn column;
        column.name = names.empty() ? query.columns[i].name : names[i];
        if (column.name.empty())
            throw LocatedError(
                line, 8155,
                "No column name was specified for column " + std::to_string(i + 1) + " of '" + source.alias + "'.", 16);
        for (const SourceColumn &other : source.columns)
            if (SameWord(other.name, column.name))
                throw LocatedError(
                    line, 8156,
                    "The column '" + column.name + "' was specified multiple times for '" + source.alias + "'.", 16);
        column.term = query.columns[i].term;
        column.term.constant.reset();
        column.term.free = false;
        column.term.isCollationSaid = false;
        column.term.sql = alias + "." + query.columns[i].term.sql;
        column.key = query.columns[i].key;
        column.updatable = query.columns[i].updatable;
        if (column.term.type.IsNull())
            column.term.type = TypeId::Int;
        source.columns.push_back(std::move(column));
    }
    source.joined = query.joined;
    source.sorted = query.sorted;
    source.isApart = query.isApart;
    for (const RowKey &key : query.keys)
        source.keys.push_back({key.table, alias + "." + key.sql, key.holder, key.isGiven});
    return "(" + query.sql + ") AS " + alias;
}

std::string Binder::BindNamed(const TableSource &from)
{
    const ObjectName &name = from.name;
    auto source = std::make_shared<Source>();
    source->aliased = !from.alias.empty();
    source->alias = source->aliased ? from.alias : name.name;
    source->schema = name.schema.empty() ? "dbo" : name.schema;
    source->written = name.ToString();
    Check(*source, from.line);
    std::string sql = AddNamed(*source, name, from.line);
    if (from.isLocked && plan && !name.IsTemporary() && !name.IsVariable()) // a view's tables are locked with it
        plan->locks = name.database.empty() ? database : name.database;
    scope->sources.push_back(std::move(source));
    return sql;
}

// A name stands for a common table, inserted or deleted, a #table, or what the catalogue knows by it: in this order.
std::string Binder::AddNamed(Source &source, const ObjectName &name, int line)
{
    const bool withKeys = keysForAll || (!keysFor.empty() && SameWord(keysFor, source.alias));
    if (name.schema.empty() && name.database.empty()) {
        for (std::size_t i = common.size(); i-- > 0;)
            if (SameWord(common[i].table->name, name.name))
                return AddCommonTable(source, i, withKeys, line);
        const bool inserted = SameWord(name.name, "inserted");
        if (!inModule && (inserted || SameWord(name.name, "deleted")))
            if (const TablePtr table = around.TriggerTable())
                return AddTriggerRows(source, table, inserted);
    }
    if (name.IsTemporary() && inModule)
        throw LocatedError(line, 4508,
                           "Views or functions are not allowed on temporary tables. Table names that begin "
                           "with '#' denote temporary tables.",
                           16);
    if (name.IsVariable() || name.IsTemporary()) {
        const TablePtr table = around.FindTemporary(name.name);
        if (!table && name.IsVariable())
            throw LocatedError(line, 1087, "Must declare the table variable \"" + name.name + "\".");
        if (!table)
            throw LocatedError(line, 208, "Invalid object name '" + name.name + "'.", 16);
        if (plan)
            plan->dependencies.push_back({name.name, table});
        return AddTable(table, source);
    }

    const std::string schema = LowerCase(name.schema);
    const bool isOfSystem = schema == "sys" || schema == "information_schema";
    const ObjectPtr object = isOfSystem ? nullptr : FindObject(name);
    if (object && object->kind == ObjectKind::Table) {
        Use(*object, "SELECT");
        return AddTable(std::static_pointer_cast<const Table>(object), source);
    }
    if (object && object->kind == ObjectKind::View) {
        Use(*object, "SELECT");
        return AddView(source, std::static_pointer_cast<const Module>(object), withKeys, line);
    }
    const std::string in = name.database.empty() ? database : name.database;
    if (!object && (isOfSystem || around.GetConnection().GetServer().FindDatabase(in))) {
        std::string sql = AddSystemTable(source, in, (isOfSystem ? schema + "." : "") + LowerCase(name.name));
        if (!sql.empty())
            return sql;
    }
    throw LocatedError(line, 208, "Invalid object name '" + name.ToString() + "'.", 16);
}

std::string Binder::BindDerived(const TableSource &from)
{
    auto source = std::make_shared<Source>();
    source->aliased = true;
    source->alias = from.alias;
    Check(*source, from.line);
    // A derived table doesn't see its neighbours, only what is around the whole query.
    BoundQuery query;
    {
        const AtEnd restore{[this, own = scope] { scope = own; }};
        scope = scope->outer;
        query = BindQuery(*from.query, {.withKeys = SameWord(keysFor, from.alias)});
    }
    std::string sql = AddQuery(*source, query, from.columnAliases, from.line);
    scope->sources.push_back(source);
    return sql;
}

std::string Binder::BindRows(const TableSource &from)
{
    std::vector<std::vector<Term>> rows;
    std::vector<Type> types(from.rows[0].size());
    for (const auto &row : from.rows) {
        if (row.size() != types.size())
            throw LocatedError(from.line, 10709,
                               "The number of columns for each row in a table value constructor must be the same.");
        auto &terms = rows.emplace_back();
        for (std::size_t i = 0; i < row.size(); ++i) {
            terms.push_back(BindValue(*row[i]));
            if (from.isUnpivot && i == 0 && !(types[0].IsNull() || terms[0].type == types[0]))
                throw LocatedError(from.line, 8167,
                                   "The type of column \"" + row[0]->parts[0] +
                                       "\" conflicts with the type of other columns specified in the UNPIVOT list.",
                                   16);
            types[i] = CommonType(types[i], terms.back().type);
        }
    }
    BoundQuery query;
    for (std::vector<Term> &row : rows)
        for (std::size_t i = 0; i < row.size(); ++i)
            row[i].sql = Collated(Convert(row[i], types[i]));
    query.sql = UnionOf(rows);
    for (std::size_t i = 0; i < types.size(); ++i) {
        OutputColumn column;
        column.term.type = types[i].IsNull() ? Type(TypeId::Int) : types[i];
        column.term.sql = OutputName(i);
        column.term.collated = types[i].IsText();
        query.columns.push_back(std::move(column));
    }
    auto source = std::make_shared<Source>();
    source->aliased = true;
    source->alias = from.alias;
    Check(*source, from.line);
    std::string sql = AddQuery(*source, query, from.columnAliases, from.line);
    scope->sources.push_back(source);
    return sql;
}

// ---------------------------------------------------------------- joins

std::string Binder::BindFrom(const TableSource &source)
{
    switch (source.kind) {
    case TableSource::Kind::Named:
        return BindNamed(source);
    case TableSource::Kind::Function:
        return BindTableFunction(source);
    case TableSource::Kind::Derived:
        return BindDerived(source);
    case TableSource::Kind::Values:
        return BindRows(source);
    case TableSource::Kind::Join:
        return BindJoin(source);
    case TableSource::Kind::Search:
        return BindSearch(source);
    }
    return "";
}

// The columns of a table that a join compares with those of others: ON C.Code = E.Carrier AND ...
static void FindCompared(const Expr &on, const std::string &alias, std::set<std::string> &columns)
{
    if (on.kind == ExprKind::And)
        for (const ExprPtr &part : on.args)
            FindCompared(*part, alias, columns);
    if (on.kind != ExprKind::Compare || on.compare != CompareOp::Equal)
        return;
    const Expr &left = *on.args[0], &right = *on.args[1];
    if (left.kind != ExprKind::Column || left.parts.size() != 2 || right.kind != ExprKind::Column ||
        right.parts.size() != 2 || SameWord(left.parts[0], right.parts[0]))
        return;
    for (const Expr *side : {&left, &right})
        if (SameWord(side->parts[0], alias))
            columns.insert(LowerCase(side->parts[1]));
}

// Whether a join finds no more than one row of the table: it compares all columns of a key.
static bool FindsOne(const Source &source, const Expr &on)
{
    std::set<std::string> compared;
    FindCompared(on, source.alias, compared);
    return source.table && std::ranges::any_of(source.table->indexes, [&](const Index &index) {
               return index.unique && index.filter.empty() &&
                      std::ranges::all_of(index.columns, [&](const IndexColumn &each) {
                          return compared.contains(LowerCase(each.name));
                      });
           });
}

std::string Binder::BindJoin(const TableSource &source)
{
    const std::size_t first = scope->sources.size();
    const bool isBracketed = source.right->kind == TableSource::Kind::Join, neededRows = scope->needsRows;
    const AtEnd restoreNeed{[this, neededRows] { scope->needsRows = neededRows; }};
    scope->needsRows |= source.join == JoinKind::Right || source.join == JoinKind::Full;
    std::string left = BindFrom(*source.left);
    scope->needsRows = neededRows || source.join == JoinKind::Left || source.join == JoinKind::Full || isBracketed;
    const std::size_t middle = scope->sources.size();
    const auto makeNullable = [&](std::size_t from, std::size_t to) {
        for (std::size_t i = from; i < to; ++i) {
            auto copy = std::make_shared<Source>(*scope->sources[i]);
            for (SourceColumn &column : copy->columns)
                column.term.nullable = true;
            scope->sources[i] = copy;
        }
    };
    if (source.join == JoinKind::CrossApply || source.join == JoinKind::OuterApply) {
        const bool isOuter = source.join == JoinKind::OuterApply;
        if (const auto joined = BindFixedRows(*source.right, isOuter))
            return left + *joined;
        const std::string right = BindApply(*source.right);
        if (isOuter)
            makeNullable(middle, scope->sources.size());
        return left + (isOuter ? " LEFT JOIN " : " JOIN ") + right + " ON 1";
    }
    std::string right = BindFrom(*source.right);
    // SQLite joins from left to right; what is bracketed here must stay so.
    if (isBracketed)
        right = "(" + right + ")";
    const std::string join = keepsOrder ? " CROSS JOIN " : " JOIN "; // SQLite may change the order of the second kind
    if (source.join == JoinKind::Cross)
        return left + join + right;

    // A condition sees the two sides of its own join only.
    std::vector<std::shared_ptr<Source>> others(scope->sources.begin(),
                                                scope->sources.begin() + static_cast<std::ptrdiff_t>(first));
    scope->sources.erase(scope->sources.begin(), scope->sources.begin() + static_cast<std::ptrdiff_t>(first));
    std::string on;
    {
        const AtEnd restore{[&] { scope->sources.insert(scope->sources.begin(), others.begin(), others.end()); }};
        on = BindCondition(*source.on, true);
    }
    if (source.join == JoinKind::Right || source.join == JoinKind::Full)
        makeNullable(first, middle);
    else if (scope->sources.size() == middle + 1 && FindsOne(*scope->sources[middle], *source.on))
        for (RowKey &key : scope->sources[middle]->keys)
            key.isGiven = true;
    if (source.join == JoinKind::Left || source.join == JoinKind::Full)
        makeNullable(middle, scope->sources.size());
    static constexpr std::string_view words[] = {"", "", " LEFT JOIN ", " RIGHT JOIN ", " FULL JOIN "};
    return left + (source.join == JoinKind::Inner ? join : std::string(words[static_cast<int>(source.join)])) + right +
           " ON " + on;
}

} // namespace korvelsql
