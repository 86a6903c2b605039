// Looks up the names of a statement, gives every expression its SQL Server type, and writes it as SQL for SQLite.
#pragma once

#include "localserver/language/Ast.h"
#include "localserver/language/Plan.h"
#include "localserver/values/Functions.h"

#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <utility>

namespace korvelsql
{
struct Variable {
    int slot = -1;
    Type type;
    bool isTable = false;
    bool isReadOnly = false; // a table that a procedure was given
};

// What the settings of a connection, or of the moment when a module was made, change in the meaning of a text.
struct Dialect {
    bool ansiNulls = true;
    bool quotedIdentifier = true;
    bool ansiPadding = true;
    std::int64_t rowCount = 0; // SET ROWCOUNT
};

// What a name means where a statement stands. The executor answers.
class Surroundings
{
public:
    virtual ~Surroundings() = default;
    virtual Connection &GetConnection() = 0;
    virtual Catalog &GetCatalog() = 0;
    virtual std::string CurrentDatabase() const = 0;
    virtual std::string DefaultSchema(const std::string &database) const = 0; // before dbo; empty: none
    virtual std::optional<Variable> FindVariable(std::string_view name) = 0;
    virtual TablePtr FindTemporary(std::string_view name) = 0; // "#work", "@list"
    virtual TablePtr TriggerTable() = 0;                       // inside a trigger: the table of inserted and deleted
    virtual std::shared_ptr<RowSource> TriggerRows(bool inserted) = 0;
    // An INSTEAD OF trigger does this change: not where the trigger itself changes its table.
    virtual bool GoesToTrigger(const Table &table, StatementKind change) const = 0;
    // The rows that the statement changes: those of inserted, then those of deleted, side by side.
    virtual std::shared_ptr<RowSource> ChangedRows() = 0;
    virtual std::shared_ptr<RowSource> FunctionRows(const ModulePtr &function, const std::vector<Type> &parameters) = 0;
    virtual const ModuleStatement &Parsed(const Module &module) = 0;
    // The #tables of this connection, or their columns, as the catalogue of tempdb has them.
    virtual std::shared_ptr<RowSource> TemporaryTables(bool columns) = 0;
    virtual int Register(const std::shared_ptr<RowSource> &source) = 0; // its number for "korvel_rows"
    virtual bool IdentityInsert(const Table &table) = 0;
};

// A piece of SQL, whole in itself, with its type.
struct Term {
    std::string sql;
    Type type;
    std::optional<Value> constant;
    bool nullable = true;
    bool condition = false; // 1, 0 or NULL; not a value in T-SQL
    bool collated = false;  // the SQL carries the collation by itself: a column
    bool free = false;      // NULL, a variable: equals NULL with ANSI_NULLS OFF
    // By whose rules a text sorts that comes from columns: the database's, or tempdb's for a #table's that names none.
    // They differ where a database came from another server; so here when the connection is strict.
    enum Sorting : std::uint8_t { Anyhow = 0, AsDatabase = 1, AsTempdb = 2, Undecided = 3 };
    std::uint8_t sorting = Anyhow;
    const Column *column = nullptr;
    TablePtr table;
    std::string userType;
    std::string variable;         // its name, while parameters are described
    bool isNewIdentity = false;   // IDENTITY(int, 1, 1) of SELECT INTO
    bool fixed = false;           // an argument of an inline function that is the same for all rows
    std::string collation;        // its own, where it has one
    bool isCollationSaid = false; // by COLLATE in the statement: it counts before those of columns
    bool captured = false;        // on the right side of an APPLY: comes from outside of it
};

struct SourceColumn {
    std::string name;
    Term term;
    int key = -1; // of the keys of its source: the base table's row that it belongs to
    bool updatable = false;
};

// A base table's row behind a source, for changes through views and aliases.
struct RowKey {
    TablePtr table;
    std::string sql;      // its rowid
    ModulePtr holder;     // a view WITH CHECK OPTION, which keeps the row
    bool isGiven = false; // by the others: no more than one row can join theirs
};

struct Source {
    std::string alias;   // as it may stand before a column
    std::string schema;  // of a table without alias
    std::string written; // the table as FROM names it
    TablePtr table;
    ModulePtr view;
    std::vector<SourceColumn> columns;
    std::vector<RowKey> keys;
    bool isApart = false; // its keys tell its rows from each other
    std::string prefix;   // of a table that is read as it lies there: what stands before its columns, "t3."
    bool aliased = false;
    bool joined = false; // a row is made of several sources: none of them can be deleted by it
    bool sorted = false; // its rows come in an order that somebody asked for
    bool isRead = false; // a column of it is named somewhere

