/*
 * Small controls that the chat's views share: an avatar, a notice for a failed connection and an
 * icon button. The avatar's initial is the first code point of the name, so an emoji made of two
 * UTF-16 units isn't cut in half.
 */
import '../core/ui/controls.css';
import './chat.css';
import { Picture } from '../package/kit/framed-picture';
import { LoadNotice } from '../package/kit/load-states';
import { classNames } from '../package/kit/utilities/class-names';
import { ChatIcon, type ChatIconName } from './icons';

interface AvatarProps {
  image?: string;
  name?: string;
  /**
   * Width and height in pixels. The initial's font size follows from it: 36 gives about 16.4.
   */
  size: number;
  className?: string;
}

/** A round picture over the name's initial, which shows until the picture has come. */
export const Avatar = ({ image, name = '', size, className }: AvatarProps) => (
  <span
    className={classNames('framed-picture portrait chat-avatar', className)}
    style={{ width: size, height: size, fontSize: size / 2.2 }}
    data-initial={[...name][0]}
    aria-hidden="true"
  >
    <Picture src={image} />
  </span>
);

/**
 * Without `onRetry` no action is passed on, and the advice to refresh is all that is left.
 */
export const ConnectionError = ({ onRetry }: { onRetry?(): void }) => (
  <LoadNotice
    drawing="offline"
    title="Connection Error"
    text="Error connecting to chat, refresh the page to try again."
    action={onRetry && { label: 'Try again', run: onRetry }}
  />
);

interface IconButtonProps {
  icon: ChatIconName;
  /**
   * The button holds nothing but an icon, so this is its name for screen readers.
   */
  label: string;
  className?: string;
  onClick(): void;
}

export const IconButton = ({ icon, label, className, onClick }: IconButtonProps) => (
  <button type="button" className={classNames('icon-button', className)} aria-label={label} onClick={onClick}>
    <ChatIcon name={icon} />
  </button>
);
