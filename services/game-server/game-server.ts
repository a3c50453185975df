/*
 * Puts the families of handlers together into the services under '/game'. Each serve call ties a
 * path to a contract and then takes the families that answer it: v2 carries the game itself, v4
 * the comments, admin the developer mail and the goal reminder, v3 the players of an account,
 * while stored pictures have a service of their own. Families that need a tool, such as rooms,
 * chat or timers, are functions called once while the list is built; the others are passed in as
 * plain objects.
 */
import type { CommentsApi } from '../../contracts/comments';
import type { GameServerApi } from '../../contracts/game-server/game-server-api';
import type { AdminApi } from '../../contracts/game-server/rewards';
import type { AccountPlayersApi } from '../../contracts/identity';
import { commentCounts } from '../comments/counts';
import { commentLists } from '../comments/lists';
import { commentPosts } from '../comments/posts';
import { commentReports } from '../comments/reports';
import { unreadComments } from '../comments/unread';
import { remoteConfiguration } from '../configuration/configuration';
import { administrators } from '../events/administrators';
import { eventEditing } from '../events/event-editing';
import { eventLists } from '../events/event-lists';
import { MailedCodes } from '../mailed-codes';
import { creatorComments } from '../messages/creator-comments';
import { activityFeed } from '../messages/feed';
import { developerMail, mail } from '../messages/mail';
import { storedPictures } from '../pictures';
import { type Handlers, type Service, serve, service } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import { account } from './account';
import { bans } from './bans';
import { blocks } from './blocks';
import { closet } from './closet';
import { contests } from './contests';
import { creators } from './creators';
import { decisions } from './decisions';
import { developer } from './developer';
import { economy } from './economy';
import { feeds } from './feeds';
import { friends } from './friends';
import { memes } from './memes';
import { pictures } from './pictures';
import { playerData } from './player-data';
import { callerOf, linkedPlayers } from './players';
import { playthroughs } from './playthroughs';
import { preferences } from './preferences';
import { profiles } from './profiles';
import { promotions } from './promotions';
import { codes } from './rewards/codes';
import { dailyGoals, goalReminder } from './rewards/daily-goals';
import { invitations } from './rewards/invitations';
import { store } from './rewards/store';
import { session } from './session';
import { shelves } from './shelves';
import { storyMap } from './story-map';
import { suggestions } from './suggestions';

/**
 * The one family written in place, served under v3. It starts from the account behind the call,
 * not from a player id in the request, so a caller cannot name another account in the body. The ok
 * is a constant: a failure reaches the caller only as something thrown, never as ok set to false.
 */
const accountPlayers = {
  '/getUserByPlayerServer': call => ({
    ok: true,
    data: linkedPlayers(call.state, callerOf(call).account),
  }),
} satisfies Handlers<AccountPlayersApi>;

/** The game server. A feature adds its family of handlers to the first list. */
export const gameServer = ({ chat, state, rehearsal, rooms, timers }: ServiceTools): Service[] => [
  serve<GameServerApi>('/game/v2')(
    session,
    remoteConfiguration,
    account(new MailedCodes(state, rehearsal)),
    playerData,
    preferences,
    feeds,
    suggestions,
    shelves,
    creators,
    economy,
    closet,
    developer,
    contests,
    decisions,
    playthroughs,
    promotions,
    store,
    codes,
    invitations,
    dailyGoals,
    pictures,
    storyMap,
    administrators,
    eventLists(rooms),
    eventEditing,
    blocks,
    bans(chat, rooms),
    profiles,
    friends,
    memes,
    commentReports,
    unreadComments,
    activityFeed,
    creatorComments,
    mail,
  ),
  serve<CommentsApi>('/game/v4')(commentLists, commentPosts, commentCounts),
  serve<AdminApi>('/game/admin')(developerMail, goalReminder(timers)),
  serve<AccountPlayersApi>('/game/v3')(accountPlayers),
  service('/game/pictures', storedPictures),
];
