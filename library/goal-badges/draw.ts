/** Draws the ten badges of stream goals into the app's pictures: `npx tsx library/goal-badges/draw.ts`. */
import { chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';

const SIZE = 108;
/** From bronze through silver and gold to gems: the light and the dark tone of each. */
const TONES = [
  ['#f3c39a', '#b8703f'],
  ['#f1f4fa', '#8f9bb8'],
  ['#ffe9a8', '#e39a2d'],
  ['#c5f2e4', '#2c9c8f'],
  ['#cfe4ff', '#4f7fd8'],
  ['#e8d4ff', '#8b5bd0'],
  ['#ffd3df', '#d0486e'],
  ['#ffd9b8', '#f0673c'],
  ['#e9fdff', '#58c7e0'],
  ['#fff6d6', '#ffb400'],
];

/** Each level's rosette has one point more. The middle stays light for the number. */
function badge(level: number, [light, dark]: string[]) {
  const corners = 2 * (level + 4);
  const points = Array.from({ length: corners }, (_, corner) => {
    const [radius, angle] = [corner % 2 ? 36 : 49, (corner / corners) * 2 * Math.PI];
    return `${radius * Math.sin(angle)},${-radius * Math.cos(angle)}`;
  });
  return `<svg viewBox="-54 -54 108 108" width="${SIZE}" height="${SIZE}">
    <linearGradient id="metal" x2="0.6" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <polygon points="${points.join(' ')}" fill="url(#metal)" stroke="${dark}" stroke-width="5" stroke-linejoin="round"/>
    <circle r="28" fill="${light}" stroke="${dark}" stroke-width="3"/>
    <path d="M-20-10A22 22 0 0 1-2-22" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round"/></svg>`;
}

const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage({ viewport: { width: SIZE, height: SIZE } });
for (const [index, tones] of TONES.entries()) {
  await page.setContent(`<body style="margin: 0">${badge(index + 1, tones)}`);
  const path = `public/assets/design-library/icons/icon_goal_levels/icon_stream_goal_level_${index + 1}.png`;
  await page.screenshot({ path, omitBackground: true });
}
await browser.close();
