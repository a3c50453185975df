/** Draws the books' covers: `npx tsx library/scenery/covers.ts [words of their names]`. */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/find-browser.mjs';
import type { Look } from '../avatars/draw/compose';
import { paintCharacter } from '../avatars/draw/paint-character';
import { Studio } from '../avatars/draw/studio';

/** Somebody on a cover: height and place in percent of the picture. */
interface Figure {
  /**
   * A key of cast.json, such as `marrow/odile`. `picture` spreads that entry, so a key that is not
   * there raises no error here and leaves a look that holds the expression alone.
   */
  who: string;
  expression: string;
  /**
   * At 150 the figure is one and a half times as tall as an upright cover, and what runs past the
   * edge is cut off by the body's hidden overflow. A square cover enlarges it by a further 1.12.
   */
  height: number;
  /**
   * The middle of the figure, not its left edge, since each image is shifted back by half its own
   * width.
   */
  left: number;
  /**
   * Only a starting value: `picture` scales it and then subtracts a lift that depends on the
   * shape, so 30 ends at 0% on an upright cover and at 13.8% on a square one.
   */
  top: number;
  /** Turns the figure round. */
  mirrored?: boolean;
  filter?: string;
}

/**
 * The strings go unescaped into the page's CSS and HTML, so each must be valid where it lands:
 * place and size in a `background` shorthand, light and mist as whole backgrounds, the title as
 * markup.
 */
interface Cover {
  scene: string;
  /** Which part of the scene shows. */
  position: string;
  size: string;
  figures: Figure[];
  /** Light and mist over the scene, behind the figures and in front of them. */
  behind?: string;
  front: string;
  /**
   * Two entries are read: the first is the large line, the second the smaller one below it.
   */
  title: string[];
  colour: string;
  glow: string;
  /** A sample writer uploads it: one upright picture is enough. */
  isUpload?: boolean;
}

/**
 * A key starts the names of the cover's files and is what the words on the command line are
 * compared with. Each scene must be the name of a JPEG in `backgrounds`.
 */
