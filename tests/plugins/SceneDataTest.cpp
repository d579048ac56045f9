#include "plugins/PluginFixture.h"
#include "support/DamagedCopies.h"

namespace zelto::test {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// Two plugins keep data. The first behaves as the test says; the second shows what became of the next block.
struct PluginData : PluginFixture {
    PluginData()
    {
        AddPlugin("first").AddScene("first-id", [this](ZeltoSceneTable& table) {
            table.DataSize = Entry([this](ZeltoObject object) {
                askedFor = object;
                return announced;
            });
            table.SaveData = Entry([this](ZeltoObject, ZeltoWriteFunction write, ZeltoStream stream) {
                return write(stream, "0123456789ab", written);
            });
            table.LoadData = Entry([this](int, ZeltoReadFunction read, ZeltoStream stream) {
                first.assign(asked, '?');
                return read(stream, first.data(), asked);
            });
        });
        ZeltoSceneTable& table = LoadScenePlugin();
        table.DataSize = [](ZeltoObject) { return 2; };
        table.SaveData = [](ZeltoObject, ZeltoWriteFunction write, ZeltoStream out) { return write(out, "hi", 2); };
        table.LoadData = Entry([this](int length, ZeltoReadFunction read, ZeltoStream stream) {
            second.resize(length);
            return read(stream, second.data(), length);
        });
    }

    std::string Saved()
    {
        EXPECT_TRUE(session.GetFiles().SaveScene(path));
        return ReadFile(path);
    }
    OpenResult Open(const std::string& bytes)
    {
        WriteFile(path, bytes);
        first = second = "";
        prompts.notices.clear();
        user.messages.clear();
        return session.GetFiles().OpenScene(path);
    }
    static std::string Replaced(std::string bytes, const std::string& from, const std::string& to)
    {
        for (size_t at = 0; (at = bytes.find(from, at)) != std::string::npos; at += to.size())
            bytes.replace(at, from.size(), to);
        return bytes;
    }

    const std::string path = folder.File("a.mdl");
    Object& cube = Create(ObjectType::Cube);
    int announced = 10, written = 10, asked = 10;
    std::string first, second;
    ZeltoObject askedFor = nullptr;
};

TEST_F(PluginData, IsStoredWithItsOwnersAndComesBack)
{
    const std::string bytes = Saved();
    EXPECT_THAT(bytes,
                HasSubstr("\314\5first\10first.so\14(c) Somebody\10Somebody\13example.org\11For tests\314\5scene"));
    EXPECT_THAT(bytes, HasSubstr("\335\314first-id\0\0\314scene-id\1\0\356"s));
    EXPECT_THAT(
        bytes, HasSubstr("\1first-id\12\0\0\0"s + "0123456789\317\337\357\377\1scene-id\2\0\0\0hi\317\337\357\377\0"s));
    EXPECT_EQ(Open(bytes), OpenResult::Opened);
    EXPECT_EQ(first + second, "0123456789hi");
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(PluginData, TravelsWithACopiedObject)
{
    const QByteArray copied = session.GetFiles().CopyObject(cube);
    EXPECT_EQ(askedFor, HandleOf(cube));
    session.GetFiles().PasteObject(copied);
    EXPECT_EQ(first, "0123456789");
}

TEST_F(PluginData, ABlockOfAnotherLengthThanAnnouncedLeavesNoTrace)
{
    announced = 0;
    const std::string without = Saved();
    announced = 10;
    for (const int amount : {12, 9}) {
        written = amount;
        EXPECT_EQ(Saved(), without);
    }
    EXPECT_THAT(prompts.notices, ElementsAre("wrote first.so", "wrote first.so"));
}

TEST_F(PluginData, ReadingAnotherAmountIsToldAndMayBeCorrected)
{
    const std::string bytes = Saved();
    const std::tuple<int, bool, std::string, OpenResult> cases[] = {
        {4, true, "0123hi", OpenResult::Opened},
        {12, true, "0123456789\0\0hi"s, OpenResult::Opened},
        {4, false, "0123", OpenResult::Damaged},
    };
    for (const auto& [amount, corrects, read, result] : cases) {
        asked = amount;
        prompts.corrects = corrects;
        EXPECT_EQ(Open(bytes), result);
        EXPECT_EQ(first + second, read);
        EXPECT_THAT(prompts.notices, ElementsAre("read first.so"));
    }
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("Incorrect number of bytes read")));
    EXPECT_EQ(Doc().GetScenePath(), "");
}

TEST_F(PluginData, AMissingPluginIsNamedOnOpenMergeAndPaste)
{
    const std::string copied = Replaced(session.GetFiles().CopyObject(cube).toStdString(), "first-id", "other-id");
    EXPECT_EQ(Open(Replaced(Saved(), "first-id", "other-id")), OpenResult::Damaged);
    EXPECT_EQ(Doc().GetScenePath(), "");
    EXPECT_EQ(first + second, "hi");
    EXPECT_TRUE(session.GetFiles().MergeScene(path));
    EXPECT_TRUE(session.GetFiles().PasteObject(QByteArray::fromStdString(copied)));
    EXPECT_THAT(prompts.notices, ElementsAre("missing first.so", "missing first.so", "missing first.so"));
    EXPECT_THAT(user.messages, IsEmpty());
    EXPECT_EQ(Doc().CountTopLevelObjects(), 3);
}

TEST_F(PluginData, AWrongLengthOrEndMarkIsDamage)
{
    const std::string bytes = Saved();
    const std::pair<std::string, std::string> damages[] = {{"first-id\12\0\0\0"s, "first-id\377\377\377\377"},
                                                           {"first-id\12\0\0\0"s, "first-id\0\0\0\177"s},
                                                           {"9\317", "9\316"}};
    for (const auto& [from, to] : damages) {
        EXPECT_EQ(Open(Replaced(bytes, from, to)), OpenResult::Damaged);
        EXPECT_EQ(first + second, "");
        EXPECT_THAT(user.messages, ElementsAre(HasSubstr("Incorrect number of bytes read")));
        EXPECT_FALSE(session.GetFiles().MergeScene(path));
        EXPECT_EQ(Doc().CountTopLevelObjects(), 1);
    }
}

TEST_F(PluginData, DamagedSectionsNeverHurt)
{
    ForEachDamagedCopy(session.GetFiles().CopyObject(cube).toStdString(), [&](const std::string& bytes) {
        session.GetFiles().NewScene();
        session.GetFiles().PasteObject(QByteArray::fromStdString(bytes));
        EXPECT_LE(second.size(), bytes.size() + 2);
    });
}

} // namespace
} // namespace zelto::test
