/*
 * Opens a shared library, takes its table of functions and forwards menu choices, pixels and the
 * start and end of a render through it. Load gets the table first, since POVInit is called through
 * it; name and menu come back in the init block. PutRow sends a row pixel by pixel and notes it in
 * m_heldRow until a later row or ReleaseRow pushes it out.
 */
#include "enginehost/LoadedExtension.h"

#include "enginehost/render/RowAssembler.h"

#include <QFile>
#include <QMenu>

#include <dlfcn.h>

namespace zelto {
namespace {

constexpr std::uint32_t kFirstMenuId = 1000;

/// The value of which the extension makes exactly this byte again.
float ToDisplayValue(std::uint8_t byte)
{
    // The half puts the value in the middle of the byte's range, away from rounding errors: 127
    // becomes 0.5, and 0.5 * 255 = 127.5 is cut to 127. For 255 the quotient exceeds 1, hence the
    // cap.
    return std::min(1.0f, (byte + 0.5f) / 255);
}

} // namespace

std::unique_ptr<LoadedExtension> LoadedExtension::Load(const QString& path, std::uint32_t mainWindow,
                                                       GuiExtHostService service, QString& error)
{
    void* library = dlopen(QFile::encodeName(path), RTLD_NOW);
    if (!library) {
        error = QString::fromLocal8Bit(dlerror());
        return nullptr;
    }
    // From here on a failed return closes the library through the destructor.
    std::unique_ptr<LoadedExtension> extension(new LoadedExtension(library));
    GuiExtPointerBlock& table = extension->m_table;

    const auto getPointers =
        reinterpret_cast<decltype(&PovGuiExtensionGetPointers)>(dlsym(library, "PovGuiExtensionGetPointers"));
    if (!getPointers || !getPointers(sizeof table, &table) || table.Signature != GUIEXT_SIGNATURE) {
        error = QObject::tr("%1 gave no function table.").arg(path);
        return nullptr;
    }
    // Set before POVInit, so that an instance which refuses to start is destroyed too.
    extension->m_record = {table.InstanceData, nullptr, kFirstMenuId};

    GuiExtInitBlock block{};
    block.GuiVersion = GUIEXT_VERSION_FLOAT_PIXELS;
    block.FirstMenuId = kFirstMenuId;
    block.MainWindow = mainWindow;
    block.HostService = service;
    if (!table.POVInit(table.InstanceData, sizeof block, &block)) {
        error = QObject::tr("%1 refused to start.").arg(path);
        return nullptr;
    }
    extension->m_name = QString::fromUtf8(+block.Name);
    extension->m_record.Menu = block.Menu;
    extension->ConnectMenu();
    return extension;
}

LoadedExtension::~LoadedExtension()
{
    // Needs code of the library, so it comes before dlclose. After an earlier Destroy the record
    // is empty and this does nothing.
    Destroy();
    dlclose(m_library);
}

void LoadedExtension::Destroy()
{
    if (m_record.InstanceData)
        m_table.POVDestroyInstance(&m_record);
    m_record = {};
}

void LoadedExtension::ConnectMenu()
{
    if (!GetMenu())
        return;
    for (QAction* action : GetMenu()->actions()) {
        if (action->isSeparator())
            continue;
        // Items count from 0: the action with id 1003 is item 3.
        const int item = int(action->data().toUInt() - m_record.FirstMenuId);
        action->setStatusTip(QString::fromUtf8(m_table.POVMenuTip(&m_record, item)));
        QObject::connect(action, &QAction::triggered, action, [this, item] { m_table.MenuSelect(&m_record, item); });
    }
}

void LoadedExtension::RenderStarted()
{
    m_heldRow = -1;
    m_table.EventFromPOV(&m_record, GUIEXT_START_RENDERING, 0);
}

void LoadedExtension::PutRow(const PixelRow& row)
{
    int x = row.left;
    for (const Rgb& pixel : row.pixels) {
        const float color[] = {ToDisplayValue(pixel[0]), ToDisplayValue(pixel[1]), ToDisplayValue(pixel[2])};
        m_table.AssignPixel(&m_record, x++, row.y, color);
    }
    m_heldRow = row.y;
    if (row.isLast)
        ReleaseRow();
}

/// The extension hands a row on only when the next one begins.
void LoadedExtension::ReleaseRow()
{
    // After row 7 this is pixel 0 of row 8. With -1 no row is held and nothing is sent.
    if (constexpr float kBlack[3] = {}; m_heldRow >= 0)
        m_table.AssignPixel(&m_record, 0, m_heldRow + 1, kBlack);
    m_heldRow = -1;
}

void LoadedExtension::RenderEnded(int exitCode)
{
    // A render that stopped early had no last row, so its final one is still held.
    ReleaseRow();
    m_table.EventFromPOV(&m_record, GUIEXT_STOP_RENDERING, exitCode);
}

} // namespace zelto
