// A cursor's rows are read when it is opened. Unless it is static, FETCH reads the row that it comes to anew.
#include "localserver/language/Running.h"
#include "localserver/server/Connection.h"

#include <algorithm>

namespace korvelsql
{
void Executor::DeclareCursor(const CursorStatement &statement)
{
    auto &cursors = statement.local ? frame->cursors : globalCursors; // the database's default: GLOBAL
    const std::string key = LowerCase(statement.name);
    if (cursors.contains(key) && !statement.name.starts_with("@"))
        throw Error(16915, "A cursor with the name '" + statement.name + "' already exists.");
    auto cursor = std::make_shared<Cursor>();
    cursor->name = statement.name;
    cursor->isStatic = statement.isStatic;
    cursor->scroll = statement.scroll || statement.isStatic;
    Dialect dialect = options.dialect;
    if (frame->code->module)
        dialect.ansiNulls = frame->code->module->ansiNulls;
    dialect.rowCount = 0;
    const int before = std::exchange(frame->statement, statement.index);
    std::unique_ptr<Plan> plan;
    try {
        Binder binder(*this, dialect);
        plan = binder.CursorQuery(*statement.query, cursor->keyTables, cursor->again);
    } catch (...) {
        frame->statement = before;
        throw;
    }
    frame->statement = before;
    Permit(*plan);
    cursor->columns = plan->columns;
    cursor->query = std::move(plan->main);
    for (const PlanParameter &parameter : cursor->query.parameters)
        cursor->parameters.push_back(parameter.variable >= 0
                                         ? frame->variables[static_cast<std::size_t>(parameter.variable)]
                                         : frame->literals[static_cast<std::size_t>(parameter.literal)]);
    cursors[key] = std::move(cursor);
}

std::shared_ptr<Cursor> Executor::FindCursor(const std::string &name)
{
    const std::string key = LowerCase(name);
    for (const Frame *at = frame; at; at = at->caller) {
        if (const auto found = at->cursors.find(key); found != at->cursors.end())
            return found->second;
        if (at->code && at->code->module)
            break;
    }
    const auto found = globalCursors.find(key);
    return found == globalCursors.end() ? nullptr : found->second;
}

std::shared_ptr<Cursor> Executor::FindCursor(const CursorStatement &statement)
{
    const auto cursor = statement.global && globalCursors.contains(LowerCase(statement.name))
                            ? globalCursors[LowerCase(statement.name)]
                            : FindCursor(statement.name);
    if (!cursor)
        throw Error(16916, "A cursor with the name '" + statement.name + "' does not exist.");
    return cursor;
}

void Executor::OpenCursor(const CursorStatement &statement)
{
    const auto cursor = FindCursor(statement);
    if (cursor->isOpen)
        throw Error(16905, "The cursor is already open.");
    cursor->rows.clear();
    cursor->position = 0;
    Running running(*this, cursor->query, nullptr, cursor->parameters);
    while (running.Step()) {
        auto &row = cursor->rows.emplace_back();
        for (std::size_t i = 0; i < cursor->query.types.size(); ++i)
            row.push_back(running.Column(static_cast<int>(i)));
    }
    cursor->isOpen = true;
    cursorRows = cursor->isStatic || cursor->scroll ? static_cast<int>(cursor->rows.size()) : -1;
}

void Executor::Fetch(const CursorStatement &statement)
{
    using Way = CursorStatement::Fetch;
    const auto cursor = FindCursor(statement);
    if (!cursor->isOpen)
        throw Error(16917, "Cursor is not open.");
    if (!statement.into.empty() && statement.into.size() != cursor->columns.size())
        throw Error(
            16924,
            "Cursorfetch: The number of variables declared in the INTO list must match that of selected columns.");
    if (!cursor->scroll && statement.fetch != Way::Next)
        throw Error(16911, "fetch: The fetch type cannot be used with forward only cursors.");
    std::int64_t offset = 0;
    if (statement.position) {
        Binder binder(*this, options.dialect);
        const auto plan = binder.Values({statement.position.get()}, {Type(TypeId::BigInt)});
        offset = Evaluate(*plan)[0].Int64();
    }
    const auto count = static_cast<std::int64_t>(cursor->rows.size());
    std::int64_t &position = cursor->position;
    std::int64_t step = 1;
    switch (statement.fetch) {
    case Way::Next:
        ++position;
        break;
    case Way::Prior:
        --position;
        step = -1;
        break;
    case Way::First:
        position = 1;
        break;
    case Way::Last:
        position = count;
        step = -1;
        break;
    case Way::Absolute:
        position = offset >= 0 ? offset : count + 1 + offset;
        break;
    case Way::Relative:
        position += offset;
        step = offset < 0 ? -1 : 1;
        break;
    }
    std::vector<Value> row;
    for (;; position += step) { // over rows that are gone
        position = std::clamp<std::int64_t>(position, 0, count + 1);
        if (position < 1 || position > count) {
            fetchStatus = -1;
            rowCount = 0;
            if (statement.into.empty()) {
                results->Columns(cursor->columns);
                results->EndRows();
            }
            return;
        }
        row = cursor->rows[static_cast<std::size_t>(position - 1)];
        if (cursor->isStatic || cursor->keyTables.empty())
            break;
        std::vector<Value> values = cursor->parameters;
        values.insert(values.end(), row.begin() + static_cast<std::ptrdiff_t>(cursor->columns.size()), row.end());
        Running running(*this, cursor->again, nullptr, values);
        if (!running.Step())
            continue;
        for (std::size_t i = 0; i < cursor->columns.size(); ++i)
            row[i] = running.Column(static_cast<int>(i));
        break;
    }
    row.resize(cursor->columns.size());
    if (statement.into.empty()) {
        results->Columns(cursor->columns);
        results->Row(row);
        results->EndRows();
    }
    for (std::size_t i = 0; i < statement.into.size(); ++i) {
        const auto variable = FindVariable(statement.into[i]);
        frame->variables[static_cast<std::size_t>(variable->slot)] =
            row[i].IsNull() ? Value(variable->type) : Convert(row[i], variable->type, connection.GetSettings());
    }
    fetchStatus = 0;
    rowCount = 1;
}

void Executor::CloseCursor(const CursorStatement &statement, bool deallocate)
{
    const auto cursor = FindCursor(statement);
    if (!deallocate) {
        if (!cursor->isOpen)
            throw Error(16917, "Cursor is not open.");
        cursor->isOpen = false;
        cursor->rows.clear();
        return;
    }
    const std::string key = LowerCase(statement.name);
    for (Frame *at = frame; at; at = at->caller)
        if (const auto found = at->cursors.find(key); found != at->cursors.end() && found->second == cursor) {
            at->cursors.erase(found);
            return;
        }
    globalCursors.erase(key);
}

std::int64_t Executor::CursorRow(const std::string &name, int table)
{
    const auto cursor = FindCursor(name);
    if (!cursor)
        throw Error(16916, "A cursor with the name '" + name + "' does not exist.");
    if (!cursor->isOpen || cursor->position < 1 || cursor->position > static_cast<std::int64_t>(cursor->rows.size()))
        throw Error(16931, "There are no rows in the current fetch buffer.");
    for (std::size_t i = 0; i < cursor->keyTables.size(); ++i)
        if (cursor->keyTables[i]->id == table)
            return cursor->rows[static_cast<std::size_t>(cursor->position - 1)][cursor->columns.size() + i].Int64();
    throw Error(16929, "The cursor is READ ONLY.");
}

} // namespace korvelsql
