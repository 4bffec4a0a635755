/*
 * The fixture writes a small skeleton file, loads it into a Skeleton on an object and leaves the
 * tests to play clips, move the track time and compare bone angles and places with values worked
 * out from the text. Tests that draw call OpenParts first, which opens a window and swaps in a
 * skeleton with pictures; Seen then turns a row of pixels into letters. The rest deals with
 * listeners, followers, files that build on others, and the errors of bad ones. At the end each
 * skeleton file of the real content is loaded once.
 */
#include <epoxy/gl.h>
#include <gmock/gmock.h>
#include <stb_image_write.h>

#include <glm/ext/matrix_clip_space.hpp>

#include "ContentFolders.h"
#include "engine/render/Batch.h"
#include "engine/scene/Object.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/skeleton/BoneFollower.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "engine/window/Window.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

constexpr float Frame = 1 / 30.0f;  // of a clip

// Figures in a clip are frames, each followed by what is reached there and how. A pose may start
// from another: up takes over all of down and changes arm and handF. The clip late says nothing
// about frame 0 on purpose, for the test of where such a clip comes from.
constexpr char Figure[] = R"(
bone root
bone arm   root  0,1
bone handF arm   1,0
bone handB arm   0.5,0

slot BoundingBox_1 arm  box 0,0 1,0 1,1
slot empty         arm  -

pose down  arm -90
pose up    down arm 90  handF 20

clip raise 20        0 down  20 steady up
clip wave  20 loop   0 down  10 steady up  20 steady down
clip spin  10 loop   0 down  10 arm 270
clip late  20        10 arm 10
)";

class SkeletonTest : public testing::Test {
 protected:
  /// Two squares of a unit's and half a unit's size, for a screen of 20 x 10 pixels.
  void OpenParts() {
    const std::vector<uint8_t> white(200 * 200 * 4, 255);
    engine.Write("parts/about.txt", "");  // makes the folder
    ASSERT_TRUE(stbi_write_png((engine.Folder() / "content/parts/white.png").c_str(), 200, 200, 4, white.data(), 0));
    engine.Write("Parts.skeleton", R"(
pictures parts
bone root
slot red    root  color #ff0000  white 0,200
slot green  root  color #00ff00  white 0,200 scale 0.5
clip show 10
clip under 10  0 green.under red
clip hide 10  0 red -
clip far 10  0 root.x 3  red.color #0000ff
)");
    // Seen draws and reads with GL, which needs the context of this window. A test that calls
    // OpenParts closes it again at its end.
    ASSERT_TRUE(Window::Open({.title = "test", .size = {20, 10}}));
    skeleton->SetData(Assets::Load<SkeletonData>("Parts"));
  }
  /// The lowest row of pixels, by their colours.
  static std::string Seen(std::initializer_list<Renderer*> renderers) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    Batch batch;
    // One unit is one pixel, so places in the scene can be read off as positions in the row.
    batch.SetView(glm::ortho(0.0f, 20.0f, 0.0f, 10.0f));
    // Drawn in the order given, so a later renderer covers an earlier one.
    for (Renderer* renderer : renderers) renderer->Draw(batch);
    batch.Flush();
    std::string row;
    for (int x = 0; x < 20; ++x) {
      uint8_t color[4];
      glReadPixels(x, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, color);
      // Red counts 1, green 2 and blue 4, and the sum picks the letter: 0 is black, 7 is white.
      // Mixtures of two give a question mark, which no expected picture contains.
      row += "-rg?b??w"[(color[0] > 128) + 2 * (color[1] > 128) + 4 * (color[2] > 128)];
    }
    return row;
  }

 public:
  SkeletonTest() {
    engine.Write("Figure.skeleton", Figure);
    skeleton->SetData(Assets::Load<SkeletonData>("Figure"));
  }
  // The angle in the whole figure, with those of the parent bones added, not the bone's own. The
  // bone must exist, as Bone gives null for an unknown name.
  float Angle(const char* bone) { return skeleton->PlaceOf(*skeleton->Bone(bone)).Angle(); }
  void Ended() { ++ends; }

  // Stands before object and skeleton because members are made in this order, and those two need a
  // running engine.
  TestEngine engine;
  Object* object = Object::Create("figure");
  Skeleton* skeleton = object->Add<Skeleton>();
  int ends = 0;
};

}

