/*
 * The tests write XML into the test engine's folder, load it as a Template or a scene, and compare
 * the objects made from it with the text. Gate has a field of each kind that matters here:
 * numbers, enum names, references, lists and long text. Its OnWake notes whether its reference was
 * already in place, as references have to be resolved before the first hook runs. Further tests
 * check that broken files are refused with name and line, and in which frame one scene replaces
 * another.
 */
#include <gmock/gmock.h>

#include "engine/scene/Classes.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/files/Template.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

enum class EKind { Herb, Letter };
// The names by which a file gives the values. They must match to the letter: "herb" is refused
// below.
ENUM_NAMES(EKind, Herb, Letter)

struct Mark {
  int ID = 0;
  Vector2 m_Place{0, 0};
  void Fields(auto& f) {
    f("ID", ID);
    f("m_Place", m_Place);
  }
};

class Sign : public Component {
 public:
  void Fields(auto& f) { f("m_Text", m_Text); }
  std::string m_Text;
};
COMPONENT(Sign);

class Gate : public Component {
 public:
  // Kept out of Fields, since it is a result of waking and nothing a file should set.
  void OnWake() override { m_WokeWithIcon = bool(m_Icon); }
  void Fields(auto& f) {
    f("ID", ID);
    f("m_Kind", m_Kind);
    f("m_Icon", m_Icon);
    f("m_Second", m_Second);
    f("m_Marks", m_Marks);
    f("m_Script", m_Script);
    f("m_Sizes", m_Sizes);
    f("m_Parts", m_Parts);
    f("m_Letters", m_Letters);
  }
  int ID = 0;
  EKind m_Kind = EKind::Herb;
  Ref<Object> m_Icon;
  Ref<Sign> m_Second;
  std::vector<Mark> m_Marks;
  std::string m_Script;
  std::vector<float> m_Sizes;
  std::vector<Ref<Object>> m_Parts;
  std::vector<std::shared_ptr<TextAsset>> m_Letters;
  bool m_WokeWithIcon = false;
};
COMPONENT(Gate);

// A reference is a path from the object that holds it. "Sign:Sign[1]" means the component Sign on
// the child Sign, and of the two there the second, counted from 0. A field may be an attribute or
// an element of its own, which suits lists of items and text with line breaks.
constexpr char GateFile[] = R"(
<object name="Gate" layer="Trigger" position="39,1" scale="-1,1">
  <Gate ID="301" m_Kind="Letter" m_Icon="Sign/icon" m_Second="Sign:Sign[1]" m_Sizes="1,2.5">
    <m_Marks><item ID="1" m_Place="1,2"/><item ID="2"/></m_Marks>
    <m_Script>a('x, y')->
b()</m_Script>
  </Gate>
  <object name="Sign" active="false" position="2,0" rotation="90">
    <Sign m_Text="one"/>
    <Sign m_Text="two"/>
    <object name="icon" position="1,0"/>
  </object>
</object>)";

}

TEST(Template, AListOfReferencesMayBeAnAttribute) {
  TestEngine engine;
  engine.Write("Gate.xml", "<object name='Gate'><Gate m_Parts='b, a'/><object name='a'/><object name='b'/></object>");
  const Object* gate = Assets::Load<Template>("Gate")->Instantiate();
  // The order is that of the attribute, not of the children, and the blank after the comma doesn't
  // belong to the name.
  EXPECT_THAT(gate->Get<Gate>().m_Parts, ElementsAre(gate->TryChild("b"), gate->TryChild("a")));
}

TEST(Template, CopiesTheWholeTreeWithItsReferences) {
  TestEngine engine;
  engine.Write("Gate.xml", GateFile);
  // Inside "at", components are matched by kind and order. The empty Sign therefore stands for the
  // first one and leaves its text alone, so that the second can be given the text "2".
  engine.Write("Yard.xml", R"(
    <object name="Yard">
      <object name="Left" template="Gate" position="1,1"><at path="Sign" active="true"><Sign/><Sign m_Text="2"/></at></object>
    </object>)");
  const auto gate = Assets::Load<Template>("Gate");
  ASSERT_TRUE(gate);
  Object* a = gate->Instantiate();
  Object* b = a->Clone();
  // Each copying adds its own ending, and b is the copy of a copy.
  EXPECT_EQ(b->Name(), "Gate(Clone)(Clone)");
  EXPECT_EQ(b->m_Layer, 14);
  const auto* copy = b->TryGet<Gate>();
  EXPECT_TRUE(copy->m_WokeWithIcon);
  // References have to lead into the copy's own tree. One still pointing at a's icon would fail
  // here.
  EXPECT_EQ(copy->m_Icon, b->TryChild("Sign/icon"));
  EXPECT_EQ(copy->m_Second->m_Text, "two");
  EXPECT_EQ(&copy->m_Second->Self(), b->TryChild("Sign"));
  EXPECT_EQ(copy->m_Kind, EKind::Letter);
  EXPECT_EQ(copy->m_Marks[0].m_Place, Vector2(1, 2));
  EXPECT_EQ(copy->m_Marks[1].ID, 2);
  EXPECT_EQ(copy->m_Script, "a('x, y')->\nb()");
  EXPECT_THAT(copy->m_Sizes, ElementsAre(1, 2.5));
  // mirrored and turned: one up from the sign, which stands two to the left
  EXPECT_NEAR(copy->m_Icon->Position().x, 37, 1e-5);
  EXPECT_NEAR(copy->m_Icon->Position().y, 2, 1e-5);

  const Object* left = Assets::Load<Template>("Yard")->Instantiate()->TryChild("Left");
  // The place written at the use of a template wins over the template's own 39,1.
  EXPECT_EQ(left->Position(), Vector3(1, 1, 0));
  EXPECT_EQ(left->Get<Gate>().m_Second->m_Text, "2");
  EXPECT_EQ(left->Child("Sign").GetAll<Sign>()[0]->m_Text, "one");
  EXPECT_TRUE(engine.m_Log.empty());
}

