/*
 * Shows what a search found, as tabs with one list per category for a search by words, or as a
 * single list of games under a header for a search by hashtag. Both draw the same list component,
 * and `rowHandlers` connects its rows to the app's callbacks: one handler loads the details of a
 * row, the other opens it.
 */
import { observer } from 'mobx-react-lite';
import { useContext } from 'react';
import { HashtagResultsHeader, SearchCategoryTabs } from '../../search/components/results-headers';
import { type RowHandlers, SearchResultsList } from '../../search/components/search-results-list';
import { SEARCH_CATEGORY, SEARCH_TYPE } from '../../search/search-types';
import { DiscoveryCtx, type DiscoveryStore } from '../discovery-store';

const { STORIES, EPISODES, CREATORS, HASHTAGS, PLAYERS } = SEARCH_CATEGORY;

function rowHandlers({ callbacks }: DiscoveryStore): RowHandlers {
  const { loadProgressStory, loadEpisode, loadCreator, loadPlayer } = callbacks ?? {};
  const { onClickStory, onClickCreator, onClickPlayer } = callbacks ?? {};
  return {
    getItemDetails(category, entry) {
      // A row gets no details unless the app supplies all four loaders, even if the one it needs
      // is there.
      if (!loadProgressStory || !loadEpisode || !loadCreator || !loadPlayer) return undefined;
      // A plain string may be the id of a player or of a game, so only the category can tell them
      // apart. Objects are told apart by the fields they carry.
      if (typeof entry === 'string')
        return category === PLAYERS ? loadPlayer(entry) : loadProgressStory(entry);
      if ('episodeUuid' in entry) return loadEpisode(entry.storyUuid, entry.episodeUuid);
      return 'creatorId' in entry ? loadCreator(entry.creatorId) : loadProgressStory(entry.bookId);
    },
    handleClickItem(category, entry, { id, author }) {
      // As with the loaders, one missing callback turns off clicks on rows of every category.
      if (!onClickStory || !onClickCreator || !onClickPlayer) return;
      // Creators and players open by the id in the loaded details, not by the list entry. An
      // episode opens its game and adds its own id as a third argument.
      if (category === CREATORS) onClickCreator(Number(id), author);
      else if (category === PLAYERS) onClickPlayer(id);
      else if (typeof entry === 'object' && 'episodeUuid' in entry)
        onClickStory(id, 'search', entry.episodeUuid);
      else onClickStory(id, category === HASHTAGS ? 'hashtag' : 'search');
    },
  };
}

interface ResultsProps extends RowHandlers {
  contextProvider: DiscoveryStore;
  loadNextStories?(): Promise<void>;
}

const WordSearchResults = observer(
  ({ contextProvider: store, loadNextStories, ...handlers }: ResultsProps) => {
    // The table below has no entry for hashtags, so that category falls back to games; without
    // this the lookup would give undefined and the destructuring would throw.
    const category = store.selectedCategory === HASHTAGS ? STORIES : store.selectedCategory;
    const [noun, list] = (
      {
        [STORIES]: ['game', store.storiesList],
        [EPISODES]: ['episode', store.episodesList],
        [CREATORS]: ['creator', store.creatorsList],
        [PLAYERS]: ['user', store.playersList],
      } as const
    )[category];
    return (
      <SearchResultsList
        {...handlers}
        listToDisplay={list}
        noun={noun}
        searchedValue={store.searchedValue}
        searchCategoryType={category}
        hasFailed={store.isSearchError}
        onRetry={() => store.retry()}
        loadNextStories={category === PLAYERS ? loadNextStories : undefined}
      />
    );
  },
);

/**
 * Pages through the store's own hashtag loader, whereas the list for words pages only players,
 * with the loader passed in.
 */
const HashtagSearchResults = observer(({ contextProvider: store, ...handlers }: ResultsProps) => (
  <SearchResultsList
    {...handlers}
    listToDisplay={store.hashtagStoriesList}
    noun="game"
    totalCount={store.totalCountOfFoundStories}
    searchedValue={store.searchedValue}
    searchCategoryType={store.selectedCategory}
    hasFailed={store.isSearchError}
    onRetry={() => store.retry()}
    loadNextStories={() => store.loadNextHashtagStories()}
  />
));

interface SearchResultsProps {
  isSearchedResultsVisible: boolean;
  onClickShelfHashTagBackButton(): void;
  loadNextStories(): Promise<void>;
}

export const SearchResults = observer((props: SearchResultsProps) => {
  const store = useContext(DiscoveryCtx);
  if (!props.isSearchedResultsVisible) return null;
  // Any search type other than words gets the hashtag view.
  return store.searchType === SEARCH_TYPE.WORDS ? (
    <>
      <SearchCategoryTabs contextProvider={store} />
      <WordSearchResults
        contextProvider={store}
        {...rowHandlers(store)}
        loadNextStories={props.loadNextStories}
      />
    </>
  ) : (
    <>
      <HashtagResultsHeader contextProvider={store} clickBackCallback={props.onClickShelfHashTagBackButton} />
      <HashtagSearchResults contextProvider={store} {...rowHandlers(store)} />
    </>
  );
});
