#pragma once

// Values that move from one number to another over some seconds: volumes that fade. The front end moves all
// of them on once a frame, in real time.

#include <functional>
#include <memory>
#include <vector>

namespace Vorn {

// "Volumer": one such value.
class ﾎﾞﾘｭーﾏー {
public:
  using ProgressHandler = std::function<void(ﾎﾞﾘｭーﾏー&, float value)>;
  using CompleteHandler = std::function<void(ﾎﾞﾘｭーﾏー&)>;

  ﾎﾞﾘｭーﾏー& OnProgress(ProgressHandler handler) { return Progress = std::move(handler), *this; }
  ﾎﾞﾘｭーﾏー& OnComplete(CompleteHandler handler) { return Complete = std::move(handler), *this; }

  void RubyPrepare() { IsActive = true; }
  // Reports the present value; true at the end.
  bool RubyProcess();
  void RubyComplete();

  ProgressHandler Progress;
  // Called for a cancelled one, too.
  CompleteHandler Complete;
  float Tick = 0, Duration = 1, From = 1, To = 2;
  // Ends it at the next step.
  bool Cancel = false;
  bool IsActive = false;
};

// "Fade man"
class ﾌｪーﾄﾞﾏﾝ {
public:
  using Ramp = std::shared_ptr<ﾎﾞﾘｭーﾏー>;

  // "Bo": the one pool.
  static ﾌｪーﾄﾞﾏﾝ& ﾎﾞ() {
    static ﾌｪーﾄﾞﾏﾝ pool;
    return pool;
  }
  // "Fade"
  static Ramp ﾌｪーﾄﾞ(float from, float to, float duration);

  Ramp Add(Ramp ramp) { return pool_.emplace_back(std::move(ramp)); }
  void ProcessOnFrame(float delta);
  std::size_t Count() const { return pool_.size(); }

private:
  std::vector<Ramp> pool_;
};

}
