/*
 * Lets plugins read, change and append the scene's layers by index through a versioned record. The
 * callbacks hand their work to CallWithLayers, which checks the record, enters the host and passes
 * on a copy of the layer list; a result other than ZELTO_OK drops that copy, so a refused call
 * leaves the scene's layers alone. Setting and adding share TakeLayerValues.
 */
#include "editing/structure/SceneStructure.h"
#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/FieldExchange.h"
#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

namespace {

void TakeLayerValues(ZeltoLayerRecord& record, Layer& layer)
{
    FieldExchange exchange(FieldExchange::Direction::FromRecord);
    exchange(record.name, layer, &Layer::GetName, &Layer::SetName);
    // Clamped so that no component spills into its neighbour's bits: 300 becomes 255 and -5
    // becomes 0.
    const auto byte = [](int32_t value) { return static_cast<uint32_t>(std::clamp(value, 0, 255)); };
    // A color other than 0 wins over the components. GetSceneLayer fills in both, so a plugin that
    // changes only red in a record it has read must also set color to 0. With color 0, the
    // components 255, 128 and 0 make 0xFF8000.
    layer.SetColor(record.color ? ToOwnColor(record.color)
                                : byte(record.red) << 16 | byte(record.green) << 8 | byte(record.blue));
    layer.SetLocked(record.flags & ZELTO_LAYER_LOCKED);
    layer.SetVisible(record.flags & ZELTO_LAYER_VISIBLE);
}

/// The work gets a copy of the scene's layers, which takes their place when it succeeds.
int CallWithLayers(ZeltoLayerRecord* record, const std::function<int(std::vector<Layer>&)>& work)
{
    if (const int refusal = CheckRecord(record, ZELTO_LAYER_VERSION))
        return refusal;
    return CallHost([&](PluginHost& host) {
        std::vector<Layer> layers = host.GetSession().GetDocument().GetLayers();
        const int result = work(layers);
        if (result == ZELTO_OK)
            SceneStructure(host.GetSession()).SetLayers(layers);
        return result;
    });
}

int GetSceneLayer(int index, ZeltoLayerRecord* record)
{
    return CallWithLayers(record, [&](const std::vector<Layer>& layers) {
        if (index < 0 || index >= std::ssize(layers))
            return ZELTO_ERROR_LAYER_INDEX;
        const Layer& layer = layers[index];
        CopyText(record->name, layer.GetName());
        record->color = layer.GetColor();
        // The shift binds tighter than the mask, so 0xFF8000 splits into 255, 128 and 0.
        record->red = record->color >> 16 & 0xFF;
        record->green = record->color >> 8 & 0xFF;
        record->blue = record->color & 0xFF;
        record->flags = layer.GetFlags() & (ZELTO_LAYER_LOCKED | ZELTO_LAYER_VISIBLE);
        record->id = layer.GetId();
        return ZELTO_OK;
    });
}

int SetSceneLayer(int index, ZeltoLayerRecord* record)
{
    return CallWithLayers(record, [&](std::vector<Layer>& layers) {
        if (index < 0 || index >= std::ssize(layers))
            return ZELTO_ERROR_LAYER_INDEX;
        // The id must belong to the layer at this index, or a record read before the layers moved
        // would overwrite another one.
        if (record->id != layers[index].GetId())
            return ZELTO_ERROR_LAYER_ID;
        TakeLayerValues(*record, layers[index]);
        return ZELTO_OK;
    });
}

int AddSceneLayer(ZeltoLayerRecord* record, int* index)
{
    // When the list is full the index stays 0, which is also a valid index, so only the result
    // tells the two apart.
    if (!index)
        return ZELTO_ERROR_NULL;
    *index = 0;
    return CallWithLayers(record, [&](std::vector<Layer>& layers) {
        if (std::ssize(layers) >= CZeltoDoc::kMaxLayers)
            return ZELTO_ERROR_LAYERS_FULL;
        *index = static_cast<int>(layers.size());
        // The new layer starts without an id and takes its values as an existing one does. Its
        // index is the size of the list before it was appended.
        TakeLayerValues(*record, layers.emplace_back(Layer::kNoId, std::string(), kNoColor));
        return ZELTO_OK;
    });
}

} // namespace

void FillLayerCallbacks(ZeltoSceneSettingsRecord& settings)
{
    settings.GetSceneLayer = GetSceneLayer;
    settings.SetSceneLayer = SetSceneLayer;
    settings.AddSceneLayer = AddSceneLayer;
}

} // namespace zelto
