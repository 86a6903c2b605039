// Stands in for what the language and the values don't define yet, so that everything links. Goes with their bodies.
#include <cstdlib>

extern "C" {
[[gnu::weak]] void _ZN9korvelsql14RegisterValuesEP7sqlite3RNS_8SettingsE() {}
[[gnu::weak]] void _ZN9korvelsql7SessionC1ERNS_10ConnectionE()
{
    std::abort();
}
[[gnu::weak]] void _ZN9korvelsql7SessionD1Ev() {}
[[gnu::weak]] int
_ZN9korvelsql7Session3RunESt17basic_string_viewIcSt11char_traitsIcEESt4spanINS_9ParameterELm18446744073709551615EERNS_7ResultsE()
{
    std::abort();
}

[[gnu::weak]] void
_ZN9korvelsql7Session18DescribeParametersESt17basic_string_viewIcSt11char_traitsIcEESt4spanIKNSt7__cxx1112basic_stringIcS3_SaIcEEELm18446744073709551615EE()
{
    std::abort();
}
[[gnu::weak]] void _ZN9korvelsql7Session5ResetEv()
{
    std::abort();
}
[[gnu::weak]] void
_ZN9korvelsql7Session8DescribeESt17basic_string_viewIcSt11char_traitsIcEESt4spanIKNS_9ParameterELm18446744073709551615EE()
{
    std::abort();
}
[[gnu::weak]] int _ZNK9korvelsql7Session16OpenTransactionsEv()
{
    std::abort();
}
}
