/*
 * Drives the one renderer instance in a real page and looks at what comes out: elements inside
 * shadow roots, canvas pixels and the scene's own objects. Each test calls `init` on a shared
 * parent element, and a hook destroys the renderer afterwards. Requests go through a replaced
 * `fetch` that first looks in `pictures`, so a test decides when and how an address is answered;
 * it must fill its entry before the renderer asks. What happens later than the call is polled,
 * while what must hold at once is read directly.
 */
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import type { CharacterProperties } from '../../contracts/story-content';
import {
  AvatarState,
  GameplayRenderer,
  type GameplayRendererInitOptions,
  STORY_STATE,
  type TextBubbleAnswer,
  UPDATE_TYPE,
} from '.';
import { PICTURE_PATIENCE } from './patience';

const { Choice, Dialogue, Narrator, Texting } = STORY_STATE;
const renderer = GameplayRenderer.getInstance();
const parentElement = document.createElement('div');
parentElement.style.cssText = 'position: relative; width: 400px; height: 800px; --nrv-inset: 0px';

/**
 * The canvas height is capped at the stage's own 800, so the coordinates given to `colourAt` match
 * page pixels on a denser display too.
 */
function init(options: Partial<GameplayRendererInitOptions> = {}) {
  renderer.init({ parentElement, width: 400, height: 800, maxHeightOfCanvas: 800, ...options });
}

function bitmap(colour: string, width = 40, height = 80) {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  return canvas;
}

/**
 * Gives a canvas pixel as red, green and blue, such as '0,255,0', leaving alpha out. Without a
 * canvas it gives an empty string, so a poll goes on instead of throwing.
 */
function colourAt(x: number, y: number) {
  const context = parentElement.querySelector('canvas')?.getContext('2d');
  return [...(context?.getImageData(x, y, 1, 1).data ?? [])].slice(0, 3).join();
}

const pictures: Record<string, Promise<Response> | undefined> = {};
/**
 * A response's body can be read only once, so each entry made here serves a single load. The data
 * address isn't in `pictures` and falls through to the browser's own fetch.
 */
const picture = async (colour: string) =>
  new Response(await (await fetch(bitmap(colour).toDataURL())).blob());

/**
 * One answer for each case: plain, hidden, paid and disabled. Only numbers 0 and 2 can be chosen,
 * and each `num` equals its index.
 */
const answers: TextBubbleAnswer[] = [
  { num: 0, text: 'Stay', type: 'free', costType: 'free' },
  { num: 1, text: 'Vanish', type: 'free', costType: 'free', isHidden: true },
  { num: 2, text: 'Run', type: 'paid', costType: 'heart', cost: 12 },
  { num: 3, text: 'Wait', type: 'free', costType: 'free', isDisabled: true },
];

/**
 * The text comes first and its answers follow as an update. Neither call is awaited: tests that
 * look for buttons right afterwards rely on both having taken effect by then.
 */
function showChoice(list = answers, answerCallback = vi.fn()) {
  void renderer.displayTextBubble({ type: Choice, text: 'What now?', answerCallback });
  void renderer.updateTextBubble({
    type: Choice,
    updateType: UPDATE_TYPE.ANSWER_DATA,
    answers: list,
    settings: {},
  });
  return answerCallback;
}

const buttons = () => [...parentElement.querySelectorAll('nrv-choice')];
/**
 * Does nothing when the element or its inner button is missing, so tests count the answers that
 * arrive instead of trusting the tap.
 */
const tap = (element: Element | undefined) => element?.shadowRoot?.querySelector('button')?.click();

beforeEach(() => {
  document.body.append(parentElement);
  // Taken before the spy is set, or the fallback below would call itself.
  const browserFetch = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation((address, options) => {
    // The suffix that the picture cache adds is cut off, so entries are keyed by the bare name:
    // 'slow?t=canvas' finds `pictures.slow`.
    const answer = pictures[String(address).replace('?t=canvas', '')];
    return answer ?? browserFetch(address, options);
  });
});

