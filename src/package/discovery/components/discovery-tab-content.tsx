/*
 * Puts the search panel above the part of the tab that the store's flags call for: a loading view,
 * a failure with a retry, the home page or the search results. Searches start from the panel or
 * the tag button, change the store, and the observers redraw from it.
 */
import { observer } from 'mobx-react-lite';
import { useContext } from 'react';
import { useBackButton } from '../../kit/hooks/use-back-button';
import { SearchPanel } from '../../search/components/search-panel';
import { LoadFailure, SearchLoadingView, SearchScreen } from '../../search/components/search-parts';
import { DiscoveryCtx } from '../discovery-store';
import { DiscoveryHome } from './discovery-home';
import { SearchResults } from './search-results';
import styles from './shelves.module.css';

const Body = observer(() => {
  const store = useContext(DiscoveryCtx);
  // Loading comes before all else, and a failure to load the home data counts only outside search
  // mode.
  if (store.isLoading) return <SearchLoadingView />;
  if (!store.isInSearchMode)
    return store.isDataError ? <LoadFailure onRetry={() => store.loadHome()} /> : <DiscoveryHome />;
  return (
    <SearchResults
      isSearchedResultsVisible={store.areResultsDue}
      onClickShelfHashTagBackButton={() => store.returnToTags()}
      loadNextStories={() => store.loadNextPlayers()}
    />
  );
});

export const DiscoveryTabContent = observer(() => {
  const store = useContext(DiscoveryCtx);
  const seeResults = (tags: readonly string[]) => {
    // The body isn't drawn while tags are being selected, so the selection has to close for the
    // results to show.
    store.set({ isTagsSelectingVisible: false });
    void store.updateSearchByTagsResult(tags);
  };
  // Outside search mode there is no handler to run.
  useBackButton(store.isInSearchMode ? () => store.goBack() : undefined, true);
  return (
    <SearchScreen>
      <SearchPanel
        contextProvider={store}
        searchPlaceholder="Search by author, title"
        isSearchedResultsVisible={store.areResultsDue}
        handleClickSearchByHashtag={seeResults}
      >
        {!store.isSearchActive && (
          <button type="button" className={styles.byTag} onClick={() => store.openTagSelection()}>
            Search by tag
          </button>
        )}
      </SearchPanel>
      {!store.isTagsSelectingVisible && <Body />}
    </SearchScreen>
  );
});
