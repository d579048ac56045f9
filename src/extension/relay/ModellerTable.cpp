// The entries that the modeller calls. They run in its process and only touch the shared memory.

#include "extension/link/FixedText.h"
#include "extension/menu/ShowError.h"
#include "extension/relay/Library.h"
#include "extension/relay/TraceFile.h"

#include <thread>

namespace zelto {
namespace {

constexpr std::chrono::milliseconds kPollStep(1);
constexpr std::chrono::milliseconds kGetLimit(70);
constexpr std::chrono::milliseconds kSetLimit(320);

/// How the trace tells of a call that reads or writes the state.
struct StateCall {
    const char* name;
    // Closes the trace line of a refusal; it has no effect on the result.
    const char* refusalEnd;
};
constexpr StateCall kGetCall{"GetPOVRayState", ""};
constexpr StateCall kSetCall{"SetPOVRayState", "!"};

void ShowMismatch(const char* kind)
{
    ShowError(fmt::format("{} Error:\nThe Zelto Communications DLL cannot be used with this\nversion of Zelto for "
                          "Windows\n\nCheck for a newer version at {}",
                          kind, kWebPage));
}

// The instance is only a token: the address that ZeltoGetPointers put into the table. Each entry
// compares it before doing its work, and a foreign pointer is never read through.
bool IsOurs(const void* instance)
{
    if (instance == &Shared().ZeltoBlock)
        return true;
    ExtTraceLog("ZltDLL: Not our Instance Data address!\n");
    return false;
}

// Callers take a result other than zero as a refusal and return it at once, so ZLT_DONE has to be
// zero. The size comes last: a wrong one shows a message box only when POV-Ray is loaded and the
// extension enabled.
ZltResult CheckStateCall(const StateCall& call, int size)
{
    // Done before the count is read, so that a host that died without leaving is not taken for a
    // loaded one.
    Section().ClearDeadOwners();
    if (Shared().PovCount == 0) {
        ExtTraceLog("ZltDLL<< {} : POV-Ray not loaded{}\n", call.name, call.refusalEnd);
        return ZLT_POVRAY_NOT_LOADED;
    }
    if (!Shared().ExtEnabled) {
        ExtTraceLog("ZltDLL<< {} : Extension disabled{}\n", call.name, call.refusalEnd);
        return ZLT_DISABLED;
    }
    if (size != sizeof(POVRayState)) {
        ShowMismatch("Datatype");
        return ZLT_WRONG_SIZE;
    }
    return ZLT_DONE;
}

ZltResult Conclude(const StateCall& call, ZltResult result, const char* text)
{
    ExtTraceLog("ZltDLL<< {} : {}\n", call.name, text);
    return result;
}

// The flag is raised before the event. In the other order the server could take the event, find
// the flag clear and leave the request until its next sweep of all flags, after up to two seconds
// without an event.
void Request(SharedWord& flag, RequestEvent event)
{
    flag = 1;
    Section().Events().Signal(event);
}

bool WaitFor(const SharedWord& done, std::chrono::milliseconds limit)
{
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!done && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(kPollStep);
    // Reads the word once more, so an answer that arrives just as the limit passes still counts.
    return done;
}

void CopyIfItFits(char (&field)[ZLT_TEXT_SIZE], std::string_view text)
{
    // The strict comparison leaves room for the terminating zero. A longer text is dropped whole
    // rather than cut, and its field stays empty because CopyOut has cleared the state.
    if (text.size() < sizeof field)
        WriteField(field, text);
}

void CopyOut(const GuiExtVariables& variables, POVRayState& state)
{
    state = {};
    CopyIfItFits(state.Request, ReadField(variables.Request));
    CopyIfItFits(state.Picture, ReadField(variables.Picture));
    CopyIfItFits(state.SpareText, ReadField(variables.SpareText));
    state.Busy = variables.Busy;
    state.ExitCode = variables.ExitCode;
    state.SpareWord = variables.SpareWord;
    // The count is handed over as the host gave it; only the copying below stops at
    // ZLT_MAX_MESSAGES.
    state.MessageCount = variables.MessageCount;
    for (std::uint32_t i = 0; i < state.MessageCount && i < ZLT_MAX_MESSAGES; ++i)
        CopyIfItFits(state.Messages[i], ReadField(variables.Messages[i]));
}

// Only the three texts travel to the host; the busy mark, exit code and messages are left alone.
// Unlike CopyOut, this cuts a long text to ZLT_TEXT_SIZE - 1 characters, which leaves room for the
// terminating zero.
void CopyIn(const POVRayState& state, GuiExtVariables& variables)
{
    constexpr std::size_t kLongest = ZLT_TEXT_SIZE - 1;
    WriteField(variables.Request, ReadField(state.Request).substr(0, kLongest));
    WriteField(variables.Picture, ReadField(state.Picture).substr(0, kLongest));
    WriteField(variables.SpareText, ReadField(state.SpareText).substr(0, kLongest));
}

int InitZeltoDLL(void* instance, int size, ZltInitInfo* info)
{
    if (!IsOurs(instance))
        return 0;
    ExtTraceLog("Zelto Communications DLL: InitZelto\n");
    if (size != sizeof(ZltInitInfo)) {
        ShowMismatch("Datatype");
        return 0;
    }
    if (info->InterfaceVersion / 100 != ZLT_INTERFACE_VERSION / 100) {
        ShowMismatch("Version");
        return 0;
    }

    SharedInitInfo& block = Shared().ZeltoBlock;
    // From here on PixelRelay::Target finds the window, and lines and render events can be sent to
    // it.
    block.Window = info->Window;
    block.InterfaceVersion = info->InterfaceVersion;
    block.Module = info->Module;
    ExtTraceLog("ZltDLL{} Inited the DLL. Instance: 0x{:08X}  Window  : 0x{:08X}  Interface: {}\n",
                ReadField(info->Name), info->Module, info->Window, info->InterfaceVersion);
    info->LibraryVersion = ZLT_INTERFACE_VERSION;
    return 1;
}

int ReleaseZeltoDLL(void* instance)
{
    if (!IsOurs(instance))
        return 0;
    SharedInitInfo& block = Shared().ZeltoBlock;
    ExtTraceLog("ZltDLL: Zelto is releasing the DLL.  Instance: 0x{:08X}  Window   : 0x{:08X}  Interface: {}\n",
                block.Module.load(), block.Window.load(), block.InterfaceVersion.load());
    Section().Leave(SharedSection::Role::Zelto);
    // A render thread that waits for its line to be taken sees the 0 and goes on.
    Shared().PixelCount = 0;
    block.Clear();
    return 1;
}

// Hands out a pointer into the shared memory, not a copy. The count is in pixels of three bytes
// each. The result is 0 in either case, and for a foreign instance both outputs stay as they were.
int GetPixelLine(void* instance, const std::uint8_t** line, int* count)
{
    if (IsOurs(instance)) {
        *line = Shared().PixelLine;
        *count = int(Shared().PixelCount);
    }
    return 0;
}

// This is the modeller's receipt for a line: WaitUntilLineIsTaken holds the render until the count
// is 0. After it the relay clears the buffer, so the line must have been copied or drawn before.
int ResetPixelLine(void* instance)
{
    if (IsOurs(instance))
        Shared().PixelCount = 0;
    return 0;
}

// GetExternal asks and GetDone answers. After a timeout GetExternal stays raised, so ServeGet may
// still answer later; the next call then returns that answer at once, with values from before that
// call.
int GetPOVRayState(void* instance, int size, POVRayState* state)
{
    if (!IsOurs(instance))
        return 0;
    ExtTraceLog("ZltDLL>> GetPOVRayState\n");
    if (const ZltResult refusal = CheckStateCall(kGetCall, size))
        return refusal;

    // An answer that came too late for the last call is taken without asking again.
    ZeltoCtrlShared& shared = Shared();
    if (!shared.GetDone) {
        Request(shared.GetExternal, RequestEvent::Get);
        ExtTraceLog("ZltDLL  GetPOVRayState : Waiting for Data\n");
        if (!WaitFor(shared.GetDone, kGetLimit))
            return Conclude(kGetCall, ZLT_NO_ANSWER, "Data not returned!");
    }
    shared.GetDone = 0;
    // ServeGet lowers this flag before it raises GetDone, so after a normal exchange it is clear
    // here.
    if (shared.GetExternal)
        return Conclude(kGetCall, ZLT_FLAG_NOT_RESET, "Flag not reset!");
    CopyOut(shared.PovVars, *state);
    return Conclude(kGetCall, ZLT_DONE, "Success!");
}

int SetPOVRayState(void* instance, int size, const POVRayState* state)
{
    if (!IsOurs(instance))
        return 0;
    ExtTraceLog("ZltDLL>> SetPOVRayState!\n");
    if (const ZltResult refusal = CheckStateCall(kSetCall, size))
        return refusal;

    ZeltoCtrlShared& shared = Shared();
    CopyIn(*state, shared.PovVars);
    shared.ZeltoBlock.Window = state->Window;
    // A mark left by an earlier call that timed out has to go, or WaitFor would return at once,
    // before the new values reach the host.
    shared.SetDone = 0;
    Request(shared.SetExternal, RequestEvent::Set);
    ExtTraceLog("ZltDLL   SetPOVRayState : Waiting for DataSent\n");
    if (!WaitFor(shared.SetDone, kSetLimit))
        return Conclude(kSetCall, ZLT_NO_ANSWER, "Data not sent!");
    if (shared.SetExternal)
        return Conclude(kSetCall, ZLT_FLAG_NOT_RESET, "Flag not reset!");
    return Conclude(kSetCall, ZLT_DONE, "Success!");
}

// Raises flags and returns without waiting for POV-Ray's side. The result is 0 for every command,
// also for an unknown one, which changes nothing.
int CommandZelto(void* instance, int command, const std::uint32_t* argument)
{
    if (!IsOurs(instance))
        return 0;
    ExtTraceLog("ZltDLL>> CommandZelto\n");
    ZeltoCtrlShared& shared = Shared();
    switch (command) {
    case ZLT_STOP_RENDER:
        ExtTraceLog("ZltDLL>> CommandZelto: Set Stop Render flag!\n");
        Request(shared.StopVar, RequestEvent::Stop);
        break;
    case ZLT_START_RENDER:
        ExtTraceLog("ZltDLL>> CommandZelto: Set Start Render flag!\n");
        Request(shared.StartVar, RequestEvent::Start);
        break;
    case ZLT_SUSPEND_RELAY:
        shared.RelaySuspended = 1;
        shared.ZeltoBlock.Window = 0;
        break;
    case ZLT_RESUME_RELAY:
        // The window is stored before the relay is let go, so the first line finds its target.
        // Without an argument the window is 0: pixels are still collected, but no message is sent.
        shared.ZeltoBlock.Window = argument ? *argument : 0;
        shared.RelaySuspended = 0;
        break;
    // Gives up a request that timed out, so that the next GetPOVRayState asks afresh instead of
    // taking a late answer.
    case ZLT_FORGET_GET:
        shared.GetDone = 0;
        shared.GetExternal = 0;
        break;
    }
    ExtTraceLog("ZltDLL<< CommandZelto\n");
    return 0;
}

} // namespace
} // namespace zelto