// The instance and the spies outlive a test, and so would fake timers if an assertion failed
// before they were put back.
afterEach(() => {
  renderer.destroy();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('the overlay', () => {
  it('keeps a narration inside a window that has shrunk', async () => {
    init();
    await renderer.displayTextBubble({ type: Narrator, text: 'The market wakes.' });
    // This is a copy of the string, not a live view, so it can bring back the 400 × 800 that later
    // tests count on.
    const { cssText } = parentElement.style;
    onTestFinished(() => void Object.assign(parentElement.style, { cssText }));
    Object.assign(parentElement.style, { width: '320px', height: '480px' });
    // The card follows the new size some time after the style changes, and no further renderer
    // call prompts it; hence the retries.
    await vi.waitFor(() => {
      const card = parentElement.querySelector('nrv-dialogue')!.shadowRoot!.querySelector('.dialogue')!;
      const { bottom, right } = card.getBoundingClientRect();
      expect(bottom).toBeLessThan(parentElement.getBoundingClientRect().bottom);
      expect(right).toBeLessThan(parentElement.getBoundingClientRect().right);
    });
  });

  // Measures from the edges of the parent, so the page's own scroll or margin doesn't count.
  // `above` is the distance from an element's bottom to the parent's bottom. An empty `part`
  // measures the host element itself, otherwise a part in its shadow root.
  const layout = (selector: string, part: string) => {
    const layer = parentElement.getBoundingClientRect();
    const elements = [...parentElement.querySelectorAll(selector)];
    return elements.map(element => {
      const box = (
        part ? element.shadowRoot?.querySelector(part) : element
      )?.getBoundingClientRect() as DOMRect;
      return {
        top: Math.round(box.top - layer.top),
        above: Math.round(layer.bottom - box.bottom),
        height: box.height,
      };
    });
  };
  // Three copies of the plain answer, numbered 0 to 2, so that no hidden or disabled one affects
  // the places.
  const three = answers.slice(0, 1).flatMap(answer => [0, 1, 2].map(num => ({ ...answer, num })));

  it('places everything as a screen of 400 × 800 wants it', () => {
    init();
    void renderer.displayTextBubble({ type: Dialogue, text: 'Hello' });
    expect(layout('nrv-dialogue', '')[0]?.top).toBe(520);
    void renderer.displayTextBubble({ type: Narrator, text: 'Night.' });
    const card = layout('nrv-dialogue', '.dialogue')[0];
    expect(card?.height).toBeGreaterThanOrEqual(328);
    // Top plus half the height is the card's middle: 400 of 800, whatever height the text gives
    // it.
    expect((card?.top ?? 0) + (card?.height ?? 0) / 2).toBe(400);
    void renderer.displayTextBubble({ type: Texting, text: 'Hi' });
    expect(layout('nrv-dialogue', '')[0]?.above).toBe(144);
    showChoice(three);
    // From the first button down, each stands 68 pixels above the next, and the last ends 40 above
    // the bottom.
    expect(layout('nrv-choice', '').map(({ above }) => above)).toEqual([176, 108, 40]);
    expect(layout('nrv-dialogue', '')[0]?.above).toBe(252);
    expect(layout('nrv-comments-count', '')[0]?.above).toBe(300);
    renderer.updateTournamentInfo({ type: 'TimesUp' });
    expect(layout('nrv-tournament', '.tournament')[0]?.top).toBe(800 - 464);
  });

  it('has other places in a room and in the partner’s style', () => {
    init({ isMultiplayer: true });
    showChoice(three);
    // In a room the buttons and the text stand 80 pixels higher than alone: 176 becomes 256, and
    // 252 becomes 332.
    expect(layout('nrv-choice', '').map(({ above }) => above)).toEqual([256, 188, 120]);
    expect(layout('nrv-dialogue', '')[0]?.above).toBe(332);
    // This second `init` comes without a `destroy`. Exactly three buttons are expected below, so
    // those of the first overlay must be gone.
    init({ styles: { alias: 'Mirevale' } });
    showChoice(three);
    // Here the places are counted from the top: 60 pixels of button and a gap of 8 make the step
    // of 68.
    expect(layout('nrv-choice', '').map(({ top, height }) => [top, height])).toEqual([
      [312, 60],
      [380, 60],
      [448, 60],
    ]);
    expect(layout('nrv-comments-count', '')[0]?.top).toBe(160);
    renderer.updateTournamentInfo({ type: 'Survived' });
    expect(layout('nrv-tournament', '.tournament')[0]?.top).toBe(208);
  });

  it('shows a long text to its end', () => {
    init();
    void renderer.displayTextBubble({ type: Dialogue, text: 'Once upon a time. '.repeat(40) });
    // The 720 characters push the element down to the very bottom of the parent, but not past it.
    expect(layout('nrv-dialogue', '')[0]).toMatchObject({ above: 0 });
  });

  it('measures the texts where they stand now', () => {
    init();
    expect(renderer.getTextBubbleBounds()).toBe(false);
    showChoice();
    const before = renderer.getTextBubbleBounds();
    // Only the first of four texts is given; the bounds must still cover all four buttons, the
    // hidden one included.
    void renderer.updateChoiceButtonsTextOnly(['Stay '.repeat(30)]);
    const after = renderer.getTextBubbleBounds();
    // Narrows the types for the lines below, since the bounds may be `false` or lack their
    // buttons.
    if (!before || !after || !before.choiceButtonsBounds || !after.choiceButtonsBounds)
      throw new Error('No bounds');
    expect(after.choiceButtonsBounds).toHaveLength(4);
    expect(after.choiceButtonsBounds[0]?.height).toBeGreaterThan(before.choiceButtonsBounds[0]?.height ?? 0);
    expect(before.textBubbleBounds).toMatchObject({ fontSize: 17.2, fontStyle: '700', textAlign: 'center' });
  });
});

describe('a choice', () => {
  it('hands the tapped record back, and none that can’t be chosen', () => {
    init();
    const chosen = showChoice();
    // All four are tapped, the hidden and the disabled one too, yet only numbers 0 and 2 may call
    // back.
    buttons().forEach(tap);
    expect(chosen.mock.calls.map(([answer]) => answer)).toEqual([answers[0], answers[2]]);
    // `toEqual` above accepts a copy; this asks for the very object that was sent.
    expect(chosen.mock.calls[1]?.[0]).toBe(answers[2]);
    void renderer.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.DISABLE_BUTTONS });
    buttons().forEach(tap);
    expect(chosen).toHaveBeenCalledTimes(2);
  });

  it('gives a hidden answer’s place to the next one', () => {
    init();
    showChoice();
    const places = buttons().map(button => (button as HTMLElement).style.getPropertyValue('--button-num'));
    // The hidden second answer keeps the number 2, and the third gets it as well, so no gap shows.
    // The hidden button stays in the page.
    expect(places).toEqual(['1', '2', '2', '3']);
    expect(getComputedStyle(buttons()[1] as Element).visibility).toBe('hidden');
  });

  it('shows a room’s votes', () => {
    init({ isMultiplayer: true });
    showChoice();
    void renderer.updateTextBubble({
      type: Choice,
      updateType: UPDATE_TYPE.VOTES_EXTRAS,
      votesData: {
        winningAnswer: 2,
        votersAvatarsArr: [],
        votesCountsArr: [
          { count: 0, broadcasterPlayersCount: 1 },
          undefined,
          { count: 1234, broadcasterPlayersCount: 2 },
        ],
      },
    });
    const counters = buttons().map(
      button => button.shadowRoot?.querySelector('.choice-votes-counter')?.textContent,
    );
    // Votes are matched to answers by index. A count of 0, an `undefined` entry and an index past
    // the end of the array all leave the button without a counter.
    expect(counters).toEqual([undefined, undefined, '+1,234', undefined]);
    expect(buttons().map(button => button.matches('.winning-check-mark-visible'))).toEqual([
      false,
      false,
      true,
      false,
    ]);
  });

  it('tells its writer who took which answer, and who stopped reading', () => {
    init();
    showChoice(answers.slice(0, 1));
    const figures = {
      answers: [{ users: 812, percent_users: 64, hearts: 36 }],
      dropoff: 3.5,
      dropoff_users: 46,
    };
    renderer.updateChoiceButtonsAnalytics(figures);
    renderer.displayDropoffAnalytics(figures);
    const read = () =>
      [
        ['nrv-choice', '.analytics-box-top'],
        ['nrv-choice', '.analytics-box-bottom'],
        ['nrv-dropoff-analytics', '.dropoffvalue'],
      ].map(
        ([element, part]) =>
          parentElement.querySelector(element as string)?.shadowRoot?.querySelector(part as string)
            ?.textContent,
      );
    // Counts are shown until another view is chosen: 812 users and 46 who left.
    expect(read()).toEqual(['812', '36', '46']);
    // 1 is `AnalyticsViewType.PERCENTAGE`. It swaps users for their share and the drop-off for
    // 3.5, while the 36 hearts stay as they are.
    renderer.updateAnalyticsViewType(1);
    expect(read()).toEqual(['64%', '36', '3.5']);
  });

  it('takes no updates when it is gone', () => {
    init();
    showChoice();
    void renderer.hideTextBubble();
    void renderer.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.ANSWER_DATA, answers });
    expect(buttons()).toEqual([]);
    void renderer.displayTextBubble({ type: Dialogue, text: 'Hello' });
    // A text is shown again, but of another type than the update names, so the update must not add
    // buttons to it.
    void renderer.updateTextBubble({ type: Choice, updateType: UPDATE_TYPE.ANSWER_DATA, answers });
    expect(buttons()).toEqual([]);
  });
});

