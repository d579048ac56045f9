// The scene's Undo and that of the materials editor, in any order.

#include "MaterialEditsFixture.h"
#include "TextureEd/NodeEdits.h"
#include "editing/mesh/CMeshSubController.h"
#include "editing/structure/DuplicateOptions.h"
#include "materials/PlainMaterial.h"
#include "model/objects/meshes/Mesh.h"
#include "support/Dice.h"
#include "support/MemoryStreams.h"

#include <fmt/ranges.h>

namespace zelto::test {
namespace {

constexpr unsigned kWalks = 200;
constexpr int kSteps = 30;

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class BothHistories : public MaterialEditsFixture {
protected:
    void SetUp() override
    {
        for (Object*& object : objects)
            object = session.CreateNewObject(ObjectType::Sphere, {.mayAskName = false});
        mesh = session.CreateNewObject(ObjectType::Mesh, {.mayAskName = false});
        SelectTriangles({0, 0, 0, 0});
        for (const char* name : {"Gold", "Silver"})
            edits.CreateMaterial(MakePlainMaterial(name, {}), {});
        library.GetModel().AddTopItem(MakePlainMaterial("Copper", {}));
        session.GetUndoStack().Clear();
        edits.GetSceneDoc().GetForeman().Reset();
        QObject::connect(&session, &EditSession::titleChanged, &edits,
                         [this] { shownModified = session.GetDocument().IsModified(); });
        shownModified = session.GetDocument().IsModified();
        session.SelectObject(objects[0]);
    }

    Object& Ball() { return *objects[0]; }
    void PlaceMaterial(Object& object, double x)
    {
        session.Edit(object.GetTextureLink(), Change::Transform,
                     [&] { object.GetTextureLink()->SetTranslate(x, 0, 0); });
    }
    /// A copy of the library's.
    void AssignCopper()
    {
        edits.SelectDocument(&library);
        library.GetModel().SetCurrentPosition(CTreePosition(0));
        edits.AssignCurrentMaterial(false);
    }
    /// Those of the mesh, with these materials.
    void SelectTriangles(std::initializer_list<int16_t> materials)
    {
        MeshData triangles;
        triangles.vertices = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
        for (const int16_t material : materials)
            triangles.AddFace(0, 1, 2).material = material;
        static_cast<Mesh&>(*mesh).SetControlMesh(triangles);
        session.SelectObject(mesh);
    }
    /// The place in the list for each face of the mesh.
    std::vector<int> PlacesOfFaces() const
    {
        std::vector<int> places;
        for (const WireFace& face : static_cast<const Mesh&>(*mesh).GetControlMesh().faces)
            places.push_back(face.material);
        return places;
    }
    /// The materials of the objects with their placing, and on the faces of a mesh. The scene has them all.
    std::string Look()
    {
        std::string look;
        session.GetDocument().ForEachLivingObject([&](Object& object) {
            if (!session.GetDocument().IsInScene(object))
                return;
            look += fmt::format("{}:{}", object.GetId(), fmt::join(object.GetMaterialNames(), ","));
            for (const std::string& material : object.GetMaterialNames())
                EXPECT_TRUE(edits.GetSceneDoc().HasMaterial(material)) << material;
            if (const TextureLink* link = object.GetTextureLink()) {
                EXPECT_EQ(link->GetParent(), &object);
                look += fmt::format(" at {}", link->GetTranslate().x);
            }
            if (&object == mesh)
                look += fmt::format(" on {}", fmt::join(PlacesOfFaces(), ","));
            look += '\n';
        });
        return look;
    }
    std::string Scene()
    {
        return Look() + BytesWritten([this](Stream& out) { edits.GetSceneDoc().SaveMaterials(out); });
    }

    std::string UndoInScene()
    {
        const std::string before = Scene();
        const std::string text = session.GetUndoStack().GetMenuText();
        // The material that a face was given may have left the mesh meanwhile.
        EXPECT_TRUE(!session.Undo() || Scene() != before || text.starts_with("Undo Edit Mesh")) << text;
        return text.substr(0, text.find('\t'));
    }
    std::string UndoInEditor()
    {
        const std::string before = Scene();
        const std::string name = edits.GetSceneDoc().GetForeman().GetUndoName();
        user.messages.clear();
        edits.Undo();
        EXPECT_EQ(Scene() != before, !name.empty() && user.messages.empty()) << name;
        return "undo in editor " + name;
    }
    std::string RedoInEditor()
    {
        const std::string before = Scene();
        const std::string name = edits.GetSceneDoc().GetForeman().GetRedoName();
        user.messages.clear();
        edits.Redo();
        EXPECT_EQ(Scene() != before, !name.empty() && user.messages.empty()) << name;
        return "redo " + name;
    }
    /// One of the ways in which materials come, go and are assigned; tells what it was.
    std::string Step(Dice& dice)
    {
        std::vector<Object*> objects;
        session.GetDocument().ForEachLivingObject([&](Object& object) {
            if (session.GetDocument().IsInScene(object))
                objects.push_back(&object);
        });
        Object& object = *dice.Pick(objects);
        session.SelectObject(&object);
        const std::vector<std::string> names = edits.GetSceneDoc().GetMaterialNames();
        const std::string name = names.empty() ? std::string() : dice.Pick(names);
        edits.SelectMaterial(name, false);
        const std::string what = fmt::format(" {} {}", object.GetId(), name);
        const auto anyPlace = [&] { return dice.Below(std::ssize(mesh->GetSubTextureNames())); };
        switch (dice.Below(20)) {
        case 17:
            if (mesh->GetSubTextureNames().empty())
                return "";
            SceneStructure(session).RemoveMaterial(static_cast<Mesh&>(*mesh), anyPlace());
            return "remove from mesh";
        case 18:
            if (mesh->GetSubTextureNames().empty())
                return "";
            SceneStructure(session).MoveMaterial(static_cast<Mesh&>(*mesh), anyPlace(), anyPlace());
            return "reorder mesh";
        case 19: SetMaterialOfFace(dice.Below(4), anyPlace()); return "set face";
        case 16: AssignCopper(); return "assign a copy" + what;
        case 14: SceneStructure(session).AssignMaterial(*mesh, name); return "add to mesh " + name;
        case 15: SceneStructure(session).Duplicate(object, {}); return "duplicate" + what;
        case 0:
        case 1:
        case 2: edits.AssignMaterial(name); return "assign" + what;
        case 3: edits.AssignMaterial(""); return "clear in editor" + what;
        case 4:
        case 5:
            if (!object.GetTextureLink())
                return "";
            if (dice.OneIn(3)) {
                SceneStructure(session).AssignMaterial(object, "");
                return "clear in menu" + what;
            }
            PlaceMaterial(object, ++m_place);
            return "place" + what;
        case 6:
            if (name.empty())
                return "";
            NodeEdits(edits).ChangeProperties(fmt::format("M{}", ++m_place), false);
            return "rename" + what;
        case 7: edits.CreateMaterial(MakePlainMaterial("New", {}), {}); return "create";
        case 8:
            if (const auto use = SceneStructure(session).CountMaterialUsers(name); !name.empty() && use.objects == 0)
                edits.DeleteItem(*edits.GetSceneDoc().GetModel().FindPositionByName(name));
            return "delete" + what;
        case 9:
        case 10: return UndoInEditor();
        case 11: return RedoInEditor();
        default: return UndoInScene();
        }
    }

    /// As the mesh editor does with the marked ones.
    void SetMaterialOfFace(int face, int place)
    {
        CMeshSubController mode(session);
        mode.AttachObject(mesh);
        session.Edit(mesh, Change::Shape, mode.MakeUndoRecord(),
                     [&] { mesh->GetFirstWire().EditMesh().faces[face].material = static_cast<int16_t>(place); });
    }

    CTextureDoc library{home.File("Metals.ztx")};
    std::array<Object*, 2> objects{};
    Object* mesh = nullptr;
    bool shownModified = false;

private:
    int m_place = 0;
};

TEST_F(BothHistories, EachBringsAMaterialBackWithItsPlacing)
{
    edits.AssignMaterial("Gold");
    EXPECT_TRUE(shownModified);
    EXPECT_THAT(session.GetUndoStack().GetMenuText(), StartsWith("Undo Assign Material"));
    PlaceMaterial(Ball(), 3);
    const std::string placed = Look();

    edits.AssignMaterial("");
    session.Undo();
    EXPECT_EQ(Look(), placed);
    edits.AssignMaterial("");
    edits.Undo();
    EXPECT_EQ(Look(), placed);
    edits.AssignMaterial("Silver");
    session.Undo();
    EXPECT_EQ(Look(), placed);

    // That of the placing is next, not one of the three.
    session.Undo();
    EXPECT_EQ(Ball().GetTextureLink()->GetTranslate().x, 0);
    session.Undo();
    EXPECT_EQ(Ball().GetTextureLink(), nullptr);
    EXPECT_FALSE(session.Undo());
}

TEST_F(BothHistories, NeitherTakesBackWhatTheOtherHas)
{
    const auto material = [this] { return Ball().GetOwnTextureName(); };
    CForeman& history = edits.GetSceneDoc().GetForeman();
    edits.AssignMaterial("Gold");
    edits.AssignMaterial("");
    edits.Undo();
    edits.Undo();
    EXPECT_FALSE(session.GetUndoStack().CanUndo());
    edits.Redo();
    edits.Redo();
    session.Undo();
    EXPECT_EQ(material(), "Gold");
    session.Undo();
    EXPECT_EQ(material(), "");
    EXPECT_FALSE(history.CanUndo());
}

TEST_F(BothHistories, AnUndoThatIsRefusedLeavesAllAsItWas)
{
    AssignCopper();
    session.Undo();
    SceneStructure(session).AssignMaterial(*mesh, "Copper");
    const std::string before = Scene();
    edits.Undo();
    EXPECT_THAT(user.messages, ElementsAre(StartsWith("Cannot delete material  'Copper'")));
    EXPECT_EQ(Scene(), before);
}

TEST_F(BothHistories, AMeshKeepsItsFacesAsTheyWereWhenAnUndoIsRefused)
{
    SelectTriangles({0, 1});
    AssignCopper();
    SceneStructure(session).AssignMaterial(*mesh, "Gold");
    SceneStructure(session).AssignMaterial(Ball(), "Copper");
    edits.Undo();
    EXPECT_FALSE(user.messages.empty());
    EXPECT_THAT(mesh->GetMaterialNames(), ElementsAre("Copper", "Gold"));
    EXPECT_THAT(PlacesOfFaces(), ElementsAre(0, 1));
    session.Undo();
    EXPECT_EQ(Ball().GetOwnTextureName(), "");
}

TEST_F(BothHistories, AMaterialThatWasRenamedMeanwhileComesBackUnderItsNewName)
{
    edits.AssignMaterial("Gold");
    edits.AssignMaterial("");
    edits.SelectMaterial("Gold", false);
    NodeEdits(edits).ChangeProperties("Brass", false);
    session.Undo();
    EXPECT_EQ(Ball().GetOwnTextureName(), "Brass");
    edits.Undo();
    EXPECT_EQ(Ball().GetOwnTextureName(), "Gold");
}

TEST_F(BothHistories, AMeshLosesWhatWasAddedToItsList)
{
    session.SelectObject(mesh);
    edits.AssignMaterial("Gold");
    SceneStructure(session).AssignMaterial(*mesh, "Gold");
    SceneStructure(session).AssignMaterial(*mesh, "Silver");
    session.Undo();
    EXPECT_THAT(mesh->GetMaterialNames(), ElementsAre("Gold"));
    session.Undo();
    EXPECT_THAT(mesh->GetMaterialNames(), IsEmpty());
}

TEST_F(BothHistories, AMeshShowsItsMaterialsOnTheSameFacesAfterARedo)
{
    SelectTriangles({0, 1});
    edits.AssignMaterial("Gold");
    edits.AssignMaterial("Silver");
    for (const bool inScene : {false, true}) {
        inScene ? session.Undo() : edits.Undo();
        edits.Undo();
        EXPECT_THAT(mesh->GetMaterialNames(), IsEmpty());
        edits.Redo();
        edits.Redo();
        EXPECT_THAT(mesh->GetMaterialNames(), ElementsAre("Gold", "Silver"));
        EXPECT_THAT(PlacesOfFaces(), ElementsAre(0, 1));
    }
}

/// Whatever was done, no Undo is without effect, and the title knows whether the scene has changed.
TEST_F(BothHistories, NoStepIsDeadInAnyOrder)
{
    session.GetUndoStack().SetCapacity(UndoStack::kMaxCapacity);
    for (unsigned seed = 0; seed < kWalks && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Dice dice(seed);
        std::string story;
        const std::string begin = Scene();
        for (int step = 0; step < kSteps && !HasFailure(); ++step) {
            story += Step(dice) + "; ";
            EXPECT_EQ(shownModified, session.GetDocument().IsModified()) << story;
        }
        while (session.GetUndoStack().CanUndo() && !HasFailure())
            story += UndoInScene() + "; ";
        while (edits.GetSceneDoc().GetForeman().CanUndo() && !HasFailure()) {
            story += UndoInEditor() + "; ";
            EXPECT_THAT(user.messages, IsEmpty()) << story; // a refused one would be tried for ever
        }
        EXPECT_EQ(Scene(), begin) << story;
        ASSERT_TRUE(session.GetFiles().SaveScene(home.File("a.mdl")));
    }
}

} // namespace
} // namespace zelto::test
