#include "core/Script/StoryCommands.h"

#include <stdexcept>

#include "core/Script/Runner.h"

namespace Vorn::Adv {

namespace {

using Y4::Argument, Y4::RuntimeState, Y4::範囲;

constexpr int32_t Centre = 1, DefaultFontSize = 35;
// Scripts may write this size for the default one.
constexpr int32_t DefaultFontSizeAlias = 24;

int32_t IntOr(const Argument& args, int32_t index, int32_t otherwise) {
  return index < args.Count() ? args.AsInt(index) : otherwise;
}

base::Text TextOr(const Argument& args, int32_t index, const char* otherwise) {
  return index < args.Count() ? args.AsString(index) : base::Text(otherwise);
}

int32_t FontSize(const Argument& args, int32_t index) {
  int32_t size = IntOr(args, index, 0);
  return size == 0 || size == DefaultFontSizeAlias ? DefaultFontSize : size;
}

// Its template arguments are the number of a command's arguments, or the least and the most.
template <int32_t... Counts> class StoryCommand : public Y4::CommandBase {
public:
  using CommandBase::CommandBase;
  範囲 ArgumentCount() const override { return argumentCount_; }
  void SetArgumentCount(範囲 count) override { argumentCount_ = count; }

protected:
  IStage& Stage() const { return *Context->Controller; }

private:
  範囲 argumentCount_{Counts...};
};

struct AddCharacterCommand : StoryCommand<4> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().AddCharacter(args.AsString(0), args.AsString(1), args.AsString(2), args.AsInt(3));
  }
};

struct RemoveCharacterCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override { Stage().RemoveCharacter(args.AsString(0)); }
};

struct SpeakerSetCommand : StoryCommand<1, 2> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    if (args.Count() < 2) return Stage().SpeakerSet(args.AsString(0));
    Stage().SpeakerSet(args.AsString(0), args.AsBool(1));
  }
};

struct MessageCommand : StoryCommand<2, 4> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().AddText(args.AsString(0), args.AsString(1), IntOr(args, 2, Centre), FontSize(args, 3));
  }
};

struct TextOnlyMessageCommand : StoryCommand<1, 3> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().AddTextOnlyBox(args.AsString(0), IntOr(args, 1, Centre), FontSize(args, 2));
  }
};

struct FadeInCommand : StoryCommand<2> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().FadeIn(args.AsFloat(0), args.AsString(1));
  }
};

struct FadeOutCommand : StoryCommand<1, 2> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().FadeOut(args.AsFloat(0), TextOr(args, 1, IStage::NoColor));
  }
};

struct ChangeBackgroundCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().ChangeBackgroundImage(args.AsString(0));
  }
};

struct ChangeFaceCommand : StoryCommand<2> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().ChangeFace(args.AsString(0), args.AsString(1));
  }
};

struct WaitCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override { Stage().waitTime = args.AsFloat(0); }
};

struct MoveCommand : StoryCommand<4, 5> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().MoveCharacter(args.AsString(0), args.AsFloat(1), args.AsFloat(2), args.AsFloat(3),
                          TextOr(args, 4, "Linear"));
  }
};

struct ChangeScaleCommand : StoryCommand<3> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().ChangeCharacterScale(args.AsString(0), args.AsFloat(1), args.AsFloat(2));
  }
};

struct ShakeCharaCommand : StoryCommand<3> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().ShakeCharacter(args.AsString(0), args.AsFloat(1), args.AsFloat(2));
  }
};

struct ShakeMessageCommand : StoryCommand<2, 3> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().ShakeMessage(args.AsFloat(0), args.AsFloat(1), IntOr(args, 2, 0) == 1);
  }
};

struct SwitchShakeCharaCommand : StoryCommand<2, 3> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override {
    Stage().SwitchShakeCharacter(args.AsString(0), args.AsInt(1) == 1,
                                 args.Count() > 2 ? args.AsFloat(2) : 0);
  }
};

struct PlayBGMCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override { Stage().PlayBGM(args.AsString(0)); }
};

struct StopBGMCommand : StoryCommand<0> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument&) override { Stage().StopBGM(); }
};

struct PlaySeCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override { Stage().PlaySe(args.AsString(0)); }
};

struct StopSeCommand : StoryCommand<1> {
  using StoryCommand::StoryCommand;
  void Execute(RuntimeState*, const Argument& args) override { Stage().StopSe(args.AsString(0)); }
};

}

void AddStoryCommands(Y4::Runner& runner, IStage& stage) {
  auto context = std::make_shared<ExecutionContext>(runner);
  context->Controller = &stage;
  runner.AddCommand("AddChara", std::make_unique<AddCharacterCommand>(context));
  runner.AddCommand("RemChara", std::make_unique<RemoveCharacterCommand>(context));
  runner.AddCommand("Speaker", std::make_unique<SpeakerSetCommand>(context));
  runner.AddCommand("Message", std::make_unique<MessageCommand>(context));
  runner.AddCommand("TextOnly", std::make_unique<TextOnlyMessageCommand>(context));
  runner.AddCommand("FadeIn", std::make_unique<FadeInCommand>(context));
  runner.AddCommand("FadeOut", std::make_unique<FadeOutCommand>(context));
  runner.AddCommand("ChangBg", std::make_unique<ChangeBackgroundCommand>(context));
  runner.AddCommand("ChangFace", std::make_unique<ChangeFaceCommand>(context));
  runner.AddCommand("Wait", std::make_unique<WaitCommand>(context));
  runner.AddCommand("MoveChara", std::make_unique<MoveCommand>(context));
  runner.AddCommand("ChangeCharaScale", std::make_unique<ChangeScaleCommand>(context));
  runner.AddCommand("ShakeChara", std::make_unique<ShakeCharaCommand>(context));
  runner.AddCommand("ShakeMessage", std::make_unique<ShakeMessageCommand>(context));
  runner.AddCommand("SwitchShakeChara", std::make_unique<SwitchShakeCharaCommand>(context));
  runner.AddCommand("PlayBgm", std::make_unique<PlayBGMCommand>(context));
  runner.AddCommand("StopBgm", std::make_unique<StopBGMCommand>(context));
  runner.AddCommand("PlaySe", std::make_unique<PlaySeCommand>(context));
  runner.AddCommand("StopSe", std::make_unique<StopSeCommand>(context));
  runner.Variables().Set("varFromScene", "ぉ");
}

int32_t IStage::CheckSeat(Id charaId, int32_t positionNo) const {
  if (positionNo < 0) throw std::invalid_argument("立ち位置がおかしい: " + std::to_string(positionNo));
  if (positionNo >= PositionCount) positionNo = 0;
  for (auto& [position, occupant] : seatingStatus_) {
    if (occupant == charaId && position != positionNo)
      throw std::invalid_argument("すでに別の位置にいる: " + charaId);
  }
  return positionNo;
}

void IStage::FreeSeat(Id charaId) {
  std::erase_if(seatingStatus_, [&](auto& seat) { return seat.second == charaId; });
}

}
