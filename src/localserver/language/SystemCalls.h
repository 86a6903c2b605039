// The system procedures that belong to the language: sp_executesql, sp_rename, sp_addtype, sp_help ...
#pragma once

#include "localserver/language/Executor.h"

namespace korvelsql
{
class SystemCalls
{
public:
    explicit SystemCalls(Executor &executor) : executor(executor) {}
    // False when there is none of this name (in lower case).
    bool Run(const std::string &name, const std::string &database, std::vector<Parameter> &arguments, int &returned);

private:
    using Call = int (SystemCalls::*)(std::span<Value> values);
    struct Entry {
        std::string_view name;
        std::vector<std::string_view> parameters; // "?@name": may be missing
        Call call;
    };
    static const std::vector<Entry> &Entries();
    void ExecuteSql(std::vector<Parameter> &arguments);

    int AddType(std::span<Value> values);
    int DropType(std::span<Value> values);
    int RefreshView(std::span<Value> values);
    int Rename(std::span<Value> values);
    int HelpText(std::span<Value> values);
    int CheckIdentity(std::span<Value> values);
    int UpdateStatistics(std::span<Value> values);
    int UpdateAllStatistics(std::span<Value> values);
    void Analyze(const std::string &database, const std::string &what);
    int CheckDatabase(std::span<Value> values);
    int FullTextTable(std::span<Value> values);
    int FullTextColumn(std::span<Value> values);
    int Nothing(std::span<Value> values);

    Executor &executor;
    std::string database;
};

} // namespace korvelsql