describe('a text that was prepared', () => {
  // Lists shown and waiting texts alike, in page order; whether one can be seen depends on its
  // parent's opacity.
  const texts = () =>
    [...parentElement.querySelectorAll('nrv-dialogue')].map(
      text => text.shadowRoot?.querySelector('.dialogue-body')?.textContent,
    );

  it('waits out of reach, and leaves when another is shown', async () => {
    init();
    void renderer.displayTextBubble({ type: Dialogue, text: 'One' });
    renderer.prepareTextBubbles([
      { type: Dialogue, text: 'Two' },
      { type: Narrator, text: 'Three' },
    ]);
    await expect.poll(texts).toEqual(['One', 'Two', 'Three']);
    const [, two] = [...parentElement.querySelectorAll('nrv-dialogue')];
    // A waiting text is transparent and also inert, so it can't be tapped or focused. Both are set
    // on the element around it.
    expect(two?.parentElement).toMatchObject({ inert: true, style: { opacity: '0' } });
    void renderer.displayTextBubble({ type: Dialogue, text: 'Two' });
    // Read without waiting: a prepared text must be visible as soon as it is displayed.
    expect(two?.parentElement?.style.opacity).toBe('1');
    await expect.poll(texts).toEqual(['Two']);
    // `two` was found before the display, so this proves that the prepared element itself is used
    // and not a new one.
    expect(two?.isConnected).toBe(true);
    expect(two?.parentElement?.inert).toBe(false);
  });

  it('shows before its step has come, which then leaves it in place', async () => {
    init();
    void renderer.displayTextBubble({ type: Dialogue, text: 'One' });
    const said = { type: Dialogue, text: 'Two' };
    renderer.prepareTextBubbles([said, { type: Narrator, text: 'Three' }]);
    await expect.poll(texts).toHaveLength(3);
    // These are live style objects, so later changes of opacity show through them.
    const [, two, three] = [...parentElement.querySelectorAll('nrv-dialogue')].map(
      element => element.parentElement?.style,
    );
    // Nothing prepared matches this text: the answer is `false`, and what waits is left alone.
    expect(await renderer.showPreparedTextBubble({ type: Dialogue, text: 'Else' })).toBe(false);
    expect(await renderer.showPreparedTextBubble(said)).toBe(true);
    // 'One' has left, 'Two' is visible, and 'Three' still waits. Showing ahead of time doesn't
    // drop the other prepared texts, as displaying does below.
    expect([texts(), two?.opacity, three?.opacity]).toEqual([['Two', 'Three'], '1', '0']);
    void renderer.hideTextBubble();
    // Hiding only makes the text transparent; the display that follows finds the same element and
    // brings it back.
    expect(two?.opacity).toBe('0');
    void renderer.displayTextBubble(said);
    expect(two?.opacity).toBe('1');
    await expect.poll(texts).toEqual(['Two']);
  });

  it('holds up nothing else when it can’t be built', async () => {
    init();
    // The cast lets a kind through that the types forbid, so that building the choice fails.
    const broken = { num: 0, text: 'Stay', type: 'no kind' } as unknown as TextBubbleAnswer;
    renderer.prepareTextBubbles([{ type: Choice, answers: [broken] }]);
    renderer.setClickAreaEnabled(false);
    // The failure must stay with the prepared choice: the call made after it still has to reach
    // the click area.
    await expect.poll(() => parentElement.querySelector<HTMLElement>('nrv-click-area')?.inert).toBe(true);
  });

  it.each([
    ['as it was announced', 'Stay', true],
    ['otherwise', 'Stay here', false],
  ])('hands back the answer that was sent, %s', async (_, text, isKept) => {
    init();
    void renderer.displayTextBubble({ type: Dialogue, text: 'Hello' });
    // Cloned, so the prepared records equal those sent later but are other objects. A match must
    // go by content.
    renderer.prepareTextBubbles([{ type: Choice, text: 'What now?', answers: structuredClone(answers) }]);
    await expect.poll(buttons).toHaveLength(4);
    const [prepared] = buttons();
    // Only the answer with `num` 0 is falsy here, so it alone is rebuilt with the case's text.
    // With 'Stay' it equals the prepared one, with 'Stay here' it doesn't.
    const sent = answers.map(answer => (answer.num ? answer : { ...answer, text }));
    const chosen = showChoice(sent);
    expect(buttons()).toHaveLength(4);
    // An equal answer keeps its prepared button; a changed one gets a new button.
    expect(buttons()[0] === prepared).toBe(isKept);
    tap(buttons()[0]);
    expect(chosen.mock.calls).toEqual([[sent[0]]]);
    // Even on a kept button the callback must get the record sent last, not the clone it was built
    // from.
    expect(chosen.mock.calls[0]?.[0]).toBe(sent[0]);
  });
});

