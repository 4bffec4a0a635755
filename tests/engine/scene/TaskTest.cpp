/*
 * Worker's coroutines leave marks in m_Count, m_Ticks and m_Frames, and the tests run a number of
 * frames and read how far each one got. A task runs at once up to its first wait, so some marks
 * can be read before a frame has passed. Checked are the lengths of waits, errors, tasks that stop
 * or hide their own object, tasks started outside a component, and delayed calls.
 */
#include <gmock/gmock.h>

#include "engine/scene/Classes.h"
#include "engine/scene/Task.h"
#include "engine/scene/Time.h"
#include "tests/support/TestEngine.h"

namespace {

int s_Rings = 0;

class Worker : public Component {
 public:
  Task Count(int until) {
    for (m_Count = 1; m_Count < until; ++m_Count) co_await NextFrame();
  }
  Task Timed(double seconds, int times) {
    m_Begin = Time::Frame();
    for (int i = 0; i < times; ++i) co_await Seconds(seconds);
    m_Frames = Time::Frame() - m_Begin;
  }
  Task Outer() {
    co_await Count(3);
    m_Frames = Time::Frame();
  }
  Task Fails() {
    co_await NextFrame();
    throw std::runtime_error("no rope");
  }
  /// Closes its own page and still goes on to its next wait.
  Task StopsAll() {
    co_await NextFrame();
    StopTasks();
    m_Count = 100;
    co_await NextFrame();
    m_Count = 200;
  }
  Task HidesItself() {
    // The task is not cut off in the middle of its code: 300 is still written, and only the wait
    // after it never ends.
    Self().SetActive(false);
    m_Count = 300;
    co_await NextFrame();
    m_Count = 400;
  }
  Task Physics() {
    co_await NextFixedStep();
    m_Count = 500;
  }
  void Tick() { ++m_Ticks; }
  void Ring() { ++s_Rings; }
  void TickAgain() {
    ++m_Ticks;
    // A delay of zero asked for from within the call itself comes in the next frame, not in the
    // same one, or this would never finish.
    Delay(0, &Worker::TickAgain);
  }

  int m_Count = 0;
  int m_Ticks = 0;
  int64_t m_Begin = 0, m_Frames = 0;
};
COMPONENT(Worker);

// No component, so its tasks have no object of their own to live with. They need the one given to
// Tasks::SetMain.
struct Manager {
  int m_Steps = 0;
  Task Work() {
    ++m_Steps;
    co_await NextFrame();
    ++m_Steps;
  }
};

}

TEST(Tasks, WaitsAndEnds) {
  TestEngine engine;
  auto* worker = Object::Create("worker")->Add<Worker>();
  engine.Frames(1);

  const Task count = worker->Count(3);
  EXPECT_EQ(worker->m_Count, 1);
  engine.Frames(1);
  EXPECT_EQ(worker->m_Count, 2);
  EXPECT_TRUE(count.Running());
  engine.Frames(1);
  EXPECT_FALSE(count.Running());

  worker->Timed(0.05, 4);  // a short wait is exactly three frames, whatever the sums of frame times end on
  engine.Frames(20);
  EXPECT_EQ(worker->m_Frames, 12);
  // A wait of zero seconds still takes a frame, so two of them take two.
  worker->Timed(0, 2);
  engine.Frames(3);
  EXPECT_EQ(worker->m_Frames, 2);

  worker->m_Frames = 0;
  worker->Outer();
  engine.Frames(10);
  EXPECT_GT(worker->m_Frames, 0);

  worker->Physics();
  engine.Frames(2);
  EXPECT_EQ(worker->m_Count, 500);

  worker->Fails();
  // The error ends the task that threw it. This one waits beside it in the same component and
  // still goes on to 2.
  worker->Count(10);
  engine.Frames(1);
  EXPECT_TRUE(engine.Logged("worker:Worker: no rope"));
  EXPECT_EQ(worker->m_Count, 2);
}

TEST(Tasks, EndWithTheirObjectAndMayEndThemselves) {
  TestEngine engine;
  auto* worker = Object::Create("worker")->Add<Worker>();
  worker->Count(100);
  worker->StopsAll();
  engine.Frames(5);
  // Count was stopped along with the rest. Had it lived on, it would have made 101 out of the 100.
  EXPECT_EQ(worker->m_Count, 100);

  worker->HidesItself();
  engine.Frames(5);
  EXPECT_EQ(worker->m_Count, 300);
  // On a hidden object a task doesn't even begin: m_Count would otherwise have been set to 1.
  EXPECT_FALSE(worker->Count(5).Running());
  EXPECT_EQ(worker->m_Count, 300);

  Manager manager;
  manager.Work();
  EXPECT_TRUE(engine.Logged("no main component"));
  Tasks::SetMain(Object::Create("main")->Add<Worker>());
  const Task stopped = manager.Work();
  manager.Work();
  stopped.Stop();
  engine.Frames(2);
  // The first Work never ran for want of a main component. The stopped one made one step and the
  // last one two.
  EXPECT_EQ(manager.m_Steps, 3);
}

TEST(Tasks, DelayedCallsOutliveDeactivationAndComeBeforeDestructions) {
  TestEngine engine;
  auto* worker = Object::Create("worker")->Add<Worker>();
  worker->Delay(0.1f, &Worker::Tick);
  worker->Delay(0.1f, &Worker::Tick);
  worker->Delay(0.1f, &Worker::TickAgain);
  worker->CancelDelay(&Worker::TickAgain);
  worker->Self().SetActive(false);
  // Five frames of 1/60 s make 0.083 s, and the sixth reaches 0.1 s. Two delays of the same method
  // count as two calls, while the cancelled one doesn't come at all.
  engine.Frames(5);
  EXPECT_EQ(worker->m_Ticks, 0);
  engine.Frames(1);
  EXPECT_EQ(worker->m_Ticks, 2);

  worker->Delay(0, &Worker::TickAgain);
  engine.Frames(3);
  EXPECT_EQ(worker->m_Ticks, 5);
  worker->CancelDelay(&Worker::TickAgain);

  auto* last = Object::Create("last")->Add<Worker>();
  // Ring counts in a variable outside the class, as the worker itself is gone when the count is
  // read.
  last->Delay(0.09f, &Worker::Ring);
  last->Self().DestroyAfter(0.05f);
  const Ref<Worker> kept = last;
  engine.Frames(1, 0.1f);  // one long frame: both are due, and the call still comes
  EXPECT_FALSE(kept);
  EXPECT_EQ(s_Rings, 1);
}
