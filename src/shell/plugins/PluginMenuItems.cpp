/*
 * Reads the menu table of a plugin into a tree of `PluginMenuItem`. Both `ReadMenuItems` wrap the
 * table's callback as a `Source`, and a `MenuRecordReader` asks that for record 0, 1, 2 and so on
 * until it answers something other than `ZELTO_OK`. `KindOfRecord` decides what a record is or
 * that it is skipped. Submenus are read by the same reader, so that all levels share one count.
 */
#include "shell/plugins/PluginMenuItems.h"

#include "plugins/PluginInterface.h"
#include "shell/plugins/PluginMenus.h"

#include <cstring>
#include <functional>

namespace zelto {
namespace {

constexpr int kMostRecords = 1000;
constexpr int kDeepestSubmenu = 16;
constexpr int kFirstMenuVersion = 100;
constexpr int kExtendedMenuVersion = 102;

const char* MenuOfFlags(int flags)
{
    // The bar wins over any place that is also set; a place that is not listed below ends in the
    // Plugins menu.
    if (flags & ZELTO_MENU_BAR)
        return menus::kBar;
    switch (flags & ZELTO_MENU_PLACE_MASK) {
    case ZELTO_MENU_EDIT: return menus::kEdit;
    case ZELTO_MENU_VIEW: return menus::kView;
    case ZELTO_MENU_SCENE: return menus::kScene;
    case ZELTO_MENU_RENDER: return menus::kRender;
    case ZELTO_MENU_TOOLS: return menus::kTools;
    case ZELTO_MENU_HELP: return menus::kHelp;
    default: return menus::kPlugins;
    }
}

std::optional<PluginMenuItem::Kind> KindOfRecord(const ZeltoMenuItemRecord& record)
{
    using enum PluginMenuItem::Kind;
    // Must be tested first: a negative number such as -1 has all bits set and would pass for a
    // submenu below.
    if (record.flags < 0)
        return record.command != 0 ? std::optional(KeyOnly) : std::nullopt;
    if (record.flags & ZELTO_MENU_SUBMENU)
        return record.text[0] && record.submenu ? std::optional(Submenu) : std::nullopt;
    if (record.flags & ZELTO_MENU_SEPARATOR)
        return Separator;
    return record.text[0] ? std::optional(Command) : std::nullopt;
}

Shortcut KeyOfRecord(const ZeltoMenuItemRecord& record)
{
    // Bits other than these three are dropped, so that a plugin cannot set more of the shortcut
    // than its modifiers.
    const int modifiers = record.modifiers & (Shortcut::Shift | Shortcut::Ctrl | Shortcut::Alt);
    if (record.key == 0 || record.command == 0 || record.flags & ZELTO_MENU_BAR)
        return {};
    return {static_cast<std::uint8_t>(modifiers | Shortcut::VirtualKey), static_cast<std::uint16_t>(record.key)};
}

class MenuRecordReader {
public:
    /// Fills the record of that index and answers 0; anything else past the last.
    using Source = std::function<int(int index, ZeltoMenuItemRecord* record)>;

    std::vector<PluginMenuItem> Read(const Source& source, int depth = 0)
    {
        std::vector<PluginMenuItem> items;
        // The count runs over all levels and includes skipped records, so a callback that never
        // ends, or a submenu that contains itself, stops after 1000 requests in all. A submenu at
        // depth 16 stays empty.
        for (int index = 0; depth < kDeepestSubmenu && m_count++ < kMostRecords; ++index) {
            // Made anew for each index, so nothing of the record before shows through in fields
            // that the callback leaves alone.
            ZeltoMenuItemRecord record{};
            record.version = ZELTO_MENU_ITEM_VERSION;
            if (source(index, &record) != ZELTO_OK)
                break;
            const std::optional<PluginMenuItem::Kind> kind = KindOfRecord(record);
            if (!kind)
                continue;
            items.push_back({*kind,
                             record.command,
                             MenuOfFlags(record.flags),
                             PluginText(record.text),
                             PluginText(record.keyText),
                             KeyOfRecord(record),
                             {}});
            if (kind == PluginMenuItem::Kind::Submenu)
                items.back().submenu = Read(ArraySource(record.submenu), depth + 1);
        }
        return items;
    }

private:
    static Source ArraySource(const ZeltoMenuItemRecord* records)
    {
        return [records](int index, ZeltoMenuItemRecord* record) {
            *record = records[index];
            // The array has no length: the first record with neither text nor the separator flag
            // ends it.
            return record->text[0] || record->flags & ZELTO_MENU_SEPARATOR ? ZELTO_OK : ZELTO_ERROR_END;
        };
    }

    int m_count = 0;
};

int GetBasicItem(const ZeltoMenuTable& table, int index, ZeltoMenuItemRecord& record)
{
    const char* text = nullptr;
    intptr_t command = 0;
    if (const int result = table.GetItem(&record.flags, index, &record.flags, &text, &command); result != ZELTO_OK)
        return result;
    // Old tables mark a submenu with another bit. It is translated here, so that `KindOfRecord`
    // needs to know only one.
    if (table.version <= kFirstMenuVersion && record.flags & ZELTO_MENU_SUBMENU_100)
        record.flags |= ZELTO_MENU_SUBMENU;
    // Copies at most one byte less than the field holds; the zeros that `Read` put there then end
    // the text.
    if (text)
        std::memcpy(record.text, text, strnlen(text, sizeof record.text - 1));
    // The one value from the plugin is either the address of the submenu's first record or the
    // number of the command.
    if (record.flags & ZELTO_MENU_SUBMENU)
        record.submenu = reinterpret_cast<const ZeltoMenuItemRecord*>(command);
    else
        record.command = static_cast<int>(command);
    return ZELTO_OK;
}

} // namespace

std::vector<PluginMenuItem> ReadMenuItems(const ZeltoMenuTable& table)
{
    // The version is tested before the pointer, so `GetItemEx` is not even read from an older
    // table.
    if (table.version >= kExtendedMenuVersion && table.GetItemEx)
        return MenuRecordReader().Read(table.GetItemEx);
    return MenuRecordReader().Read(
        [&table](int index, ZeltoMenuItemRecord* record) { return GetBasicItem(table, index, *record); });
}

std::vector<PluginMenuItem> ReadMenuItems(const ZeltoControllerTable& table)
{
    if (!table.GetItem)
        return {};
    return MenuRecordReader().Read([&table](int index, ZeltoMenuItemRecord* record) {
        const int result = table.GetItem(index, record);
        // Set after the call, so that it replaces whatever flags the plugin wrote.
        record->flags = ZELTO_MENU_KEY_ONLY;
        return result;
    });
}

} // namespace zelto
