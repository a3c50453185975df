export interface MenuSituation {
  isSelf: boolean;
  /** The own profile as a screen, not as a page over another screen. */
  isOwnScreen: boolean;
  /** False for a creator without a player account. */
  hasPlayer: boolean;
  isBlocked: boolean;
  isChatModerator: boolean;
  isAdmin: boolean;
  isRoomHost: boolean;
}

/** What a profile's menu offers, from top to bottom. */
export function menuItems(situation: MenuSituation) {
  const { isSelf, isOwnScreen, hasPlayer, isBlocked, isChatModerator, isAdmin, isRoomHost } = situation;
  const isOtherPlayer = hasPlayer && !isSelf;
  const offered = {
    unblock_user: !isSelf && isBlocked,
    block_user: !isSelf && !isBlocked,
    report_user: !isSelf,
    friend: isOtherPlayer && !isBlocked,
    account: isSelf && isOwnScreen,
    notification: isSelf,
    category: isSelf,
    nsfw: isSelf,
    groupchat: isOtherPlayer && isChatModerator,
    streams: isOtherPlayer && isAdmin,
    comments: isOtherPlayer && isAdmin,
    streamControls: isOtherPlayer && (isChatModerator || isAdmin || isRoomHost),
    close: !isSelf,
    playerId: hasPlayer && isAdmin,
  };
  return (Object.keys(offered) as (keyof typeof offered)[]).filter(item => offered[item]);
}
