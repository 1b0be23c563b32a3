import {
  BLUE,
  disc,
  GREEN,
  glyph,
  GREY,
  icon,
  INK,
  ORANGE,
  picture,
  RED,
  tile,
  type Picture,
} from './draw.ts'

const PALE = '#e6eefc'
const GLASS = '#ffffff33'
const hangUp = (size: number, color: string) =>
  picture(size, size, `<g transform="rotate(135 12 12)">${icon('phone-fill', color)}</g>`, '1 1 22 22')

const tab = (name: string, color: string) => picture(46, 46, icon(name, color), '0 0 24 24')

/** Small pictures, by their path under `public/static`. */
export const icons: Record<string, Picture> = {
  // Tabs
  'navigationIcon/chat': tab('message-3-line', GREY),
  'navigationIcon/sel-chat': tab('message-3-fill', BLUE),
  'navigationIcon/cia': tab('bar-chart-box-line', GREY),
  'navigationIcon/sel-cia': tab('bar-chart-box-fill', BLUE),
  'navigationIcon/information': tab('store-2-line', GREY),
  'navigationIcon/sel-information': tab('store-2-fill', BLUE),
  'navigationIcon/my': tab('user-3-line', GREY),
  'navigationIcon/sel-my': tab('user-3-fill', BLUE),

  // Payment means
  'icon/balance/cash': tile(80, 'money-cny-circle-line', '#ffab3d', '#ff8a1f'),
  'icon/balance/wechat': tile(80, 'wechat-pay-fill', '#2fd073', '#07b556'),
  'icon/balance/aili': tile(80, 'alipay-fill', '#3d95ff', '#1677ff'),
  'icon/balance/bank': tile(80, 'bank-card-fill', '#5a7ff0', '#2f56d0'),

  // Buttons of a call, each with its disc
  'icon/call/call': disc(140, 'phone-fill', '#1fbf5b'),
  'icon/call/callVideo': disc(140, 'vidicon-fill', '#1fbf5b'),
  'icon/call/reject': disc(140, 'phone-fill', '#f5483f', '#fff', 135),
  'icon/call/audio': disc(140, 'mic-fill', GLASS),
  'icon/call/noAudio': disc(140, 'mic-off-fill', '#fff', INK),
  'icon/call/speaker': disc(140, 'volume-up-fill', '#fff', INK),
  'icon/call/noSpeaker': disc(140, 'volume-mute-fill', GLASS),
  'icon/call/changeZ': disc(140, 'camera-switch-fill', GLASS),
  'icon/call/changeF': disc(140, 'camera-switch-fill', '#fff', INK),

  // The chat's input bar and its panel
  'icon/chat/close': glyph(36, 'close-line', GREY),
  'icon/chat/record': glyph(36, 'mic-line'),
  'icon/chat/smart': glyph(36, 'emotion-line'),
  'icon/chat/keybord': glyph(36, 'keyboard-line'),
  'icon/chat/add': glyph(36, 'add-circle-line'),
  'icon/chat/send-img': glyph(48, 'image-line'),
  'icon/chat/take-photo': glyph(48, 'camera-line'),
  'icon/chat/audio-calling': glyph(48, 'phone-line'),
  'icon/chat/video-calling': glyph(48, 'vidicon-line'),
  'icon/chat/send-card': glyph(48, 'profile-line'),
  'icon/chat/moreSheet': glyph(48, 'apps-2-add-line'),

  // Cards and notices in a chat
  'icon/chat/calling': glyph(40, 'phone-fill', GREEN),
  'icon/chat/endPhone': glyph(40, 'phone-fill', GREY),
  'icon/chat/rejectPhone': hangUp(40, RED),
  'icon/chat/callVideo': glyph(40, 'vidicon-fill', GREEN),
  'icon/chat/callCancleVideo': glyph(40, 'vidicon-fill', GREY),
  'icon/chat/callRejectVideo': glyph(40, 'video-off-fill', RED),
  'icon/chat/auditEnd': tile(70, 'file-check-fill', '#35c27a', GREEN),
  'icon/chat/auditReject': tile(70, 'file-close-fill', '#ff7168', RED),
  'icon/chat/auditing': tile(70, 'hourglass-fill', '#ffb04d', ORANGE),
  'icon/chat/topic': tile(70, 'discuss-fill', '#3f7df5', BLUE),
  'icon/chat/balance': tile(84, 'price-tag-3-fill', '#3f7df5', BLUE),
  'icon/chat/shoppingcar': tile(84, 'shopping-cart-2-fill', '#ffb04d', ORANGE),
  'icon/chat/packageCard': glyph(24, 'profile-fill', GREY),
  'icon/chat/pdfIcon': glyph(60, 'file-pdf-2-fill', '#e5484d'),
  'icon/chat/recordPlay': glyph(15, 'play-large-fill', '#fff'),
  'icon/chat/recordPause': glyph(15, 'pause-large-fill', '#fff'),
  'icon/chat/groupAdd': glyph(28, 'user-add-fill', BLUE),
  'icon/chat/jian-icon': glyph(40, 'subtract-line', GREY),

  // People
  'icon/chat/chat': disc(80, 'message-3-line', PALE, BLUE),
  'icon/chat/addFriend': disc(80, 'user-add-line', PALE, BLUE),
  'icon/chat/addFriendOver': disc(80, 'user-follow-line', '#f1f1f3', '#a9abb8'),
  'icon/chat/addFriend2': glyph(34, 'user-search-fill', BLUE),
  'icon/user/realname': glyph(32, 'verified-badge-fill', BLUE),
  'icon/user/invited': glyph(30, 'vip-crown-2-fill', ORANGE),
  'icon/resources/location': glyph(25, 'map-pin-2-fill', BLUE),
  'icon/resources/pin': glyph(64, 'map-pin-2-fill', RED),
  'icon/resources/searchTag': tile(80, 'price-tag-3-fill', '#3f7df5', BLUE),
  'icon/resources/findFriend': tile(80, 'contacts-book-fill', '#3cc47c', GREEN),
  'icon/resources/nearGuy': tile(80, 'map-pin-user-fill', '#ff7a70', RED),
  'icon/resources/joinUs': tile(80, 'user-star-fill', '#ffb04d', ORANGE),

  // The user's own tab
  'icon/user/realName2': tile(80, 'shield-user-fill', '#35c27a', GREEN),
  'icon/user/noRealName': tile(80, 'shield-user-fill', '#c9cbd6', '#a9abb8'),
  'icon/user/companyA': tile(80, 'building-2-fill', '#ffc15c', '#f59a1c'),
  'icon/user/companyB': tile(80, 'building-2-fill', '#3f7df5', BLUE),
  'icon/user/companyC': tile(80, 'building-2-fill', '#c9cbd6', '#a9abb8'),
  'icon/user/icon-1': glyph(40, 'heart-3-line', BLUE),
  'icon/user/icon-2': glyph(40, 'profile-line', BLUE),
  'icon/user/icon-3': glyph(40, 'building-line', BLUE),
  'icon/user/icon-4': glyph(40, 'settings-3-line', BLUE),
  'icon/user/arrow-right': glyph(40, 'arrow-right-s-line', GREY),

  // Factors of the market
  'icon/cia/factor/factor_circle_checked': glyph(40, 'checkbox-circle-fill', BLUE),
  'icon/cia/factor/factor_circle_none': glyph(40, 'checkbox-blank-circle-line', '#b9bbc8'),
  'icon/cia/factor/factor_hg': tile(72, 'earth-fill', '#3f7df5', BLUE),
  'icon/cia/factor/factor_gj': tile(72, 'ship-2-fill', '#2cc4b4', '#0e9f8f'),
  'icon/cia/factor/factor_xq': tile(72, 'shopping-basket-2-fill', '#ffb04d', ORANGE),
  'icon/cia/factor/factor_detailtop_show': tile(120, 'database-2-fill', '#3f7df5', BLUE),
  'icon/cia/factor/factor_detailtop_use': tile(120, 'equalizer-2-fill', '#2cc4b4', '#0e9f8f'),

  // Trading
  'icon/trading/spotGoods': tile(88, 'archive-fill', '#3f7df5', BLUE),
  'icon/trading/futures': tile(88, 'ship-2-fill', '#2cc4b4', '#0e9f8f'),
  'icon/trading/urgentSale': tile(88, 'fire-fill', '#ff7f66', RED),
  'icon/trading/urgently': tile(88, 'alarm-warning-fill', '#ff7f66', RED),
  'icon/trading/buyItNow': tile(88, 'money-cny-circle-fill', '#ffb04d', ORANGE),
  'icon/trading/dismantle': tile(88, 'scissors-cut-fill', '#9a7bf0', '#7450dc'),
  'icon/trading/bulkCargo': tile(88, 'box-3-fill', '#9a7bf0', '#7450dc'),
  'icon/topic/isLike': glyph(40, 'thumb-up-fill', BLUE),
  'icon/topic/isCollect': glyph(40, 'star-fill', ORANGE),

  // The business home
  'img/information/menu-icon1': tile(88, 'store-2-fill', '#3f7df5', BLUE),
  'img/information/menu-icon2': tile(88, 'shopping-basket-2-fill', '#ffb04d', ORANGE),
  'img/information/menu-icon3': tile(88, 'folder-user-fill', '#2cc4b4', '#0e9f8f'),
  'img/information/menu-icon4': tile(88, 'money-cny-circle-fill', '#ff7f66', RED),
  'img/information/menu-icon5': tile(88, 'archive-fill', '#9a7bf0', '#7450dc'),
  'img/information/menu-icon6': tile(88, 'price-tag-2-fill', '#35c27a', GREEN),
  'img/information/menu-icon7': tile(88, 'pie-chart-2-fill', '#4fb2f5', '#1b8fe0'),
  'img/information/item-icon1': glyph(36, 'funds-fill', BLUE),
  'img/information/item-icon2': glyph(36, 'archive-fill', '#7450dc'),
  'img/information/item-icon3': glyph(36, 'briefcase-4-fill', '#0e9f8f'),
  'img/information/item-icon4': glyph(36, 'wallet-3-fill', RED),
  'img/information/item-icon5': glyph(36, 'store-2-fill', BLUE),
  'img/information/item-icon6': glyph(36, 'shopping-basket-2-fill', ORANGE),
  'icon/informationImg/sale/spot-order': glyph(56, 'file-list-3-line', '#fff'),
  'icon/informationImg/icon-yincang': glyph(36, 'eye-off-line', GREY),
  'icon/informationImg/admin-icon': glyph(35, 'admin-fill', BLUE),
  'icon/informationImg/del-icon': glyph(28, 'delete-bin-line', '#a9abb8'),
  'icon/utils/search': glyph(32, 'search-line', GREY),
}
