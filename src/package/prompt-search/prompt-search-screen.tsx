/*
 * Draws the template search: a panel on top, and below it a loading view, the results or a notice,
 * as the store's flags decide. Both components are observers that take the store from the context,
 * so a change in the store redraws them without any properties.
 */
import { observer } from 'mobx-react-lite';
import { useContext } from 'react';
import { HashtagResultsHeader } from '../search/components/results-headers';
import { SearchPanel } from '../search/components/search-panel';
import { SearchLoadingView, SearchNotice, SearchScreen } from '../search/components/search-parts';
import { SearchResultsList } from '../search/components/search-results-list';
import type { StoryEntry } from '../search/search-types';
import { PromptSearchCtx } from './prompt-search-store';

/**
 * The row handlers read `store.callbacks` when they are called, not when the list is drawn. An
 * optional callback that the app left out makes them do nothing.
 */
const PromptSearchResults = observer(() => {
  const store = useContext(PromptSearchCtx);
  // Search mode can be on before there is a hashtag or text to search for.
  if (!store.areResultsDue) return null;
  return (
    <>
      <HashtagResultsHeader contextProvider={store} />
      <SearchResultsList
        listToDisplay={store.promptsList}
        noun="template"
        searchedValue={store.searchedValue}
        searchCategoryType={store.selectedCategory}
        totalCount={store.totalCountOfFoundStories}
        hasFailed={store.isSearchError}
        onRetry={() => store.retry()}
        getItemDetails={(_category, entry) =>
          store.callbacks?.loadProgressStory?.((entry as StoryEntry).bookId)
        }
        handleClickItem={(_category, _entry, { id }) => store.callbacks?.onClickStory?.(id, 'search')}
        loadNextStories={() => store.loadNextPrompts()}
      />
    </>
  );
});

export const PromptSearchScreen = observer(() => {
  const store = useContext(PromptSearchCtx);
  // Chosen first but shown only when `isLoading` is false.
  const content = store.isInSearchMode ? <PromptSearchResults /> : <SearchNotice text="Shelves" />;
  return (
    <SearchScreen>
      <SearchPanel
        contextProvider={store}
        searchPlaceholder="Search templates"
        isSearchedResultsVisible={store.areResultsDue}
      />
      {store.isLoading ? <SearchLoadingView /> : content}
    </SearchScreen>
  );
});
