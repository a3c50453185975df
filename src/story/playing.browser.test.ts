/*
 * Plays tiny episodes through the real story player, with fake partners, a fake renderer and a
 * fake top panel. Each test describes its branches to open(), which builds the play and starts the
 * first step, then taps or advances and looks at the path, the payments, the save points or the
 * bubbles. Loading goes on asynchronously, so tests wait with settle() or vi.waitFor before they
 * act. The mocks are shared by the tests and their calls are cleared before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { StoryBranch, StoryStep } from '../../contracts/story-content';
import type { EpisodeMetadata } from '../catalog/episode-metadata';
import { catchUp } from '../core/timing/afterwards';
import { sleep } from '../core/timing/waits';
import { dropSecondTaps } from '../core/touch/second-taps';
import { AvailableThreads, type Thread, type ThreadDefinition } from '../memory/progress/threads';
import type { GameplayRenderer } from '../renderer/gameplay-renderer';
import { createStoryPlayer } from './create-story-player';
import { EpisodePlay, type ThreadOptions } from './episode-play';
import { readingAlone } from './live/live-session';
import { createScreenState } from './state/screen-state';
import type { StoryPartners } from './story-partners';

/**
 * In milliseconds; open() hands it to the screen state, and the tests on tap timing reckon with
 * it.
 */
const CLICK_DELAY = 500;

const memory = {
  setStoryGraphLocation: vi.fn(),
  pushSavePointToServer: vi.fn(),
  evaluateRememberActionsIfAny: async () => ({ success: false, changes: [] }),
  // Names step 1 on purpose: the test of hidden steps expects a check to end up at "other 0" all
  // the same.
  computeDestinationBranch: () => ({ branch: 'other', index: 1 }),
  substituteVariables: (text: string) => text,
  updateChoiceButtonState() {},
};

/**
 * Holds just the members that these episodes touch, hence the cast. A step that reaches for
 * another partner needs it added here.
 */
const partners = {
  analytics: { logEvent() {} },
  COSTS: { default: 12, bonus: 20, overrideCosts: {} },
  choiceMemoryManager: memory,
  keys: { getKeysByTrait: () => ({ count: 0 }) },
  playerAvatarManager: { getAvatarName: () => 'Mina' },
  playerLevel: { addExperience() {} },
  serverChat: { getStoryMessagesCount: async () => ({ messageCount: 0 }) },
  storyChat: { isCommentsOpen: () => false, empty() {} },
  storyManager: { getIntegerId: async () => 7101 },
  user: { loadPlayHistory: () => ({}), userData: {}, incrementDecisionsMade() {} },
} as object as StoryPartners;

/**
 * Members made with vi.fn are those whose calls or results the tests may look at or change; the
 * others merely have to exist.
 */
const renderer = {
  setClickAreaCallback() {},
  setClickAreaEnabled() {},
  hideTournamentInfo() {},
  preloadBackgroundImage() {},
  preloadAvatarResources: async () => {},
  updateAvatar: vi.fn(),
  displayTextBubble: vi.fn(),
  prepareTextBubbles: vi.fn(),
  showPreparedTextBubble: vi.fn(async () => true),
  updateTextBubble: vi.fn(),
  hideTextBubble: vi.fn(),
  hideChoice: vi.fn(),
} as unknown as GameplayRenderer;

/**
 * What a test may vary about the opening. Whatever it leaves out gives a first visit to the main
 * thread at "intro 0".
 */
interface Opening {
  place?: [branch: string, index: number];
  resumed?: boolean;
  isNew?: boolean;
  thread?: ThreadDefinition;
  options?: ThreadOptions;
}

/**
 * Builds a play without any network or catalogue, puts the reader at the given place and begins to
 * load the step there. It returns before that step is shown.
 */
