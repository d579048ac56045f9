#pragma once

#include "editing/undo/UndoRecord.h"

#include <memory>
#include <vector>

namespace zelto {

/// Several records as one step, such as those of one call of a plugin's command.
class UndoSeries final : public UndoRecord {
public:
    void Add(std::unique_ptr<UndoRecord> record) { m_records.push_back(std::move(record)); }

    UndoType GetType() const override { return UndoType::Plugin; }
    /// That of the first record that is the plugin's own, else of the first.
    std::string GetMenuText() const override;
    bool IsValid() const override;
    bool IsBulky() const override { return true; }
    void Undo(UndoContext& scene) override;
    void FollowMaterialRename(const std::string& from, const std::string& to) override;

private:
    std::vector<std::unique_ptr<UndoRecord>> m_records; // the oldest first
};

} // namespace zelto
