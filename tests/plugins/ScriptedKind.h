/*
 * Plays the plugin's side of an object kind, with strings held in this struct standing for the
 * plugin's objects. AddTo registers an interface whose Fill runs when the host asks for the table;
 * Fill remembers the table's address and sets its entries, then the test's own changes are applied
 * on top. A handle is the address of a string in the list, so the static entries work from the
 * handle alone, while creating and deleting need the struct itself.
 */
#pragma once

#include "plugins/ScriptedPlugin.h"
#include "plugins/objects/CPluginObj.h"

#include <list>

namespace zelto::test {

/// A plugin's kind of object whose data is one text. Its table can be changed further once the plugin is loaded.
struct ScriptedKind {
    static constexpr char kId[] = "thing-id";
    static constexpr int kUsualFlags = ZELTO_OBJECT_MATERIAL | ZELTO_OBJECT_TRANSFORM | ZELTO_OBJECT_IN_GROUP |
                                       ZELTO_OBJECT_REFERABLE | ZELTO_OBJECT_ATTRIBUTES;

    /// `more` fills in what the host reads at the start.
    void AddTo(ScriptedPlugin& plugin, std::function<void(ZeltoObjectTable&)> more = {})
    {
        // The stored function captures `this`, so the struct must stay at its address until the
        // host has read the interface.
        plugin.Add<ZeltoObjectTable>(ZELTO_INTERFACE_OBJECT, ZELTO_OBJECT_VERSION, kId, [this, more](auto& offered) {
            Fill(offered);
            if (more)
                more(offered);
        });
    }

    static PluginId Id() { return ToPluginId(kId); }
    static std::string& TextOf(ZeltoHandle handle) { return *static_cast<std::string*>(handle); }
    static std::string& TextOf(const BaseObject& object)
    {
        return TextOf(static_cast<const CPluginObj&>(object).GetPluginHandle());
    }

    ZeltoObjectTable* table = nullptr;
    // A list, because handles point at its elements and must stay valid while others come and go.
    std::list<std::string> living;

private:
    void Fill(ZeltoObjectTable& offered)
    {
        table = &offered;
        std::strcpy(offered.name, "Thing");
        std::strcpy(offered.nameFormat, "Thing%02d");
        offered.flags = kUsualFlags;
        // Entry keeps one lambda per place in the source, so filling a second ScriptedKind
        // redirects creation and deletion in both tables to the later one.
        offered.PluginObjectCreate = Entry([this](ZeltoObjectTable*) -> ZeltoHandle { return &living.emplace_back(); });
        offered.PluginObjectDelete = Entry([this](ZeltoHandle handle) {
            // Gives the number of texts removed: 1 for a living handle, 0 for an unknown one.
            return living.remove_if([handle](const std::string& text) { return &text == handle; });
        });
        offered.PluginObjectInit = [](ZeltoHandle handle) { return TextOf(handle) = "data", 0; };
        offered.PluginObjectCopy = [](ZeltoHandle to, ZeltoHandle from) { return TextOf(to) = TextOf(from), 0; };
        // Matches the four characters of "data" and the four that loading reads.
        offered.PluginObjectDataSize = [](ZeltoHandle) { return 4; };
        offered.PluginObjectSave = [](ZeltoHandle handle, ZeltoWriteFunction write, ZeltoStream stream) {
            return write(stream, TextOf(handle).data(), static_cast<int>(TextOf(handle).size()));
        };
        offered.PluginObjectLoad = [](ZeltoHandle handle, ZeltoReadFunction read, ZeltoStream stream, int) {
            TextOf(handle).resize(4);
            return read(stream, TextOf(handle).data(), 4);
        };
    }
};

} // namespace zelto::test