TEST_F(SkeletonTest, BonesStandAsSoonAsItPlaysOrItsTimeIsWritten) {
  // Before anything plays, the bones stand as the file places them: the hand is 1 to the right of
  // the arm, which is at (0,1). Playing raise turns the arm down by 90 degrees at once, without a
  // frame in between, and the hand comes to (0,0).
  EXPECT_NEAR(skeleton->PlaceOf(*skeleton->Bone("handF")).position.x, 1, 1e-5);
  ASSERT_TRUE(skeleton->Play("raise", false));
  EXPECT_NEAR(skeleton->PlaceOf(*skeleton->Bone("handF")).position.y, 0, 1e-5);
  skeleton->SetTrackTime(10 * Frame);
  // Halfway from -90 to 90 the arm is at 0. The hand is halfway to its own 20, and 0 + 10 = 10.
  EXPECT_NEAR(Angle("arm"), 0, 1e-3);
  EXPECT_NEAR(Angle("handF"), 10, 1e-3);
}

TEST_F(SkeletonTest, TrackTimeGrowsOnOverLapsAndPastTheEnd) {
  // A frame of 1/60 s now moves the clip by 1/30 s, so one frame of the engine is one of the clip.
  skeleton->m_TimeScale = 2;
  skeleton->Play("wave", true);
  skeleton->m_Completed.Add(this, &SkeletonTest::Ended);
  engine.Frames(50);  // two and a half laps
  EXPECT_NEAR(skeleton->TrackTime(), 50 * Frame, 1e-4);
  EXPECT_NEAR(Angle("arm"), 90, 0.1);
  EXPECT_EQ(ends, 2);

  // Going back doesn't count as an end. The 21 frames that follow run past frame 20 and so bring
  // exactly one more.
  skeleton->SetTrackTime(0);
  EXPECT_NEAR(Angle("arm"), -90, 1e-3);
  engine.Frames(21);
  EXPECT_EQ(ends, 3);

  skeleton->Play("raise", false);
  engine.Frames(60);
  // The time runs on past the end while the pose stays at the last key. A clip that isn't looped
  // announces its end once, though 60 frames are three times its length.
  EXPECT_NEAR(skeleton->TrackTime(), 60 * Frame, 1e-4);
  EXPECT_NEAR(Angle("arm"), 90, 1e-3);
  EXPECT_EQ(ends, 4);

  // Frozen, hidden, out of the scene.
  skeleton->m_TimeScale = 0;
  engine.Frames(1);
  EXPECT_NEAR(skeleton->TrackTime(), 60 * Frame, 1e-4);
  skeleton->m_TimeScale = 2;
  // A disabled skeleton is not drawn, but its time goes on. On an inactive object it stands still.
  skeleton->SetEnabled(false);
  engine.Frames(1);
  EXPECT_NEAR(skeleton->TrackTime(), 61 * Frame, 1e-4);
  object->SetActive(false);
  engine.Frames(1);
  EXPECT_NEAR(skeleton->TrackTime(), 61 * Frame, 1e-4);
}

namespace {

/// Hears a clip's end once and does something about it.
struct Listener {
  Skeleton* skeleton;
  std::string log;
  void PlayNext() {
    log += "next ";
    // Changes the list of listeners while it is being called. Destroy, added here, must wait for
    // the end of spin and not be called for the end of raise.
    skeleton->m_Completed.Remove(this, &Listener::PlayNext);
    skeleton->m_Completed.Add(this, &Listener::Destroy);
    skeleton->Play("spin", false);
  }
  void Destroy() {
    log += "destroy";
    skeleton->Self().Destroy();
  }
};

}

