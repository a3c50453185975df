import '../core/ui/controls.css';
import '../core/ui/framed-picture.css';
import './chat.css';
import { useState } from 'react';
import { LoadNotice } from '../package/kit/load-states';
import { classNames } from '../package/kit/utilities/class-names';
import { ChatIcon, type ChatIconName } from './icons';

interface AvatarProps {
  image?: string;
  name?: string;
  size: number;
  className?: string;
}

/** A round picture, or the name's initial where there is none. */
export function Avatar({ image, name = '', size, className }: AvatarProps) {
  const [failed, setFailed] = useState<string>();
  const hasPicture = Boolean(image) && image !== failed;
  return (
    <span
      className={classNames('framed-picture portrait chat-avatar', className)}
      style={{ width: size, height: size, fontSize: size / 2.2 }}
      data-initial={hasPicture ? undefined : [...name][0]}
      aria-hidden="true"
    >
      {hasPicture && (
        <img src={image} alt="" decoding="async" draggable={false} onError={() => setFailed(image)} />
      )}
    </span>
  );
}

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
  label: string;
  className?: string;
  onClick(): void;
}

export const IconButton = ({ icon, label, className, onClick }: IconButtonProps) => (
  <button type="button" className={classNames('icon-button', className)} aria-label={label} onClick={onClick}>
    <ChatIcon name={icon} />
  </button>
);
