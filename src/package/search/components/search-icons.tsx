import { Icon, type IconProps } from '../../kit/icons';

const lineIcon = (path: string) => (props: IconProps) => (
  <Icon {...props}>
    <path d={path} />
  </Icon>
);

export const SearchIcon = lineIcon('M11 4.5a6.5 6.5 0 1 0 .01 0M16 16l4.5 4.5');
export const HistoryIcon = lineIcon('M4.5 9A8 8 0 1 1 4 13M4 4.5V9h4.5M12 8v4.5l3 2');
export const OfflineIcon = lineIcon(
  'M7 18.5a4.5 4.5 0 0 1-.6-9 6 6 0 0 1 11.7 1 4 4 0 0 1-.6 8M12 11v5M12 19v.01',
);
export const StoryIcon = lineIcon(
  'M4 6.5c3-1.2 6-.8 8 1 2-1.8 5-2.2 8-1v12c-3-1.2-6-.8-8 1-2-1.8-5-2.2-8-1zM12 7.5v12',
);
export const CommentsIcon = lineIcon('M4 5.5h16v11h-9l-4.5 3.5v-3.5H4z');
export const LikesIcon = lineIcon(
  'M12 20S4 15 4 9.3A4.3 4.3 0 0 1 12 7a4.3 4.3 0 0 1 8 2.3C20 15 12 20 12 20z',
);
export const FavoritesIcon = lineIcon('M6.5 4.5h11V20L12 16l-5.5 4z');
export const FollowersIcon = lineIcon('M12 4.7a3.8 3.8 0 1 0 .01 0M4.5 20c1-4 4-5.8 7.5-5.8s6.5 1.8 7.5 5.8');
export const PlayIcon = lineIcon('M8 5.5v13L18.5 12z');
export const TrophyIcon = lineIcon(
  'M8 4h8v6a4 4 0 0 1-8 0zM8 6H4.5c0 3 1 4.5 3.5 5M16 6h3.5c0 3-1 4.5-3.5 5M12 14v5M8.5 20h7',
);