function open(
  branches: Record<string, StoryStep[]>,
  {
    place = ['intro', 0],
    resumed = false,
    isNew,
    thread = AvailableThreads.Main,
    options = {},
  }: Opening = {},
) {
  const state = createScreenState('1-2', 1, resumed, false, CLICK_DELAY);
  const play = new EpisodePlay(state, {} as EpisodeMetadata, thread, options, readingAlone, partners);
  // Branches get their ids by position, so { intro, other } become 0 and 1.
  const numbered = Object.entries(branches).map(([name, steps], id): [string, StoryBranch] => [
    name,
    { id, steps },
  ]);
  play.content = {
    setting: { scene: 'place' },
    scenes: {},
    branches: Object.fromEntries(numbered),
    characters: {},
    choice_indices: [],
    templateId: null,
  };
  play.thread = { isNew } as Thread;
  // Payment succeeds at once unless a test replaces the result. Its calls show whether an answer
  // was accepted, also a free one.
  const pay = vi.fn(async () => ({ success: true, actualTransaction: {} }));
  play.purchasing = {
    requirePaymentForAnswer: () => false,
    canAffordAnswer: () => true,
    payForChoiceIfNecessary: pay,
  } as never;
  state.currentPath = { branch: place[0], branchId: 0, index: place[1] };
  const screen = document.createElement('div');
  const hint = document.createElement('p');
  hint.className = 'story-assets-loader';
  screen.append(hint);
  const endEpisode = vi.fn();
  const fail = vi.fn();
  const topPanel = {
    startFadeOutTimer() {},
    startFadeInTimer() {},
    createReplayToolTip() {},
    setMyProgressVisibility() {},
    setHudMemoriesVisibility() {},
    updateHudMemory() {},
    toggleSinglePlayerHudItemBalancesVisibility() {},
  };
  const player = createStoryPlayer(play, { screen, renderer, topPanel, endEpisode, fail });
  // Has to come last, since it reads the content, thread, purchasing and path that were set above.
  player.steps.loadState();
  // Reads the path anew at every call, for example "intro 1", so it can be asked before and after
  // a tap.
  const where = () => `${play.path.branch} ${play.path.index}`;
  return { play, player, screen, pay, endEpisode, fail, where };
}

/**
 * Without a goto the reader goes on to the following step of the branch.
 */
const text = (goto?: StoryStep['goto']): StoryStep => ({ type: 'Text', text: 'Once.', goto });
/**
 * The first answer has no goto and leads to the next step; the second jumps to "other 1". Tests
 * tell from the place which of them was taken.
 */
const choice: StoryStep = {
  type: 'Choice',
  answers: [
    { text: '<c=red>Stay</c> &lt;3', type: 'free' },
    { text: 'Go', type: 'free', goto: { branch: 'other', index: 1 } },
  ],
};
const hidden: StoryStep = { type: 'Remember', action: { type: 'set', variable: 'seen', value: true } };
/**
 * Waits for one timer turn, by which time the promise callbacks that were already due have run.
 */
const settle = () => new Promise(resolve => setTimeout(resolve));

beforeEach(() => {
  // Work that the test before had put off runs now, ahead of the clearing, so that its calls
  // aren't counted in the next test.
  catchUp();
  vi.clearAllMocks();
});

/**
 * The fakes hold no value for kavi that could reach the threshold of 3, so the table below expects
 * the low branch, "other".
 */
const relationship = {
  type: 'Relationship',
  id: 'kavi',
  threshold: 3,
  gotoBranchLow: 'other',
  gotoBranchHigh: '',
} as const;

// All rows start at "intro 0". A goto without an index means step 0 of its branch, and one without
// a branch stays in the current branch: { index: 2 } leads to "intro 2".
it.each<[string, StoryStep, string]>([
  ['the next step', text(), 'intro 1'],
  ['another branch', text({ branch: 'other' }), 'other 0'],
  ['a step of another branch', text({ branch: 'other', index: 1 }), 'other 1'],
  ['a step of the same branch', text({ index: 2 }), 'intro 2'],
  ['a branch for strangers', text({ conditional: relationship }), 'other 0'],
])('a tap leads to %s', async (_, step, place) => {
  const { player, where } = open({ intro: [step, text(), text()], other: [text(), text()] });
  await settle();
  player.advance.handleClickActionCover();
  expect(where()).toBe(place);
});

