#pragma once

// What the operators announce at home: banners that lead somewhere, and notices (お知らせ) to read.

#include "core/Shared/Service.h"

namespace VORN {

ENUM(BannerMoveType, Scene, WebSite)

struct AnnouncementBannerInfo {
  int64_t Id = 0;
  Text ImageId;
  BannerMoveType MoveType = {};
  // A screen's name, or a page's address; Value says what to open there.
  Text Move;
  Text Value;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  FIELDS(Id, ImageId, MoveType, Move, Value, StartAt, EndAt)
};

struct BannerInfo {
  List<Ref<AnnouncementBannerInfo>> AnnouncementBannerList;
  // Opens by itself when the player comes home.
  Ref<AnnouncementBannerInfo> InterstitialBanner;
  FIELDS(AnnouncementBannerList, InterstitialBanner)
};

struct OshiraseInfo {
  int64_t Id = 0;
  Text Title;
  // Text with <h2>, <img= and <thumbnail= in lines of their own.
  Text Message;
  // 0 news, 1 events, 2 defects.
  int64_t Kind = 0;
  int64_t DisplayOrder = 0;
  DateTimeOffset AltenativePublishedAt;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  DateTimeOffset TestStartAt;
  DateTimeOffset TestEndAt;
  FIELDS(Id, Title, Message, Kind, DisplayOrder, AltenativePublishedAt, StartAt, EndAt, TestStartAt,
         TestEndAt)
};

CONTRACT(IBannerService, BannerServiceClient,
  (GetBannerInfoAsync, MayBeNil, Ref<BannerInfo>()))

CONTRACT(IOshiraseService, OshiraseServiceClient,
  (GetOshirasesAsync, Plain, List<Ref<OshiraseInfo>>(int32_t page)))

}