TEST_F(SkeletonTest, WhoHearsOfTheEndMayPlayOnOrDestroy) {
  Listener listener{skeleton, ""};
  skeleton->m_Completed.Add(&listener, &Listener::PlayNext);
  skeleton->Play("raise", false);
  const Ref<Skeleton> kept = skeleton;
  // Raise ends after 20/30 = 0.67 s and spin 10/30 s later, at 1.0 s. So 0.8 s lie between the two
  // ends, and 1.2 s after both.
  engine.Run(0.8f);
  EXPECT_EQ(listener.log, "next ");
  engine.Run(0.4f);
  EXPECT_EQ(listener.log, "next destroy");
  EXPECT_FALSE(kept);
}

TEST_F(SkeletonTest, AnglesRunAsWrittenAndLoopsCloseThemselves) {
  skeleton->Play("spin", true);
  // The arm has to go the full 360 degrees from -90 to 270. Both are the same direction, so by the
  // shortest way it would not move at all.
  skeleton->SetTrackTime(5 * Frame);
  const float half = Angle("arm");
  EXPECT_NEAR(half, 90, 1e-2);  // from -90 up to 270, and down again by the second half
  skeleton->SetTrackTime(10 * Frame);
  EXPECT_NEAR(Angle("arm"), -90, 1e-3);
}

TEST_F(SkeletonTest, AClipWithoutAPoseAtItsStartComesFromWhereTheFigureWas) {
  skeleton->Play("late", false);
  // Nothing has played yet, so there is no earlier pose to come from, and the arm stands at its
  // first key at once.
  EXPECT_NEAR(Angle("arm"), 10, 1e-3);
  skeleton->Play("raise", false);
  skeleton->Play("late", false);
  // Raise has just put the arm at -90, and late takes that as its start. Halfway to its key at
  // frame 10 it is at (-90 + 10) / 2 = -40.
  EXPECT_NEAR(Angle("arm"), -90, 1e-3);
  skeleton->SetTrackTime(5 * Frame);
  EXPECT_NEAR(Angle("arm"), -40, 1e-3);
  skeleton->SetTrackTime(10 * Frame);
  EXPECT_NEAR(Angle("arm"), 10, 1e-3);

  // Whoever comes back into the scene doesn't rise from where it fell.
  skeleton->Play("raise", false);
  object->SetActive(false);
  object->SetActive(true);
  skeleton->Play("late", false);
  EXPECT_NEAR(Angle("arm"), 10, 1e-3);
}

TEST_F(SkeletonTest, KeysAreReachedAsWrittenAndTouchOnlyWhatTheyName) {
  engine.Write("Ways.skeleton", R"(
bone armF
bone armB
bone head
pose a      armF 10  armB 20
clip ways   40  0 a   10 speeding armF 110   20 braking armF 10   30 sudden armF 50
clip nod    40  0 a   20 steady head 8   40 steady armF 50
clip side   10  0 swap a head 5
clip nod2   as nod   armB 70  head 1
)");
  skeleton->SetData(Assets::Load<SkeletonData>("Ways"));
  struct Case {
    const char* clip;
    float frame, armF, armB, head;
  };
  // Speeding covers a quarter of the way in half the time, 10 + 25 = 35, and braking three
  // quarters, 110 - 75 = 35. Sudden holds the old value until its own frame. In nod the key at 20
  // doesn't name armF, which runs evenly from 10 at frame 0 to 50 at frame 40. Swap exchanges the
  // values of armF and armB, and what nod2 adds holds for the whole clip.
  const Case cases[] = {
      {"ways", 5, 35, 20, 0},  {"ways", 15, 35, 20, 0},   {"ways", 29, 10, 20, 0}, {"ways", 30, 50, 20, 0},
      {"nod", 10, 20, 20, 4},  {"nod", 30, 40, 20, 8},    {"side", 0, 20, 10, 5},  {"nod2", 10, 20, 70, 1},
      {"nod2", 40, 50, 70, 1}, {"nod2", 1000, 50, 70, 1},
  };
  for (const auto& [clip, frame, armF, armB, head] : cases) {
    ASSERT_TRUE(skeleton->Play(clip, false));
    skeleton->SetTrackTime(double(frame) / SkeletonData::FramesPerSecond);
    EXPECT_NEAR(Angle("armF"), armF, 1e-2) << clip << " " << frame;
    EXPECT_NEAR(Angle("armB"), armB, 1e-2) << clip << " " << frame;
    EXPECT_NEAR(Angle("head"), head, 1e-2) << clip << " " << frame;
  }
}

