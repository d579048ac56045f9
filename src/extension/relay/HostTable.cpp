// The entries that POV-Ray's window calls, in its process.

#include "extension/link/FixedText.h"
#include "extension/menu/ExtensionMenu.h"
#include "extension/menu/ShowError.h"
#include "extension/relay/ExtInstanceData.h"
#include "extension/relay/ExtensionSettings.h"
#include "extension/relay/Library.h"
#include "extension/relay/TraceFile.h"

#include <cerrno>
#include <cmath>

namespace zelto {
namespace {

// Only the hundreds have to agree with the host's GuiVersion: 101 / 100 is 1, so a host that
// reports 100 to 199 is accepted and 200 is refused.
constexpr std::uint32_t kExtensionVersion = 101;

constexpr char kCertification[] =
    "This GUI extension is made and supported by its author, not by the POV-Team. It passes rendered lines to the "
    "Zelto modeller and carries its requests to start and stop a render. It does not hide that POV-Ray does the "
    "rendering, does not change what POV-Ray renders, and shows no advertising. Please address all questions about "
    "it to its own author alone.";
// The size counts the terminating zero, so the text has 353 characters; an edit that changes its
// length stops the build here.
static_assert(sizeof kCertification == 354);

void ShowInitError(std::string_view reason)
{
    ShowError(fmt::format(
        "{}\n\nDo not contact the POV-Team about this error. Contact the author of this extension - \n\n\t{} <{}>",
        reason, kAuthor, kAuthorEmail));
}

// Returns 1 when the extension is ready and 0 when it refuses to work with this host. The size is
// compared before any field of the block is read, as the fields of another layout would be
// misread.
int POVInit(void* instanceData, int size, GuiExtInitBlock* block)
{
    ExtTraceLog("POVDLL: Entering POVInit()\n");
    if (size != sizeof(GuiExtInitBlock)) {
        ShowInitError("DataType Error (probable version error)");
        return 0;
    }
    if (block->GuiVersion / 100 != kExtensionVersion / 100) {
        ShowInitError("Version Error\n\nThis GUI extension cannot be used with this version of POV-Ray for Windows");
        return 0;
    }
    ExtTraceLog("POVDLL: Gui Version  {}\n", block->GuiVersion);
    ExtTraceLog("POVDLL: DLL Version  {}\n", block->ExtensionVersion);

    auto& instance = *static_cast<ExtInstanceData*>(instanceData);
    instance.hWnd = block->MainWindow;
    instance.HostService = block->HostService;
    block->Name = kExtensionName;
    // Put drops the pixels of the callback that is not agreed on here, so a host that offers both
    // does not have its pixels relayed twice.
    if (block->GuiVersion >= GUIEXT_VERSION_FLOAT_PIXELS) {
        Shared().UseAssignPixel = 1;
        ExtTraceLog("POVDLL: Using the AssignPixel function\n");
    }
    block->ExtensionVersion = kExtensionVersion;
    ExtTraceLog("POVDLL: DLL Version set to {}\n", kExtensionVersion);
    block->Author = kAuthor;
    block->AuthorEmail = kAuthorEmail;
    WriteField(block->Certification, kCertification);

    block->Menu = CreateExtensionMenu(block->FirstMenuId, instance.Enabled);
    if (!block->Menu) {
        ShowInitError(fmt::format("CreateMenu failed, code = {:08x}", ENOTSUP));
        return 0;
    }
    ExtTraceLog("POVDLL: Leaving POVInit()\n");
    // Comes last, because SecondaryThread polls this word and may call HostService as soon as it
    // is set; the pointer must be stored by then.
    Shared().PovReady = 1;
    return 1;
}

// The order matters. Closing the relay first frees a render thread that waits for the modeller;
// otherwise the server's destructor, which waits for all renders to end, could hang. The instance
// goes only after the server, whose threads use it.
void POVDestroyInstance(GuiExtRecord* record)
{
    ExtTraceLog("POVDLL: POVDestroyInstance\n");
    DestroyExtensionMenu(record->Menu);

    ExtInstanceData* instance = &ExtInstanceData::Of(record);
    instance->relay.Close();
    instance->server.reset();
    delete instance;

    Section().Leave(SharedSection::Role::Pov);
    ExtTraceLog("POVDLL: POV-Ray is releasing the DLL.\n");
}

// Passes on the start and the end of a render and ignores other events; for a stop, the argument
// is handed on as the exit code.
int EventFromPOV(GuiExtRecord* record, int event, int argument)
{
    ExtInstanceData& instance = ExtInstanceData::Of(record);
    if (instance.Enabled && event == GUIEXT_START_RENDERING)
        instance.relay.RenderStarted();
    else if (instance.Enabled && event == GUIEXT_STOP_RENDERING)
        instance.relay.RenderStopped(argument);
    return 0;
}

void POVDisplayPlot(GuiExtRecord* record, int x, int y, int red, int green, int blue, int /*alpha*/)
{
    ExtInstanceData& instance = ExtInstanceData::Of(record);
    if (instance.Enabled) {
        instance.relay.Put(PixelRelay::Callback::DisplayPlot, x, y,
                           {std::uint8_t(red), std::uint8_t(green), std::uint8_t(blue)});
    }
}

/// The low byte of floor(255 × value).
std::uint8_t ToByte(float value)
{
    constexpr float kLargest = 1e6f; // beyond it, and for NaN, the conversion to int is not defined
    // A comparison with NaN is false, so the negated form also catches NaN, where a plain >= would
    // let it through.
    if (!(std::abs(value) < kLargest))
        return 0;
    const double scaled = value * 255.0;
    const int truncated = int(scaled);
    // The conversion to int rounds towards zero, so a negative fraction needs one less to give the
    // floor: -0.5 becomes -127.5, then -127, then -128, whose low byte is 128. For 0.5 nothing is
    // subtracted and the result is 127. Values above 1 wrap round: 2.0 gives 510, stored as 254.
    return std::uint8_t(truncated - (scaled < truncated));
}

void AssignPixel(GuiExtRecord* record, int x, int y, const float* color)
{
    ExtInstanceData& instance = ExtInstanceData::Of(record);
    if (instance.Enabled) {
        instance.relay.Put(PixelRelay::Callback::AssignPixel, x, y,
                           {ToByte(color[0]), ToByte(color[1]), ToByte(color[2])});
    }
}

} // namespace
} // namespace zelto

