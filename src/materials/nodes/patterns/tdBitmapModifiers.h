#pragma once

#include "materials/nodes/NodeValues.h"
#include "materials/nodes/patterns/tdMap.h"

namespace zelto {

/// A picture and how it is laid on: the base of all nodes that name one. As a kind of its own no parent takes it.
class tdBitmapModifiers : public tdMap {
public:
    explicit tdBitmapModifiers(NodeKind kind = NodeKind::BitmapModifiers) : tdMap(kind) {}

    BitmapValues values;

    /// Names the file, and takes its type from the extension.
    void SetFile(std::string name);

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdBitmapModifiers>(*this); }
    bool IsEqual(const CTexData& other) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void AddMappingWire(std::vector<WireShape>& shapes, int wireResolution) const override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;
    Upright GetUpright() const override;

protected:
    /// The file and its modifiers, below a line that is started.
    void WriteBitmapLines(CTextStream& out, int indent, bool lineStarted = true) const;
    /// A block of that keyword around them.
    void WriteBitmapBlock(CTextStream& out, int indent, std::string_view keyword, int linesIndent) const;

private:
    void ReadSource(Stream& stream) override { ReadValues(stream, values); }
    void WriteSource(Stream& stream) const override { WriteValues(stream, values); }
    const std::string* GetFileName() const override { return &values.fileName; }
};

} // namespace zelto
