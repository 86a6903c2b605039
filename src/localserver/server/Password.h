#pragma once

#include <string>
#include <string_view>

namespace korvelsql
{
// A salted digest that takes a while to compute, as text: "scrypt$14$8$1$salt$digest".
std::string DigestPassword(std::string_view password);

// The result of a check is remembered within the process, so that its later connections don't wait.
bool PasswordFits(std::string_view password, const std::string &digest);

} // namespace korvelsql