    std::string Named(const std::string &column) const { return (written.empty() ? alias : written) + "." + column; }
};

struct Scope {
    Scope *outer = nullptr;
    std::vector<std::shared_ptr<Source>> sources;
    // GROUP BY. Within a query the same SQL is the same value: an expression is found again by it.
    std::vector<std::string> groups;
    std::vector<std::string> emptied; // those of them that a total of ROLLUP and its like leaves out
    struct Loose {
        std::string sql, name;
        int line;
    };
    std::vector<Loose> loose; // columns outside of aggregates that no GROUP BY covers
    bool hasAggregates = false;
    bool allowsAggregates = false;
    bool needsRows = false; // also of an APPLY that only computes: an outer join may miss them, or they are in brackets

    bool IsGroup(const std::string &sql) const { return std::find(groups.begin(), groups.end(), sql) != groups.end(); }
    bool IsEmptied(const std::string &sql) const
    {
        return std::find(emptied.begin(), emptied.end(), sql) != emptied.end();
    }
};

struct OutputColumn {
    std::string name;
    Term term; // sql: its name in the query, "c3"
    int variable = -1;
    int key = -1;
    bool updatable = false;
};

struct BoundQuery {
    std::string sql;
    std::vector<OutputColumn> columns;
    std::vector<RowKey> keys;       // sql: the name of a hidden column
    std::vector<std::string> order; // names of columns, where the query itself doesn't sort
    bool isApart = false;           // they tell its rows from each other
    bool singleRow = false;         // never more than one
    bool compound = false;
    bool joined = false, sorted = false; // as of a source
};

// What a name means where the binder stands. A view, a function and the expressions of a table are texts of their own.
struct BindContext {
    // Names that stand for something else than objects, innermost last.
    struct Common {
        const CommonTable *table;
        std::size_t visible;   // how many of the names before it it sees
        std::string recursion; // the SQLite name while its recursive part is bound
        std::vector<OutputColumn> columns;
    };
    Dialect dialect;
    std::string database; // where plain names are looked up
    Scope *scope = nullptr;
    std::vector<Common> common;
    std::map<std::string, Term, std::less<>> arguments; // parameters of an inline function
    // Variables of the batch are out of sight, and the owner answers for what is read in his database.
    bool inModule = false;
    bool ofTable = false;    // a computed column or a CHECK, which the table keeps as text
    bool keysForAll = false; // each source shows the rowids behind it
    int depth = 0;           // of expressions and of views within views
    // SELECT @x = @x + column ... ORDER BY: the expression is computed after sorting, over columns that were set aside.
    std::vector<std::string> *setAside = nullptr;
};

class Binder : BindContext
{
public:
    Binder(Surroundings &around, const Dialect &dialect);

    std::unique_ptr<Plan> Select(const Query &query);
    // A cursor's SELECT: after its columns come the rowids of its tables, by which `again` reads one row anew. No
    // tables when the rows are not those of tables.
    std::unique_ptr<Plan> CursorQuery(const Query &query, std::vector<TablePtr> &tables, Sentence &again);
    // SELECT of single values: SET, PRINT, arguments. A type of id Null leaves the expression's own.
    std::unique_ptr<Plan> Values(const std::vector<const Expr *> &expressions, const std::vector<Type> &types);
    std::unique_ptr<Plan> Condition(const Expr &condition);
    std::unique_ptr<Plan> Insert(const InsertStatement &insert);
    std::unique_ptr<Plan> ChangeRows(const ChangeStatement &change); // UPDATE and DELETE
    void FindCascades(const Table &table, StatementKind kind, const std::vector<std::string> &set);
    std::unique_ptr<Plan> Merge(const MergeStatement &merge);
    // INSERT of rows that an EXEC gave: one row, "?1" ... its columns.
    std::unique_ptr<Plan> InsertRow(const InsertStatement &insert, const std::vector<Type> &types);