it('a step whose data has only a filter keeps the scene of the step before', async () => {
  const steps = [
    { ...text(), data: { background: 'cellar' } },
    { ...text(), data: { filter: 'sepia(1)' } },
    text(),
  ];
  const { player, play } = open({ intro: steps });
  // The scene of the branch serves a step that has no data at all. So the third step returns to
  // "hall", while the second, with its filter, stays in the "cellar".
  play.content.branches.intro!.scene = 'hall';
  const scenes = [];
  for (const _ of steps) {
    // The scene is read once the step has loaded; before that it could still be the one of the
    // step before.
    await vi.waitFor(() => expect(play.state.isAssetsLoading).toBe(false));
    scenes.push(play.state.currentScene);
    player.advance.autoAdvance();
  }
  expect(scenes).toEqual(['cellar', 'cellar', 'hall']);
});

// No tap is made here: the hidden step goes on to the check, and the check to "other", whose text
// is the first step that waits for the reader.
it('hidden steps lead on by themselves, a check always to the beginning of its branch', async () => {
  const { where } = open({ intro: [hidden, { type: 'Check' }], other: [text(), text()] });
  await vi.waitFor(() => expect(where()).toBe('other 0'));
});

it.each([
  [0, 'intro 1'],
  [1, 'other 1'],
])('answer %i leads on', async (index, place) => {
  const { play, player, where } = open({ intro: [choice, text()], other: [text(), text()] });
  await settle();
  // Sets the chosen answer directly, without a click or a payment, so that getNextPath alone is
  // tested: answer 0 gives "intro 1", answer 1 gives "other 1".
  play.state.currentChoice = index;
  player.advance.nextPath(player.advance.getNextPath());
  expect(where()).toBe(place);
});

/**
 * Content may hold a type that the player doesn't know. The double cast gets it past the compiler,
 * and its goto must still be followed.
 */
const strange = { type: 'Quiz', goto: { branch: 'other' } } as unknown as StoryStep;
it.each([
  ['an answer', [strange]],
  ['an answer and a memory', [hidden, strange]],
])('a line of an unknown kind behind %s takes the choice away, and a tap leads on', async (_, steps) => {
  const { play, player, where } = open({ intro: [choice, ...steps], other: [text()] });
  await settle();
  player.choices.clickChoiceButton(play.state.preparedAnswers[0]!);
  await vi.waitFor(() => expect(renderer.hideChoice).toHaveBeenCalledOnce());
  await settle();
  // Puts the last tap far into the past, so that the click delay can't be what holds back the next
  // one.
  play.state.clickTime = 0;
  player.advance.handleClickActionCover();
  expect(where()).toBe('other 0');
});

it.each<StoryStep>([
  { type: 'Text', text: 'Then.', data: { filter: 'sepia(1)' } },
  { ...choice, text: 'Well?' },
])('prepares the next $type, and a tap shows it before anything else', async next => {
  const { player } = open({ intro: [text(), next], other: [text()] });
  const preparations = vi.mocked(renderer.prepareTextBubbles);
  const upcoming = [expect.objectContaining({ text: next.text })];
  await vi.waitFor(() => expect(preparations).toHaveBeenLastCalledWith(upcoming));
  // The first argument of the last call is a list of bubbles, and this takes its first entry.
  const [[prepared]] = preparations.mock.lastCall!;
  await settle();
  player.advance.handleClickActionCover();
  const shows = vi.mocked(renderer.displayTextBubble);
  await vi.waitFor(() => expect(shows).toHaveBeenLastCalledWith(upcoming[0]));
  const [shown] = shows.mock.lastCall!;
  // The callbacks are left out, since the prepared bubble has to match the shown one in its look,
  // not in its handlers.
  const { answerCallback, commentsClickCallback, ...look } = shown;
  expect(prepared).toMatchObject(look);
  const ahead = vi.mocked(renderer.showPreparedTextBubble).mock;
  expect(ahead.calls).toEqual([[prepared]]);
  // Vitest numbers the calls of all mocks in one sequence, so the order of two different mocks can
  // be compared.
  expect(ahead.invocationCallOrder[0]).toBeLessThan(shows.mock.invocationCallOrder.at(-1)!);
});

// The delay must be exceeded, not just reached: after the tap at 1000, one at 1500 is ignored and
// one at 1501 reads on.
it('takes the first tap, and later ones only after the delay', async () => {
  const now = vi.spyOn(Date, 'now');
  const { player, where } = open({ intro: [text(), text(), text()] });
  for (const [time, place] of [
    [1000, 'intro 1'],
    [1000 + CLICK_DELAY, 'intro 1'],
    [1001 + CLICK_DELAY, 'intro 2'],
  ] as const) {
    now.mockReturnValue(time);
    await settle();
    player.advance.handleClickActionCover();
    expect(where()).toBe(place);
  }
  now.mockRestore();
});

