#include "localserver/values/FullText.h"

#include "localserver/values/Error.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <array>
#include <optional>
#include <sstream>
#include <unordered_set>

namespace korvelsql
{
namespace
{
constexpr std::string_view ignoredWords =
    "about after all also am an and another any are as at be because been before being between both but by came can come could did do does each else for from get got had has have he her here him himself his how if in into is it its just like make many me might more most much must my never no not now of on only or other our out over said same see should since so some still such take than that the their them then there these they this those through to too under up us use very want was way we well were what when where which while who will with would you your";

// Each line: a word and its forms that follow no rule.
constexpr std::array<std::string_view, 72> irregularForms = {
    "be am is are was were been being",
    "have has had having",
    "do does did done doing",
    "go goes went gone going",
    "man men",
    "woman women",
    "child children",
    "person people persons",
    "foot feet",
    "tooth teeth",
    "mouse mice",
    "life lives",
    "wife wives",
    "knife knives",
    "shelf shelves",
    "leaf leaves",
    "half halves",
    "analysis analyses",
    "criterion criteria",
    "begin begins began begun beginning",
    "bend bends bent bending",
    "bind binds bound binding",
    "break breaks broke broken breaking",
    "bring brings brought bringing",
    "build builds built building",
    "buy buys bought buying",
    "catch catches caught catching",
    "choose chooses chose chosen choosing",
    "come comes came coming",
    "deal deals dealt dealing",
    "draw draws drew drawn drawing",
    "drive drives drove driven driving",
    "eat eats ate eaten eating",
    "fall falls fell fallen falling",
    "feed feeds fed feeding",
    "feel feels felt feeling",
    "fight fights fought fighting",
    "find finds found finding",
    "fly flies flew flown flying",
    "get gets got gotten getting",
    "give gives gave given giving",
    "grind grinds ground grinding",
    "grow grows grew grown growing",
    "hold holds held holding",
    "keep keeps kept keeping",
    "know knows knew known knowing",
    "lay lays laid laying",
    "lead leads led leading",
    "leave leaves left leaving",
    "lend lends lent lending",
    "make makes made making",
    "mean means meant meaning",
    "meet meets met meeting",
    "pay pays paid paying",
    "ride rides rode ridden riding",
    "run runs ran running",
    "say says said saying",
    "sell sells sold selling",
    "send sends sent sending",
    "sing sings sang sung singing",
    "speak speaks spoke spoken speaking",
    "spend spends spent spending",
    "stand stands stood standing",
    "swim swims swam swum swimming",
    "take takes took taken taking",
    "teach teaches taught teaching",
    "tell tells told telling",
    "think thinks thought thinking",
    "wear wears wore worn wearing",
    "weave weaves wove woven weaving",
    "win wins won winning",
    "write writes wrote written writing",
};

std::vector<std::string> Split(std::string_view text)
{
    std::istringstream stream{std::string(text)};
    std::vector<std::string> words;
    for (std::string word; stream >> word;)
        words.push_back(word);
    return words;
}

bool IsVowel(char c)
{
    return std::string_view("aeiou").find(c) != std::string_view::npos;
}

bool HasVowel(std::string_view word)
{
    return std::ranges::any_of(word, [](char c) { return IsVowel(c) || c == 'y'; });
}

// "plan", "refer": one vowel between consonants at the end, so the last letter is doubled before -ed and -ing.
bool DoublesItsEnd(std::string_view word)
{
    const size_t n = word.size();
    if (n < 3 || IsVowel(word[n - 1]) || !IsVowel(word[n - 2]) || IsVowel(word[n - 3]))
        return false;
    const bool isShort = std::ranges::count_if(word, IsVowel) == 1;
    return isShort && std::string_view("wxy").find(word[n - 1]) == std::string_view::npos;
}

// What a word may be a form of; some of the answers are no words, which finds nothing and harms nobody.
std::vector<std::string> BaseWords(const std::string &word)
{
    std::vector<std::string> bases = {word};
    const auto add = [&](std::string base) {
        if (base.size() > 2 && HasVowel(base))
            bases.push_back(std::move(base));
    };
    const auto cut = [&](size_t count) { return word.substr(0, word.size() - count); };
    const auto stemOf = [&](std::string stem) {
        const size_t n = stem.size();
        if (n > 2 && stem[n - 1] == stem[n - 2] && !IsVowel(stem[n - 1]))
            add(stem.substr(0, n - 1)); // planned: plan
        if (!DoublesItsEnd(stem))
            add(stem);   // worked: work; but caring isn't of car
        add(stem + 'e'); // managed: manage
    };
    if (word.ends_with("ies") && word.size() > 4)
        add(cut(3) + 'y');
    else if (word.ends_with("es"))
        add(cut(2)), add(cut(1));
    else if (word.ends_with('s') && !word.ends_with("ss") && !word.ends_with("us"))
        add(cut(1));
    if (word.ends_with("ied") && word.size() > 4)
        add(cut(3) + 'y');
    else if (word.ends_with("ed") && word.size() > 4)
        stemOf(cut(2));
    if (word.ends_with("ing") && word.size() > 5)
        stemOf(cut(3));
    return bases;
}

void AddForms(const std::string &base, std::vector<std::string> &forms)
{
    const char last = base.back();
    const bool endsInY = last == 'y' && base.size() > 1 && !IsVowel(base[base.size() - 2]);
    const std::string without = base.substr(0, base.size() - 1);
    const bool hisses =
        last == 's' || last == 'x' || last == 'z' || last == 'o' || base.ends_with("ch") || base.ends_with("sh");
    forms.push_back(base);
    forms.push_back(endsInY ? without + "ies" : base + (hisses ? "es" : "s"));
    const std::string stem = DoublesItsEnd(base) ? base + last : base;
    forms.push_back(endsInY ? without + "ied" : last == 'e' ? base + "d" : stem + "ed");
    forms.push_back(last == 'e' && !base.ends_with("ee") ? without + "ing" : stem + "ing");
}

// ---- The condition of CONTAINS ----

std::string Quoted(std::string_view word)
{
    return "\"" + std::string(word) + "\"";
}

// The words of a text as the index cuts them.
std::vector<std::string> WordsOf(std::string_view text)
{
    std::vector<std::string> words(1);
    for (size_t at = 0; at < text.size();) {
        const char32_t c = NextCharacter(text, at);
        const bool isOfWord = c >= 0xC0 ? c != 0xD7 && c != 0xF7 && (c < 0x2000 || c >= 0x2C00)
                                        : (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z');
        if (isOfWord)
            AppendCharacter(words.back(), ToLower(c));
        else if (!words.back().empty())
            words.emplace_back();
    }
    if (words.back().empty())
        words.pop_back();
    return words;
}

constexpr std::string_view matchesNothing = "\"korvel0nothing0\"";

class ConditionParser
{
public:
    ConditionParser(std::string_view condition, const WordsWithPrefix &words, bool hasStoplist)
        : condition(condition), words(words), hasStoplist(hasStoplist)
    {
    }

    std::string Parse()
    {
        Advance();
        if (kind == Kind::End)
            throw Error(7645, "Null or empty full-text predicate.", 15);
        const std::string query = ParseOr();
        if (kind != Kind::End)
            Fail();
        return query;
    }

private:
    enum class Kind { End, Word, Phrase, Sign };

    [[noreturn]] void Fail() const
    {
        throw Error(7603,
                    "Syntax error in search condition, or empty or null full-text predicate '" +
                        std::string(condition) + "'.",
                    15);
    }

    void Advance()
    {
        while (at < condition.size() && static_cast<unsigned char>(condition[at]) <= ' ')
            at++;
        text.clear();
        if (at == condition.size()) {
            kind = Kind::End;
            return;
        }
        const char first = condition[at];
        if (first == '"') {
            const size_t end = condition.find('"', at + 1);
            if (end == std::string_view::npos)
                Fail();
            kind = Kind::Phrase;
            text = condition.substr(at + 1, end - at - 1);
            at = end + 1;
            return;
        }
        constexpr std::string_view signs = "()&|~!,";
        if (signs.find(first) != std::string_view::npos) {
            kind = Kind::Sign;
            text = first;
            at++;
            return;
        }
        kind = Kind::Word;
        const size_t end = std::min(condition.find_first_of(" \t\r\n\"()&|~!,", at), condition.size());
        text = condition.substr(at, end - at);
        at = end;
    }

    bool Is(std::string_view word) const { return kind == Kind::Word && Lower(text) == word; }
    bool IsSign(char sign) const { return kind == Kind::Sign && text[0] == sign; }
    bool Take(std::string_view word)
    {
        const bool found = Is(word) || (word.size() == 1 && kind == Kind::Sign && text == word);
        if (found)
            Advance();
        return found;
    }
    void Expect(std::string_view word)
    {
        if (!Take(word))
            Fail();
    }

    std::string ParseOr()
    {
        std::string query = ParseAnd();
        while (Take("or") || Take("|"))
            query += " OR " + ParseAnd();
        return "(" + query + ")";
    }

    std::string ParseAnd()
    {
        std::string query = ParseTerm();
        while (Take("and") || Take("&")) {
            const bool isNot = Take("not") || Take("!");
            query = "(" + query + (isNot ? " NOT " : " AND ") + ParseTerm() + ")";
        }
        return query;
    }

    std::string ParseTerm()
    {
        if (Take("(")) {
            if (++depth > 100) // no text may exhaust the stack
                Fail();
            std::string query = ParseOr();
            Expect(")");
            --depth;
            return query;
        }
        if (Is("formsof") && NextIsBracket())
            return ParseForms();
        if (Is("isabout") && NextIsBracket())
            return ParseWeighted();
        if (Is("near") && NextIsBracket())
            return ParseNear();
        if (kind != Kind::Phrase && (kind != Kind::Word || Is("and") || Is("or") || Is("not") || Is("near")))
            Fail();
        std::vector<std::string> phrases = {TakePhrase()};
        while (Take("near") || Take("~")) {
            if (kind != Kind::Phrase && kind != Kind::Word)
                Fail();
            phrases.push_back(TakePhrase());
        }
        return phrases.size() == 1 ? phrases[0] : Near(phrases, 50);
    }

    bool NextIsBracket() const
    {
        const size_t next = condition.find_first_not_of(" \t\r\n", at);
        return next != std::string_view::npos && condition[next] == '(';
    }

    static std::string Near(const std::vector<std::string> &phrases, int distance)
    {
        std::string query = "NEAR(";
        for (const std::string &phrase : phrases) {
            if (phrase == matchesNothing)
                return phrase;
            query += phrase + " ";
        }
        return query + ", " + std::to_string(distance) + ")";
    }

    // A word or phrase as FTS5 has it; a star at the end of a quoted one makes each word a beginning.
    std::string TakePhrase()
    {
        const bool isBeginning = kind == Kind::Phrase && text.ends_with('*');
        const std::string given = text;
        Advance();
        const std::vector<std::string> parts = WordsOf(given);
        if (hasStoplist && std::ranges::all_of(parts, IsIgnoredWord) && !isBeginning) {
            // C++ and C# are no ignored words, but nothing that the index knows.
            if (given.find_first_of("+#") != std::string::npos)
                return std::string(matchesNothing);
            throw Error(7619, "A clause of the query contained only ignored words.");
        }
        if (parts.empty())
            return std::string(matchesNothing);
        if (isBeginning && parts.size() > 1 && words)
            return Beginnings(parts);
        std::string phrase;
        for (const std::string &part : parts)
            phrase += (phrase.empty() ? "" : " ") + part;
        return Quoted(phrase) + (isBeginning ? " *" : "");
    }

    // FTS5 knows a beginning only at the end of a phrase: the words before it are looked up.
    std::string Beginnings(const std::vector<std::string> &parts) const
    {
        std::vector<std::string> phrases = {""};
        constexpr size_t most = 1000;
        for (size_t i = 0; i + 1 < parts.size(); i++) {
            std::vector<std::string> longer;
            for (const std::string &word : words(parts[i])) {
                for (const std::string &phrase : phrases)
                    longer.push_back(phrase + word + " ");
            }
            if (longer.size() > most)
                throw Error(7640, "The full-text condition has too many beginnings of words.");
            phrases = std::move(longer);
        }
        std::string query;
        for (const std::string &phrase : phrases)
            query += (query.empty() ? "" : " OR ") + Quoted(phrase + parts.back()) + " *";
        return query.empty() ? std::string(matchesNothing) : "(" + query + ")";
    }

    // FORMSOF(INFLECTIONAL, word, word ...); a thesaurus would have to be filled first, so THESAURUS finds the word
    // alone.
    std::string ParseForms()
    {
        Advance();
        Expect("(");
        const bool isInflectional = Is("inflectional");
        if (!isInflectional && !Is("thesaurus"))
            Fail();
        Advance();
        std::string query;
        while (Take(",")) {
            if (kind != Kind::Word && kind != Kind::Phrase)
                Fail();
            const std::vector<std::string> parts = WordsOf(text);
            if (isInflectional && parts.size() == 1) {
                for (const std::string &form : FormsOfWord(parts[0]))
                    query += (query.empty() ? "" : " OR ") + Quoted(form);
                Advance();
            } else {
                query += (query.empty() ? "" : " OR ") + TakePhrase();
            }
        }
        Expect(")");
        if (query.empty())
            Fail();
        return "(" + query + ")";
    }

    // ISABOUT(term WEIGHT(0.8), ...): weights change the rank alone.
    std::string ParseWeighted()
    {
        Advance();
        Expect("(");
        std::string query;
        do {
            query += (query.empty() ? "" : " OR ") + ParseTerm();
            if (Take("weight")) {
                Expect("(");
                Advance();
                Expect(")");
            }
        } while (Take(","));
        Expect(")");
        return "(" + query + ")";
    }

    // NEAR((term, term ...), distance) or NEAR(term, term ...)
    std::string ParseNear()
    {
        Advance();
        Expect("(");
        const bool hasList = Take("(");
        std::vector<std::string> phrases;
        do {
            if (kind != Kind::Phrase && kind != Kind::Word)
                Fail();
            phrases.push_back(TakePhrase());
        } while (Take(","));
        int distance = 100;
        if (hasList) {
            Expect(")");
            if (Take(",")) {
                if (!Is("max"))
                    distance = std::atoi(text.c_str());
                Advance();
            }
            if (Take(",") && !Take("false"))
                throw Error(7603, "NEAR with a fixed order of its words can't be searched for.", 15);
        }
        Expect(")");
        return Near(phrases, distance);
    }

    std::string_view condition;
    const WordsWithPrefix &words;
    bool hasStoplist;
    size_t at = 0;
    int depth = 0;
    Kind kind = Kind::End;
    std::string text;
};

} // namespace

std::string ContainsQuery(std::string_view condition, const WordsWithPrefix &words, bool hasStoplist)
{
    return ConditionParser(condition, words, hasStoplist).Parse();
}

std::string FreeTextQuery(std::string_view text, bool hasStoplist)
{
    std::string query;
    for (const std::string &word : WordsOf(text)) {
        if (hasStoplist && IsIgnoredWord(word))
            continue;
        for (const std::string &form : FormsOfWord(word))
            query += (query.empty() ? "" : " OR ") + Quoted(form);
    }
    if (query.empty())
        throw Error(7619, "A clause of the query contained only ignored words.");
    return query;
}

bool IsIgnoredWord(std::string_view word)
{
    static const auto words = [] {
        const std::vector<std::string> split = Split(ignoredWords);
        return std::unordered_set<std::string>(split.begin(), split.end());
    }();
    return word.size() < 2 || words.contains(Lower(word));
}

std::vector<std::string> FormsOfWord(std::string_view given)
{
    const std::string word = Lower(given);
    std::vector<std::string> forms = {word};
    const std::vector<std::string> bases = BaseWords(word);
    for (const std::string_view line : irregularForms) {
        const std::vector<std::string> group = Split(line);
        if (std::ranges::find(group, word) != group.end())
            forms.insert(forms.end(), group.begin(), group.end());
    }
    if (forms.size() == 1 && IsAscii(word)) {
        for (const std::string &base : bases)
            AddForms(base, forms);
    }
    std::ranges::sort(forms);
    forms.erase(std::ranges::unique(forms).begin(), forms.end());
    return forms;
}

std::string_view FullTextTokenizer()
{
    return "tokenize = 'unicode61 remove_diacritics 0'";
}

} // namespace korvelsql
