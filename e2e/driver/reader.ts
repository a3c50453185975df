import { isDeepStrictEqual } from 'node:util';
import { findPlayButton } from './landing';
import type { Phone, Point } from './phone';
import { placeOf } from './place-of';
import { PATIENCE, until, within } from './until';

/** What the reader sees of a story; all of it is empty once the story is over. */
export interface Shown {
  speaker: string;
  text: string;
  answers: string[];
  /** A dialog stands over the story. */
  dialog: string;
}

/** A tap that comes before the step is complete counts for nothing; after this long the reader taps again. */
const IMPATIENCE = 150;

/**
 * Runs in the page. With `next`, the next tap in that place is dropped if the story has moved on from there by the
 * time it lands, so that a repeated tap never skips a step.
 */
function lookAtStory(next?: { tapIsFor: Shown; place: Point }): Shown {
  const look = () => {
    const story = document.querySelector('.story.screen:not(.removed):has(.single-player-end-flow.removed)');
    const textOf = (element: Element | null | undefined) => element?.textContent?.trim() ?? '';
    const bubble = story?.querySelector(':not([inert]) > nrv-dialogue')?.shadowRoot;
    const answers = [...(story?.querySelectorAll(':not([inert]) > nrv-choice') ?? [])];
    return {
      speaker: textOf(bubble?.querySelector('.dialogue-heading')),
      text: textOf(bubble?.querySelector('.dialogue-body')),
      answers: answers.map(answer => textOf(answer.shadowRoot?.querySelector('.choice-text'))),
      dialog: textOf(
        document.querySelector('.modal-container:not(.anim-out, .is-passing) .modal, .universal-reward'),
      ),
    };
  };
  const dropLateTap = (tap: MouseEvent) => {
    const [x, y] = next!.place;
    if (Math.hypot(tap.clientX - x, tap.clientY - y) > 2) return;
    // The next text shows a frame before it stops being inert.
    const isChanging = document.querySelector('.story [inert][style*="opacity: 1"] > nrv-dialogue');
    if (isChanging || JSON.stringify(look()) !== JSON.stringify(next!.tapIsFor))
      tap.stopImmediatePropagation();
  };
  if (next) addEventListener('click', dropLateTap, { capture: true, once: true });
  return look();
}

/** Somebody who reads stories on a phone, with real taps. */
export class Reader {
  constructor(private readonly phone: Phone) {}

  /** Where a tap moves the story on. */
  get stage(): Point {
    return [this.phone.page.viewportSize()!.width / 2, 200];
  }

  /** From the landing screen to the first words. */
  async open(title: string) {
    await this.start(title);
    await this.waitForStory();
  }

  /** From the landing screen to the tap that starts the book. */
  async start(title: string) {
    await this.phone.tap(await findPlayButton(this.phone.page, title));
  }

  /** A reader who is asked for an avatar first takes the book's default. In a first session the goal comes next. */
  async waitForStory() {
    const { page } = this.phone;
    const words = page.locator('.story :not([inert]) > nrv-dialogue');
    const choice = page.getByRole('radiogroup', { name: 'Avatar' });
    const goal = page.locator('.goal__button');
    await words.or(choice).or(goal).first().waitFor();
    if (await choice.isVisible()) await this.phone.tap('PLAY');
    await words.or(goal).first().waitFor();
    await this.passDialog('.goal__button');
    await words.waitFor();
    await this.phone.waitForLoadingScreen();
  }

  look(): Promise<Shown> {
    return this.phone.page.evaluate(lookAtStory, undefined);
  }

  /** Taps until the story shows something else. */
  async tapOn(from?: Shown) {
    const shown = from ?? (await this.look());
    await until(`the story to go on from ${JSON.stringify(shown)}`, async () => {
      await this.phone.page.evaluate(lookAtStory, { tapIsFor: shown, place: this.stage });
      await this.phone.tap(this.stage);
      return this.changes(shown, IMPATIENCE);
    });
  }