describe('the place', () => {
  it('stays with the newest picture, however late an older one comes', async () => {
    init();
    // A promise runs its executor at once, so the real resolver has replaced this placeholder
    // before anything calls it.
    let sendSlow = (_: Response) => {};
    pictures.slow = new Promise(resolve => {
      sendSlow = resolve;
    });
    pictures.quick = picture('#00ff00');
    const slow = renderer.setBackgroundImage('slow');
    await renderer.setBackgroundImage('quick');
    await expect.poll(() => colourAt(200, 400)).toBe('0,255,0');
    // The older request is answered only after the newer picture has been seen on the canvas.
    sendSlow(await picture('#ff0000'));
    await slow;
    await expect.poll(() => colourAt(200, 400)).toBe('0,255,0');
  });

  it('fills a stage that is wider than the picture', async () => {
    init({ width: 600 });
    pictures.narrow = picture('#00ff00');
    await renderer.setBackgroundImage('narrow');
    // Scaled to the height alone, a 40 × 80 picture would be 400 wide and leave 100 pixels free on
    // either side of the 600. At x = 5 that gap would show.
    await expect.poll(() => colourAt(5, 400)).toBe('0,255,0');
  });

  it('darkens behind its curtain', async () => {
    init({ backgroundColor: '#fff' });
    await renderer.showCurtainOverBackground();
    // About 34% of the white is left: 255 × 0.34 ≈ 87.
    await expect.poll(() => colourAt(200, 400)).toBe('87,87,87');
  });

  it('never keeps a story waiting for a picture, which comes with the network', async () => {
    init();
    pictures.gone = Promise.resolve(new Response('', { status: 404 }));
    // Resolves in spite of the 404: a missing picture must not reject or hold up the caller.
    await renderer.setBackgroundImage('gone');
    pictures.gone = picture('#00ff00');
    // Coming online makes the renderer ask again by itself; the entry was replaced before, so this
    // time a picture answers.
    window.dispatchEvent(new Event('online'));
    await expect.poll(() => colourAt(200, 400)).toBe('0,255,0');
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    pictures.stuck = new Promise(() => {});
    const waiting = renderer.setBackgroundImage('stuck');
    // The request never settles, so only the patience running out can release `waiting`. The fake
    // clock skips that time.
    await vi.advanceTimersByTimeAsync(PICTURE_PATIENCE);
    await waiting;
  });
});

