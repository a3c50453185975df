/*
 * Swaps the branches of chosen sample episodes for one small fixed story, and hands back a
 * function that undoes it. Small builders make the steps of a shared table, from which each chosen
 * episode gets its own branch objects. The episodes' content is changed in place, so the undo
 * function has to be called before other code needs the full story.
 */
import type { StoryBranch, StoryStep } from '../../contracts/story-content';
import { sampleEpisodes } from '../../services/sample-library';

/** The first episode of the book whose memory "proof" shows an alert. */
export const WITH_ALERT = 7301;

const say = (text: string, branch?: string): StoryStep => ({
  type: 'Narrator',
  text,
  goto: branch ? { branch } : undefined,
});
/**
 * Answers keep the order in which they are written, but a key such as "2" would move to the front.
 */
const ask = (text: string, answers: Record<string, string>): StoryStep => ({
  type: 'Choice',
  text,
  answers: Object.entries(answers).map(([text, branch]) => ({ type: 'free', text, goto: { branch } })),
});
const prove: StoryStep = { type: 'Remember', action: { type: 'increase', variable: 'proof', value: 1 } };

/**
 * The check in `message` leads to `end` only while `proof` equals 1, so a second `prove` on the
 * way would end in `lost`.
 */
const STEPS: Record<string, StoryStep[]> = {
  intro: [say('The lights go out.'), prove, say('You have {proof} proof.', 'door')],
  door: [ask('Which way?', { 'Take the stairs': 'stairs', 'Take the lift': 'lift', 'Stay here': 'stairs' })],
  stairs: [say('The stairs are long.', 'knock')],
  lift: [
    { type: 'Remember', action: { type: 'increase', variable: 'lull', value: 2 } },
    say('The lift hums {lull} times.', 'knock'),
  ],
  knock: [ask('Somebody knocks.', { Open: 'message', Hide: 'message' })],
  message: [
    { type: 'Texting', text: 'Are you there?' },
    {
      type: 'Check',
      check: { operator: 'equal', variable: 'proof' },
      switch: [{ value: 1, goto: { branch: 'end' } }, { goto: { branch: 'lost' } }],
    },
  ],
  end: [{ type: 'Ending', text: 'The lights come back.' }],
  lost: [{ type: 'Ending', text: 'Nobody believes you.' }],
};

/** Gives the sample episodes with these numbers a few steps of every kind, until the returned function is called. */
export function shortenEpisodes(...storyIds: number[]) {
  const episodes = sampleEpisodes().filter(({ storyId }) => storyIds.includes(Number(storyId)));
  const restores = episodes.map(({ content }) => {
    const { branches } = content;
    // The position in the table becomes the branch id: `intro` 0, `door` 1. Other fields come from
    // the episode's own `intro`, which must exist.
    const short = Object.entries(STEPS).map(([name, steps], id): [string, StoryBranch] => [
      name,
      { ...branches.intro!, id, steps },
    ]);
    content.branches = Object.fromEntries(short);
    // Puts back the very object that was replaced, so overlapping calls for one episode must be
    // undone last first.
    return () => Object.assign(content, { branches });
  });
  return () => {
    for (const restore of restores) restore();
  };
}
