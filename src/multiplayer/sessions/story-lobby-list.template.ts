/*
 * Builds the markup of the page that lists an episode's running sessions: a heading, one button
 * for each session and a last button for a new one. The session buttons carry their ids as data
 * attributes, which the page's click handler reads back to choose the room.
 */
import type { Lobby } from '../../../contracts/live/records';
import { html } from '../../core/markup';
import { timeAgo } from '../../core/text/time-ago';
import { portrait, smallCover } from '../../core/ui/framed-picture';
import { sessionIcon } from '../widgets/session-icons';

/**
 * The audience is what remains of the users without the broadcasters: with 12 users and 3
 * broadcasters the counts read "3 / 9". The broadcasters' names come as one text parted by commas,
 * so "Ann,Bo" gives two labels.
 */
const storyLobbyItem = (session: Lobby) => html`
  <button type="button" class="story-lobby-item" data-multiplayer-id="${session.sessionId}"
    data-episode-number="${session.story_id}" data-started="${String(session.started)}">
    ${portrait(session.avatar_url)}
    <span class="story-lobby-text">
      <span class="story-lobby-time">Started ${timeAgo(session.startDate)}</span>
      <b>Hosted by: ${session.username}</b>
      ${
        session.broadcasters &&
        html`<span class="story-lobby-broadcasters">
          ${session.broadcasters.split(',').map(name => html`<span>${sessionIcon('microphone')}${name}</span>`)}
        </span>`
      }
    </span>
    <span class="story-lobby-counts" title="Broadcasters / audience">
      ${sessionIcon('people')}${session.broadcasterCount} / ${session.userCount - session.broadcasterCount}
    </span>
  </button>`;

export interface StoryLobbies {
  bookTitle: string;
  title: string;
  thumbnail: string | undefined;
  lobbies: Lobby[];
}

/**
 * The create button must stay without a `data-multiplayer-id`: its absence is what makes the page
 * open a new room.
 */
export const storyLobbyList = ({ bookTitle, title, thumbnail, lobbies }: StoryLobbies) => html`
  <header class="story-lobby-heading">
    ${smallCover(thumbnail)}
    <div>
      <h1 dir="auto">${bookTitle}</h1>
      <p dir="auto">${title}</p>
    </div>
  </header>
  <p class="story-lobby-message"><b>Live sessions are already in progress</b>Join one or start your own!</p>
  <div class="story-lobby-list">${lobbies.map(storyLobbyItem)}</div>
  <button type="button" class="button button--primary lobby-create-button">
    ${sessionIcon('add')}Create a new session
  </button>`;
