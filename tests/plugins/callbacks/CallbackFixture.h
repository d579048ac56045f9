/*
 * Gives callback tests a loaded scene plugin and short ways to call its table as a plugin would.
 * Records are prepared by Sized, handed to the host by address and returned by value. Handles can
 * be resolved to the host's own objects, so a test can compare both sides.
 */
#pragma once

#include "plugins/PluginFixture.h"
#include "plugins/callbacks/Records.h"

namespace zelto::test {

inline constexpr double kNotANumber = std::numeric_limits<double>::quiet_NaN();

/// A cleared record with its size and that version.
template <class Record>
Record Sized(int version)
{
    Record record{};
    record.size = sizeof record;
    record.version = version;
    return record;
}

/// Works on the scene as a plugin does.
struct CallbackFixture : PluginFixture {
    ZeltoObject Make(int type, const void* argument = nullptr)
    {
        ZeltoObject made = nullptr;
        EXPECT_EQ(scene.CreateSceneObject(type, argument, &made), ZELTO_OK);
        return made;
    }
    // The call's answer is ignored, so a test can also ask for a name that must not exist.
    ZeltoObject Find(const std::string& name)
    {
        ZeltoObject found = nullptr;
        scene.FindSceneObject(name.c_str(), &found);
        return found;
    }
    template <class Kind = Object>
    Kind& Behind(ZeltoObject handle)
    {
        // Dereferences without a check, so the handle must belong to a living object of that kind.
        return *host.GetHandles().Find<Kind>(handle);
    }

    ZeltoObjectInfo InfoOf(ZeltoObject object, void* block = nullptr)
    {
        auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
        info.block = block;
        EXPECT_EQ(scene.GetObjectInfo(object, &info), ZELTO_OK);
        return info;
    }
    template <class Block>
    Block BlockOf(ZeltoObject object)
    {
        auto block = Sized<Block>(ZELTO_BLOCK_VERSION);
        // The host fills the block through the pointer in the info record, which is itself
        // dropped.
        InfoOf(object, &block);
        return block;
    }
    template <class Block>
    int SetBlock(ZeltoObject object, Block block)
    {
        // The other fields stay zero, since the flags name just the block and the update.
        auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
        info.block = &block;
        return scene.SetObjectInfo(object, &info, ZELTO_SET_BLOCK | ZELTO_SET_UPDATE);
    }

    /// Gives the object's handle in the scene that was opened.
    ZeltoObject SaveAndOpen(ZeltoObject object = nullptr)
    {
        // The name is taken before opening, because it is what links the old object to its
        // successor.
        const std::string name = object ? Behind(object).GetName() : "";
        EXPECT_TRUE(session.GetFiles().SaveScene(folder.File("scene.mdl")));
        EXPECT_EQ(session.GetFiles().OpenScene(folder.File("scene.mdl")), OpenResult::Opened);
        return Find(name);
    }

    ZeltoSceneTable& scene = LoadScenePlugin();
};

} // namespace zelto::test
