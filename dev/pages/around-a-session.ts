/*
 * Draws the top panel, the results popup and two more prompts of a live story from made-up data.
 * `session` builds the live object that both the panel and the results take, and those two share
 * one frame. Each showing in the frame gets an inner scope of its own, which ends before the next
 * one is drawn. The relayed progress and the prompt after a stream open by themselves, outside the
 * frame and its scopes.
 */
import { app } from '../../src/app/registry';
import { El } from '../../src/core/elements';
import type { Scope } from '../../src/core/scope';
import { sleep } from '../../src/core/timing/waits';
import { ConfirmModal } from '../../src/core/ui/dialogs/confirm-modal';
import { Toast } from '../../src/core/ui/toast';
import { norvanStorage } from '../../src/storage/norvan-storage';
import { ResultsPopup } from '../../src/story/ending/results-popup';
import { FollowCreatorsModalSliding } from '../../src/story/follow-prompt/follow-creators-modal-sliding';
import { type LiveSession, readingAlone } from '../../src/story/live/live-session';
import {
  ChoiceMemoryMyProgress,
  progressPanelUi,
} from '../../src/story/my-progress/choice-memory-my-progress';
import { createScreenState } from '../../src/story/state/screen-state';
import { StoryTopPanel } from '../../src/story/top-panel/story-top-panel';
import type { DevelopmentPage } from '../development-page';
import { examples, section } from '../examples';
import { signIn } from '../sign-in';

const HOST = { id: 3001, name: 'Marlowe Reads' };
const tell = async (title: string) => void Toast.show({ title });

/**
 * The room is spread on its own because a bare `room` key would replace the whole nested object of
 * the solo session. The experience is granted when the callback is called, not when the session is
 * built.
 */
function session(experience = 0): LiveSession {
  const grantMultiplayerExperience = () => app.playerLevel.grantExperienceAmount(experience);
  return {
    ...readingAlone,
    room: { ...readingAlone.room, playing: true, host: true, grantMultiplayerExperience },
  };
}

function showPanel(frame: HTMLElement, scope: Scope) {
  // Both entries go before the panel is built, so nothing an earlier showing stored under them is
  // there when it starts.
  for (const key of ['audienceTooltipShowSetting', 'videoTooltipShowSetting']) norvanStorage.delete(key);
  const panel = new StoryTopPanel({ live: session() });
  panel.setOnClickBack(() => new ConfirmModal().open('Are you sure you want to leave this session?'));
  panel.setOnClickShare(() => sleep(1500));
  panel.setOnClickModeration(() => tell('The report menu'));
  panel.setOnClickStoryCount(() => tell('The audience list'));
  panel.changeHudItemBalancesVisibility(false);
  panel.updatePlayerCount(128);
  panel.part('host-name').textContent = HOST.name;
  panel.part('role').textContent = 'Host';
  frame.append(panel.el);
  void panel.initMultiplayer();
  // Emptying the frame would take away the element alone; the scope is what makes the next state
  // destroy the panel.
  scope.add(() => panel.destroy());
}

function showResults(frame: HTMLElement, scope: Scope, experience: number) {
  const state = Object.assign(createScreenState(1, 1, false, true, 0), { multiplayerSession: true });
  // The cast lets a content with nothing but an author through the type check. Any other field
  // read from it is undefined.
  const content = { author: HOST } as never;
  // Later spreads win, so a name found in both `app` and `Managers` comes from `Managers`. The
  // costs are looked up at the time of the call.
  const partners = { ...app, ...app.Managers, choiceCosts: () => app.COSTS };
  const play = { scope, state, live: session(experience), content, partners };
  return new ResultsPopup(play, { handleStoryLeave: () => tell('The story is left') }).show(frame);
}

function showStreamPrompt() {
  const sheet = new FollowCreatorsModalSliding({
    creatorId: HOST.id,
    isMultiplayer: true,
    closeOnXButtonClick: true,
  });
  sheet.setCreatorData(HOST.name, 12_345, '');
  return sheet.open();
}

/**
 * Zero, a larger number and false stand for the values a peer may send. The name holds tags, which
 * makes it visible whether it is drawn as text or as markup.
 */
const showRelayedProgress = () =>
  ChoiceMemoryMyProgress.sharedInstance.show({
    progressPanelUi: progressPanelUi(),
    memories: [0, 1234, false].map(_value => ({
      _value,
      _displayName: '<b>A name from a peer</b>',
      _icon: progressPanelUi()?.icon,
    })),
    thread: undefined,
  });

export const page: DevelopmentPage = {
  title: 'Around a live episode',
  group: 'Social',
  intro: 'What a room shows of the top panel and of an episode’s end, without a room.',
  async open(host, scope) {
    await signIn();
    const frame = El('div');
    frame.style.cssText = 'position: relative; width: 100%; height: 560px; background: var(--indigo)';
    // An empty first scope, so that the first click already has one to end.
    let shown = scope.inner();
    // Wraps a showing into a button action: the previous scope ends while its elements are still
    // in the frame, and only then is the frame emptied and the new state drawn.
    const inFrame = (show: (scope: Scope) => unknown) => () => {
      shown.end();
      shown = scope.inner();
      frame.replaceChildren();
      return show(shown);
    };
    examples(host, 'States', {
      'Top panel with its hints': inFrame(own => showPanel(frame, own)),
      Results: inFrame(own => showResults(frame, own, 0)),
      'Results with a new level': inFrame(own => showResults(frame, own, 5000)),
      'Relayed My Progress': showRelayedProgress,
      'Prompt after a stream': showStreamPrompt,
    });
    section(host, 'Screen').append(frame);
  },
};
