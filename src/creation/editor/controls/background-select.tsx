/*
 * Lets the author search the episode's backgrounds and pick one. The store supplies the
 * backgrounds, the branch's locations and the id now in use; the list is ordered first and
 * filtered second, then drawn as buttons. A click only passes the id to onChange, so the selection
 * mark moves when the store's toRenderData changes.
 */
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import type { EngineBackground } from '../../../../contracts/engine/creation';
import { useStore } from '../store/store-context';
import { listBackgrounds, matchesSearch, removePrefixFromBackgroundLabel } from './background-items';
import { useIsSeen } from './cards';
import { SearchIcon } from './icons';
import styles from './pickers.module.css';

interface ThumbnailProps {
  backgroundImage: EngineBackground;
  isSelected: boolean;
  onImageClick(id: number): void;
}

function BackgroundImageThumbnail({
  backgroundImage: { id, label, imageUrl },
  isSelected,
  onImageClick,
}: ThumbnailProps) {
  // Until the button has come into view it holds dots in place of the image, so a long list
  // doesn't request all of its pictures at once.
  const [cell, isSeen] = useIsSeen();
  const title = removePrefixFromBackgroundLabel(label);
  return (
    <button
      ref={cell}
      type="button"
      className={styles.place}
      aria-label={title}
      aria-pressed={isSelected}
      onClick={() => onImageClick(id)}
    >
      <span className={styles.picture}>
        {isSeen ? <img src={imageUrl} alt={label} draggable={false} /> : '...'}
      </span>
      <span className={styles.title}>{title}</span>
    </button>
  );
}

export const BackgroundSelect = observer(({ onChange }: { onChange(backgroundId: number): void }) => {
  const { episodeData, branchLocations, toRenderData } = useStore();
  const [search, setSearch] = useState('');
  const backgrounds = episodeData?.backgrounds;
  // Ordering compares the backgrounds with one another and with the locations, so it is redone
  // when one of the two lists is replaced and not for each typed letter.
  const items = useMemo(
    () => listBackgrounds(backgrounds ?? [], branchLocations),
    [backgrounds, branchLocations],
  );
  // The search reads the full label, so "ext" finds "Ext_Park" though its button says "Park". An
  // empty search still leaves out items without a label.
  const shown = items.filter(item => matchesSearch(item, search));
  return (
    <div className={styles.locations}>
      <label className={styles.search}>
        <SearchIcon />
        <input
          type="search"
          placeholder="Search"
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
      </label>
      {shown.length === 0 ? (
        <p className={styles.empty}>No locations to display</p>
      ) : (
        <div className={styles.places}>
          {shown.map(item => (
            <BackgroundImageThumbnail
              key={item.id}
              backgroundImage={item}
              isSelected={item.id === toRenderData.backgroundId}
              onImageClick={onChange}
            />
          ))}
        </div>
      )}
    </div>
  );
});
