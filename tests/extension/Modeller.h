/*
 * Loads the extension library with dlopen and drives it through the pointer table it hands out, as
 * the modeller would. The library posts a message to the window, the window's signal reaches Note,
 * and Note fetches the announced line through the same table. The table has to be filled before
 * any other call, so the Modeller constructor does that first.
 */
#pragma once

#include "extension/ZeltoCtrl.h"
#include "povray/render/MessageWindow.h"
#include "support/TestFiles.h"

#include <dlfcn.h>

#include <vector>

namespace zelto::test {

/// ZeltoCtrl loaded into this process, which has asked for nothing yet.
class LoadedLibrary {
public:
    LoadedLibrary() : m_library(dlopen(BuildFile(ZELTO_CTRL_FILE_NAME).c_str(), RTLD_NOW)) {}
    LoadedLibrary(const LoadedLibrary&) = delete;
    // As the base class destructor, this runs after the derived members are gone, so a Modeller's
    // window is destroyed before the library is unloaded.
    ~LoadedLibrary() { dlclose(m_library); }

    int GetPointers(int size = 548)
    {
        return reinterpret_cast<decltype(&ZeltoGetPointers)>(dlsym(m_library, "ZeltoGetPointers"))(size, &table);
    }

    ZeltoPointerBlock table{};

private:
    void* m_library;
};

/// This process in the modeller's role, with a window that notes what it receives.
class Modeller : public LoadedLibrary {
public:
    struct Received {
        std::uint32_t event;
        int argument;
        std::vector<std::uint8_t> line{};

        bool operator==(const Received&) const = default;
    };

    Modeller()
    {
        GetPointers();
        QObject::connect(&window, &MessageWindow::received, [this](const WindowMessage& message) { Note(message); });
    }

    int Get(int size = 8980) { return table.GetPOVRayState(table.Instance, size, &state); }
    /// A busy machine may miss the time limit of a single call.
    int GetPatiently()
    {
        int result = ZLT_NO_ANSWER;
        // Two results mean "try again"; any other ends the loop at once. After 1000 tries the last
        // result is returned as it is.
        for (int i = 0; i < 1000 && (result == ZLT_NO_ANSWER || result == ZLT_FLAG_NOT_RESET); ++i)
            result = Get();
        return result;
    }
    int Set(int size = 8980) { return table.SetPOVRayState(table.Instance, size, &state); }
    void Command(ZltCommand command)
    {
        const WindowToken token = window.GetToken();
        table.CommandZelto(table.Instance, command, &token);
    }

    POVRayState state{};
    MessageWindow window;
    std::vector<Received> received;
    bool releasesLines = true;

private:
    void Note(const WindowMessage& message)
    {
        // A message with another id is noted as event 0, with its lParam kept.
        received.push_back({message.id == 0xB08 ? message.wParam : 0, message.lParam});
        if (message.wParam != PostPixelLine)
            return;
        const std::uint8_t* line = nullptr;
        int count = 0;
        table.GetPixelLine(table.Instance, &line, &count);
        // Three bytes a pixel, copied before the line is given back below.
        received.back().line.assign(line, line + 3 * count);
        if (releasesLines)
            table.ResetPixelLine(table.Instance);
    }
};

} // namespace zelto::test
