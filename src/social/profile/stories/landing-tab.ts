import { PLAYER_PROFILE_TABS } from '../../../config/enumerations';

const { Favorites, WriterStories } = PLAYER_PROFILE_TABS;

export interface Landing {
  isSelf: boolean;
  forceTab?: string | null;
  /** The reader comes from editing their avatar. */
  isAfterAvatar: boolean;
  storedTab: string | null;
  configuredTab(): Promise<unknown>;
  hasBooks(): Promise<boolean>;
}

async function wantedTab({ isSelf, forceTab, isAfterAvatar, storedTab, configuredTab, hasBooks }: Landing) {
  if (forceTab) return forceTab;
  if (!isSelf) return (await hasBooks()) ? WriterStories : Favorites;
  const configured = await configuredTab();
  return isAfterAvatar ? PLAYER_PROFILE_TABS.Avatars : storedTab || configured;
}

/** The tab with which a profile opens. One that the bar lacks gives the favourites. */
export const landingTab = async (landing: Landing) =>
  (await wantedTab(landing)) === WriterStories ? WriterStories : Favorites;
