/*
 * Closes a descriptor once, by its last holder, since it can be moved but not copied; -1 stands
 * for none.
 */
#pragma once

#include <unistd.h>

#include <utility>

namespace zelto {

/// Owns a file descriptor.
class FileDescriptor {
public:
    FileDescriptor() = default;
    explicit FileDescriptor(int descriptor) : m_descriptor(descriptor) {}
    FileDescriptor(FileDescriptor&& other) noexcept : m_descriptor(std::exchange(other.m_descriptor, -1)) {}
    // The parameter leaves with the old descriptor and closes it. Moving an object onto itself
    // keeps its descriptor.
    FileDescriptor& operator=(FileDescriptor other) noexcept
    {
        std::swap(m_descriptor, other.m_descriptor);
        return *this;
    }
    ~FileDescriptor()
    {
        if (m_descriptor >= 0)
            close(m_descriptor);
    }

    int Get() const { return m_descriptor; }
    explicit operator bool() const { return m_descriptor >= 0; }

private:
    int m_descriptor = -1;
};

} // namespace zelto
