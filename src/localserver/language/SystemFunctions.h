// The functions that ask the catalogue or the session: OBJECT_ID, USER_NAME, ERROR_MESSAGE, @@ROWCOUNT ...
#pragma once

#include "localserver/values/Value.h"

#include <span>
#include <string_view>
#include <vector>

namespace korvelsql
{
class Executor;

struct SystemFunction {
    std::string_view name; // in upper case; of a global variable with its @@
    Type type;
    std::vector<Type> arguments;
    std::size_t required; // how many of them must be given
    Value (*compute)(Executor &executor, std::span<const Value> arguments);
};

// Its place in the table is the number by which SQL for SQLite names it: "korvel_system"(number, ...).
int FindSystemFunction(std::string_view name); // -1: no such function
const SystemFunction &SystemFunctionAt(int number);

} // namespace korvelsql
