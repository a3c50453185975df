import type { StoryStep } from '../../contracts/story-content';
import type { CompiledScript } from './compile-script';
import type { FaultList } from './faults';

/**
 * Checks that every branch can be reached and that an ending can, and gives branches without a scene of their
 * own the one that is on screen when play arrives, so that a reader who resumes there sees it too.
 */
export function checkGraph({ branches, lines }: CompiledScript, faults: FaultList): void {
  if (!branches.intro) return;
  if (!branches.intro.scene) faults.add(lines.get('intro')!, '"intro" needs a scene: "== intro @ scene"');
  const ownScene = new Set(Object.keys(branches).filter(name => branches[name]!.scene));
  const reached = new Set(['intro']);
  let hasEnding = false;
  // A set hands out what is added while it is walked.
  for (const name of reached) {
    const { steps, scene } = branches[name]!;
    hasEnding ||= steps.some(({ type }) => type === 'Ending');
    for (const target of steps.flatMap(targetsOf)) {
      const next = branches[target];
      if (!next) {
        faults.add(lines.get(name)!, `"${name}" leads to "${target}", and there is no such branch`);
      } else {
        next.scene ??= scene;
        reached.add(target);
        if (next.scene !== scene && !ownScene.has(target)) {
          const message = `"${target}" is reached from "${next.scene}" and from "${scene}"; name its scene`;
          faults.add(lines.get(target)!, message);
        }
      }
    }
  }
  for (const [name, line] of lines) {
    if (!reached.has(name)) faults.add(line, `nothing leads to the branch "${name}"`);
  }
  if (!hasEnding) faults.add(lines.get('intro')!, 'the episode has no "THE END:" that can be reached');
}

/** All branches that a step can lead to. */
export function targetsOf({ goto, answers = [], switch: cases = [] }: StoryStep): string[] {
  return [goto, ...answers.map(answer => answer.goto), ...cases.map(each => each.goto)].flatMap(
    target => target?.branch ?? [],
  );
}
