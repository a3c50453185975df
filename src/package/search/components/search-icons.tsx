/*
 * Supplies the search screens' icons as components, some taken from the app's set by name and some
 * drawn here from a single path.
 */
import { appIcon, Icon, type IconProps } from '../../kit/icons';

/**
 * The caller's props go to Icon, so size and aria attributes work as they do for other icons.
 */
const lineIcon = (path: string) => (props: IconProps) => (
  <Icon {...props}>
    <path d={path} />
  </Icon>
);

export const SearchIcon = appIcon('search');
export const HistoryIcon = lineIcon('M4.5 9A8 8 0 1 1 4 13M4 4.5V9h4.5M12 8v4.5l3 2');
export const StoryIcon = appIcon('play');
export const CommentsIcon = appIcon('chat');
export const LikesIcon = appIcon('heart');
export const FavoritesIcon = appIcon('bookmark');
export const FollowersIcon = appIcon('person');
export const PlayIcon = lineIcon('M8 5.5v13L18.5 12z');
export const TrophyIcon = appIcon('trophy');
