/*
 * Keeps a numbered log, shows it in a panel on the page and repeats each message in the browser's
 * console. Messages are recorded even while the panel is off, and switching it on draws what has
 * been kept. The taps and the Disable button go through the side menu's toggleDebugConsole, while
 * setDebugActive does the showing and hiding.
 */
import './developer.css';
import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { html, setMarkup } from '../../core/markup';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { partsOf, setShown } from '../../core/ui/parts';

declare module '../../app/registry' {
  interface App {
    /** Only in builds that allow it. */
    debug?: DebugView;
  }
}

const MOST_LINES = 300;
const KEPT_LINES = 100;
const TAPS = 5;
const TAP_GAP = 1000;

const lineElement = (line: string) => El('p', 'debug-line', line);

/** The on-screen log, which five quick taps at the top of the screen switch on. */
export class DebugView {
  private active = false;
  private counter = 1;
  private lines: string[] = [];
  private taps = 0;
  private readonly part: ReturnType<typeof partsOf>;

  constructor(private readonly container: HTMLElement) {
    setMarkup(
      container,
      html`
        <div class="debug-panel">
          <div class="debug-log"></div>
          <button type="button" class="debug-disable">Disable</button>
          <button type="button" class="debug-tab">Console</button>
          <button type="button" class="debug-reset">Reset</button>
        </div>`,
    );
    this.part = partsOf(container);
    setShown(container, false);
    this.part('debug-tab').addEventListener('click', () => this.slide());
    this.part('debug-reset').addEventListener('click', () => this.reset());
    this.part('debug-disable').addEventListener('click', () => {
      this.slide(false);
      app.sidemenu.toggleDebugConsole('disabled');
    });
  }

  log(message: string) {
    console.log(message);
    this.recordEvent(message);
  }

  error(message: string) {
    console.error(message);
    this.recordEvent(`{ERROR} ${message}`);
  }

  reset() {
    this.counter = 1;
    this.lines = [];
    this.draw();
  }

  setDebugActive(isActive: boolean) {
    this.active = isActive;
    setShown(this.container, isActive);
    if (isActive) this.draw();
  }

  isDebugActive() {
    return this.active;
  }

  /**
   * Hands out the live array: new lines appear in it until a reset or a trim puts another array in
   * its place.
   */
  getLogs() {
    return this.lines;
  }

  hiddenButtonTap() {
    cancelTimer(this, 'taps');
    // Counts 1 to 4 and wraps to 0 on the fifth tap, which is the signal to switch on.
    this.taps = (this.taps + 1) % TAPS;
    if (this.taps === 0) return app.sidemenu.toggleDebugConsole('enabled');
    // Each tap starts the wait anew, so the limit applies to the gap between two taps, not to all
    // five together.
    replaceTimer(this, 'taps', TAP_GAP, () => {
      this.taps = 0;
    });
  }

  private recordEvent(message: string) {
    const line = `[${this.counter++}]: ${message}`;
    this.lines.push(line);
    if (this.active) this.part('debug-log').append(lineElement(line));
    if (this.lines.length <= MOST_LINES) return;
    this.lines = this.lines.slice(-KEPT_LINES);
    if (this.active) this.draw();
  }

  private draw() {
    this.part('debug-log').replaceChildren(...this.lines.map(lineElement));
  }

  private slide(isOpen?: boolean) {
    // Without an argument the class flips. toggle returns whether it is now set, so a closing
    // slide ends here.
    if (!this.part('debug-panel').classList.toggle('is-open', isOpen)) return;
    const area = this.part('debug-log');
    area.scrollTo({ top: area.scrollHeight, behavior: 'smooth' });
  }
}