TEST(Template, BrokenFilesAreNamedWithTheirLineAndLeaveNothing) {
  struct Case {
    const char* text;
    const char* error;
  };
  const Case cases[] = {
      {"<object name='a'>\n<object></object>", "Bad.xml:2: "},
      {"<object name='a'>\n<Gatte/></object>", "Bad.xml:2: there is no component Gatte"},
      {"<object name='a'>\n<Gate id='3'/></object>", "Bad.xml:2: Gate has no field id"},
      {"<object name='a'>\n<Gate ID='3.5'/></object>", "Bad.xml:2: ID: \"3.5\" is no whole number"},
      {"<object name='a'>\n<Gate ID='99999999999'/></object>", "Bad.xml:2: ID: "},
      {"<object name='a'>\n<Gate><m_Sizes>1,nan</m_Sizes></Gate></object>", "Bad.xml:2: m_Sizes: "},
      {"<object name='a'>\n<Gate m_Kind='herb'/></object>", "Bad.xml:2: m_Kind: \"herb\" is no name known here"},
      {"<object name='a'>\n<Gate m_Letters=','/></object>", "Bad.xml:2: m_Letters has an empty place"},
      {"<object name='a'>\n<Gate m_Icon='b'/></object>", "Bad.xml:2: \"b\" leads to nothing that fits"},
      {"<object name='a'><Gate m_Second='b'/>\n<object name='b'/></object>", "Bad.xml:1: \"b\" leads to nothing"},
      {"<object name='a'>\n<object name='b' layer='Flor'/></object>", "Bad.xml:2: there is no layer Flor"},
      {"<object name='a'>\n<object name='b' template='Bad'/></object>", "Bad.xml:2: Bad contains itself"},
      {"<object name='a'>\n<object name='b' template='None'/></object>", "Bad.xml:2: there is no template None"},
      {"<object name='a' rect='0,0 1,1'/>", "Bad.xml:1: rect cannot be \"0,0 1,1\""},
      {"<object name='\xff'/>", "Bad.xml: the text is no UTF-8"},
      {"", "Bad.xml"},
  };
  TestEngine engine;
  for (const auto& [text, error] : cases) {
    // The texts share one file name, so the file has to be read anew in each round to give its own
    // error.
    engine.Write("Bad.xml", text);
    EXPECT_FALSE(Assets::Load<Template>("Bad"));
    EXPECT_TRUE(engine.Logged(error)) << error;
  }
  std::string deep;
  // With so many levels, a reader that calls itself for each one could run out of stack. A limit
  // on the depth has to refuse the file first.
  for (int i = 0; i < 100000; ++i) deep += "<object name='a'>";
  for (int i = 0; i < 100000; ++i) deep += "</object>";
  engine.Write("Bad.xml", deep);
  EXPECT_FALSE(Assets::Load<Template>("Bad"));
  EXPECT_TRUE(engine.Logged("nested too deep"));
  // Holds for all the broken files above: none of them may leave a half-built object in the scene.
  EXPECT_TRUE(Object::Roots().empty());
}

TEST(Scenes, ReplaceAllButWhatIsKept) {
  TestEngine engine;
  // A leading slash starts the path at the top of the scene. Hero comes after Ground in the file,
  // so references can be resolved only when all objects are there.
  engine.Write("Scenes/1.xml",
               R"(<scene><object name="Ground"><Gate m_Icon="/Hero"/></object><object name="Hero"/></scene>)");
  engine.Write("Scenes/2.xml", R"(<scene><object name="Cellar"/></scene>)");
  Object::Create("Main")->KeepAcrossScenes();
  Object::Create("Old");

  auto load = Scenes::Load("1");
  // Holds the change back: the old scene stays for as many frames as it takes, and the first frame
  // after the release makes the change.
  load->allowed = false;
  EXPECT_FALSE(load->done);
  engine.Frames(3);
  EXPECT_FALSE(load->done);
  EXPECT_TRUE(Object::Find("Old"));
  load->allowed = true;
  engine.Frames(1);
  EXPECT_TRUE(load->done);
  EXPECT_EQ(Scenes::Active(), "1");
  EXPECT_FALSE(Object::Find("Old"));
  EXPECT_TRUE(Object::Find("Main"));
  EXPECT_EQ(Object::Find("Ground")->Get<Gate>().m_Icon, Object::Find("Hero"));
  EXPECT_TRUE(Object::Find("Ground")->Get<Gate>().m_WokeWithIcon);

  const Ref<Object> ground = Object::Find("Ground");
  // Loading the active scene again builds it afresh: the old Ground is destroyed, and another one
  // of that name takes its place.
  Scenes::Load("1");
  engine.Frames(1);
  EXPECT_FALSE(ground);
  EXPECT_TRUE(Object::Find("Ground"));

  // A load that fails is done as well, and does not keep the one asked for after it from taking
  // place in the same frame.
  load = Scenes::Load("none");
  Scenes::Load("2");
  engine.Frames(1);
  EXPECT_TRUE(load->done && load->failed);
  EXPECT_EQ(Scenes::Active(), "2");
  // Main, which is kept across scenes, and Cellar.
  EXPECT_EQ(Object::Roots().size(), 2u);
}