/**
 * Pairs of time and horizontal position: [350, 0], [700, 20], [1050, 40], [1750, 60]. Times count
 * from the tap that brought up the choice, so the gaps are 350, 350, 350 and 700 ms.
 */
const TAPPING_ON = [350, 700, 1050, 1750].map((time, index) => [time, index * 20] as const);
// Guards a paid answer against a reader who is still tapping through the text. Gaps of up to 700
// ms near the same spot don't buy it, whereas 1001 ms after the tap at 700 does. A tap at 199,
// away from the first one at 0, is refused at 800 but taken at 1001. Free answers and clicks with
// detail 0, which come from a keyboard, aren't held back in this way.
it.each<[string, { cost?: number; detail?: number; taps?: readonly (readonly [number, number])[] }, boolean]>(
  [
    ['a thumb that taps on', {}, false],
    ['a thumb that taps on, for free', { cost: 0 }, true],
    ['a key that is pressed again and again', { detail: 0 }, true],
    ['a thumb that has paused', { taps: [...TAPPING_ON.slice(0, 2), [1701, 0]] }, true],
    ['a tap elsewhere, after one that came too early', { taps: [800, 1001].map(time => [time, 199]) }, true],
  ],
)('an answer and %s', async (_, { cost = 12, detail = 1, taps = TAPPING_ON }, isTaken) => {
  const now = vi.spyOn(Date, 'now');
  const { play, player, screen, pay } = open({ intro: [text(), choice, text()] });
  Object.assign(play.purchasing, { requirePaymentForAnswer: () => cost > 0 });
  // Runs the action inside a real click event, so that the player can find the position and the
  // detail of the tap. The clock is set first, and the loading that follows gets time to finish.
  const tap = (time: number, clientX: number, act: () => void) => {
    now.mockReturnValue(5000 + time);
    screen.onclick = act;
    screen.dispatchEvent(new MouseEvent('click', { clientX, detail }));
    return settle();
  };
  await settle();
  // This tap at time 0 leads from the text to the choice; the taps of the row then all go to its
  // first answer.
  await tap(0, 0, () => player.advance.handleClickActionCover());
  for (const [time, x] of taps)
    await tap(time, x, () => player.choices.clickChoiceButton(play.state.preparedAnswers[0]!));
  now.mockRestore();
  expect(pay).toHaveBeenCalledTimes(isTaken ? 1 : 0);
});

it('reads on once for a double tap whose second half a busy page hears late', async () => {
  dropSecondTaps();
  const { player, where } = open({ intro: [text(), text(), text()] });
  const stage = document.body.appendChild(document.createElement('div'));
  // Like the real stage's, where `window.event` is empty.
  const area = stage.attachShadow({ mode: 'open' }).appendChild(document.createElement('button'));
  area.onclick = () => player.advance.handleClickActionCover();
  // Both events are created now and so bear nearly the same timeStamp, however late they are
  // dispatched. Being composed, they can be heard outside the shadow root.
  const taps = [new MouseEvent('click', { composed: true }), new MouseEvent('click', { composed: true })];
  for (const tap of taps) {
    // Waits 510 ms, longer than the click delay, so that the delay alone would let the second tap
    // through. What tells the two halves apart must be the time of the events.
    await sleep(CLICK_DELAY + 10);
    area.dispatchEvent(tap);
  }
  expect(where()).toBe('intro 1');
  stage.remove();
});

it('ends after an ending, stays at a last step without one, and gives up where nobody could stop it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const ending = open({ intro: [{ type: 'Ending', text: 'The end.' }] });
  await settle();
  ending.player.advance.handleClickActionCover();
  await settle();
  // Going on once more after the tap must not end the episode a second time.
  ending.player.advance.autoAdvance();
  await settle();
  expect(ending.endEpisode).toHaveBeenCalledOnce();

  // Index 2 lies behind the last of two steps, 0 and 1. The reader is brought back to "intro 1"
  // and stays there.
  const stopping = open({ intro: [text(), text()] }, { place: ['intro', 2] });
  await settle();
  expect(stopping.where()).toBe('intro 1');

  // Neither episode has a step that waits for a tap: the first runs out after its hidden step, and
  // the second jumps back to its own beginning for ever. Each must fail exactly once.
  for (const steps of [[hidden], [hidden, { ...hidden, goto: { branch: 'intro' } }]]) {
    const running = open({ intro: steps });
    await vi.waitFor(() => expect(running.fail).toHaveBeenCalledOnce());
  }
});

