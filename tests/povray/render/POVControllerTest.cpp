/*
 * Runs controllers against a fake host or none at all and checks the result code of each request.
 * Controllers made from the same options and engine share one binding to the host, which lasts
 * until the last of them is gone. The tests then cover refused requests, failed launches and a
 * render that does not stop.
 */
#include "povray/render/POVController.h"

#include "foundation/settings/GlobalState.h"
#include "povray/render/EngineProcess.h"
#include "support/FakeHost.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

class Controller : public testing::Test {
protected:
    // Must be declared before the options, whose initializer already asks for its path.
    const TempFolder home;
    GlobalState options{home.Path(), BuildFile("ZeltoWin")};
    EngineProcess engine;
    bool busy = false;
};

TEST_F(Controller, AllShareOneBindingThatGoesWithTheLast)
{
    FakeHost host;
    {
        // The optional lets the first controller end while the second lives on, which must leave
        // the connection in place.
        std::optional<POVController> first(std::in_place, options, engine);
        POVController second(options, engine);
        first.reset();
        EXPECT_EQ(second.GetRenderState(busy), PovResult::Success);
        EXPECT_EQ(host.Do("select 1"), "POV-Ray and Zelto are connected. (2)");
    }
    EXPECT_EQ(host.Do("select 1"), "Zelto is not running. (1)");
    // A controller made after the last one went has to set up the binding anew.
    EXPECT_TRUE(POVController(options, engine).IsReady());
}

TEST_F(Controller, WithoutTheLibraryEverythingAnswersNotReady)
{
    options.ExecutablePath = home.File("ZeltoWin");
    POVController controller(options, engine);
    EXPECT_FALSE(controller.ReadState());
    EXPECT_EQ(controller.GetRenderState(busy), PovResult::NotReady);
    EXPECT_EQ(controller.StopRender(), PovResult::NotReady);
    EXPECT_EQ(controller.StartRender(1, "a.ini"), PovResult::NotReady);
    EXPECT_TRUE(controller.GetPixelLine().empty());
}

TEST_F(Controller, ARequestThatCannotBeMadeStartsNothing)
{
    FakeHost host;
    POVController controller(options, engine);
    EXPECT_EQ(controller.StartRender(1, std::string(256, 'p')), PovResult::RequestTooLong);
    EXPECT_THAT(controller.GetErrorText(PovAttempt::StartRender), testing::HasSubstr("shorter name"));
    host.Do("select 0");
    EXPECT_EQ(controller.StartRender(1, "a.ini"), PovResult::Disabled);
    EXPECT_EQ(controller.GetErrorText(PovAttempt::StartRender),
              "An unexpected error occurred while trying to start POV-Ray rendering. (Code 5)");
    // Neither the overlong name nor the disabled host may leave a service behind.
    EXPECT_EQ(host.Do("services"), "");
}

TEST_F(Controller, LaunchingFailsWithoutAProgramThatAnswers)
{
    POVController controller(options, engine);
    // The path changes after the controller was built, so it has to be read at each launch.
    options.POVRayEXE = home.File("none");
    EXPECT_EQ(controller.LaunchPOVRay(), PovResult::NotCreated);
    // This program starts but exits at once without answering, which gives a different result from
    // one that cannot be started.
    options.POVRayEXE = "/bin/true";
    EXPECT_EQ(controller.LaunchPOVRay(), PovResult::NotLoaded);
}

TEST_F(Controller, APOVRayThatNeverStopsIsGivenUpWhileEventsGoOn)
{
    FakeHost host;
    host.Do("stubborn a.pov");
    POVController controller(options, engine);
    bool served = false;
    // The timer fires only if StopRender handles events while it waits, and it must find the
    // controller waiting at that moment.
    QTimer::singleShot(0, &engine, [&] { served = controller.IsWaiting(); });

    EXPECT_EQ(controller.StopRender(), PovResult::DidNotStop);
    EXPECT_TRUE(served);
}

} // namespace
} // namespace zelto::test