    // An expression over the columns of a table, for SQLite's CHECK: columns without prefix.
    std::string TableCondition(const Table &table, const Expr &expr);
    Term ColumnExpression(const Table &table, const Expr &expr); // its type, for computed columns

    std::string ColumnValue(const Table &table, const Column &column); // its default
    std::string ConvertedColumn(const Column &from, const Column &to);
    // What a view or an inline function gives, from a query with these parameters.
    std::vector<ResultColumn> ModuleColumns(const Query &query, const std::map<std::string, Type> &parameters);

    Type FindType(const TypeName &name, TypePlace place, bool *nullable = nullptr, std::string *userType = nullptr);

    const Premises *premises = nullptr;

    bool onlyRows = false; // Insert gives the rows that would go in: to find the one that was refused

    // For SQLDescribeParam.
    std::map<std::string, ResultColumn, std::less<>> *parameterGuesses = nullptr;

private:
    friend class MergeBinder;
    friend class SelectBinder;
    struct QueryUse {
        bool ordered = false;   // ORDER BY counts without TOP: the outermost query
        bool withKeys = false;  // hand through the rowids of the base tables
        bool unsorted = false;  // whoever asks sorts, by BoundQuery::order
        bool withLevel = false; // the recursive part of a common table: its depth comes last
        const std::vector<std::string> *names = nullptr;
    };

    // ---- expressions
    Term Bind(const Expr &expr);
    Term BindValue(const Expr &expr); // refuses conditions
    std::string BindCondition(const Expr &expr, bool filter);
    Term BindLiteral(const Expr &expr);
    Term BindVariable(const Expr &expr);
    Term BindColumn(const Expr &expr);
    std::optional<Term> Resolve(const std::vector<std::string> &parts, int line, bool &known);
    Term Shallow(Term term); // SQLite reads expressions of a certain depth only: the inside becomes a text of its own
    // The texts that a chain of + has put side by side so far: "a || b".
    struct JoinedTexts {
        std::string list;
        bool isCut = false;
    };
    Term BindSum(const Expr &sum, const Term &left, JoinedTexts &joined);
    Term BindUnary(const Expr &expr);
    Term BindBinary(const Expr &expr);
    Term BindChoice(const Expr &expr, bool filtering);
    Term BindLike(const Expr &expr, bool filtering);
    Term BindIn(const Expr &expr);
    Term BindQuantified(const Expr &expr);
    Term BindSubquery(const Expr &expr);
    Term BindCast(const Expr &expr);
    Term BindCollate(const Expr &expr);
    Term BindFullText(const Expr &expr);
    Term BindCurrentOf(const Expr &expr);
    Term BindFunction(const Expr &expr, bool filtering);
    Term BindBuiltIn(const Expr &expr, const std::string &name);
    Term BindNewIdentity(const Expr &expr);
    Term BindIif(const Expr &expr);
    Term BindChoose(const Expr &expr);
    Term BindGrouping(const Expr &expr);
    Term BindIsUpdated(const Expr &expr);
    std::string StoredDocument(const Term &term) const;
    Term BindAggregate(const Expr &expr, const std::string &name);
    Term BindWindowFunction(const Expr &expr, const std::string &name);
    std::string BindWindow(const Window &window);
    Term BindIsNull(const Expr &expr, bool filtering);
    Term BindCoalesce(const Expr &expr, bool filtering);
    Term BindNullIf(const Expr &expr);
    Term BindUserFunction(const Expr &expr);
    std::optional<Term> InPlaceOfCall(const Module &function, const Expr &call, const std::vector<Term> &given);
    Term BindSystemValue(std::string_view name, std::vector<Term> arguments, int line);
    Term Compare(CompareOp op, const Term &left, const Term &right);
    Term ComparePlain(CompareOp op, const Term &left, const Term &right);
    static void CheckSorting(std::uint8_t sorting, std::string_view operation); // 468
    static const std::string &CommonCollation(const Term &left, const Term &right);
    static bool FollowCollation(std::vector<Term> &texts, bool alsoWithoutAccents = true);
    void Guess(const Term &variable, const Term &other);
    void NoteSearch(const Term &column, const Term &other);
    const Source *TableOf(const Term &term) const; // whose stored column it is, as it lies there
    Term Convert(const Term &term, const Type &type, Conversion how = Conversion::Implicit);
    Term Assign(const Term &term, const Type &type, bool strict);
    Term AssignColumn(const Term &term, const Column &column);
    Term Computed(const Computation &computation, std::span<const Term> operands);
    Term Condition(std::string sql);
    static std::string Collated(const Term &term);
    std::string Parameter(const PlanParameter &parameter);
    Term Captured(const Term &outer);

