#pragma once

#include <exception>
#include <string>

namespace korvelsql
{
// An error as SQL Server reports it: number, severity, state and text.
class Error : public std::exception
{
public:
    Error(int number, std::string text, int severity = 16, int state = 1)
        : number(number), severity(severity), state(state), text(std::move(text))
    {
    }
    const char *what() const noexcept override { return text.c_str(); }

    int number;
    int severity;
    int state;
    std::string text;
};

} // namespace korvelsql