TEST_F(SkeletonTest, AMissingClipIsLoggedOnceAndChangesNothing) {
  skeleton->Play("raise", false);
  skeleton->SetTrackTime(10 * Frame);
  EXPECT_FALSE(skeleton->Play("fly", true));
  EXPECT_TRUE(engine.Logged("figure:Skeleton: Figure has no clip fly"));
  EXPECT_FALSE(skeleton->Play("fly", true));
  // Logged takes the line it finds out of the log. Nothing of "fly" may be there now, as the
  // second try must stay silent.
  EXPECT_FALSE(engine.Logged("fly"));
  EXPECT_NEAR(Angle("arm"), 0, 1e-3);
}

TEST_F(SkeletonTest, BoxesCanBeWalkedAndMoveWithTheirBone) {
  const auto& slot = *skeleton->Slot("BoundingBox_1");
  // A slot of the skeleton and its attachments in a skin are tied together by the slot's index.
  const auto& attachments = skeleton->Data()->skins[0].slots[size_t(slot.index)];
  ASSERT_EQ(attachments.size(), 1u);
  EXPECT_THAT(attachments[0].box, ElementsAre(Vector2(0, 0), Vector2(1, 0), Vector2(1, 1)));
  skeleton->Play("raise", false);
  // The arm stands at (0,1) and is turned by -90 degrees, which takes the corner (1,1) to (1,-1).
  // Moved up by the arm's place it is at (1,0).
  const Vector2 corner = skeleton->PlaceOf(slot)(attachments[0].box[2]);
  EXPECT_NEAR(corner.x, 1, 1e-5);
  EXPECT_NEAR(corner.y, 0, 1e-5);
  EXPECT_EQ(skeleton->Slot("none"), nullptr);
  EXPECT_EQ(skeleton->Bone("none"), nullptr);
}

TEST_F(SkeletonTest, PartsAreDrawnInOrderAndMirroredWithTheirObject) {
  OpenParts();
  // From x 10, red fills pixels 10 and 11, and green, drawn after it, covers pixel 10. A scale of
  // -1 turns this round to 8 and 9. In "under" green goes below red and vanishes, in "hide" red's
  // slot is emptied, and in "far" the root moves 3 to the right while red turns blue.
  const std::tuple<const char*, float, const char*> cases[] = {
      {"show", 1, "----------gr--------"},  {"show", -1, "--------rg----------"}, {"under", 1, "----------rr--------"},
      {"hide", -1, "---------g----------"}, {"far", 1, "-------------gb-----"},
  };
  for (const auto& [clip, scale, picture] : cases) {
    object->SetPosition({10, 0, 0});
    object->SetScale({scale, 1, 1});
    skeleton->Play(clip, false);
    EXPECT_EQ(Seen({skeleton}), picture) << clip;
  }
  Window::Close();
}

TEST_F(SkeletonTest, ASlotThatIsDrawnApartKeepsItsColourWhileTheFigureFlashes) {
  OpenParts();
  object->SetPosition({10, 0, 0});
  skeleton->Play("under", false);
  // The mask at full strength paints the whole figure in one colour, here white, whatever the
  // slots' own colours are.
  skeleton->OwnMaterial().Set("_MaskColor", Color());
  skeleton->OwnMaterial().Set("_MaskFade", 1.0f);
  EXPECT_EQ(Seen({skeleton}), "----------ww--------");
  auto* apart = object->Add<SkeletonSlot>();
  // Green is now drawn by this component, which doesn't share the figure's material and therefore
  // keeps its colour.
  apart->Show(*skeleton, "green");
  EXPECT_EQ(Seen({skeleton, apart}), "----------gw--------");
  EXPECT_EQ(apart->WorldBounds(), (Bounds{{10, 0}, {11, 1}}));

  // Red is gone in this clip, so green would show here if the skeleton still drew it as well.
  skeleton->Play("hide", false);
  EXPECT_EQ(Seen({skeleton}), "--------------------");
  skeleton->SetEnabled(false);
  EXPECT_EQ(Seen({apart}), "--------------------") << "who is hidden announces nothing";
  Window::Close();
}

