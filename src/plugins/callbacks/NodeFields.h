#pragma once

#include "plugins/zelto_plugin.h"

namespace zelto {

class FieldExchange;
enum class NodeKind;
struct PluginParamRecord;

/// Carries the values of a material node between a plugin's record and what the node got for it.
void ExchangeNodeFields(FieldExchange& exchange, NodeKind kind, ZeltoPluginParamRecord& record,
                        PluginParamRecord& params);

} // namespace zelto
