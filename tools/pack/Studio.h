#pragma once

#include <memory>
#include <string>

#include "tools/art/Gallery.h"
#include "tools/pack/Job.h"
#include "tools/pack/Pictures.h"

namespace pack {

// Where pictures are drawn. A picture is drawn anew when the text changes that it is drawn from.
class Studio {
public:
  explicit Studio(const std::filesystem::path& folder);

  const std::shared_ptr<const art::Gallery>& Gallery() const { return gallery_; }
  // Differs whenever a text does that the picture is drawn from.
  std::string SourceOf(const std::string& picture) const;
  // Sprites lie on pages called `page`, a single plain picture under its own name.
  Job Draw(const PictureSet& set, const std::string& page) const;

private:
  std::filesystem::path folder_;
  std::shared_ptr<const art::Gallery> gallery_;
  // Fingerprints: of the texts that tell about all people, stickers and banners, and of all beasts.
  std::string people_, beasts_;
};

}