TEST_F(SkeletonTest, AFollowerRidesOnItsBoneUnderAMirroredParent) {
  Object* root = Object::Create("fighter");
  root->SetPosition({10, 0, 0});
  root->SetScale({-1, 1, 1});
  object->SetParent(root);
  skeleton->Play("raise", false);
  skeleton->SetTrackTime(15 * Frame);  // the arm points up by 45 degrees

  // The same place in the world is expected whether the rider shares the mirrored parent or has
  // none.
  for (Object* parent : {root, static_cast<Object*>(nullptr)}) {
    Object* rider = Object::Create("rider", parent);
    auto* follower = rider->Add<BoneFollower>();
    follower->Follow(skeleton, "handF");
    // The arm, 1 long at 45 degrees, reaches as far sideways as up. The mirrored parent takes the
    // sideways part to the left of 10, and the 1 added below is the height of the arm.
    const float reach = std::sqrt(0.5f);
    EXPECT_NEAR(rider->Position().x, 10 - reach, 1e-4);
    EXPECT_NEAR(rider->Position().y, 1 + reach, 1e-4);
    // Arm and hand add up to 45 + 15 = 60 degrees. Mirrored they turn the other way, which reads
    // as 300.
    EXPECT_NEAR(rider->Rotation(), 360 - 45 - 15, 1e-2);
    // 20 frames of the engine are 10 of the clip, from 15 past the end at 20. The arm then points
    // straight up and the hand is at height 2.
    engine.Frames(20);
    EXPECT_NEAR(rider->Position().x, 10, 1e-4);
    EXPECT_NEAR(rider->Position().y, 2, 1e-4);
    // Puts the clip back for the second round, which expects the 45 degrees again.
    skeleton->SetTrackTime(15 * Frame);
    follower->Follow(skeleton, "foot");
    EXPECT_TRUE(engine.Logged("has no bone foot"));
  }
  // The riders stay behind without the figure, and a frame has to pass with it gone.
  object->Destroy();
  engine.Frames(1);
}

TEST_F(SkeletonTest, AFigureLikeAnotherSaysOnlyWhatDiffers) {
  // An entry of a known name replaces the old one, and the new down is itself made from the old.
  // The last line makes a b_ clip of each a_ clip, but b_2 already has an entry of its own and
  // keeps it, as its length of 5 shows.
  engine.Write("Tall.skeleton", R"(like Figure
size 2
bone arm  root  0,3
bone tip  handF 1,0
slot hat  arm   under empty  white
dye #ff0000 hat
pose down down handB 45
clip late 40  0 up
clip a_1 as raise
clip a_2 as raise
clip b_2 5  0 rest
clips b_ as a_  tip 30
)");
  engine.Write("Taller.skeleton", "like Tall\npose down down arm 0");
  const auto data = Assets::Load<SkeletonData>("Taller");
  ASSERT_TRUE(data) << testing::PrintToString(engine.m_Log);
  EXPECT_LT(data->FindSlot("hat")->depth, data->FindSlot("empty")->depth);
  EXPECT_EQ(data->FindSlot("hat")->color.g, 0);
  EXPECT_EQ(data->FindClip("late")->length, 40);
  EXPECT_EQ(data->FindClip("b_2")->length, 5);

  skeleton->SetData(data);
  ASSERT_TRUE(skeleton->Play("b_1", false));
  // In Taller's down the arm lies at 0, so the bones add up along a line: (0,3), then 1 for handF
  // and 1 for tip, gives (2,3). Size 2 doubles that to (4,6).
  EXPECT_EQ(skeleton->PlaceOf(*skeleton->Bone("tip")).position, Vector2(4, 6));
  EXPECT_NEAR(Angle("tip"), 30, 1e-3);
  // "up" is made of "down", and so has changed with it
  skeleton->SetTrackTime(20 * Frame);
  EXPECT_NEAR(Angle("handB"), 90 + 45, 1e-3);
  // What Tall changes stays in Tall. The skeleton it was made from keeps its own clip.
  EXPECT_EQ(Assets::Load<SkeletonData>("Figure")->FindClip("late")->length, 20);

  engine.Write("Hen.skeleton", "like Egg");
  engine.Write("Egg.skeleton", "like Hen");
  EXPECT_FALSE(Assets::Load<SkeletonData>("Hen"));
  EXPECT_THAT(engine.m_Log, testing::Contains(testing::HasSubstr("Egg.skeleton:1: \"Hen\" would be like itself")));
  engine.m_Log.clear();
}

