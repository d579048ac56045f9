#pragma once

#include "model/ObjectLink.h"

#include <cstdint>
#include <deque>
#include <functional>

namespace zelto {

class CZeltoDoc;
struct LoadReport;

/// Makes a scene of the objects that were read: ids become pointers, names are entered, and what is missing or
/// forms a circle is sorted out.
class SceneLinker {
public:
    void AddObject(Object& object, int32_t storedId);
    void AddLink(Object& holder, int32_t targetId, std::function<void(Object*)> link);

    /// `nextId` and `activeId` are the file's. False when references lost their targets for leading too deep or
    /// showing too much: the scene is then not what the file holds.
    bool Finish(CZeltoDoc& document, int32_t nextId, int32_t activeId, LoadReport& report);

private:
    // Both hold links, since the objects of damaged records are destroyed again.
    struct StoredObject {
        ObjectLink object;
        int32_t id;
    };
    struct PendingLink {
        ObjectLink holder;
        int32_t targetId;
        std::function<void(Object*)> link;
    };

    void RestoreIds(CZeltoDoc& document, int32_t nextId, int32_t activeId, LoadReport& report);
    void DropUnknownLayers(CZeltoDoc& document);

    std::deque<StoredObject> m_objects;
    std::deque<PendingLink> m_links;
};

} // namespace zelto
