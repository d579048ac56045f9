#include "controls/commands/CommandList.h"
#include "controls/commands/CommandTable.h"
#include "foundation/UserInterface.h"
#include "shell/help/HelpTopics.h"
#include "support/TestFiles.h"

#include <QDir>
#include <QImageReader>
#include <QRegularExpression>

#include <gmock/gmock.h>
#include <map>

namespace zelto {
namespace {

struct Manual : testing::Test {
    Manual()
    {
        pages["index.html"] = Read("index.html");
        for (const QString& link : ValuesOf("href", pages["index.html"])) {
            if (link.endsWith(".html"))
                pages[link] = Read(link);
        }
    }

    QString Read(const QString& name) const
    {
        return QString::fromStdString(test::ReadFile(folder.filePath(name).toStdString()));
    }

    static QStringList ValuesOf(const QString& attribute, const QString& page)
    {
        QStringList values;
        for (const auto& match : QRegularExpression("\\b" + attribute + "=\"([^\"]*)\"").globalMatch(page))
            values << match.captured(1);
        return values;
    }

    bool Has(const QString& page, const QString& section) const
    {
        return pages.contains(page) && (section.isEmpty() || ValuesOf("id", pages.at(page)).count(section) == 1);
    }

    const test::TempHome home;
    const QDir folder{QString::fromStdString(home.File("help"))};
    std::map<QString, QString> pages;
};

TEST_F(Manual, EveryTopicLeadsToItsSection)
{
    std::vector<int> topics{static_cast<int>(HelpTopic::UserDefined), static_cast<int>(HelpTopic::MeshUV)};
    for (int topic = 0; topic <= static_cast<int>(HelpTopic::MaterialEditorOptions); ++topic)
        topics.push_back(topic);
    for (const int topic : topics)
        EXPECT_EQ(std::ranges::count(HelpPlaces(), static_cast<HelpTopic>(topic), &HelpPlace::topic), 1) << topic;
    for (const HelpPlace& place : HelpPlaces())
        EXPECT_TRUE(Has(place.page, place.anchor)) << place.page << '#' << place.anchor;
}

TEST_F(Manual, EveryLinkLeadsSomewhere)
{
    const QStringList madeAtStart{"../POVSCN/", "../Plugins/"};
    for (const auto& [name, page] : pages) {
        for (const QString& link : ValuesOf("href", page)) {
            const QString file = link.startsWith('#') ? name : link.section('#', 0, 0);
            EXPECT_TRUE(file.endsWith(".html") ? Has(file, link.section('#', 1))
                                               : folder.exists(file) || madeAtStart.contains(file))
                << qPrintable(name) << " links to " << qPrintable(link);
        }
    }
}

TEST_F(Manual, EveryPageLeadsToAllOthers)
{
    ASSERT_TRUE(pages.contains("tutorial.html"));
    for (const auto& [name, page] : pages) {
        const QStringList links = ValuesOf("href", page.left(page.indexOf("<h1")));
        for (const auto& other : pages)
            EXPECT_EQ(links.contains(other.first), other.first != name) << qPrintable(name + ", " + other.first);
    }
}

TEST_F(Manual, ThePicturesAreThoseThatThePagesShow)
{
    QStringList shown{"pictures/gallery-start.jpg"}; // only the start scene's thumbnail
    for (const auto& page : pages)
        shown << ValuesOf("src", page.second);
    for (const QString& picture : shown)
        EXPECT_FALSE(QImageReader(folder.filePath(picture)).read().isNull()) << qPrintable(picture);
    for (const QString& file : QDir(folder.filePath("pictures")).entryList(QDir::Files))
        EXPECT_TRUE(shown.contains("pictures/" + file)) << qPrintable(file) << " is shown nowhere";
}

TEST_F(Manual, TheListOfKeysHasEachCommandThatHasOne)
{
    CommandList keys;
    UserInterface nobody;
    ASSERT_TRUE(keys.LoadCommandList(home.File(""), nobody));
    const QString& page = pages.at("keys.html");
    const auto hasKey = [&](const CommandInfo& command) { return !keys.KeyText(command.id).isEmpty(); };
    EXPECT_EQ(page.count("<tr>"), std::ranges::count_if(AllCommands(), hasKey));
    EXPECT_THAT(page.toStdString(), testing::HasSubstr("<b>F12, Ctrl-Shift-S</b></td><td>Save the scene under a new"));
}

} // namespace
} // namespace zelto
