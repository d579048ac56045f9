/*
 * Checks how calls from a plugin's own threads reach the host's main thread. Worker threads use
 * CallHost, which waits for an answer, or RequestOfHost, which leaves a request, while the test
 * thread decides when the event loop runs. As long as it blocks on a future, no work can begin;
 * WaitUntil and Settle let it proceed. The shared counter tells how much work has run.
 */
#include "plugins/HostCall.h"
#include "plugins/PluginFixture.h"

#include <future>

namespace zelto::test {
namespace {

// The window is "busy" for as long as a test does not run the event loop.
struct PluginThreads : PluginFixture {
    template <class Call>
    static std::future<int> OnThread(Call call)
    {
        // Without the async policy the call could be deferred and run inside get() on the main
        // thread.
        return std::async(std::launch::async, call);
    }

    // The count doubles as the work's answer.
    const HostWork count = [this](PluginHost&) {
        EXPECT_TRUE(IsMainThread());
        return ++runs;
    };
    int runs = 0;
};

TEST_F(PluginThreads, EachCallRunsOnTheGuiThreadAndGetsItsOwnAnswer)
{
    std::atomic<int> ended = 0;
    std::vector<std::future<int>> threads;
    for (int own = 1; own <= 4; ++own) {
        threads.push_back(OnThread([&, own] {
            int answer = 0;
            do // a loaded machine may let the second pass
                answer = CallHost([&](PluginHost&) {
                    count(host);
                    return own;
                });
            while (answer == ZELTO_ERROR_NOT_NOW);
            ++ended;
            return answer;
        }));
    }
    // Calling get() first would block the main thread, which the workers need for their answers.
    ASSERT_TRUE(WaitUntil([&] { return ended == 4; }));
    for (int own = 1; own <= 4; ++own)
        EXPECT_EQ(threads[own - 1].get(), own);
    EXPECT_EQ(runs, 4);
}

TEST_F(PluginThreads, ACallThatCannotBeginIsWithdrawnAndARequestStays)
{
    auto call = OnThread([&] { return CallHost(count); });
    auto create = OnThread([&] { return RequestOfHost(HostRequest::Create, count); });
    auto select = OnThread([&] { return RequestOfHost(HostRequest::Select, count); });
    // Blocking here keeps the event loop still, so all three answers come before any work has run.
    EXPECT_EQ(call.get(), ZELTO_ERROR_NOT_NOW);
    EXPECT_EQ(create.get(), ZELTO_ERROR_NOT_NOW);
    EXPECT_EQ(select.get(), ZELTO_OK);
    EXPECT_EQ(runs, 0);
    ASSERT_TRUE(WaitUntil([&] { return runs >= 2; }));
    Settle();
    // The create and the select request ran, the plain call did not; settling first gives a stray
    // third run time to show.
    EXPECT_EQ(runs, 2);
}

TEST_F(PluginThreads, AnObjectComesAlthoughItsCreatorHasGivenUp)
{
    const ZeltoSceneTable& table = LoadScenePlugin();
    // Starts as a non-null address, so that the null found below must have been written by the
    // call.
    ZeltoObject made = &runs;
    EXPECT_EQ(OnThread([&] { return table.CreateSceneObject(ZELTO_TYPE_SPHERE, nullptr, &made); }).get(),
              ZELTO_ERROR_NOT_NOW);
    EXPECT_TRUE(WaitUntil([&] { return Doc().FindObjectByName("Sphere001"); }));
    EXPECT_EQ(made, nullptr);
}

TEST_F(PluginThreads, RequestsWaitForTheEndOfADrag)
{
    session.BeginLiveChange();
    OnThread([&] { return RequestOfHost(HostRequest::Update, count); }).wait();
    Settle();
    EXPECT_EQ(runs, 0);
    session.EndLiveChange();
    EXPECT_TRUE(WaitUntil([&] { return runs == 1; }));
}

TEST_F(PluginThreads, APluginCanWaitForItsThreadAtTheShutDown)
{
    auto waiting = OnThread([&] {
        // Repeats for as long as requests are accepted, and so ends when the host begins to refuse
        // them.
        while (RequestOfHost(HostRequest::Export, count) == ZELTO_OK) {
        }
        return 0;
    });
    int late = 0;
    LoadScenePlugin().OnEvent = Entry([&](ZeltoObject, int) {
        late = OnThread([&] { return RequestOfHost(HostRequest::Render, count); }).get();
        // Would hang the shutdown if the host still accepted requests while it tells its plugins.
        return waiting.get();
    });
    host.ShutDown();
    Settle();
    EXPECT_EQ(late, ZELTO_ERROR_NOT_NOW);
    EXPECT_EQ(runs, 0);
}

TEST_F(PluginThreads, NoExceptionReachesThePlugin)
{
    EXPECT_EQ(CallHost([](PluginHost&) -> int { throw std::bad_alloc(); }), ZELTO_ERROR_FAILED);
}

} // namespace
} // namespace zelto::test