  /** Taps on until something shows that fits. */
  async readTo(fits: (shown: Shown) => boolean): Promise<Shown> {
    for (;;) {
      const shown = await this.look();
      if (fits(shown)) return shown;
      if (shown.dialog && (await this.passDialog('.reward-modal .modal-ok'))) continue;
      if (shown.answers.length || shown.dialog) throw new Error(`The story waits: ${JSON.stringify(shown)}`);
      await this.tapOn(shown);
    }
  }

  readToText(words: string) {
    return this.readTo(({ text }) => text.includes(words));
  }

  readToChoice() {
    return this.readTo(({ answers }) => answers.length > 0);
  }

  /** Reads to the question for the character's name, and answers it. */
  async giveName(name: string) {
    await this.readTo(({ dialog }) => dialog.includes("Choose your character's name"));
    await this.phone.page.locator('.modal input').fill(name);
    await this.phone.closeDialog('Confirm');
  }

  /** Reads to the next choice, takes the answer, and waits for what follows. */
  async answer(text: string, taps = 1) {
    const before = await this.readToChoice();
    const button = this.phone.page.locator('.story :not([inert]) > nrv-choice', { hasText: text });
    const place = await placeOf(button);
    await this.phone.waitOutDoubleTap(place);
    for (let tap = 0; tap < taps; tap++) await this.phone.tap(place);
    if (!(await this.changes(before, PATIENCE))) throw new Error(`Nothing follows the answer "${text}".`);
  }

  /** Closes the dialog that has this button; false when there is none. */
  private async passDialog(selector: string) {
    const button = this.phone.page.locator(`.modal-container:not(.anim-out) ${selector}`);
    if (!(await button.count())) return false;
    await this.phone.closeDialog((await button.textContent())!);
    return true;
  }

  /** After the last step: passes the summary and the follow sheet, and taps "Play", "Exit" or "Follow". */
  async tapAtEnd(name: string) {
    const { page } = this.phone;
    const button = page.locator('.single-player-end-flow').getByRole('button', { name, exact: true });
    const summary = page.locator('.episode-summary-modal [role=dialog]:not([inert]) button', {
      hasText: 'Continue',
    });
    const sheet = page.locator('.follow-creator-modal-container.show-popup .modal-sliding-close-button');
    // On a busy machine a click can land and still time out, and the button is gone by the next try.
    const hasLanded = await page.evaluateHandle(name => {
      let hasLanded = false;
      const watch = ({ target }: Event) => {
        const tapped = (target as Element).closest('.single-player-end-flow button');
        hasLanded ||= tapped?.textContent?.trim() === name;
      };
      addEventListener('click', watch, { capture: true });
      return () => hasLanded;
    }, name);
    // What is in front may change under a click, so it gives up soon; later with each try, for a slow machine.
    let tries = 0;
    await until(`"${name}" at the end of the episode`, async () => {
      if (await hasLanded.evaluate(ask => ask())) return true;
      const front = (await summary.count()) ? summary : (await sheet.count()) ? sheet : button;
      await front.click({ timeout: 1000 * ++tries }).catch(() => undefined);
      return front === button && hasLanded.evaluate(ask => ask());
    });
  }

  /** Presses back until the story is left, from wherever in it. The book's cover page is in front then. */
  async leave() {
    const { page } = this.phone;
    await until('the story to be left', () =>
      page.evaluate(() => {
        const isLeaving = document.querySelector('.story.screen:is([inert], .removed)') !== null;
        if (!isLeaving) document.dispatchEvent(new Event('backbutton'));
        return isLeaving;
      }),
    );
    await page.locator('.story.screen').waitFor({ state: 'hidden' });
    await this.phone.waitForLanding();
  }

  private changes(before: Shown, ms: number) {
    return within(ms, async () => !isDeepStrictEqual(await this.look(), before));
  }
}