describe('characters', () => {
  // Holds the resolver of each requested avatar by its type, so a test chooses when, and in which
  // order, they are ready.
  const composing = new Map<string, (canvas: HTMLCanvasElement) => void>();
  const avatarResolver = {
    composeAvatar: ({ type = '' }: CharacterProperties) =>
      new Promise<HTMLCanvasElement>(resolve => composing.set(type, resolve)),
  };
  const compose = (type: string, colour: string) => composing.get(type)?.(bitmap(colour, 843, 1200));

  it('draws only the newest that was asked for, on either side', async () => {
    init({ avatarResolver });
    // Neither call is awaited, so both are pending when the second is composed before the first.
    const first = renderer.updateAvatar({ type: 'first' }, 'left', true);
    const second = renderer.updateAvatar({ type: 'second' }, 'right', true);
    compose('second', '#0000ff');
    compose('first', '#ff0000');
    // The results follow the order of the calls: the older request gives `false` although its
    // avatar was composed in the end.
    expect(await Promise.all([first, second])).toEqual([false, true]);
    await expect.poll(() => colourAt(300, 700)).toBe('0,0,255');
    expect([renderer.isLeftAvatarVisible, renderer.isRightAvatarVisible]).toEqual([false, true]);
    const third = renderer.updateAvatar({ type: 'third' }, 'left', true);
    // The third is the newest request, so without this call it would be drawn. Stopping makes its
    // late avatar count for nothing.
    renderer.stopAvatarLoading();
    compose('third', '#ff0000');
    expect(await third).toBe(false);
  });

  it('goes on without one that can’t be drawn', async () => {
    const composeAvatar = (): never => {
      throw new Error('Bad avatar type');
    };
    init({ avatarResolver: { composeAvatar } });
    // The resolver throws instead of rejecting, and the update still resolves to `true`, so the
    // caller can go on.
    expect(await renderer.updateAvatar({}, 'left')).toBe(true);
  });

  it('slide in and out, and are exchanged in place', async () => {
    init({ avatarResolver: { composeAvatar: async () => bitmap('#fff', 843, 1200) } });
    await renderer.updateAvatar({}, 'right');
    // The update resolves while the slide is still running; Shown comes later and has to be
    // polled.
    expect(renderer.rightAvatarState).toBe(AvatarState.Showing);
    await expect.poll(() => renderer.rightAvatarState).toBe(AvatarState.Shown);
    await renderer.updateAvatar({}, 'right');
    // A side that is already shown stays Shown when its avatar is replaced, without sliding in
    // again.
    expect(renderer.rightAvatarState).toBe(AvatarState.Shown);
    await renderer.hideAvatar('right');
    await expect.poll(() => renderer.rightAvatarState).toBe(AvatarState.Hidden);
    expect(renderer.isRightAvatarVisible).toBe(false);
  });

  // Both sides share a height and a size of scale, and the negative `scaleX` mirrors the right
  // one. Standard places count in canvas pixels: 243 from the left, and 693 − 243 = 450 for the
  // right. Letterbox places count in the 1080 × 1920 viewport: its middle is 540, and 1080 / 843
  // fits the bitmap to its width.
  it.each([
    ['standard', { x: 243, y: 1500, scaleX: 1.125 }, { x: 450, y: 1500, scaleX: -1.125 }],
    ['letterbox', { x: 540, y: 1920, scaleX: 1080 / 843 }, { x: 540, y: 1920, scaleX: -1080 / 843 }],
  ] as const)('stand where %s pictures want them', async (letterboxRenderingType, left, right) => {
    init({
      width: 390,
      height: 844,
      maxHeightOfCanvas: 1500,
      alwaysRealDevicePixelRatio: 3,
      letterboxRenderingType,
      letterboxViewportSettings: { viewportSize: { width: 1080, height: 1920 } },
      avatarResolver: { composeAvatar: async () => bitmap('#fff', 843, 1200) },
    });
    // At a ratio of 3 the height would be 2532, above the limit of 1500. The width shrinks with
    // it: 390 × 1500 / 844 ≈ 693.
    expect(parentElement.querySelector('canvas')).toMatchObject({ width: 693, height: 1500 });
    // With `true` as third argument the placement is read right after the call, with no slide to
    // wait for.
    await renderer.updateAvatar({}, 'left', true);
    await renderer.updateAvatar({}, 'right', true);
    expect(renderer.mainScene?.leftAvatar.placement).toMatchObject(left);
    expect(renderer.mainScene?.rightAvatar.placement).toMatchObject(right);
  });
});