const COVERS: Record<string, Cover> = {
  marrow: {
    scene: 'marrow_ferry',
    position: '62% 17%',
    size: '122% auto',
    figures: [{ who: 'marrow/odile', expression: 'neutral', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 42%, #fdebcb55, transparent 42%)',
    front: 'linear-gradient(#17132b66, transparent 26%, transparent 52%, #17132bee 84%)',
    title: ['The Last Ferry', 'to Marrow'],
    colour: '#fdebcb',
    glow: '#f08a6c',
  },
  saffron: {
    scene: 'saffron_market',
    position: '50% 22%',
    size: '112% auto',
    figures: [{ who: 'saffron/kavi', expression: 'smirk', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 40%, #f6b35e77, transparent 55%)',
    front: 'linear-gradient(#4a2f6355, transparent 26%, transparent 52%, #2a1530f2 84%)',
    title: ['Saffron', 'After Midnight'],
    colour: '#ffe3ad',
    glow: '#f08a6c',
  },
  dark: {
    scene: 'dark_spine',
    position: '50% 34%',
    size: '108% auto',
    figures: [{ who: 'dark/player', expression: 'worried', height: 150, left: 50, top: 31 }],
    behind:
      'radial-gradient(circle at 50% 42%, #d9fff4aa, #8fcfc055 18%, transparent 20%, transparent 27%, #8fcfc066 27.6%, transparent 28.6%, transparent 36%, #8fcfc044 36.5%, transparent 37.2%)',
    front: 'linear-gradient(#0b1226aa, transparent 30%, transparent 52%, #0b1226f2 84%)',
    title: ['Nine Minutes', 'of Dark'],
    colour: '#e6fff7',
    glow: '#2c8088',
  },
  tide: {
    scene: 'marrow_harbour',
    position: '50% 22%',
    size: '112% auto',
    figures: [{ who: 'marrow/wren', expression: 'thinking', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 40%, #c9d3e666, transparent 46%)',
    front: 'linear-gradient(#12414d66, transparent 26%, transparent 52%, #0f2433f2 84%)',
    title: ['Letters', 'for Low Tide'],
    colour: '#e9f3f4',
    glow: '#5d6d92',
  },
  beans: {
    scene: 'dark_greenhouse',
    position: '50% 26%',
    size: '112% auto',
    figures: [{ who: 'dark/tomas', expression: 'shock', height: 150, left: 50, top: 31 }],
    behind: 'radial-gradient(circle at 50% 40%, #fdebcb66, transparent 46%)',
    front: 'linear-gradient(#12414d55, transparent 26%, transparent 52%, #10261ff2 84%)',
    title: ['What the', 'Beans Saw'],
    colour: '#f1ffd9',
    glow: '#55785a',
  },
  keeper: {
    scene: 'marrow_lamp',
    position: '50% 24%',
    size: '112% auto',
    figures: [
      { who: 'marrow/brannock', expression: 'doubt', height: 128, left: 32, top: 33 },
      { who: 'marrow/odile', expression: 'smirk', height: 128, left: 67, top: 35, mirrored: true },
    ],
    behind: 'radial-gradient(circle at 50% 36%, #ffe3adcc, #f6b35e66 26%, transparent 58%)',
    front: 'linear-gradient(#17132b55, transparent 26%, transparent 52%, #21160cf2 84%)',
    title: ['The Keeper’s', 'Trial'],
    colour: '#ffd98a',
    glow: '#f6b35e',
  },
  steam: {
    scene: 'saffron_tram',
    position: '50% 24%',
    size: '112% auto',
    figures: [{ who: 'saffron/mireille', expression: 'smirk', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 42%, #f08a6c99, #d0617c55 34%, transparent 60%)',
    front: 'linear-gradient(#4a2f6355, transparent 26%, transparent 52%, #2f1228f2 84%)',
    title: ['A Little', 'Steam'],
    colour: '#ffe0dc',
    glow: '#d0617c',
  },
  call: {
    scene: 'dark_dome',
    position: '50% 24%',
    size: '112% auto',
    figures: [{ who: 'dark/amara', expression: 'shy', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 40%, #f6b35e77, transparent 50%)',
    front: 'linear-gradient(#14123355, transparent 26%, transparent 52%, #141233f2 84%)',
    title: ['One Call', 'Home'],
    colour: '#fff1dc',
    glow: '#f6b35e',
  },
  hold: {
    scene: 'dark_bridge',
    position: '50% 24%',
    size: '112% auto',
    figures: [{ who: 'dark/tomas', expression: 'tired', height: 150, left: 50, top: 30 }],
    behind: 'radial-gradient(circle at 50% 40%, #2c808877, transparent 50%)',
    front: 'linear-gradient(#0b1f2655, transparent 26%, transparent 52%, #0b1f26f2 84%)',
    title: ['Please', 'Hold'],
    colour: '#d9fff4',
    glow: '#2c8088',
    isUpload: true,
  },
  round: {
    scene: 'dark_quarters',
    position: '50% 24%',
    size: '112% auto',
    figures: [
      { who: 'dark/amara', expression: 'smile', height: 128, left: 33, top: 33 },
      { who: 'dark/player', expression: 'shy', height: 128, left: 66, top: 35, mirrored: true },
    ],
    behind: 'radial-gradient(circle at 50% 40%, #d0617c77, transparent 50%)',
    front: 'linear-gradient(#2a153055, transparent 26%, transparent 52%, #2a1530f2 84%)',
    title: ['The Long', 'Way Round'],
    colour: '#ffe0dc',
    glow: '#d0617c',
    isUpload: true,
  },
};

/**
 * The ratio is height divided by width and the sizes are widths in pixels. A large portrait is
 * therefore 1080 × 1469, as 1080 × 1.36 is 1468.8. The key of a size ends the file's name.
 */
const SHAPES = {
  square: { ratio: 1, sizes: { thumbnail: 160, small: 320, '512x512': 512, large: 1024 } },
  portrait: { ratio: 1.36, sizes: { thumbnail: 220, small: 600, medium: 960, large: 1080 } },
} as const;

/** What feeds and a book's pages show is a WebP, half as heavy. Shared links and uploads need JPEGs. */
const SHOWN_LARGE = new Set(['portrait-small', 'portrait-medium']);

/** A tall screen shows only the middle of an upright cover, so its lettering is at most this wide. */
const LETTERING_SHARE = 0.6;

const here = dirname(fileURLToPath(import.meta.url));
const words = process.argv.slice(2);
/**
 * An ES module has no `require` of its own, so one is made here to find the font's path inside the
 * installed package.
 */
const font = createRequire(import.meta.url).resolve(
  '@fontsource-variable/fraunces/files/fraunces-latin-full-normal.woff2',
);
/**
 * A page filled by `setContent` has no folder of its own from which a relative path could start,
 * so the font and the scene travel inside the markup as data URLs.
 */
const inline = async (path: string, type: string) =>
  `data:${type};base64,${(await readFile(path)).toString('base64')}`;

async function picture(browser: Browser, cover: Cover, cast: Record<string, Look>, ratio: number) {
  const page = await browser.newPage({ viewport: { width: 1080, height: Math.round(1080 * ratio) } });
  const figures = [];
  for (const figure of cover.figures) {
    // A copy with the cover's own expression: the same person stands on several covers with
    // different faces, so the shared cast must stay as it was read.
    const look = { ...cast[figure.who], expression: figure.expression };
    figures.push({ ...figure, src: await paintCharacter(page, look) });
  }
  const tall = ratio > 1 ? 1 : 0.86;
  // The feed lays its texts over the lower half of an upright cover, so faces stand above that. Shelves have a
  // label in its lower left corner, so the lettering stands above that too.
  const lift = ratio > 1 ? 30 : 12;
  // Later layers paint over earlier ones: scene, light behind, figures, light in front, lettering.
  // An image's inline transform replaces the one in the style sheet, so it repeats the shift by
  // half; the mirroring comes after it and turns the figure about its own middle. The title's box
  // starts at the middle of the page, and without `nowrap` its lines would break at half the
  // page's width.
  await page.setContent(`
    <style>
      @font-face { font-family: Title; src: url(${await inline(font, 'font/woff2')}); font-weight: 100 900 }
      body { margin: 0; height: 100vh; overflow: hidden; position: relative; background: #17132b }
      i { position: absolute; inset: 0 }
      img { position: absolute; transform: translate(-50%) }
      h1 {
        position: absolute; left: 50%; bottom: ${ratio > 1 ? 18 : 5}%; margin: 0; text-align: center;
        transform: translate(-50%); white-space: nowrap;
        font: 640 ${ratio > 1 ? 132 : 118}px/0.98 Title; font-variation-settings: 'SOFT' 60, 'WONK' 1, 'opsz' 144;
        letter-spacing: -0.02em; color: ${cover.colour}; text-shadow: 0 0 60px ${cover.glow}, 0 4px 18px #0009
      }
      h1 small { display: block; font-size: 0.72em; font-weight: 480; margin-top: 0.08em }
    </style>
    <i style="background: url(${await inline(join(here, 'backgrounds', `${cover.scene}.jpg`), 'image/jpeg')}) ${cover.position} / ${cover.size}"></i>
    <i style="background: ${cover.behind ?? 'none'}"></i>
    ${figures
      .map(
        ({ src, height, left, top, mirrored, filter }) => `
      <img src="${src}" style="height: ${height * (ratio > 1 ? 1 : 1.12)}%; left: ${left}%; top: ${top * tall - lift}%;
        transform: translate(-50%) ${mirrored ? 'scaleX(-1)' : ''};
        filter: drop-shadow(0 0 34px #17132b99) ${filter ?? ''}">`,
      )
      .join('')}
    <i style="background: ${cover.front}"></i>
    <h1>${cover.title[0]}<small>${cover.title[1]}</small></h1>`);
  // This function runs inside the browser, where the constants of this module do not exist, so the
  // allowed share is handed over as an argument.
  await page.evaluate(
    async widest => {
      // Measured before the font has arrived, the title would have the width of a fallback font.
      await document.fonts.ready;
      const title = document.querySelector('h1')!;
      // Above 1 the title is too wide. An upright cover allows 648 of its 1080 pixels, so a title
      // of 810 gives 1.25 and its 132px become 105.6px. The small line and the letter spacing are
      // set in em and shrink along; a narrow title is not enlarged.
      const excess = title.offsetWidth / (widest * innerWidth);
      if (excess > 1)
        title.style.fontSize = `${Number.parseFloat(getComputedStyle(title).fontSize) / excess}px`;
    },
    ratio > 1 ? LETTERING_SHARE : 1,
  );
  // PNG loses nothing, which matters because every size is compressed again from this one picture.
  const shot = await page.screenshot({ type: 'png' });
  await page.close();
  return `data:image/png;base64,${shot.toString('base64')}`;
}

const cast: Record<string, Look> = JSON.parse(await readFile(join(here, '../avatars/cast.json'), 'utf8'));
const browser = await chromium.launch({ executablePath: findBrowser() });
const studio = await Studio.open(1);
await mkdir(join(here, 'covers'), { recursive: true });
for (const [name, cover] of Object.entries(COVERS)) {
  for (const [shape, { ratio, sizes }] of Object.entries(SHAPES)) {
    // A word may match any part of name and shape: `portrait` picks the upright covers,
    // `marrow-square` a single picture. Sizes are not part of the comparison, so they cannot be
    // picked.
    if (words.length > 0 && !words.some(word => `${name}-${shape}`.includes(word))) continue;
    if (cover.isUpload && shape === 'square') continue;
    const whole = await picture(browser, cover, cast, ratio);
    for (const [size, width] of Object.entries(sizes)) {
      // An upload therefore ends up with one file, its `portrait-medium` JPEG of 960 × 1306.
      if (cover.isUpload && size !== 'medium') continue;
      const height = Math.round(width * ratio);
      const path = join(here, 'covers', `${name}-${shape}-${size}`);
      if (SHOWN_LARGE.has(`${shape}-${size}`) && !cover.isUpload) {
        // The rounded height can differ from the drawing's exact ratio by a fraction of a pixel;
        // `none` stretches the picture by that much instead of leaving a strip at an edge.
        const markup = `<image href="${whole}" width="${width}" height="${height}" preserveAspectRatio="none"/>`;
        const sheet = { markup, view: [0, 0, width, height], width, height, type: 'image/webp' } as const;
        // Playwright takes screenshots as PNG or JPEG, so a WebP has to be painted through the
        // studio.
        await studio.run([sheet], async (sheet, page) =>
          writeFile(`${path}.webp`, await studio.paint(page, { ...sheet, quality: 0.8 })),
        );
        continue;
      }
      const page = await browser.newPage({ viewport: { width, height } });
      await page.setContent(`<body style="margin:0"><img src="${whole}" style="width:100%;display:block">`);
      const file = await page.screenshot({ type: 'jpeg', quality: 84 });
      await writeFile(`${path}.jpg`, file);
      await page.close();
    }
  }
  console.log(name);
}
await Promise.all([browser.close(), studio.close()]);
