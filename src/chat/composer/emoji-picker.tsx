/*
 * Draws a button that opens a picker with one group of emojis at a time. The open part is mounted
 * just while it shows, so the emojis are loaded on opening and the first group is shown again each
 * time. A click outside, among other ways, closes it.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { NETWORK_FAILURE } from '../../config/texts';
import { useSwipe } from '../hooks/use-gestures';
import { useLayer } from '../hooks/use-layer';
import { IconButton } from '../parts';
import { type EmojiGroup, loadEmojis } from './emoji-data';

interface PickerProps {
  /** Holds the picker and its button. */
  wrapper: RefObject<HTMLElement | null>;
  /**
   * Gets the emoji itself, not its name. The picker doesn't close by itself afterwards.
   */
  onPick(emoji: string): void;
  onClose(): void;
}

function OpenPicker({ wrapper, onPick, onClose }: PickerProps) {
  // Undefined while loading; an empty list stands for a failed load and brings up the notice.
  const [groups, setGroups] = useState<EmojiGroup[]>();
  // The index also serves as the key of the list below, so another group gets a new element,
  // scrolled to its top.
  const [shown, setShown] = useState(0);
  useEffect(() => void loadEmojis().then(setGroups, () => setGroups([])), []);
  useEffect(() => {
    // The wrapper includes the button. Were a press on it taken as outside, the picker would close
    // and the click that follows would open it again.
    const closeOutside = ({ target }: Event) => wrapper.current?.contains(target as Node) || onClose();
    window.addEventListener('pointerdown', closeOutside);
    return () => window.removeEventListener('pointerdown', closeOutside);
  }, [wrapper, onClose]);

  return (
    <div ref={useLayer(onClose, true)} className="chat-emoji-picker" {...useSwipe({ right: onClose })}>
      <div className="chat-emoji-picker__groups">
        {groups?.map(({ name, emojis }, index) => (
          <button
            key={name}
            type="button"
            aria-label={name}
            aria-pressed={index === shown}
            onClick={() => setShown(index)}
          >
            {emojis[0]?.native}
          </button>
        ))}
      </div>
      {groups?.length === 0 && <p className="load-notice__text">{NETWORK_FAILURE}</p>}
      <div key={shown} className="chat-emoji-picker__emojis">
        {groups?.[shown]?.emojis.map(({ native, name }) => (
          <button key={native} type="button" aria-label={name} onClick={() => onPick(native)}>
            {native}
          </button>
        ))}
      </div>
    </div>
  );
}

export function EmojiPicker({ onPick }: Pick<PickerProps, 'onPick'>) {
  const wrapper = useRef<HTMLDivElement>(null);
  const [isOpen, setOpen] = useState(false);
  return (
    <div ref={wrapper}>
      {isOpen && <OpenPicker wrapper={wrapper} onPick={onPick} onClose={() => setOpen(false)} />}
      <IconButton icon="emoji" label="Emoji picker" onClick={() => setOpen(!isOpen)} />
    </div>
  );
}
