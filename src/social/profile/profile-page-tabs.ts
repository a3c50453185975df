import { app } from '../../app/registry';
import { type TabChange, Tabs } from '../../core/ui/components/tabs';

/** The two tabs between the own profile and the gallery of memes. */
export function profilePageTabs(active: 'profile' | 'memes') {
  const tabs = new Tabs();
  tabs.update([
    { id: 'profile', name: 'Profile' },
    { id: 'memes', name: 'Story Memes' },
  ]);
  tabs.active = active;
  tabs.el.style.margin = 'var(--space-1) var(--space-4)';
  tabs.on('change', event => {
    // Each screen has a bar of its own, which goes on naming that screen.
    event.preventDefault();
    const { next } = (event as CustomEvent<TabChange>).detail;
    const view = app.getInstance();
    if (next !== active) void (next === 'profile' ? view.showProfileScreen() : view.showMemoriesScreen());
  });
  return tabs.el;
}
