/*
 * Draws the start page of the discovery tab: an optional live strip, the shelf of games to
 * continue, then one shelf for each tag that isn't hidden. The store supplies the lists, and one
 * details cache made here is handed down to all the shelves.
 */
import { observer } from 'mobx-react-lite';
import { useContext, useState } from 'react';
import { tagLabel } from '../../../config/runtime';
import { LiveSessionStrip } from '../../live-strip/live-session-strip';
import { DetailsCache } from '../../search/details-cache';
import { DiscoveryCtx } from '../discovery-store';
import { CONTINUE_PLAYING, type LiveSessionStripParams } from '../discovery-types';
import styles from './shelves.module.css';
import { StoryShelf } from './story-shelf';

const DiscoveryLiveSessionStrip = ({ onClickStoryLiveSessionStrip, ...strip }: LiveSessionStripParams) => (
  <LiveSessionStrip {...strip} onClickStory={onClickStoryLiveSessionStrip} isPaused={false} />
);

/**
 * An observer of its own, so a change in the list of shelves redraws the shelves without redrawing
 * the whole page.
 */
const ShelvesList = observer(({ cache }: { cache: DetailsCache }) => {
  const store = useContext(DiscoveryCtx);
  return store.shelvesListData
    .filter(({ shelfHashtag }) => !store.isHiddenTag(shelfHashtag))
    .map(({ shelfHashtag: tag, books }) => (
      <StoryShelf
        key={tag}
        title={tagLabel(tag)}
        type={tag}
        books={books}
        cache={cache}
        showsCounters
        onSearch={() => store.updateSearchByTagsResult([tag])}
      />
    ));
});

/** The strip and the shelves. They share their details, so a book on many shelves is asked for once. */
export const DiscoveryHome = observer(() => {
  const { callbacks, continuePlayingIDData, isContinuePlayingDue } = useContext(DiscoveryCtx);
  // The initializer runs once per mount. A cache made anew on each render would forget the details
  // already loaded.
  const [cache] = useState(() => new DetailsCache());
  return (
    <div className={styles.home} data-list="shelves">
      {callbacks?.liveSessionStripParams && (
        <DiscoveryLiveSessionStrip {...callbacks.liveSessionStripParams} />
      )}
      <StoryShelf
        title="Continue Playing"
        type={CONTINUE_PLAYING}
        books={continuePlayingIDData}
        isDue={isContinuePlayingDue}
        cache={cache}
      />
      <ShelvesList cache={cache} />
    </div>
  );
});
