/*
 * Turns documents and single objects into the bytes of a scene file, and such bytes back into a
 * document, by way of streams in memory. A save that fails marks the running test as failed but
 * still returns the buffer, while a load only returns false.
 */
#pragma once

// What scene files hold, as bytes in memory.

#include "foundation/files/Stream.h"
#include "model/file/SceneFile.h"

#include <gtest/gtest.h>

namespace zelto::test {

inline std::string Saved(const CZeltoDoc& doc, const SceneExtras& extras = {})
{
    Stream stream;
    EXPECT_EQ(SaveScene(stream, doc, extras), FileStatus::Ok);
    return std::string(stream.GetBuffer());
}

inline std::string Saved(const Object& object)
{
    Stream stream;
    EXPECT_EQ(SaveObject(stream, object), FileStatus::Ok);
    return std::string(stream.GetBuffer());
}

// The report is dropped; tests that need it have to call LoadScene themselves.
inline bool Load(const std::string& bytes, CZeltoDoc& doc)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary, bytes);
    LoadReport report;
    return LoadScene(stream, doc, report) == FileStatus::Ok;
}

} // namespace zelto::test
