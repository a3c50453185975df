/*
 * Shows the tag groups of a story as radio buttons, checkboxes or pills. It keeps no state of its
 * own: the parent passes the selected titles, and a choice sends back the complete next list, not
 * just the change. Each group picks its own tags out of the shared titles, works out its new
 * selection and has it merged with the titles of the other groups.
 */
import type { ReactNode } from 'react';
import type { TagGroups } from '../../../contracts/engine/creation';
import { CheckIcon } from '../../package/kit/icons';
import { ErrorMessageLabel } from './fields';
import styles from './tag-field.module.css';

type Tag = NonNullable<TagGroups[string]>['tags'][number];

/**
 * Returns a new list and leaves the given one alone: ['a', 'b'] with 'b' gives ['a'], with 'c'
 * gives ['a', 'b', 'c']. Objects are compared by identity, so the item has to come from the same
 * source as the list.
 */
export const toggleOption = <Item,>(list: Item[], item: Item) =>
  list.includes(item) ? list.filter(other => other !== item) : [...list, item];

/** The selection with `next` in place of `former`, at its end. Titles of no group stay. */
const replaceTags = (titles: string[], former: Tag[], next: Tag[]) => [
  ...titles.filter(title => !former.some(tag => tag.title === title)),
  ...next.map(({ title }) => title),
];

/**
 * The name is the key into the tag groups, while title and subtitle are only shown. The order here
 * is the order on the screen.
 */
const GROUPS = [
  { name: 'ArtStyle', title: 'Art Style', subtitle: '(pick one of two options)', look: 'radio' },
  { name: 'Protagonist', title: 'Main Character', subtitle: '(pick up to 3 options)', look: 'checkbox' },
  { name: 'LoveInterest', title: 'Love Interest', subtitle: '(pick up to 2 options)', look: 'checkbox' },
  {
    name: 'Genre',
    title: 'Genre',
    subtitle: '(pick genres if you have available tag slots left)',
    look: 'pill',
  },
] as const;

const TagGroupHeader = ({ title, subtitle }: { title: string; subtitle: string }) => (
  <legend className={styles.header}>
    <b>{title}</b>
    {subtitle}
  </legend>
);

interface TagOptionProps {
  tag: Tag;
  look: (typeof GROUPS)[number]['look'];
  isSelected: boolean;
  onChange(): void;
}

/**
 * The radio inputs share no name, so it is isSelected, not the browser, that unchecks the others
 * of a group.
 */
function TagOption({ tag, look, isSelected, onChange }: TagOptionProps): ReactNode {
  return (
    <label className={look === 'pill' ? styles.pill : styles.option}>
      <input type={look === 'radio' ? 'radio' : 'checkbox'} checked={isSelected} onChange={onChange} />
      {look !== 'pill' && (
        <span className={styles.circle}>
          {tag.image && <img src={tag.image} alt="" loading="lazy" />}
          {look === 'checkbox' && isSelected && <CheckIcon />}
        </span>
      )}
      {tag.label}
      {look === 'radio' && <span className={styles.dot} />}
    </label>
  );
}

interface TagFieldProps {
  selectedTagTitles: string[];
  tagGroupByGroupTitle: TagGroups;
  onTagsChange(titles: string[]): void;
}

export const TagField = ({
  selectedTagTitles: titles,
  tagGroupByGroupTitle,
  onTagsChange,
}: TagFieldProps) => (
  <div className={styles.groups}>
    {GROUPS.map(({ name, look, ...header }) => {
      // A group that the settings lack keeps its header but offers no options.
      const options = tagGroupByGroupTitle[name]?.tags ?? [];
      const isSingle = look === 'radio';
      // A radio group counts only its first match, in the order of the options, so two are never
      // shown as checked.
      const selected = options
        .filter(({ title }) => titles.includes(title))
        .slice(0, isSingle ? 1 : undefined);
      // With titles [A, X, B], where A and B are this group's, unchecking B removes both, leaving
      // [X], and then appends the remaining A: [X, A].
      const choose = (tag: Tag) =>
        onTagsChange(replaceTags(titles, selected, isSingle ? [tag] : toggleOption(selected, tag)));
      return (
        <fieldset key={name} className={styles.group}>
          <TagGroupHeader {...header} />
          <div className={look === 'pill' ? styles.pills : styles.options}>
            {options.map(tag => (
              <TagOption
                key={tag.id ?? tag.title}
                tag={tag}
                look={look}
                isSelected={selected.includes(tag)}
                onChange={() => choose(tag)}
              />
            ))}
          </div>
        </fieldset>
      );
    })}
    <ErrorMessageLabel name="currentTags" />
  </div>
);
