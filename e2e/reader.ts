import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { Phone } from './phone';

/** What the reader sees of a story; all of it is empty once the story is over. */
export interface Shown {
  speaker: string;
  text: string;
  answers: string[];
  /** A dialog stands over the story. */
  dialog: string;
}

const PATIENCE = 15_000;
const IMPATIENCE = 2000;

/** Somebody who reads stories on a phone, with real taps. */
export class Reader {
  private readonly page: Page;

  constructor(private readonly phone: Phone) {
    this.page = phone.page;
  }

  /** Opens the app. Taps may follow each other quickly. */
  async arrive() {
    const body = [{ k: 'gameplay', v: { clickDelay: 1 } }];
    const times = Number.POSITIVE_INFINITY;
    this.phone.services.rehearsal.expect({ path: '/getClientConfigData', status: 200, body, times });
    await this.page.goto(this.phone.services.address);
    await this.waitForShelf();
  }

  async waitForShelf() {
    await this.page.locator('.book-card__read').first().waitFor();
    await this.page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  }

  /** From the shelf to the first words. */
  async open(title: string) {
    await this.page.locator('.book-card', { hasText: title }).locator('.book-card__read').tap();
    await this.page.locator('.story :not([inert]) > nrv-dialogue').waitFor();
    await this.page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  }

  look(): Promise<Shown> {
    return this.page.evaluate(() => {
      const story = document.querySelector('.story.screen:not(.removed)');
      const textOf = (element: Element | null | undefined) => element?.textContent?.trim() ?? '';
      const bubble = story?.querySelector(':not([inert]) > nrv-dialogue')?.shadowRoot;
      const answers = [...(story?.querySelectorAll(':not([inert]) > nrv-choice') ?? [])];
      return {
        speaker: textOf(bubble?.querySelector('.dialogue-heading')),
        text: textOf(bubble?.querySelector('.dialogue-body')),
        answers: answers.map(answer => textOf(answer.shadowRoot?.querySelector('.choice-text'))),
        dialog: textOf(document.querySelector('.modal-container:not(.anim-out) .modal')),
      };
    });
  }

  /** Taps on until something shows that fits. */
  async readTo(fits: (shown: Shown) => boolean): Promise<Shown> {
    for (;;) {
      const shown = await this.look();
      if (fits(shown)) return shown;
      if (shown.answers.length || shown.dialog) throw new Error(`The story waits: ${JSON.stringify(shown)}`);
      await this.page.touchscreen.tap(195, 200);
      // A tap that comes before the step is complete counts for nothing, and the reader taps again.
      await this.waitForChange(shown, IMPATIENCE).catch(() => undefined);
    }
  }

  readToChoice() {
    return this.readTo(({ answers }) => answers.length > 0);
  }

  /** Reads to the question for the character's name, and answers it. */
  async giveName(name: string) {
    await this.readTo(({ dialog }) => dialog.includes("Choose your character's name"));
    await this.page.locator('.modal input').fill(name);
    await this.closeDialog('Confirm');
  }

  /** Takes the answer, and waits for what follows. */
  async answer(text: string, taps = 1) {
    const before = await this.look();
    const button = this.page.locator('.story :not([inert]) > nrv-choice', { hasText: text });
    const { x, y, width, height } = (await button.boundingBox())!;
    for (let tap = 0; tap < taps; tap++) await this.page.touchscreen.tap(x + width / 2, y + height / 2);
    await this.waitForChange(before);
  }

  /** Closes the dialog with one of its buttons. It takes no taps while it appears. */
  async closeDialog(button: string) {
    await expect
      .poll(async () => {
        await this.page.getByRole('button', { name: button }).tap();
        return (await this.look()).dialog;
      })
      .toBe('');
  }

  private async waitForChange(before: Shown, timeout = PATIENCE) {
    await expect.poll(() => this.look(), { interval: 20, timeout }).not.toEqual(before);
  }
}
