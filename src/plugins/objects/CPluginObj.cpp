/*
 * Implements a scene object whose wire, saved bytes and POV-Ray text come from a plugin, reached
 * through the function table of its kind. Make and Copy construct the object first and then have
 * AcquireHandle ask the plugin for a handle; without one the object is discarded. Call passes that
 * handle to the plugin until the destructor unregisters it and has the plugin delete its data.
 */
#include "plugins/objects/CPluginObj.h"

#include "foundation/log/Log.h"
#include "plugins/HostCall.h"
#include "plugins/PluginManager.h"
#include "plugins/PluginStream.h"
#include "plugins/objects/WireProtocols.h"
#include "povray/export/PovText.h"

#include <QScopedValueRollback>

namespace zelto {

namespace {

/// Any of the flags gives the capability.
constexpr std::pair<Capability, int> kCapabilityFlags[] = {
    {Capability::Material, ZELTO_OBJECT_MATERIAL},
    {Capability::Transform, ZELTO_OBJECT_TRANSFORM},
    {Capability::Referable, ZELTO_OBJECT_REFERABLE},
    {Capability::Grouping, ZELTO_OBJECT_IN_GROUP | ZELTO_OBJECT_IN_CSG},
    {Capability::Attributes, ZELTO_OBJECT_ATTRIBUTES},
    {Capability::CsgMember, ZELTO_OBJECT_IN_CSG},
    {Capability::MaterialList, ZELTO_OBJECT_MATERIAL_LIST},
    {Capability::PlainAttributes, ZELTO_OBJECT_PLAIN_ATTRIBUTES},
    {Capability::Photons, ZELTO_OBJECT_PHOTONS},
};

/// A face holds the index of its material in 16 bits.
constexpr int kMaxSubMaterials = std::numeric_limits<int16_t>::max();

/// While it lives, the table tells that an object is being read.
class LoadingMark {
public:
    // The flag sits in the table that all objects of the kind share, so it has to come off on
    // every way out. It is one bit and no count: the first mark to end clears it.
    explicit LoadingMark(ZeltoObjectTable& table) : m_table(table) { table.flags |= ZELTO_OBJECT_LOADING; }
    LoadingMark(const LoadingMark&) = delete;
    ~LoadingMark() { m_table.flags &= ~ZELTO_OBJECT_LOADING; }

private:
    ZeltoObjectTable& m_table;
};

} // namespace

CPluginObj::CPluginObj(PluginManager& manager, ObjectInterface& kind, CZeltoDoc& document)
    : PluginObject(document, kind.GetId(), PluginText(kind.GetTable().name), PluginText(kind.GetTable().nameFormat)),
      m_manager(manager), m_interface(kind)
{
}

// The handle is not taken over, or both destructors would delete the same plugin data. Copy
// acquires a new one.
CPluginObj::CPluginObj(const CPluginObj& other)
    : PluginObject(other), m_manager(other.m_manager), m_interface(other.m_interface)
{
}

std::unique_ptr<Object> CPluginObj::Make(PluginManager& manager, CZeltoDoc& document, const PluginId& kindId,
                                         bool toBeLoaded)
{
    ObjectInterface* kind = manager.Find<ObjectInterface>(kindId);
    if (!kind)
        return nullptr;
    const SceneWalk walk;
    std::optional<LoadingMark> loading;
    // The plugin's create function already sees the flag. Such an object gets no PluginObjectInit,
    // as its content is to come from LoadData.
    if (toBeLoaded)
        loading.emplace(kind->GetTable());
    std::unique_ptr<CPluginObj> object(new CPluginObj(manager, *kind, document));
    if (!object->AcquireHandle())
        return nullptr;
    if (!toBeLoaded)
        object->Call(&ZeltoObjectTable::PluginObjectInit);
    return object;
}

bool CPluginObj::AcquireHandle()
{
    ZeltoObjectTable& table = m_interface.GetTable();
    const ZeltoHandle handle = table.PluginObjectCreate ? table.PluginObjectCreate(&table) : nullptr;
    if (!handle)
        return false;
    // If the handle is already registered, it belongs to another object. m_handle then stays null,
    // so the destructor touches neither that registration nor the plugin's data.
    if (!m_manager.GetObjects().emplace(handle, this).second) {
        ErrorLog("PluginObj: The handle {} of a new {} is in use", handle, GetTypeName());
        return false;
    }
    m_handle = handle;
    return true;
}

CPluginObj::~CPluginObj()
{
    if (!m_handle)
        return;
    const SceneWalk walk;
    // Unregistered first, so that a lookup by handle during PluginObjectDelete does not find an
    // object that is being destroyed.
    m_manager.GetObjects().erase(m_handle);
    Call(&ZeltoObjectTable::PluginObjectDelete);
}

std::unique_ptr<Object> CPluginObj::Copy() const
{
    const SceneWalk walk;
    std::unique_ptr<CPluginObj> copy(new CPluginObj(*this));
    if (!copy->AcquireHandle())
        return nullptr;
    // Call puts the copy's own handle first; m_handle is that of the original. The wire is built
    // only after this, from the copied data.
    copy->Call(&ZeltoObjectTable::PluginObjectCopy, m_handle);
    copy->InitWire();
    return copy;
}

int CPluginObj::Supports(Capability capability) const
{
    // Grouping has two flags, so a kind with only ZELTO_OBJECT_IN_CSG supports both Grouping and
    // CsgMember, while one with only ZELTO_OBJECT_IN_GROUP supports Grouping alone. Capabilities
    // outside the table are left to the base class.
    for (const auto& [asked, flags] : kCapabilityFlags) {
        if (asked == capability)
            return (m_interface.GetTable().flags & flags) != 0;
    }
    return Object::Supports(capability);
}

// ---- The wire

void CPluginObj::InitWire()
{
    if (m_isBuilding) // the plugin asks for an update in the middle of one
        return;
    const QScopedValueRollback building(m_isBuilding, true);
    const SceneWalk walk;
    CallHost([this](PluginHost& host) {
        GetCurrentWire().SetMesh(BuildPluginWire(host, *this));
        return ZELTO_OK;
    });
    AskSubMaterials();
}

void CPluginObj::AskSubMaterials()
{
    // Call answers 0 for a missing entry, which the loop below takes for a further name. Without
    // this check it would run to its limit and collect empty names.
    if (!Supports(Capability::MaterialList) || !m_interface.GetTable().PluginObjectSubMaterial)
        return;
    std::vector<std::string> names;
    // Asks for index 0, 1, 2 and so on until the plugin answers something other than 0, at most
    // 32767 names.
    while (std::ssize(names) < kMaxSubMaterials) {
        char name[ZELTO_NAME_SIZE] = {};
        if (Call(&ZeltoObjectTable::PluginObjectSubMaterial, static_cast<int>(names.size()), +name) != 0)
            break;
        names.push_back(PluginText(name));
    }
    if (names != GetSubTextureNames()) // a frame that is being drawn holds on to them
        SetSubTextureNames(names);
}

// ---- The scene file

void CPluginObj::ResolveLinks()
{
    Object::ResolveLinks();
    InitWire();
}

std::optional<std::string> CPluginObj::SaveData() const
{
    const SceneWalk walk;
    const int announced = Call(&ZeltoObjectTable::PluginObjectDataSize);
    PluginWriter writer;
    // A negative answer means that saving failed. A length that differs from the announced one is
    // only logged, and the bytes written are still returned.
    if (Call(&ZeltoObjectTable::PluginObjectSave, PluginWriter::Write, writer.GetHandle()) < 0)
        return std::nullopt;
    if (std::ssize(writer.GetBytes()) != announced)
        ErrorLog("PluginObj: {} announced {} bytes and wrote {}", GetName(), announced, writer.GetBytes().size());
    return writer.GetBytes();
}

bool CPluginObj::LoadData(std::string_view data, int fileVersion)
{
    const SceneWalk walk;
    const LoadingMark loading(m_interface.GetTable());
    PluginReader reader(data);
    Call(&ZeltoObjectTable::PluginObjectLoad, PluginReader::Read, reader.GetHandle(), fileVersion);
    // Success is judged by the bytes asked for, not by the plugin's answer. Of 40 bytes, asking
    // for 36 logs 4 off and asking for 44 logs -4 off; both return false.
    const int64_t length = std::ssize(data), read = reader.GetAmountAsked();
    if (read != length)
        ErrorLog("PluginObj: Datalength was {}, actually read was {} ({} off)", length, read, length - read);
    return read == length;
}

// ---- POV-Ray

void CPluginObj::ResetExportState() const
{
    const SceneWalk walk;
    Call(&ZeltoObjectTable::PluginObjectMessage, ZELTO_MESSAGE_EXPORT_BEGINS, 0);
}

bool CPluginObj::CanWritePov() const
{
    return m_interface.GetTable().WritePovObject != nullptr;
}

void CPluginObj::WritePov(const std::string& identifier, const std::function<void(std::string_view)>& print,
                          const std::function<void()>& close) const
{
    const SceneWalk walk;
    // The plugin hears of parent, material and bound before it writes, as 1, 2 and 4, or 0 for
    // what is absent.
    Call(&ZeltoObjectTable::PluginObjectMessage, ZELTO_MESSAGE_HAS_PARENT, GetParent() ? 1 : 0);
    Call(&ZeltoObjectTable::PluginObjectMessage, ZELTO_MESSAGE_HAS_MATERIAL, GetTextureLink() ? 2 : 0);
    Call(&ZeltoObjectTable::PluginObjectMessage, ZELTO_MESSAGE_HAS_BOUND, GetBound() ? 4 : 0);

    PovText text;
    PluginPrinter printer(text);
    const int answer = Call(&ZeltoObjectTable::WritePovObject, printer.GetHandle(), identifier.c_str(),
                            PluginPrinter::ExportPrintCallback);
    print(text.GetText());
    // The printer goes on writing into the same buffer, so without this the trailer would be
    // printed with the statement repeated before it.
    text.Clear();
    // Runs between statement and trailer, and only if the plugin left its statement open.
    if (answer == ZELTO_STATEMENT_OPEN)
        close();
    Call(&ZeltoObjectTable::WritePovTrailer, printer.GetHandle(), PluginPrinter::ExportPrintCallback);
    print(text.GetText());
}

} // namespace zelto
