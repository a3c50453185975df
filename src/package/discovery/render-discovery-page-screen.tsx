import { mountScreen } from '../mount';
import type { Mount } from '../mount-types';
import { DiscoveryTabContent } from './components/discovery-tab-content';
import { DiscoveryCtx, discoveryStore } from './discovery-store';
import type { DiscoveryCallbacks } from './discovery-types';

export const TabType = { DISCOVER: 0, EVENTS: 1 } as const;

export const renderDiscoveryPageScreen: Mount<DiscoveryCallbacks> = options => {
  discoveryStore.set({ callbacks: options });
  // Before the first drawing, which must not show the shelves of the last visit.
  void discoveryStore.loadHome();
  return mountScreen(
    options.container,
    <DiscoveryCtx value={discoveryStore}>
      <DiscoveryTabContent />
    </DiscoveryCtx>,
  );
};