// Fills the host's table and creates the instance that the other entries work on; returns 0 on
// refusal. Asking for the module uses up this process's single turn, so a call that then fails on
// the size cannot be repeated.
int PovGuiExtensionGetPointers(int size, GuiExtPointerBlock* table)
{
    using namespace zelto;

    ExtTraceLog("POVDLL:Entering PovGuiExtensionGetPointers .\n");
    const std::uint32_t module = TakeInitialInstance();
    if (module == 0) {
        ExtTraceLog("POVDLL:InitialInstance is NULL in GetGuiExt!\n");
        return 0;
    }
    Shared().PovModule = module;
    if (size != sizeof(GuiExtPointerBlock)) {
        ExtTraceLog("POVDLL:PointerBlock has invalid size ! (Probable version error) Size was {}, expected {}\n", size,
                    sizeof(GuiExtPointerBlock));
        return 0;
    }

    table->POVInit = POVInit;
    table->POVDestroyInstance = POVDestroyInstance;
    table->MenuSelect = MenuSelect;
    table->POVMenuTip = POVMenuTip;
    table->EventFromPOV = EventFromPOV;
    table->POVDisplayPlot = POVDisplayPlot;
    table->AssignPixel = AssignPixel;
    table->Signature = GUIEXT_SIGNATURE;

    auto* instance = new (std::nothrow) ExtInstanceData(Section());
    if (!instance) {
        ExtTraceLog("POVDLL:Cannot allocate instance data\n");
        return 0;
    }
    instance->Enabled = ReadExtensionEnabled();
    instance->hInst = module;
    // The modeller's process cannot see the instance, so the setting is mirrored in shared memory,
    // where CheckStateCall reads it.
    Shared().ExtEnabled = instance->Enabled;
    Section().Enter(SharedSection::Role::Pov);
    table->InstanceData = instance;

    // Only the caller that finds 0 here starts a server. The module serves merely as a mark that
    // is not 0, which was checked above; SecondaryThread puts the 0 back when it exits.
    if (std::uint32_t none = 0; Shared().SecondaryThreadHandle.compare_exchange_strong(none, module)) {
        ExtTraceLog("POVDLL:Starting secondary thread.\n");
        instance->server.emplace(*instance);
        ExtTraceLog("POVDLL:Thread2 started.\n");
    }
    ExtTraceLog("POVDLL:Leaving PovGuiExtensionGetPointers.\n");
    return 1;
}