TEST_F(SkeletonTest, ABadFileIsRefusedWithItsLine) {
  constexpr char start[] = "bone root\nbone arm root 0,1\nslot face arm -\npose up arm 90\n";
  const std::pair<const char*, const char*> cases[] = {
      {"bone leg hip 0,1", ":1: there is no bone \"hip\""},
      {"bone leg\nslot face\n", ":2: a bone is missing"},
      {"bone leg\nslot foot leg boot 1,2\n", "there is no picture boot"},
      {"pose a\n", "there is no bone"},
      {"+pose b\n  arm 20\n  knee 5", ":7: there is no pose, bone or slot \"knee\""},
      {"+pose b arm.z 3", ":5: \"arm.z\" is nothing that can change"},
      {"+pose b face smile", ":5: the slot face has no picture \"smile\""},
      {"+pose up arm 3", ":5: there are two poses of the name \"up\""},
      {"+clip a 10 0 down", ":5: there is no pose, bone or slot \"down\""},
      {"+clip a 10 0 up 20 rest", ":5: times must rise"},
      {"+clip a 10 5 up 5 rest", ":5: times must rise"},
      {"+clip a 0 0 up", ":5: a clip cannot be that long"},
      {"+clip a nan 0 up", ":5: \"nan\" is not a length"},
      {"+clip a as b", ":5: there is no clip \"b\""},
      {"+clip a 10 0 arm", ":5: \"arm\" needs an angle"},
      {"+hop", ":5: \"hop\" is no entry"},
      {"", "there is no bone"},
      {"like Nobody", ":1: there is no skeleton \"Nobody\""},
      {"like Figure\npose up arm 1\npose up arm 2", ":3: there are two poses of the name \"up\""},
      {"like Figure\nbone arm root 0,2\nbone arm root 0,3", ":3: there are two of the name \"arm\""},
      {"like Figure\n\ndye #ff0000 hat", ":3: there is no slot \"hat\""},
      {"like Figure\nclips b_ as a_", ":2: there is no clip to make of \"a_\""},
  };
  int number = 0;
  for (const auto& [text, error] : cases) {
    const std::string name = "Bad" + std::to_string(++number);
    engine.Write(name + ".skeleton", *text == '+' ? std::string(start) + (text + 1) : text);
    EXPECT_EQ(Assets::Load<SkeletonData>(name), nullptr) << text;
    EXPECT_TRUE(std::any_of(engine.m_Log.begin(), engine.m_Log.end(),
                            [&, e = error](const std::string& line) {
                              // File name and message must stand in the same line of the log. With
                              // its ending the name is unmistakable: "Bad1.skeleton" isn't part of
                              // "Bad10.skeleton".
                              return line.find(name + ".skeleton") != line.npos && line.find(e) != line.npos;
                            }))
        << text << "\n"
        << testing::PrintToString(engine.m_Log);
    engine.m_Log.clear();
  }
}

TEST(SkeletonContent, EveryFileLoads) {
  TestEngine engine;
  const std::filesystem::path content = ContentSources;
  for (const auto& file : AssetFiles(content)) {
    if (file.extension() != ".skeleton") continue;
    // Assets are asked for by their path below the content folder, without the ending.
    const auto path = std::filesystem::relative(file, content).replace_extension().string();
    EXPECT_TRUE(Assets::Load<SkeletonData>(path)) << testing::PrintToString(engine.m_Log);
  }
}
