import '../core/ui/controls.css';
import '../core/ui/framed-picture.css';
import '../core/ui/load-states.css';
import './chat.css';
import { type ReactNode, useState } from 'react';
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
  return (
    <span
      className={classNames('framed-picture portrait chat-avatar', className)}
      style={{ width: size, height: size, fontSize: size / 2.2 }}
      aria-hidden="true"
    >
      {image && image !== failed ? (
        <img src={image} alt="" decoding="async" draggable={false} onError={() => setFailed(image)} />
      ) : (
        [...name][0]
      )}
    </span>
  );
}

export const LoadingIndicator = () => (
  <div className="loading-shapes loading-shapes--rows" role="status" aria-label="Loading">
    <span />
    <span />
    <span />
    <span />
    <span />
  </div>
);

interface EmptyStateProps {
  drawing: ChatIconName;
  title?: string;
  text: string;
  children?: ReactNode;
}

export const EmptyState = ({ drawing, title, text, children }: EmptyStateProps) => (
  <div className="load-notice" role="status">
    <span className="load-notice__drawing">
      <ChatIcon name={drawing} className="icon" />
    </span>
    {title && <p className="load-notice__title">{title}</p>}
    <p className="load-notice__text">{text}</p>
    {children}
  </div>
);

export const ConnectionError = ({ onRetry }: { onRetry?(): void }) => (
  <EmptyState
    drawing="offline"
    title="Connection Error"
    text="Error connecting to chat, refresh the page to try again."
  >
    {onRetry && (
      <button type="button" className="button button--secondary button--small" onClick={onRetry}>
        Try again
      </button>
    )}
  </EmptyState>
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
