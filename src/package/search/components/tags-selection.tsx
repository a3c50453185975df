/*
 * Lets the user pick tags and see how many games match before asking for the results. The tags
 * come from the app through the store's callbacks; the picked ones and the count live in the
 * store. A click on a tag rewrites the selection and has the count refreshed, and the observer
 * redraws both.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { BookTag } from '../../../../contracts/engine/catalogue';
import type { SearchContext } from '../search-context';
import type { TagData } from '../search-types';
import { PillButton, SearchNotice } from './search-parts';
import styles from './tags-selection.module.css';

export const TagsDisplayType = { column: 0, grid: 1 } as const;

/**
 * The first three groups, at places 0 to 2, are drawn as columns; from place 3 on they are grids.
 */
const COLUMNS = 3;

interface Group {
  group: string;
  barLabel: string;
  /**
   * Lowest priority first. A tag without one counts as 0, so it comes before a tag with 1.
   */
  tags: BookTag[];
}

/** The app's records are shared with other screens, so they are sorted as copies. */
const groupsOf = (data: TagData | undefined): Group[] =>
  (data?.groups ?? [])
    .map(({ group, barLabel }) => ({
      group,
      barLabel,
      tags: [...(data?.hashtags?.[group]?.tags ?? [])].sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0)),
    }))
    .filter(({ tags }) => tags.length > 0);

const TagButton = ({
  label,
  isSelected,
  onClick,
}: {
  label: string;
  isSelected: boolean;
  onClick(): void;
}) => (
  <button type="button" className={styles.tag} aria-pressed={isSelected} onClick={onClick}>
    {label}
  </button>
);

interface TagsListProps extends Pick<Group, 'barLabel' | 'tags'> {
  displayType: number;
  selected: readonly string[];
  /**
   * Tags are told apart by title; the label is only what the button shows.
   */
  onToggle(title: string): void;
}

const TagsList = ({ barLabel, tags, displayType, selected, onToggle }: TagsListProps) => (
  <section className={displayType === TagsDisplayType.grid ? styles.grid : styles.column}>
    <h2>{barLabel.toLowerCase()}</h2>
    {tags.map(({ title, label }) => (
      <TagButton
        key={title}
        label={label}
        isSelected={selected.includes(title)}
        onClick={() => onToggle(title)}
      />
    ))}
  </section>
);

interface TagsSelectionProps {
  store: SearchContext;
  onSeeResults?(tags: readonly string[]): void;
}

export const TagsSelection = observer(({ store, onSeeResults }: TagsSelectionProps) => {
  // Read once per mount, so the groups keep their order while the user picks. Tags that change in
  // the app meanwhile appear after the next mount.
  const [groups] = useState(() => groupsOf(store.callbacks?.getTagsToSearchBy?.()));
  // The count is null when the tags could not be counted, and React then draws no number.
  const { selectedHashtags: selected, totalCountOfFoundStories: count } = store;
  if (groups.length === 0) return <SearchNotice text="No tags to display" />;

  function toggle(toggled: string) {
    // A set, because one title may stand in several groups and should be selected once. Such a tag
    // shows as pressed in each of them.
    const titles = new Set(groups.flatMap(({ tags }) => tags.map(({ title }) => title)));
    // Keeps a title if exactly one of the two tests holds. With titles a, b, c and a selected,
    // toggling b gives a and b; toggling a gives an empty list. The result follows the order of
    // the groups, not of the clicks, and drops selected titles that no group has.
    store.set({
      selectedHashtags: [...titles].filter(title => selected.includes(title) !== (title === toggled)),
    });
    // Must follow the set above, because the count is asked for the selection as the store holds
    // it at this moment. Quick clicks are fine: each refresh makes the earlier one stale.
    void store.refreshTagCount();
  }

  return (
    <div className={styles.selection}>
      <div className={styles.groups}>
        {groups.map(({ group, ...list }, place) => (
          <TagsList
            key={group}
            {...list}
            displayType={place < COLUMNS ? TagsDisplayType.column : TagsDisplayType.grid}
            selected={selected}
            onToggle={toggle}
          />
        ))}
      </div>
      <footer className={styles.foot}>
        <p role="status">
          <b>{count}</b> games according to your request
        </p>
        <PillButton disabled={selected.length === 0} onClick={() => onSeeResults?.(selected)}>
          See Results
        </PillButton>
      </footer>
    </div>
  );
});
