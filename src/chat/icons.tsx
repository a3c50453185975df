/*
 * Draws the chat's icons. `ChatIcon` looks a name up in the chat's own paths first and otherwise
 * hands it to the app's shared `AppIcon`, while the collapse arrow and the heart are components of
 * their own because they need their own view box and colours.
 */
import { type SVGProps, useId } from 'react';
import type { IconName } from '../core/ui/icons';
import { AppIcon, Icon } from '../package/kit/icons';

type IconProps = SVGProps<SVGSVGElement>;

const PATHS = {
  send: 'M12 19V5M5.500 11.500L12 5l6.500 6.500',
  upload: 'M12 21a9 9 0 1 0 0-18 9 9 0 0 0 0 18zM12 8v8M8 12h8',
  emoji: 'M12 21a9 9 0 1 0 0-18 9 9 0 0 0 0 18zM8.500 14.500c2 2.200 5 2.200 7 0M9 9.500v.500M15 9.500v.500',
  members:
    'M9 11.500a3.200 3.200 0 1 0 0-6.400 3.200 3.200 0 0 0 0 6.400zM3 19c.800-3 3-4.500 6-4.500s5.200 1.500 6 4.500M16 5.500a3 3 0 0 1 0 5.800M18 14.800c1.600.700 2.600 2 3 4.200',
  pin: 'M9 4h6l-1 6 3 4H7l3-4zM12 14v6',
};

export type ChatIconName = keyof typeof PATHS | IconName;

/**
 * Narrows the type as well, so that `PATHS[name]` and `AppIcon` each receive only names they know.
 */
const isOwn = (name: ChatIconName): name is keyof typeof PATHS => name in PATHS;

export const ChatIcon = ({ name, ...props }: IconProps & { name: ChatIconName }) =>
  isOwn(name) ? (
    <Icon {...props}>
      <path d={PATHS[name]} />
    </Icon>
  ) : (
    <AppIcon name={name} {...props} />
  );

/**
 * The props come after the defaults, so a caller can override the size or colour.
 */
export const CollapseIcon = (props: IconProps) => (
  <Icon width={10} height={10} viewBox="0 0 10 10" color="#fff" fill="currentColor" {...props}>
    <path d="M3 2l5 3-5 3z" />
  </Icon>
);

export function HeartIcon(props: IconProps) {
  // `url(#...)` looks an id up in the whole document, so each heart needs its own; with a shared
  // one, a heart could lose its fill when another is removed or hidden.
  const gradient = useId();
  return (
    <Icon height={22} viewBox="0 0 24 22" stroke="none" {...props}>
      <linearGradient id={gradient} x2="0" y2="1">
        <stop stopColor="#ffb3c4" />
        <stop offset="1" stopColor="#c4123c" />
      </linearGradient>
      <path
        d="M12 22C3 16 0 11.500 0 7a6.500 6.500 0 0 1 12-3.500A6.500 6.500 0 0 1 24 7c0 4.500-3 9-12 15z"
        fill={`url(#${gradient})`}
      />
      <path
        d="M12 18c-6-4-8.500-7.500-8.500-10.500A4 4 0 0 1 12 7a4 4 0 0 1 8.500.500C20.500 10.500 18 14 12 18z"
        fill="#ff7d9a"
        opacity=".6"
      />
      <path d="M1.500 8C1 2 8 0 12 5.500 16 0 23 2 22.500 8 16 11 8 11 1.500 8z" fill="#fff" opacity=".25" />
    </Icon>
  );
}
