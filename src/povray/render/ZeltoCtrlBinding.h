#pragma once

#include "extension/ZeltoCtrl.h"

#include <memory>
#include <string>

namespace zelto {

/// ZeltoCtrl, loaded and initialised. A process can bind it only once, so all its users share one.
class ZeltoCtrlBinding {
public:
    /// The present binding, or a new one of the library at that path; null when there is none or it is foreign.
    static std::shared_ptr<const ZeltoCtrlBinding> Get(const std::string& path);

    ZeltoCtrlBinding(const ZeltoCtrlBinding&) = delete;
    ZeltoCtrlBinding& operator=(const ZeltoCtrlBinding&) = delete;
    ~ZeltoCtrlBinding();

    /// Has all its entries.
    const ZeltoPointerBlock& GetTable() const { return m_table; }

private:
    ZeltoCtrlBinding() = default;
    bool Bind(const std::string& path);

    void* m_library = nullptr;
    bool m_ready = false;
    ZeltoPointerBlock m_table{};
};

} // namespace zelto
