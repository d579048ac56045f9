#pragma once

// Reading and writing of scene and object files (".mdl"). Nothing here shows a message: the caller does.

#include "model/CZeltoDoc.h"
#include "model/file/FileStatus.h"

#include <cstdint>
#include <string>
#include <vector>

namespace zelto {

class ObjectRef;
class Stream;

constexpr int kSceneFileVersion = 77;
constexpr int kOldestSceneFileVersion = 45;

/// The sections of a scene file that belong to other modules, as bytes. An empty one is not written.
struct SceneExtras {
    using Bytes = std::vector<uint8_t>;

    int version = kSceneFileVersion; ///< Of the file they were read from.
    Bytes preview;                   ///< A stored bitmap; scenes only.
    Bytes pluginRequirements;
    Bytes pluginData;
    Bytes view; ///< The state of the panes; scenes only.
    /// To be selected when the scene is read again. Only for saving: `LoadReport` brings it back.
    const Object* activeObject = nullptr;
};

/// What reading found. The pointers lead into the document that was read.
struct LoadReport {
    bool isObjectFile = false;
    Object* activeObject = nullptr; ///< To be selected; may be null, and may be one of `lostReferences`.
    std::vector<RenamedObject> renamed;
    /// References whose target is missing or that would show themselves, and references to such. They are still in
    /// the document, without a target.
    std::vector<ObjectRef*> lostReferences;
    int skippedObjects = 0; ///< Of kinds that this program cannot make. Saving over the file would lose them.
    SceneExtras extras;
};

/// Reads a scene or object file into a fresh document, ready to be shown. The stream is only named, or is open for
/// binary reading (of memory, when pasting). After `OutOfMemory` and `StreamError` the document holds what was whole.
FileStatus LoadScene(Stream& stream, CZeltoDoc& document, LoadReport& report);

/// Write to a stream that is not open yet. One with a file name is closed at the end, and after an error the old file
/// is as it was; one without holds the bytes afterwards (`Stream::GetBuffer`). Path and modified mark are the caller's.
FileStatus SaveScene(Stream& stream, const CZeltoDoc& document, const SceneExtras& extras = {});
/// The object, all inside it, and the materials, layers and spot light cameras they use.
FileStatus SaveObject(Stream& stream, const Object& object, const SceneExtras& extras = {});

} // namespace zelto
