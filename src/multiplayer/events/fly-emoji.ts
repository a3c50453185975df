import type { RoomEmoji } from '../../../contracts/live/records';
import { getRandomInt } from '../../core/data/random';
import { createElement, html } from '../../core/markup';
import { emojiPicture } from '../room/emoji-picture';
import type { Room } from '../room/room';
import './fly-emoji.css';

/** The share of the area's width, from either side, in which emojis rise. */
const EDGE = 0.3;
/** A crowded room must not pile them up, nor somebody who sends hundreds a second. */
const MOST_AT_ONCE = 40;
/** Of the area when nothing flew in it: each measuring behind a newcomer would lay the whole page out. */
let width = 0;

function findArea(room: Room) {
  if (room.screenInFront === 'lobby' && room.waiting) return document.querySelector('.emoji-lobby-broadcast');
  if (room.screenInFront !== 'story' || !room.playing) return null;
  return document.querySelector(
    room.leaderboardOpen ? '.emoji-leaderboard-broadcast' : '.emoji-story-broadcast',
  );
}

function draw(emoji: RoomEmoji) {
  const address = emojiPicture(emoji);
  if (!address)
    return emoji.emoji ? createElement(html`<span class="emoji-text-broadcast">${emoji.emoji}</span>`) : null;
  const picture = createElement(html`<img src="${address}" alt="">`);
  Object.assign(picture.style, emoji.properties);
  return picture;
}

/** Lets an emoji that somebody sent float up at an edge of the screen in front. */
export function flyEmoji(room: Room, name: string) {
  const area = findArea(room);
  const isOwn = room.commands.takeOwnEmoji(name);
  const isFull = area !== null && area.childElementCount >= MOST_AT_ONCE;
  if (!area || (isFull && !isOwn)) return;
  const emoji = draw(room.commands.emojis.find(one => one.name === name) ?? { name });
  if (!emoji) return;
  if (area.childElementCount === 0) width = area.clientWidth;
  const side = Math.random() >= 0.5 ? 'left' : 'right';
  emoji.classList.add(`emoji-img-${side}`);
  emoji.style[side] = `${getRandomInt(0, Math.ceil(width * EDGE), true)}px`;
  emoji.addEventListener('animationend', () => emoji.remove());
  if (isFull) area.firstElementChild?.remove();
  area.append(emoji);
}
