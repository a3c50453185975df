/*
 * Draws the text area and, above it, the suggestions of a ComposerStore. The text lives in the
 * store: a change goes to handleChange and comes back as the value. Keys first serve an open list
 * of suggestions and then sending; what neither takes is left to the browser. Pasted files become
 * uploads, except while a message is edited. The store gets the element itself, so it can insert
 * at the caret.
 */
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { classNames } from '../../package/kit/utilities/class-names';
import { nameOf } from '../api/utilities';
import { Avatar } from '../parts';
import { type ComposerStore, type Suggestion, textOfSuggestion } from './composer-store';

/** Whether an Enter sends; otherwise it adds a line. */
const SEND_KEYS = {
  'ctrl-enter': (event: KeyboardEvent) => event.ctrlKey,
  // Shift+Enter isn't taken, so the browser adds the line.
  enter: (event: KeyboardEvent) => !event.shiftKey,
  'any-enter': () => true,
};
export type SendKey = keyof typeof SEND_KEYS;

/** Keeps the focus, and with it the phone's keyboard, in the text area. */
export const keepFocus = (event: { preventDefault(): void }) => event.preventDefault();

interface SuggestionProps {
  item: Suggestion;
  selected: boolean;
  /**
   * Called on hover and on focus, so pointer and arrow keys move the same selection.
   */
  onSelect(): void;
  onPick(): void;
}

function AutocompleteSuggestionItem({ item, selected, onSelect, onPick }: SuggestionProps) {
  const button = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    // With "nearest" the list scrolls just as far as needed, and not at all for an item in view.
    if (selected) button.current?.scrollIntoView({ block: 'nearest' });
  }, [selected]);
  return (
    <li>
      <button
        ref={button}
        type="button"
        className={classNames('chat-suggestion', selected && 'selected')}
        onPointerEnter={onSelect}
        onFocus={onSelect}
        onMouseDown={keepFocus}
        onClick={onPick}
      >
        {'user' in item && (
          <>
            <Avatar image={item.user.image} name={nameOf(item.user)} size={20} />
            {nameOf(item.user)}
            <span className="chat-suggestion__mark">@</span>
          </>
        )}
        {'emoji' in item && `${item.emoji.native} - ${item.emoji.name}`}
        {'command' in item && item.command}
      </button>
    </li>
  );
}

interface TextFieldProps {
  composer: ComposerStore;
  sendKey: SendKey;
  onSubmit(): void;
  /**
   * Puts the caret behind the draft on mounting.
   */
  focus?: boolean;
  /**
   * Disables the text area and changes its placeholder.
   */
  isCoolingDown?: boolean;
}

/** The growing text area with its suggestions. */
export const TextField = observer(({ composer, sendKey, onSubmit, focus, isCoolingDown }: TextFieldProps) => {
  const { text, suggestions, selected } = composer;
  const label = isCoolingDown ? 'Slow Mode ON' : 'Type your message';
  // Kept the same between renders. React would otherwise call a new function at each one, first
  // the old with null and then the new with the element.
  const keepField = useCallback(
    (field: HTMLTextAreaElement | null) => {
      composer.field = field;
    },
    [composer],
  );
  useLayoutEffect(() => {
    const { field } = composer;
    if (!field) return;
    // The height is cleared before measuring, since scrollHeight is no less than the element's own
    // height and the field could then grow but not shrink. An empty field keeps the height from
    // the styles. As a layout effect this happens before painting.
    field.style.height = '';
    if (text) field.style.height = `${field.scrollHeight}px`;
  }, [composer, text]);
  useEffect(() => {
    if (!focus) return;
    composer.field?.focus({ preventScroll: true });
    composer.field?.setSelectionRange(composer.text.length, composer.text.length);
  }, [composer, focus]);

  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method composes a word, Enter and the arrows belong to it.
    if (event.nativeEvent.isComposing) return;
    const whileSuggesting: Record<string, () => void> = {
      Enter: () => composer.pick(),
      Tab: () => composer.pick(),
      ArrowDown: () => composer.select(selected + 1),
      ArrowUp: () => composer.select(selected - 1),
      Escape: () => composer.closeSuggestions(),
    };
    const sends = event.key === 'Enter' && SEND_KEYS[sendKey](event);
    // With suggestions open, Enter picks one even where it would send. Keys without an entry, such
    // as letters, give no action and pass through.
    const run = (suggestions.length > 0 && whileSuggesting[event.key]) || (sends && onSubmit);
    if (!run) return;
    // Keeps Enter from also adding a line and Tab from moving the focus.
    event.preventDefault();
    run();
  };

  return (
    <>
      {suggestions.length > 0 && (
        <ul className="chat-suggestions">
          {suggestions.map((item, index) => (
            <AutocompleteSuggestionItem
              key={'user' in item ? item.user.id : textOfSuggestion(item)}
              item={item}
              selected={index === selected}
              onSelect={() => composer.select(index)}
              onPick={() => composer.pick(item)}
            />
          ))}
        </ul>
      )}
      <textarea
        ref={keepField}
        rows={1}
        dir="auto"
        value={text}
        placeholder={label}
        aria-label={label}
        disabled={isCoolingDown}
        enterKeyHint={sendKey === 'ctrl-enter' ? 'enter' : 'send'}
        onChange={({ target }) => composer.handleChange(target.value, target.selectionStart)}
        onKeyDown={onKeyDown}
        onBlur={() => composer.closeSuggestions()}
        onPaste={({ clipboardData }) =>
          composer.place.edited || composer.uploads.uploadNewFiles(clipboardData.files)
        }
      />
    </>
  );
});
