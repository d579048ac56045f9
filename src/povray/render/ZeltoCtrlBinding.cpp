/*
 * Loads the library, fetches its function table and initialises it, then hands the result to all
 * users as one shared object. Get calls Bind once for each new binding, and the destructor undoes
 * as much as Bind achieved.
 */
#include "povray/render/ZeltoCtrlBinding.h"

#include "extension/link/FixedText.h"
#include "foundation/log/Log.h"

#include <dlfcn.h>
#include <unistd.h>

namespace zelto {
namespace {

bool IsComplete(const ZeltoPointerBlock& table)
{
    return table.Magic == ZLT_MAGIC && table.InitZeltoDLL && table.ReleaseZeltoDLL && table.GetPixelLine &&
           table.ResetPixelLine && table.GetPOVRayState && table.SetPOVRayState && table.CommandZelto;
}

} // namespace

std::shared_ptr<const ZeltoCtrlBinding> ZeltoCtrlBinding::Get(const std::string& path)
{
    // Weak, so the library is released with its last user. While a binding lives, the path is not
    // looked at.
    static std::weak_ptr<const ZeltoCtrlBinding> present;
    if (auto binding = present.lock())
        return binding;

    std::shared_ptr<ZeltoCtrlBinding> binding(new ZeltoCtrlBinding);
    // On failure the half-made object is destroyed here, which closes the library if it was
    // opened.
    if (!binding->Bind(path))
        return nullptr;
    present = binding;
    return binding;
}

bool ZeltoCtrlBinding::Bind(const std::string& path)
{
    m_library = dlopen(path.c_str(), RTLD_NOW);
    if (!m_library) {
        ErrorLog("{}", dlerror());
        return false;
    }
    const auto getPointers = reinterpret_cast<decltype(&ZeltoGetPointers)>(dlsym(m_library, "ZeltoGetPointers"));
    if (!getPointers || !getPointers(sizeof m_table, &m_table) || !IsComplete(m_table))
        return false;

    ZltInitInfo info{};
    WriteField(info.Name, "Zelto V3.5 For Windows");
    info.InterfaceVersion = ZLT_INTERFACE_VERSION;
    info.Module = std::uint32_t(getpid());
    m_ready = m_table.InitZeltoDLL(m_table.Instance, sizeof info, &info);
    return m_ready;
}

ZeltoCtrlBinding::~ZeltoCtrlBinding()
{
    // Must precede dlclose, since the table points into the library.
    if (m_ready)
        m_table.ReleaseZeltoDLL(m_table.Instance);
    if (m_library)
        dlclose(m_library);
}

} // namespace zelto
