#include "foundation/text/Text.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace zelto {
namespace {

TEST(Text, NamesBecomeIdentifiers)
{
    const std::pair<const char*, const char*> cases[] = {
        {"1st Box", "B1st_Box"}, {"A+B", "APB"},   {"Größe", "Groesse"}, {"a@(b)", "aatCbD"},
        {"é\tΩ", "xE9x09x3A9"},  {"a^b", "ax5Eb"}, {"\"};", "qDe"},      {"", ""}};
    for (const auto& [name, identifier] : cases)
        EXPECT_EQ(MakePOVIdentifier(name), identifier);

    for (char c = 1; c > 0 && c < 127; ++c) {
        const std::string identifier = MakePOVIdentifier({&c, 1});
        EXPECT_TRUE(std::ranges::all_of(identifier, [](char letter) { return std::isalnum(letter) || letter == '_'; }))
            << c;
    }
}

TEST(Text, TokensCountFromOneAndRunsOfSeparatorsOnce)
{
    EXPECT_EQ(GetToken(2, ";a;, b;", ";,"), " b");
    EXPECT_EQ(GetToken(3, ";a;, b;", ";,"), std::nullopt);
    EXPECT_EQ(GetToken(0, "a", ";"), std::nullopt);
    EXPECT_EQ(GetToken(2, std::string(511, 'a') + ";b", ";"), std::nullopt);
}

TEST(Text, CaseIsIgnoredForUmlautsToo)
{
    const std::set<std::string, LessNoCase> names{"Äpfel", "äPFEL", "birne", "Apfel"};
    EXPECT_EQ(names.size(), 3u);
    EXPECT_EQ(*names.begin(), "Apfel");
}

} // namespace
} // namespace zelto