const atChoice = { place: ['other', 0] as [string, number] };
const { FunMode } = AvailableThreads;
// The last column is the argument that pushSavePointToServer must get, or 'nothing' where it must
// not be called. Beginnings and choices give true and plain steps false; a resumed place isn't
// saved again unless its thread is new.
it.each<[string, Opening, boolean | 'nothing']>([
  ['a beginning', {}, true],
  ['a step', { place: ['intro', 1] }, false],
  ['a choice', atChoice, true],
  ['a choice after a reset', { ...atChoice, options: { isEpisodeMenuReset: true } }, false],
  ['a resumed place', { ...atChoice, resumed: true }, 'nothing'],
  ['a resumed place of a new thread', { ...atChoice, resumed: true, isNew: true }, true],
  ['a beginning for fun', { thread: FunMode }, true],
  ['a step for fun', { place: ['intro', 1], thread: FunMode }, 'nothing'],
])('keeps %s', async (_, opening, isSavePoint) => {
  open({ intro: [text(), text()], other: [choice] }, opening);
  await settle();
  // Saving is among the work that is put off, so it has to be brought forward before the calls are
  // read.
  catchUp();
  const saves = memory.pushSavePointToServer.mock.calls;
  expect(saves).toEqual(isSavePoint === 'nothing' ? [] : [[isSavePoint]]);
});

it('keeps a beginning whose first step is hidden', async () => {
  open({ intro: [hidden, text()] });
  await settle();
  catchUp();
  // The hidden step at the beginning gives true, and the text that it leads to gives false.
  expect(memory.pushSavePointToServer.mock.calls).toEqual([[true], [false]]);
});

// Two choices in a row show the difference: the one where the reset lands gives false, the one
// after it true as usual.
it('counts a reset for the first step alone', async () => {
  const options = { isInEpisodeReset: true };
  const { player } = open({ other: [choice, choice] }, { ...atChoice, options });
  await settle();
  catchUp();
  player.advance.nextPath(player.advance.getNextPath());
  await settle();
  catchUp();
  expect(memory.pushSavePointToServer.mock.calls).toEqual([[false], [true]]);
});

it('takes no second answer while the first is being paid, nor while the next step loads', async () => {
  // A promise that never settles keeps the dialogue step loading for good, which holds the second
  // situation open.
  vi.mocked(renderer.updateAvatar).mockReturnValue(new Promise(() => {}));
  const speech: StoryStep = { type: 'Dialogue', text: 'Well.', character: { alias: 'kavi' } };
  const { play, player, pay, where } = open({ intro: [choice, speech, text()], other: [text(), text()] });
  let endPayment = () => {};
  pay.mockReturnValueOnce(
    new Promise(resolve => {
      // The promise runs its executor at once, so endPayment is already the real one when the test
      // calls it. Later payments would succeed immediately, which makes a wrongly accepted answer
      // visible.
      endPayment = () => resolve({ success: true, actualTransaction: {} });
    }),
  );
  await settle();
  const [stay, go] = play.state.preparedAnswers;
  const tap = (answer = go!) => {
    // Rules out the click delay as the reason for a refusal.
    play.state.clickTime = 0;
    player.choices.clickChoiceButton(answer);
    return settle();
  };
  // The first "go" comes during the payment for "stay", the second while the dialogue loads. Had
  // either been taken, there would be a second payment or the place would be "other 1".
  await tap(stay);
  await tap(go);
  endPayment();
  await settle();
  await tap(go);
  expect(pay).toHaveBeenCalledOnce();
  expect(where()).toBe('intro 1');
});

it('a step that is left while it loads never shows', async () => {
  const { play } = open({ intro: [text()] });
  // Ends the scope right after open(), while the first step is still loading.
  play.scope.end();
  await settle();
  expect(renderer.displayTextBubble).not.toHaveBeenCalled();
});