    // ---- conditions over variables alone: Premises.cpp
    bool IsFixed(const Expr &expr, bool &hasVariable) const;
    bool DependsOnRow(const Expr &expr) const;
    bool IsPremise(const Expr &expr) const;
    std::string Foreseen(std::string condition);
    static std::string Joined(ExprKind kind, std::vector<std::string> parts, bool filtering);

    // ---- queries
    std::unique_ptr<Plan> SelectPlainly(const Query &query);
    std::unique_ptr<Plan> SelectSoon(const Query &query, std::unique_ptr<Plan> plain);
    std::unique_ptr<Plan> SelectSorted(const Query &query, std::unique_ptr<Plan> plain);
    std::unique_ptr<Plan> WithKeys(const Query &query, const Plan &plain, BoundQuery &bound, bool unsorted = false);
    BoundQuery BindQuery(const Query &query, const QueryUse &use);
    BoundQuery BindSelect(const Query &query, const QueryUse &use);
    BoundQuery BindCompound(const Query &query); // UNION and its like
    struct CompoundPart {
        SetOperation operation = SetOperation::None;
        const Query *query = nullptr;
        BoundQuery bound;
    };
    std::vector<CompoundPart> BindParts(const Query &query);
    static bool Compares(const std::vector<CompoundPart> &parts);
    static Type CommonColumn(const std::vector<CompoundPart> &parts, std::size_t position, int line);
    static std::size_t PositionOf(const Expr &expr, const std::vector<OutputColumn> &columns);
    BoundQuery AsXml(const Query &query, BoundQuery rows);
    BoundQuery BindTotals(const Query &query);                      // ROLLUP, CUBE, GROUPING SETS
    std::string BindLimit(const Query &query, bool always = false); // always: though it may leave out nothing
    std::string BindCount(const Expr &count);                       // of TOP, OFFSET and FETCH
    std::vector<const SourceColumn *> StarColumns(const Expr &star);
    Term BindAssigned(const SelectItem &item);
    void BindItems(const std::vector<SelectItem> &items, BoundQuery &bound, std::vector<std::string> &outputs);
    std::string BindFrom(const TableSource &source);
    std::string BindJoin(const TableSource &source);
    std::string BindApply(const TableSource &source);
    std::optional<std::string> BindFixedRows(const TableSource &from, bool isOuter);
    Term ValueOfRow(const std::vector<CompoundPart> &rows, std::size_t column, const std::string &number, int line);
    std::string BindNamed(const TableSource &source);
    std::string AddNamed(Source &source, const ObjectName &name, int line);
    std::string BindDerived(const TableSource &source);
    std::string BindRows(const TableSource &source);
    std::string BindTableFunction(const TableSource &source);
    std::string BindSplit(const TableSource &source);
    std::string BindSearch(const TableSource &source);
    std::string FullTextMatch(const Table &table, const Expr &search); // "... MATCH ..."
    std::string AddTable(const TablePtr &table, Source &source);
    void AddColumns(Source &source, const TablePtr &table, const std::function<std::string(const Column &)> &sql);
    std::string AddQuery(Source &source, const BoundQuery &query, const std::vector<std::string> &names, int line);
    std::string AddView(Source &source, const ModulePtr &view, bool withKeys, int line);
    std::string AddCommonTable(Source &source, std::size_t index, bool withKeys, int line);
    std::string AddRecursive(Source &source, const CommonTable &table, int line);
    std::string RecursivePart(const BoundQuery &part, const std::vector<OutputColumn> &columns, bool isRecursive,
                              const std::string &table, int line);
    std::string AddSystemTable(Source &source, const std::string &database, const std::string &name); // "": no such
    std::string WithTemporaryTables(const std::string &sql, std::string_view table);
    std::string AddTriggerRows(Source &source, const TablePtr &table, bool inserted);
    std::vector<Term> FunctionArguments(const Module &function, const std::vector<ExprPtr> &given, int line);
    std::string AddInlineFunction(Source &source, const ModulePtr &function, const std::vector<Term> &given,
                                  const TableSource &from);
    std::string AddFunctionRows(Source &source, const std::vector<Column> &columns,
                                const std::shared_ptr<RowSource> &rows, const std::vector<Term> &given,
                                const std::vector<std::string> &names);
    std::string RowsFrom(const std::shared_ptr<RowSource> &rows, const std::string &arguments,
                         const std::string &alias);
    ObjectPtr FindObject(const ObjectName &name, std::string *database = nullptr);
    std::string NewAlias();
    void Check(const Source &source, int line); // no alias twice
    std::string Recast(const BoundQuery &query, const std::vector<Type> &types);

