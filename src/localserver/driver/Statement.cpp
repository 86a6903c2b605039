// Running statements: parameters, data at execution, the asynchronous mode, one result after the other.
#include "localserver/driver/Handles.h"

#include <chrono>
#include <utility>

namespace korvelsql
{
constexpr std::size_t mostParameters = 2098; // the statement and the list of their types are parameters too

// Work that goes on in a thread of its own while the caller asks again and again, or reads its first rows.
struct Statement::Task {
    std::thread thread;
    std::mutex lock;
    std::condition_variable ended; // or has first rows
    bool isDone = false;
    std::unique_ptr<Outcome> first; // as far as it is known when its rows begin
    std::unique_ptr<Answer> answer = std::make_unique<Answer>();
    std::exception_ptr failure;

    ~Task()
    {
        if (thread.joinable())
            thread.join();
    }
};

// The parameters whose values come by SQLPutData.
struct Statement::Supply {
    struct Part {
        SQLULEN set;
        std::size_t number; // from 1
        std::string bytes;
        bool isNull = false;
        bool hasData = false;
    };
    std::vector<Part> parts;
    std::size_t next = 0; // parts[next - 1] is being filled
};

Statement::Statement(Link &link)
    : link(link), ownRows(link, Descriptor::Role::Rows, this), ownParameters(link, Descriptor::Role::Parameters, this),
      columnsDescriptor(link, Descriptor::Role::Columns, this),
      parameterTypes(link, Descriptor::Role::ParameterTypes, this), rows(&ownRows), parameters(&ownParameters)
{
    static std::atomic<int> number = 0;
    cursorName = "SQL_CUR" + std::to_string(++number);
}

Statement::~Statement()
{
    // Whoever has seen enough rows needn't wait for the others.
    if (task && link.connection)
        link.connection->Cancel();
    task.reset(); // it still works with what is destroyed next
}

void Statement::Prepare(std::string text)
{
    CloseCursor();
    prepared.emplace(text);
    described.reset();
}

SQLRETURN Statement::ExecuteDirect(std::string text)
{
    Prepare(std::move(text));
    return Execute();
}

SQLRETURN Statement::Execute()
{
    if (!prepared)
        throw Failure{"HY010", "Function sequence error"};
    CloseCursor();
    if (prepared->Markers() > parameters->bindings.size())
        throw Failure{"07002", "COUNT field incorrect: the statement has " + std::to_string(prepared->Markers()) +
                                   " parameters"};

    if (prepared->Markers() > mostParameters)
        throw Error(
            8003,
            "The incoming request has too many parameters. The server supports a maximum of 2100 parameters. Reduce the number of parameters and resend the request.");

    // Does a value come later?
    supply.reset();
    for (SQLULEN set = 0; set < std::max<SQLULEN>(parameters->arraySize, 1); ++set)
        for (std::size_t number = 1; number <= prepared->Markers(); ++number) {
            const Binding &binding = parameters->At(number);
            const auto *length =
                static_cast<SQLLEN *>(Place(binding, *parameters, binding.length, sizeof(SQLLEN), set));
            if (!length || (*length != SQL_DATA_AT_EXEC && *length > SQL_LEN_DATA_AT_EXEC_OFFSET))
                continue;
            if (!supply)
                supply = std::make_unique<Supply>();
            supply->parts.push_back({set, number, {}});
        }
    return supply ? SQL_NEED_DATA : RunPrepared();
}

SQLRETURN Statement::ParameterData(SQLPOINTER *token)
{
    if (IsRunning())
        return Poll();
    if (!supply)
        throw Failure{"HY010", "Function sequence error"};
    if (supply->next == supply->parts.size())
        return RunPrepared();
    const Supply::Part &part = supply->parts[supply->next++];
    if (token)
        *token = parameters->At(part.number).data;
    return SQL_NEED_DATA;
}

SQLRETURN Statement::PutData(SQLPOINTER data, SQLLEN length)
{
    if (!supply || supply->next == 0)
        throw Failure{"HY010", "Function sequence error"};
    Supply::Part &part = supply->parts[supply->next - 1];
    part.hasData = true;
    if (length == SQL_NULL_DATA) {
        part.isNull = true;
        return SQL_SUCCESS;
    }
    const SQLSMALLINT cType = parameters->At(part.number).type;
    if (const SQLLEN size = FixedSize(cType))
        length = size;
    else if (length == SQL_NTS && cType == SQL_C_WCHAR)
        length = static_cast<SQLLEN>(std::char_traits<char16_t>::length(static_cast<const char16_t *>(data)) *
                                     sizeof(SQLWCHAR));
    else if (length == SQL_NTS)
        length = static_cast<SQLLEN>(std::char_traits<char>::length(static_cast<const char *>(data)));
    if (length < 0)
        throw Failure{"HY090", "Invalid string or buffer length"};
    part.bytes.append(static_cast<const char *>(data), static_cast<std::size_t>(length));
    return SQL_SUCCESS;
}

std::vector<Parameter> Statement::Parameters(SQLULEN set)
{
    std::vector<Parameter> values(prepared->Markers());
    for (std::size_t i = 0; i < values.size(); ++i) {
        const Binding &held = parameters->At(i + 1);
        const Binding &wanted = parameterTypes.At(i + 1);
        Parameter &parameter = values[i];
        parameter.name = "@P" + std::to_string(i + 1);
        parameter.output = wanted.direction == SQL_PARAM_OUTPUT || wanted.direction == SQL_PARAM_INPUT_OUTPUT;
        const Type type = TypeOf(wanted.type, wanted.size, wanted.scale);
        const SQLSMALLINT cType = held.type == SQL_C_DEFAULT ? DefaultCType(wanted.type) : held.type;
        const auto *length = static_cast<SQLLEN *>(Place(held, *parameters, held.length, sizeof(SQLLEN), set));
        const auto *indicator = static_cast<SQLLEN *>(Place(held, *parameters, held.indicator, sizeof(SQLLEN), set));

        const Supply::Part *supplied = nullptr;
        if (supply)
            for (const Supply::Part &part : supply->parts)
                if (part.set == set && part.number == i + 1)
                    supplied = &part;
        Settings &settings = link.connection->GetSettings();
        if (wanted.direction == SQL_PARAM_OUTPUT || (indicator && *indicator == SQL_NULL_DATA)) {
            parameter.value = Value(type);
        } else if (length && *length == SQL_DEFAULT_PARAM) {
            parameter.useDefault = true;
            parameter.value = Value(type);
        } else if (supplied) {
            std::string_view bytes = supplied->bytes;
            if (cType == SQL_C_CHAR && bytes.ends_with('\0'))
                bytes.remove_suffix(1); // its terminator was sent with it
            parameter.value = supplied->isNull ? Value(type)
                                               : ValueIn(cType, bytes.data() ? bytes.data() : "",
                                                         static_cast<SQLLEN>(bytes.size()), type, settings);
        } else {
            const SQLLEN size = FixedSize(cType);
            const void *data = Place(held, *parameters, held.data, size ? size : held.room, set);
            parameter.value = ValueIn(cType, data, length ? *length : SQL_NTS, type, settings);
        }
        parameter.type = parameter.value.GetType();
    }
    return values;
}

SQLRETURN Statement::RunPrepared()
{
    const SQLULEN sets = std::max<SQLULEN>(parameters->arraySize, 1);
    std::vector<std::vector<Parameter>> values;
    for (SQLULEN set = 0; set < sets; ++set)
        values.push_back(Parameters(set));
    supply.reset();
    std::string text = prepared->Text([&values](std::size_t number) {
        const Parameter &parameter = values.front()[number - 1];
        return parameter.useDefault ? Template::Use::Default
               : parameter.output   ? Template::Use::Output
                                    : Template::Use::Input;
    });

    return Begin([this, values = std::move(values), text = std::move(text)](Answer &answer) mutable {
        SQLULEN set = 0;
        for (std::vector<Parameter> &each : values) {
            const std::size_t before = answer.outcomes.size();
            link.Run(text, each, answer, timeout);
            bool isFailed = false;
            for (std::size_t i = before; i < answer.outcomes.size(); ++i)
                isFailed |= HasError(answer.outcomes[i].messages);
            if (parameterTypes.status)
                parameterTypes.status[set] = isFailed ? SQL_PARAM_ERROR : SQL_PARAM_SUCCESS;
            ++set;
            if (parameterTypes.processed)
                *parameterTypes.processed = set;
            if (isFailed && values.size() > 1) {
                for (; parameterTypes.status && set < values.size(); ++set)
                    parameterTypes.status[set] = SQL_PARAM_UNUSED;
                break;
            }
        }
        if (values.size() > 1)
            answer.JoinCounts();
        outputs = std::move(values.back());
    });
}

SQLRETURN Statement::Query(std::string batch, std::vector<Parameter> values, void (*finish)(Answer &))
{
    CloseCursor();
    prepared.reset();
    described.reset();
    outputs.clear();
    return Begin([this, batch = std::move(batch), values = std::move(values), finish](Answer &result) mutable {
        link.Run(batch, values, result, timeout);
        if (finish)
            finish(result);
    });
}

bool Statement::HoldsConnection() const
{
    if (!current || cursorType != SQL_CURSOR_FORWARD_ONLY || concurrency != SQL_CONCUR_READ_ONLY)
        return false;
    return task || (answer && !answer->outcomes.empty()) ||
           (current->rows && firstRow < static_cast<std::int64_t>(RowTotal()));
}

SQLRETURN Statement::Begin(std::function<void(Answer &)> work)
{
    link.Open();
    for (const auto &other : link.statements)
        if (other.get() != this && other->HoldsConnection())
            throw Failure{"HY000", "Connection is busy with results for another hstmt"};
    const bool early = rowsEarly && cursorType == SQL_CURSOR_FORWARD_ONLY;
    if (!asynchronous && !early) {
        answer = std::make_unique<Answer>();
        work(*answer);
        return Finish();
    }
    task = std::make_unique<Task>();
    if (!asynchronous)
        task->answer->onFirstRows = [task = task.get()](const Outcome &first) {
            const std::lock_guard guard(task->lock);
            task->first = std::make_unique<Outcome>(first);
            task->ended.notify_all();
        };
    task->thread = std::thread([task = task.get(), work = std::move(work), caller = Connection::ThisThread()] {
        Connection::WorkFor(caller);
        try {
            work(*task->answer);
        } catch (...) {
            task->failure = std::current_exception();
        }
        const std::lock_guard guard(task->lock);
        task->isDone = true;
        task->ended.notify_all();
    });
    return asynchronous ? Poll() : AwaitRows();
}

// The caller goes on as soon as there is a row, or all is done.
SQLRETURN Statement::AwaitRows()
{
    {
        std::unique_lock guard(task->lock);
        task->ended.wait(guard, [this] { return task->isDone || task->first; });
        current = std::move(task->first);
    }
    if (!current)
        return Poll();
    current->rows->Count(1);
    firstRow = -1;
    rowsInSet = 0;
    cellsRow = -1;
    return Show(*current);
}

// After the last row the caller hears what came behind it.
void Statement::AwaitEnd()
{
    if (!task || !current)
        return;
    const auto done = std::move(task);
    done->thread.join();
    answer = std::move(done->answer);
    current->messagesAtEnd = std::move(answer->outcomes.front().messagesAtEnd);
    answer->outcomes.pop_front();
    if (done->failure)
        std::rethrow_exception(done->failure);
}

SQLRETURN Statement::Poll()
{
    {
        std::unique_lock guard(task->lock);
        if (!task->ended.wait_for(guard, std::chrono::milliseconds(1), [this] { return task->isDone; }))
            return SQL_STILL_EXECUTING;
    }
    const auto done = std::move(task);
    done->thread.join();
    if (done->failure)
        std::rethrow_exception(done->failure);
    answer = std::move(done->answer);
    return Finish();
}

SQLRETURN Statement::Cancel()
{
    // Called from any thread: while something runs, nothing else may be touched.
    if (!task && link.running.try_lock()) {
        supply.reset();
        link.running.unlock();
    } else {
        link.connection->Cancel();
    }
    return SQL_SUCCESS;
}

// ---------------------------------------------------------------- results

SQLRETURN Statement::Finish()
{
    firstRow = -1;
    rowsInSet = 0;
    cellsRow = -1;
    if (answer->outcomes.empty()) {
        current = std::make_unique<Outcome>();
    } else {
        current = std::make_unique<Outcome>(std::move(answer->outcomes.front()));
        answer->outcomes.pop_front();
    }
    return Show(*current);
}

SQLRETURN Statement::Show(Outcome &outcome)
{
    for (Diagnostic &each : outcome.messages)
        diagnostics.Add(each);
    if (!outcome.rows && answer->outcomes.empty())
        TakeOutputs();
    return HasError(outcome.messages) ? SQL_ERROR : outcome.messages.empty() ? SQL_SUCCESS : SQL_SUCCESS_WITH_INFO;
}

SQLRETURN Statement::MoreResults()
{
    if (IsRunning())
        return Poll();
    AwaitEnd();
    if (!answer)
        return SQL_NO_DATA;
    // An error among rows that the caller didn't read is not lost.
    if (current && !current->messagesAtEnd.empty()) {
        auto last = std::make_unique<Outcome>();
        last->messages = std::move(current->messagesAtEnd);
        current = std::move(last);
        return Show(*current);
    }
    if (answer->outcomes.empty()) {
        current.reset();
        TakeOutputs();
        return SQL_NO_DATA;
    }
    return Finish();
}

// The parameters that come back, once: after the last result has been passed.
void Statement::TakeOutputs()
{
    const std::vector<Parameter> values = std::exchange(outputs, {});
    for (std::size_t i = 0; i < values.size(); ++i) {
        const Binding &held = parameters->At(i + 1);
        if (!values[i].output)
            continue;
        Target target;
        target.cType = held.type == SQL_C_DEFAULT ? DefaultCType(parameterTypes.At(i + 1).type) : held.type;
        const SQLULEN set = std::max<SQLULEN>(parameters->arraySize, 1) - 1;
        const SQLLEN size = FixedSize(target.cType);
        target.room = held.room;
        target.data = Place(held, *parameters, held.data, size ? size : held.room, set);
        target.length = static_cast<SQLLEN *>(Place(held, *parameters, held.length, sizeof(SQLLEN), set));
        target.indicator = static_cast<SQLLEN *>(Place(held, *parameters, held.indicator, sizeof(SQLLEN), set));
        // A value that was sent in pieces has no buffer to come back to.
        if (target.length && (*target.length == SQL_DATA_AT_EXEC || *target.length <= SQL_LEN_DATA_AT_EXEC_OFFSET))
            continue;
        Progress progress;
        if (target.data)
            Deliver(CellOf(values[i].value), values[i].value.GetType(), target, progress, diagnostics);
    }
}

void Statement::CloseCursor()
{
    if (current)
        task.reset(); // when it has ended: what stands behind the rows is done all the same
    current.reset();
    answer.reset();
    outputs.clear();
    firstRow = -1;
    rowsInSet = 0;
    cellsRow = -1;
    dataColumn = 0;
}

const std::vector<ResultColumn> &Statement::Columns()
{
    static const std::vector<ResultColumn> none;
    if (current)
        return current->rows ? current->rows->Columns() : none;
    if (!prepared)
        throw Failure{"HY010", "Function sequence error"};
    if (!described) {
        std::vector<Parameter> values;
        for (std::size_t i = 1; i <= prepared->Markers(); ++i) {
            const Binding *binding = parameterTypes.Find(i);
            Parameter parameter;
            parameter.name = "@P" + std::to_string(i);
            parameter.type =
                binding ? TypeOf(binding->type, binding->size, binding->scale) : Type(TypeId::NVarChar, 4000);
            parameter.value = Value(parameter.type);
            values.push_back(std::move(parameter));
        }
        const std::lock_guard guard(link.running);
        link.Open();
        described = link.session->Describe(prepared->Text([](std::size_t) { return Template::Use::Input; }), values);
    }
    return *described;
}

const ResultColumn &Statement::Column(SQLUSMALLINT number)
{
    const auto &columns = Columns();
    if (columns.empty())
        throw Failure{"07005", "Prepared statement not a cursor-specification"};
    if (number < 1 || number > columns.size())
        throw Failure{"07009", "Invalid descriptor index"};
    return columns[number - 1];
}

Type Statement::ParameterType(SQLUSMALLINT number)
{
    if (!prepared || number < 1 || number > prepared->Markers())
        throw Failure{"07009", "Invalid descriptor index"};
    std::vector<std::string> names;
    for (std::size_t i = 1; i <= prepared->Markers(); ++i)
        names.push_back("@P" + std::to_string(i));
    const std::lock_guard guard(link.running);
    link.Open();
    const auto types =
        link.session->DescribeParameters(prepared->Text([](std::size_t) { return Template::Use::Input; }), names);
    const Type type = number <= types.size() ? types[number - 1].type : Type();
    return type.IsNull() ? Type(TypeId::VarChar, 8000) : type;
}

SQLLEN Statement::RowCount() const
{
    if (!current)
        return -1;
    if (current->rows)
        return cursorType == SQL_CURSOR_FORWARD_ONLY ? -1 : static_cast<SQLLEN>(RowTotal());
    return current->count;
}

} // namespace korvelsql
