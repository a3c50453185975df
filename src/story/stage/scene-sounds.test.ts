/*
 * Walks through scenes with a fake sound manager and compares the order of plays and stops with
 * the expected one. The fake keeps what is playing in a set, because the code under test reads
 * that to know what to stop.
 */
import { expect, it, vi } from 'vitest';
import { Scope } from '../../core/scope';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { SceneSounds } from './scene-sounds';

/**
 * Called without an address it gives a scene with no audio, such as the alley.
 */
const scene = (url?: string) => ({ alias: '', audio: url && { url, settings: '{"loop":true}' } });
const scenes = { market: scene('crowd'), stall: scene('crowd'), alley: scene(), river: scene('water') };

/** Opens the first scene, goes through the others, and tells what happened to the sounds. */
async function visit(first: string, ...others: string[]) {
  vi.useFakeTimers();
  const done: string[] = [];
  const playing = new Set<{ key: string }>();
  const sound = {
    get playing() {
      return [...playing];
    },
    stopByKey(key: string) {
      done.push(`stop ${key}`);
      playing.clear();
    },
    load: async (key: string) => ({
      addMarker() {},
      play() {
        done.push(`play ${key}`);
        playing.add({ key });
      },
    }),
  };
  const state = { currentScene: first, isMultiplayer: false };
  const play = { state, scope: new Scope(), content: { scenes } } as unknown as EpisodePlay;
  const sounds = new SceneSounds(play, { mainScene: { sound } } as unknown as GameplayRenderer);
  sounds.start();
  // Lets the entrance delay pass and the first sound load; until then `changeScene` returns
  // without doing anything.
  await vi.runAllTimersAsync();
  for (const name of others) {
    const before = state.currentScene;
    state.currentScene = name;
    sounds.changeScene(name, before);
    // For the river the timers are not run, so the loop moves on to the alley while the water is
    // still loading. When the load resolves, the current scene is no longer the river and `play
    // water` is never recorded.
    if (name !== 'river') await vi.runAllTimersAsync();
  }
  return done;
}

it.each([
  [['market', 'stall'], ['play crowd']],
  [
    ['market', 'alley', 'stall'],
    ['play crowd', 'stop crowd', 'play crowd'],
  ],
  // The river is left before its sound has loaded.
  [
    ['market', 'river', 'alley'],
    ['play crowd', 'stop crowd'],
  ],
])('through %j: %j', async (places, sounds) => {
  const [first, ...others] = places;
  expect(await visit(first!, ...others)).toEqual(sounds);
});