    // ---- changes
    struct Target {
        TablePtr table;
        std::shared_ptr<Source> source;
        std::string sql; // of the source
        int key = 0;
        bool simple = false; // the table itself, nothing else
        TablePtr view;       // one whose INSTEAD OF trigger does the work
    };
    Target BindTarget(const ChangeStatement &change);
    struct Change {
        int position; // in table->columns
        Term value;
    };
    Term Calculated(char op, const Term &left, const Term &right);
    void BindSet(const ChangeStatement &change, const Target &target, std::vector<Change> &changes,
                 std::vector<Term> &variables);
    std::string ReadRows(const ChangeStatement &change, const Target &target, const RowKey &key,
                         const std::vector<Change> &changes, const std::vector<Term> &variables);
    std::string ChangeAll(const ChangeStatement &change, const Target &target, const RowKey &key,
                          const std::vector<Change> &changes, const std::string &which);
    static std::string WriteRow(const Table &table, const std::vector<Change> &changes);
    TablePtr FindTarget(const ObjectName &name, const char *right, int line, ModulePtr *view = nullptr);
    std::vector<const Column *> InsertColumns(const Table &table, const std::vector<std::string> &names,
                                              std::size_t valueCount, int line);
    RowKey TableBehind(const ModulePtr &view, std::vector<std::string> &names, int line);
    std::string InsertSelected(const InsertStatement &insert, const TablePtr &table,
                               const std::vector<std::string> &names, const std::string &limit);
    std::string InsertValues(const InsertStatement &insert, const TablePtr &table,
                             const std::vector<std::string> &names, const std::string &limit);
    std::string InsertText(const TablePtr &table, const std::vector<const Column *> &given,
                           const std::vector<Term> &terms, const std::string &from, bool asRows);
    Term DefaultOf(const Table &table, const Column &column);
    std::vector<Term> BindOutput(const OutputClause &output, StatementKind kind, const TablePtr &table,
                                 Scope *statement = nullptr);
    // What SQL Server refuses to change: 1934 for the sake of indexes, 334 and 331 to 333 for that of OUTPUT.
    void CheckChange(const Table &table, const OutputClause *output, StatementKind change, int line);
    void CheckOutputTable(const Table &table, int line);
    void BindViewCheck(const ModulePtr &view, const TablePtr &table, int line);
    int AddChangedRows(const TablePtr &table, StatementKind kind, const std::string &alias);
    template <class Make> auto OverRow(const Table &table, Make make);
    void Use(const Object &object, const char *right, const std::string &column = {});
    void Read(Source &source, const std::string &column);
    class Within; // another context until the end of a block
    BindContext OwnText(const std::string &database) const;
    BindContext FunctionText(const Module &function, const std::vector<Term> &arguments) const;
    std::unique_ptr<Plan> Finish(std::unique_ptr<Plan> made);

