/** Draws the pictures of the store and the rewards: `npx tsx scripts/draw-store-pictures.ts`. */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { drawPictures, face, figure, scene, standing } from './picture-studio';
import {
  at,
  BASKET,
  BOWL,
  CHEST,
  CHEST_LID,
  COIN,
  GIFT,
  HALO,
  HEART,
  pile,
  RAYS,
  SHIRT,
  SPARK,
  svg,
} from './store-shapes';

const IAP = 'library/interface/iap';
const UI = 'library/interface/ui';
const APP = 'public/assets';

/**
 * Each triple is x, y and size, in the units of the picture that the sparks are put into.
 */
const sparks = (...places: [number, number, number][]) => places.map(place => at(...place, SPARK)).join('');
/**
 * The path is drawn in a box of 24 by 24 and only stroked, so open lines such as a handle work as
 * well as closed ones.
 */
const outline = (path: string) =>
  svg(
    24,
    24,
    `<path d="${path}" fill="none" stroke="#c9d3e6" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
/**
 * Painted from back to front: lid, hearts, box. The box's top edge lies at 66 - 9 * 0.96, about
 * 57, while the lowest hearts reach down to about 65, so they seem to stand inside it. Lid and box
 * need the same position and size to fit together.
 */
const chest =
  at(60, 66, 96, CHEST_LID) +
  pile(60, 54, 25, [2, 3, 4]) +
  at(60, 66, 96, CHEST) +
  sparks([9, 22, 16], [111, 34, 13]);

/**
 * File paths with the finished SVG for each. These need no browser, as they hold no text and no
 * figures. Where hearts lie in a bowl or basket, the pile comes first so that the container hides
 * its lower edge.
 */
const drawings = {
  [`${APP}/img/ui/icon-heart.svg`]: svg(100, 100, at(50, 50, 100, HEART)),
  [`${APP}/img/ui/icon-coin.svg`]: svg(100, 100, at(50, 50, 100, COIN)),
  [`${IAP}/hearts1.svg`]: svg(120, 100, at(60, 54, 50, HEART)),
  [`${IAP}/hearts2.svg`]: svg(120, 100, pile(60, 66, 44, [1, 2])),
  [`${IAP}/hearts3.svg`]: svg(120, 100, pile(60, 72, 39, [1, 2, 3])),
  [`${IAP}/hearts4.svg`]: svg(
    120,
    100,
    pile(60, 55, 31, [2, 3]),
    at(60, 68, 84, BOWL),
    sparks([104, 30, 13]),
  ),
  [`${IAP}/hearts7.svg`]: svg(
    120,
    100,
    pile(60, 50, 28, [2, 3, 4]),
    at(60, 66, 92, BASKET),
    sparks([14, 24, 14]),
  ),
  [`${IAP}/hearts8.svg`]: svg(120, 100, chest),
  [`${UI}/goal_reward.svg`]: svg(100, 100, pile(50, 64, 54, [1, 2]), sparks([13, 22, 18], [88, 16, 13])),
  [`${UI}/goal_placeholder.svg`]: svg(100, 100, at(50, 54, 92, GIFT), sparks([90, 12, 15])),
  [`${UI}/gift-outline_desat-light.svg`]: outline(
    'M5 11h14v9H5zM3 8h18v3H3zM12 8v12M12 8C4 8 8 0 12 8c4-8 8 0 0 0',
  ),
  [`${UI}/trophy-outline_desat-light.svg`]: outline(
    'M7 4h10v6a5 5 0 0 1-10 0zM7 6H4v2a3 3 0 0 0 3 3M17 6h3v2a3 3 0 0 1-3 3M12 15v5M8 20h8',
  ),
};
for (const [file, drawing] of Object.entries(drawings)) {
  await mkdir(dirname(file), { recursive: true });
  await writeFile(file, `${drawing}\n`);
}

/** Shapes over a backdrop, with texts above them. */
const picture = (file: string, width: number, height: number, shapes: string, backdrop = '', texts = '') => ({
  file,
  size: { width, height },
  markup: backdrop + svg(width, height, shapes) + texts,
});
/**
 * Covers the whole picture, because the page's style places every element absolutely and `inset:0`
 * then stretches it to the viewport.
 */
const fill = (background: string) => `<div style="inset:0;background:${background}"></div>`;
/**
 * `pre-line` turns the `\n` in a text into a line break. The given style comes last, so it can
 * replace the default colour, as the message and the button of a poster do.
 */
const line = (top: number, style: string, text: string) =>
  `<div style="top:${top}px;left:50px;right:50px;text-align:center;color:#f7f1e8;white-space:pre-line;${style}">${text}</div>`;
/**
 * The tops are fixed for a picture 1560 high and for two lines of headline and message. The
 * headline takes 2 * 78 * 1.08, about 168 px, and ends near 1098, before the message at 1125; that
 * ends near 1228, before the button at 1320. A third line would run into what follows. The button
 * gets its height of 116 px from the line height alone.
 */
const poster = (headline: string, message: string, action: string) =>
  line(930, 'font:650 78px/1.08 Fraunces', headline) +
  line(1125, 'font:500 38px/1.35 Figtree;color:#c9d3e6', message) +
  line(1320, 'font:800 42px/116px Figtree;color:#24122a;background:#f08a6c;border-radius:60px', action);
/**
 * A ribbon of 270 by 72 with a notch 16 deep in both ends. `paint` must be an id that `svg` knows,
 * since it adds the gradient when it finds the id in the shape.
 */
const tag = (paint: string) => `<path d="M0 0H270L254 36L270 72H0L16 36Z" fill="url(#${paint})"/>`;
/**
 * Shows the same part of the sheet as `face`, but square and without a frame. `figure` sets only
 * the width, so the height is given here.
 */
const portrait = async (name: string, colour: string) =>
  `${fill(colour)}<div style="height:192px;${await figure(name, 'smile', [270, 140, 270], 192)}"></div>`;

/**
 * The tails come first, then the dark folds, then the band that covers their inner ends. The
 * band's upper and lower edges have the same curve 140 apart, and the light lines run 13 inside
 * them; move all of these together.
 */
const BANNER = `
  <path d="M0 84H130V220H0L40 152ZM760 84H630V220H760L720 152Z" fill="#8f2a5c"/>
  <path d="M70 184L130 220V170ZM690 184L630 220V170Z" fill="#4a1638"/>
  <path d="M70 44Q380 -8 690 44V184Q380 132 70 184Z" fill="#c23a6b"/>
  <path d="M70 57Q380 5 690 57M70 171Q380 119 690 171" fill="none" stroke="#f6b35e" stroke-width="4"/>`;

/**
 * Brings its own gradients, because `svg` adds only those of the shared paints. The cup is drawn
 * around x = 48, so after the shift and scale its middle lies at 745 + 48 * 2.9, about 884, in the
 * middle of the glow at 885. The texts rely on the two typefaces that `drawPictures` loads.
 */
const SEASON = `
  <defs><linearGradient id="dusk" x2="1" y2="1"><stop stop-color="#4a2f63"/><stop offset=".6" stop-color="#d0617c"/><stop offset="1" stop-color="#f6b35e"/></linearGradient><radialGradient id="shine"><stop stop-color="#fdebcb" stop-opacity=".8"/><stop offset="1" stop-color="#fdebcb" stop-opacity="0"/></radialGradient><linearGradient id="cup" x2="0" y2="1"><stop stop-color="#fdebcb"/><stop offset="1" stop-color="#f6b35e"/></linearGradient></defs>
  <path d="M0 0h1200v480H0z" fill="url(#dusk)"/>
  <path d="M880 480 700 0h90zM900 480 980 0h110zM860 480 480 0h70z" fill="#fdebcb" opacity=".12"/>
  <circle cx="885" cy="230" r="230" fill="url(#shine)" opacity=".5"/>
  <g transform="translate(745 70) scale(2.9)">
  <path d="M30 27H17c0 14 6 21 17 22M66 27h13c0 14-6 21-17 22" stroke="#fdebcb" stroke-width="5" fill="none"/>
  <path d="M29 18h38v20c0 14-7 22-19 22s-19-8-19-22z" fill="url(#cup)"/>
  <path d="M48 18h19v20c0 14-7 22-19 22z" fill="#f08a6c"/><path d="M44 58h8v11h-8z" fill="#7d5383"/>
  <path d="M33 69h30v9H33z" fill="#2a2350"/><path d="M48 69h15v9H48z" fill="#17132b"/></g>
  <path d="M0 400c220-60 420-40 640 0s380 30 560-20v100H0z" fill="#2a2350"/>
  <text x="70" y="190" font-family="Fraunces" font-size="74" font-weight="700" fill="#fdebcb">Winter Season</text>
  <text x="72" y="255" font-family="Figtree" font-size="34" fill="#fdebcb">One wrong answer, and you are out.</text>`;

// Every entry is built before the drawing starts, which matters because `drawPictures` closes the
// browser that the faces and portraits need. Faces are part of the backdrop, so hearts and sparks
// lie above them. In the cheers poster the scene ends at 1560 - 600 = 960, but the gradient over
// it is opaque from 59%, about 920, which hides that edge and darkens the ground for the headline
// at 930.
await drawPictures([
  picture('library/interface/season.jpg', 1200, 480, SEASON),
  picture(`${IAP}/icon_large_heart.png`, 300, 300, at(150, 150, 296, HEART)),
  picture(
    `${IAP}/icon_large_heart_shadow.png`,
    120,
    120,
    `<g style="filter:drop-shadow(0 5px 4px #0009)">${at(60, 56, 100, HEART)}</g>`,
  ),
  picture(`${IAP}/bonus_tag.png`, 270, 72, tag('mint')),
  picture(`${IAP}/bonus_tag_premium.png`, 270, 72, tag('gold')),
  picture(`${APP}/design-library/ui/banner.png`, 760, 238, BANNER),
  picture(
    `${APP}/design-library/ui/radial_glow.png`,
    420,
    420,
    at(210, 210, 210, RAYS) + at(210, 210, 120, HALO),
  ),
  picture(
    `${IAP}/store_banner.jpg`,
    960,
    340,
    at(750, 170, 330, RAYS) +
      at(640, 210, 110, HEART, -18) +
      at(870, 200, 90, HEART, 20) +
      at(755, 150, 200, HEART, 6) +
      sparks([615, 80, 44], [900, 70, 34]),
    fill('linear-gradient(100deg,#171235 25%,#5d2f66)'),
  ),
  picture(
    `${IAP}/module_invite.jpg`,
    900,
    440,
    at(745, 245, 100, HEART, 10) + sparks([830, 70, 40]),
    fill('linear-gradient(100deg,#1d4a5b,#2c8088)') +
      (await face('marrow/wren', 'happy', 560, 50, 190, '#4a2f63')) +
      (await face('saffron/juno', 'wink', 670, 230, 180, '#d0617c')),
  ),
  picture(
    `${IAP}/module_merch.jpg`,
    900,
    400,
    at(710, 200, 240, HALO) + at(710, 205, 270, SHIRT, 8),
    fill('linear-gradient(100deg,#2a2350,#7d3f6b)'),
  ),
  picture(`${IAP}/reader.jpg`, 192, 192, '', await portrait('saffron/mireille', '#2c8088')),
  picture(`${IAP}/creator.jpg`, 192, 192, '', await portrait('dark/ilse', '#d0617c')),
  picture(
    `${IAP}/invitation.jpg`,
    780,
    1560,
    at(270, 730, 130, HEART, -16) +
      at(515, 735, 115, COIN, 12) +
      at(390, 760, 210, GIFT) +
      sparks([110, 230, 50], [680, 660, 44], [560, 190, 30]),
    fill('radial-gradient(390px 560px at 50% 36%,#6b3a72,#17132b)') +
      (await face('saffron/kavi', 'happy', 70, 290, 330, '#2c8088')) +
      (await face('marrow/wren', 'happy', 380, 260, 330, '#d0617c')),
    poster(
      'Stories are\nbetter together',
      'Invite a friend. When they join,\nyou both get 1 heart and 100 coins.',
      'Invite a friend',
    ),
  ),
  picture(
    `${APP}/img/promos/cheers-promo.jpg`,
    780,
    1560,
    at(640, 730, 150, HEART, 14) +
      at(690, 540, 100, HEART, -10) +
      at(625, 400, 70, HEART, 16) +
      at(130, 700, 120, HEART, -16) +
      at(95, 520, 70, HEART, 8),
    `<div style="inset:0 0 600px;background:url(${await scene('saffron_rooftop')}) center/cover"></div>${await standing('saffron/juno', 'happy', 130, 190, 520)}${fill('linear-gradient(#17132b,#17132b00 16% 42%,#17132b 59%)')}`,
    poster(
      'Cheer your\nfavorite creators',
      'Send hearts while they play live.\nEvery cheer supports their next story.',
      'Get hearts',
    ),
  ),
]);