int ZeltoGetPointers(int size, ZeltoPointerBlock* table)
{
    using namespace zelto;

    ExtTraceLog("ZltDLL>> ZeltoGetPointers\n");
    const std::uint32_t module = TakeInitialInstance();
    if (module == 0) {
        ExtTraceLog("ZltDLLInitialInstance is NULL in GetZeltoPtrs!\n");
        return 0;
    }
    Shared().ZeltoModule = module;
    if (size != sizeof(ZeltoPointerBlock)) {
        ShowError(fmt::format(
            "PointerBlock has invalid size ! (Probable version error)\n\nCheck for a newer version at {}\n", kWebPage));
        return 0;
    }

    // Comes after the size check, so a refused caller does not count as a modeller.
    Section().Enter(SharedSection::Role::Zelto);
    table->InitZeltoDLL = InitZeltoDLL;
    table->ReleaseZeltoDLL = ReleaseZeltoDLL;
    table->GetPixelLine = GetPixelLine;
    table->ResetPixelLine = ResetPixelLine;
    table->GetPOVRayState = GetPOVRayState;
    table->SetPOVRayState = SetPOVRayState;
    table->CommandZelto = CommandZelto;
    table->Magic = ZLT_MAGIC;
    table->Instance = &Shared().ZeltoBlock;
    return 1;
}
