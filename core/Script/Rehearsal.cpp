#include "core/Script/Rehearsal.h"

#include "core/Script/Runner.h"
#include "core/Script/StoryCommands.h"

namespace Vorn::Adv {

namespace {

class NotingStage : public IStage {
public:
  NotingStage(const Y4::Runner& runner, Rehearsal& notes) : runner_(runner), notes_(notes) {}

  void AddCharacter(Id charaId, Id directionId, Id faceId, int32_t positionNo) override {
    auto& occupant = seatingStatus_[CheckSeat(charaId, positionNo)];
    directions_.erase(occupant);
    occupant = charaId;
    directions_[charaId] = directionId;
    ChangeFace(charaId, faceId.empty() ? DefaultFace : faceId);
  }
  void RemoveCharacter(Id charaId) override {
    FreeSeat(charaId);
    directions_.erase(charaId);
  }
  void ChangeFace(Id charaId, Id faceId) override {
    NoteAbsence(charaId);
    if (auto found = directions_.find(charaId); found != directions_.end())
      notes_.looks.push_back({runner_.LineNo(), charaId, found->second, faceId});
  }
  void SpeakerSet(Id charaId) override { NoteAbsence(charaId); }
  void SpeakerSet(Id charaId, bool) override { NoteAbsence(charaId); }
  void ChangeBackgroundImage(Id imageId) override {
    notes_.backgrounds.push_back({runner_.LineNo(), imageId});
  }
  void PlayBGM(Id soundName) override { notes_.music.push_back({runner_.LineNo(), soundName}); }
  void PlaySe(Id soundName) override { notes_.effects.push_back({runner_.LineNo(), soundName}); }
  void StopSe(Id soundName) override { PlaySe(soundName); }

private:
  void NoteAbsence(Id charaId) {
    if (!directions_.contains(charaId)) notes_.absent.push_back({runner_.LineNo(), charaId});
  }

  const Y4::Runner& runner_;
  Rehearsal& notes_;
  // Of those on stage.
  std::map<std::string, std::string> directions_;
};

}

Rehearsal Rehearsal::Of(std::string_view script) {
  Rehearsal notes;
  Y4::Runner runner;
  NotingStage stage(runner, notes);
  runner.Load(script);
  AddStoryCommands(runner, stage);
  if (std::vector<std::string> errors; !runner.Validate(errors)) {
    // Each begins with the number of its line.
    for (auto& error : errors) notes.errors.push_back({std::stoi(error), error});
    return notes;
  }
  runner.OnError.Add([&](auto&, auto& message) { notes.errors.push_back({runner.LineNo(), message}); });
  runner.Start();
  while (runner.Step() == Y4::RunnerState::Running) {
  }
  return notes;
}

}
