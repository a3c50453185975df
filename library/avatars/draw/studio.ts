/*
 * Runs a headless browser with a fixed set of pages and uses them to turn SVG markup into encoded
 * pictures. Open a Studio first, hand jobs to run, let each job call paint with the page it was
 * given, and close it at the end.
 */
import { type Browser, chromium, type Page } from 'playwright-core';
import { findBrowser } from '../../../scripts/find-browser.mjs';

export interface Sheet {
  markup: string;
  /** The part of the drawing that is taken: x, y, width, height. */
  view: readonly [number, number, number, number];
  width: number;
  height: number;
  type: 'image/webp' | 'image/jpeg' | 'image/png';
  /**
   * From 0 to 1, for the lossy formats; PNG ignores it.
   */
  quality: number;
}

/** Turns drawings into picture files in a headless browser. */
export class Studio {
  private constructor(
    private readonly browser: Browser,
    private readonly pages: Page[],
  ) {}

  static async open(pages = 4): Promise<Studio> {
    const browser = await chromium.launch({ executablePath: findBrowser() });
    return new Studio(browser, await Promise.all(Array.from({ length: pages }, () => browser.newPage())));
  }

  /** Works through the jobs on all pages at once. */
  async run<Job>(jobs: Iterable<Job>, work: (job: Job, page: Page) => Promise<void>): Promise<void> {
    // All pages draw from this one iterator. next() runs without a pause, so no job is handed out
    // twice, and a generator is advanced only when a page is free. If a job fails, run rejects at
    // once while the other pages carry on with the queue.
    const queue = jobs[Symbol.iterator]();
    await Promise.all(
      this.pages.map(async page => {
        for (let next = queue.next(); !next.done; next = queue.next()) await work(next.value, page);
      }),
    );
  }

  async paint(page: Page, { markup, view, ...picture }: Sheet): Promise<Buffer> {
    // Width and height give the image the size of the canvas, so it can be drawn unscaled. If the
    // view has other proportions, it is fitted whole and centred, and the drawing around it shows
    // at the sides.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${picture.width}" height="${picture.height}" viewBox="${view.join(' ')}">${markup}</svg>`;
    const data = await page.evaluate(
      async ({ svg, width, height, type, quality }) => {
        const image = new Image();
        image.src = URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml' }));
        await image.decode();
        // The address may go only after decoding, when the image no longer needs it.
        URL.revokeObjectURL(image.src);
        const canvas = new OffscreenCanvas(width, height);
        canvas.getContext('2d')?.drawImage(image, 0, 0);
        const blob = await canvas.convertToBlob({ type, quality });
        const bytes = new Uint8Array(await blob.arrayBuffer());
        let text = '';
        // Each byte becomes an argument of the call, and engines limit their number, hence the
        // slices: 20000 bytes take three calls, the last with 3616. The text is needed because the
        // result returns from the page in serialised form.
        for (let i = 0; i < bytes.length; i += 8192)
          text += String.fromCharCode(...bytes.subarray(i, i + 8192));
        return btoa(text);
      },
      { svg, ...picture },
    );
    return Buffer.from(data, 'base64');
  }

  close() {
    return this.browser.close();
  }
}
