/*
 * Writes an episode as a static page: its scenes as pictures, then a section for each branch with
 * its steps in order. Steps, answers and switch cases can all jump, and share one way of writing
 * the link. The page scrolls to a section by comparing the link's branch with the section's
 * data-name, so both must hold the same name.
 */
import type {
  CheckCondition,
  EpisodeContent,
  StoryAnswer,
  StoryGoto,
  StoryStep,
} from '../../../contracts/story-content';
import { getBackground } from '../../../src/catalog/episode-files';
import { html, sanitize } from '../../../src/core/markup';

/**
 * A jump without a branch gets no link. If it has an index, that isn't shown, as links lead to
 * whole branches.
 */
const leadsTo = (goto: StoryGoto | undefined) =>
  goto?.branch && html` → <a href="#branch-${goto.branch}" data-branch="${goto.branch}">${goto.branch}</a>`;

/**
 * Writes a check as text: variable trust, operator > and value 3 give "trust > 3". An object as
 * value names one variable or a list of them, and flat lets both be joined alike. The trim removes
 * the blank left by a missing variable.
 */
const condition = ({ operator, variable = '', value }: CheckCondition) =>
  [variable, operator, typeof value === 'object' ? [value.variable].flat().join(', ') : value]
    .join(' ')
    .trim();

/**
 * The small print collects type, modifiers and requirement, and drops whatever is false or empty
 * before joining, so no stray commas appear. A plain free answer has none. A level of 0 counts as
 * no level.
 */
const answerLine = ({ text, type, data, modifiers = [], requirement, goto }: StoryAnswer) => html`
  <li>${sanitize('story', text)}
    <small>${[
      type !== 'free' && `${type}${data?.level ? ` ${data.level}` : ''}`,
      ...modifiers.map(({ id }) => id),
      requirement && `${requirement.visualTreatmentIfNotMet} unless ${condition(requirement.check)}`,
    ]
      .filter(Boolean)
      .join(', ')}</small>${leadsTo(goto)}</li>`;

/**
 * The order decides: an action hides a check, and either hides the text. A step with none of these
 * shows its type, so no line is left blank.
 */
function stepText({ type, text = '', action, check }: StoryStep) {
  if (action) return html`<code>${action.variable} ${action.type} ${String(action.value)}</code>`;
  if (check) return html`<code>${condition(check)}</code>`;
  return html`${sanitize('story', text)} ${!text && html`<em>${type}</em>`}`;
}

/**
 * The parts don't exclude each other: a step may show a character, answers, cases and a jump at
 * once. A case whose value is null or undefined reads "else", while false and 0 are printed.
 */
const stepLine = (step: StoryStep) => html`
  <li class="outline__step is-${step.type.toLowerCase()}">
    ${step.character && html`<b>${step.character.alias}</b> <small>${step.character.expression}</small>`}
    ${stepText(step)}
    ${step.answers && html`<ul>${step.answers.map(answerLine)}</ul>`}
    ${step.switch && html`<ul>${step.switch.map(({ value, goto }) => html`<li>${String(value ?? 'else')}${leadsTo(goto)}</li>`)}</ul>`}
    ${leadsTo(step.goto)}
  </li>`;

/** An episode as its graph: every branch with its steps, and where each leads. */
export const episodeOutline = (title: string, { branches, scenes, defaultVariables }: EpisodeContent) => html`
  <main class="outline">
    <p><a href="#library">All books</a></p>
    <h1>${title}</h1>
    ${defaultVariables && html`<p><code>${JSON.stringify(defaultVariables)}</code></p>`}
    <div class="outline__scenes">
      ${Object.entries(scenes).map(
        ([name, { alias, audio }]) => html`
          <figure><img src="${getBackground(alias)}" alt="" loading="lazy">
            <figcaption>${name}${audio && html`<br><small>${audio.url.split('/').at(-1)}</small>`}</figcaption></figure>`,
      )}
    </div>
    ${Object.entries(branches).map(
      ([name, { steps, scene }]) => html`
        <section class="outline__branch" data-name="${name}">
          <h2>${name} <small>${scene}</small></h2>
          <ol>${steps.map(stepLine)}</ol>
        </section>`,
    )}
  </main>`;
