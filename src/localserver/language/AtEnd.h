// Work for the end of a block, however it is left: const AtEnd restore{[&] { scope = outer; }};
#pragma once

namespace korvelsql
{
template <class Work> struct AtEnd {
    Work work;
    ~AtEnd() { work(); }
};
template <class Work> AtEnd(Work) -> AtEnd<Work>;

} // namespace korvelsql
