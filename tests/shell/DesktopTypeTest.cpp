#include "support/TestFiles.h"

#include <QMimeDatabase>
#include <gmock/gmock.h>

namespace zelto {
namespace {

TEST(DesktopType, KnowsOurScenesByTheirFirstBytes)
{
    const test::TempHome home;
    const std::string description = test::ReadFile(test::DataFile("../../assets/desktop/zeltowin.xml"));
    test::WriteFile(home.File("mime/packages/zeltowin.xml"), description);
    test::WriteFile(home.File("strange.mdl"), "MDLXVERS, another program's model");
    const QByteArray dataHome = qgetenv("XDG_DATA_HOME");
    qputenv("XDG_DATA_HOME", home.Path().c_str());

    const auto typeOf = [&](const char* name) {
        return QMimeDatabase().mimeTypeForFile(home.File(name).c_str(), QMimeDatabase::MatchContent).name();
    };
    EXPECT_EQ(typeOf("MDL/ZeltoStart.mdl").toStdString(), "application/x-zelto-scene");
    EXPECT_EQ(typeOf("strange.mdl").toStdString(), "text/plain");
    qputenv("XDG_DATA_HOME", dataHome);
}

} // namespace
} // namespace zelto