it('reports taps with their side while it may', () => {
  init();
  const tapped = vi.fn();
  renderer.setClickAreaCallback(tapped);
  const area = parentElement
    .querySelector('nrv-click-area')
    ?.shadowRoot?.querySelector('button') as HTMLElement;
  const { left } = parentElement.getBoundingClientRect();
  // `clientX` counts from the window's edge, so the parent's left is added to make `x` count from
  // the parent.
  const tapAt = (x: number) =>
    area.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: left + x }));
  // Comes before the area is enabled and must not be reported: only the two later taps are
  // expected.
  tapAt(100);
  renderer.setClickAreaEnabled(true);
  tapAt(199);
  // The parent is 400 wide, so 199 is the last pixel on the left and 200 the first on the right.
  tapAt(200);
  expect(tapped.mock.calls).toEqual([['left'], ['right']]);
});

describe('the sounds of a scene', () => {
  it('load once, loop, and stop by their key', async () => {
    init();
    const { sound } = renderer.mainScene ?? {};
    if (!sound) throw new Error('No scene');
    pictures.sea = Promise.resolve(new Response('', { status: 503 }));
    // A failed load isn't remembered: the same key and address must load once the answer is good.
    await expect(sound.load('sea', 'sea')).rejects.toThrow('503');
    pictures.sea = Promise.resolve(new Response(new Uint8Array(8)));
    // Both loads start together, but the one response can be read only once. The second succeeds
    // only if it shares the first one's request.
    const [sea] = await Promise.all([sound.load('sea', 'sea'), sound.load('sea', 'sea')]);
    expect(sound.get('sea')).toBe(sea);
    // Looping belongs to the marker, and `play` is given the marker's name, while `playing` and
    // `stopByKey` go by the sound's key.
    sea.addMarker({ name: 'loop', config: { loop: true } });
    sea.play('loop');
    expect(sound.playing.map(({ key }) => key)).toEqual(['sea']);
    sound.stopByKey('sea');
    expect(sound.playing).toEqual([]);
  });
});