    Surroundings &around;
    const Settings &settings;
    Plan *plan = nullptr;
    Sentence *sentence = nullptr; // what parameters and row sources are added to
    int aliases = 0;
    bool filter = false; // the condition only decides whether a row counts: unknown is as good as false
    bool withinPremise = false;
    int maxRecursion = 100;
    bool keepsOrder = false;                  // tables are read in the order in which they stand there
    std::optional<unsigned> total;            // which of the groups a SELECT with totals keeps just now
    std::vector<std::string> opaque;          // aggregates and subqueries: they stay where they are
    std::map<std::string, std::string> parts; // deep expressions and what stands for them

    // OUTPUT may name other tables of the statement: their columns are read along with the rows.
    struct OtherTables {
        Scope *scope;
        std::string alias;
        int first; // number of the first such column in the changed rows
        std::vector<Term> columns;
    };
    OtherTables *otherTables = nullptr;
    std::string keysFor; // the source that a change goes to: a view there shows the rowids behind it

    // The right side of an APPLY is a text of its own: what it takes from outside becomes its parameters.
    Binder *parent = nullptr;
    std::vector<std::string> captured;

    // The columns that an aggregate or a GROUP BY works on. An outer one may only stand in an aggregate alone, which
    // then is the outer query's.
    struct Reach {
        std::set<std::string> columns;
        bool isOwn = false, isOuter = false;
        Scope *outer = nullptr;     // its query; none on the right side of an APPLY
        std::size_t outerLoose = 0; // how often it was noted there as a column outside of aggregates
    };
    Reach *reach = nullptr;

    std::set<int> running;     // variables that change from row to row
    std::set<int> runningRead; // those of them that the item at hand reads
    Scope *setAsideScope = nullptr;
};

class Binder::Within
{
public:
    Within(Binder &binder, BindContext inner)
        : binder(binder), outer(std::exchange(static_cast<BindContext &>(binder), std::move(inner)))
    {
    }
    ~Within() { static_cast<BindContext &>(binder) = std::move(outer); }
    Within(const Within &) = delete;
    Within &operator=(const Within &) = delete;

private:
    Binder &binder;
    BindContext outer;
};

std::string WrongSettings(const Dialect &dialect, const Settings &settings); // those that such indexes don't stand
[[noreturn]] void RefuseSettings(std::string_view statement, const std::string &wrong);
std::string StoredColumns(const Table &table, const std::string &prefix); // all that SQLite keeps, as triggers see them
std::string OutputName(std::size_t position); // c1, c2 ...: a query's own, so that no alias is taken for a column
std::string OutputNames(std::size_t count);   // "c1, c2, c3"
std::string Listed(std::span<const std::string> parts);          // with commas
std::string UnionOf(const std::vector<std::vector<Term>> &rows); // "SELECT 1 AS c1 UNION ALL SELECT 2 AS c1"
void CheckOrder(const Query &query);                             // inside of another one, sorting alone does nothing
bool HoldsAggregate(const Expr &expr);
bool HoldsQueryOrAggregate(const Expr &expr); // what neither GROUP BY nor an aggregate may work on
bool MayBeRepeated(const Expr &expr);         // it costs little, and gives the same each time

} // namespace korvelsql
