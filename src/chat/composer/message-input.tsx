/*
 * Draws the composer under a channel or a thread and connects it to the session. Typed text goes
 * through the TextField into a ComposerStore, while chosen and dropped files go straight to its
 * Uploads. After a render, an effect takes back what failed sends returned and withdraws what has
 * arrived after all. While a cooldown runs, its seconds stand in place of the send button.
 */
import { observer } from 'mobx-react-lite';
import { type DragEvent, useEffect, useReducer, useState } from 'react';
import { ChannelCapabilities } from '../api/tables';
import { writeToLog } from '../api/utilities';
import { useCallbacks, useChatStore, useSession } from '../hooks/contexts';
import { ChatIcon, HeartIcon } from '../icons';
import { Quote } from '../messages/message-parts';
import { IconButton } from '../parts';
import { ComposerStore } from './composer-store';
import { EmojiPicker } from './emoji-picker';
import { keepFocus, type SendKey, TextField } from './text-field';
import { ACCEPTED_FILES, type Uploads } from './uploads';
import './composer.css';

/** The seconds that are left until a time. */
function useSecondsUntil(end: number) {
  // The count has no meaning; raising it renders again, which reads the clock anew.
  const [, tick] = useReducer((count: number) => count + 1, 0);
  const left = end - Date.now();
  // Without a dependency list this runs after each render, so one timer leads to the next until
  // the time is over.
  useEffect(() => {
    if (left <= 0) return;
    // Waits for the next full second: with 2500 ms left it shows 3 and wakes after 500 ms to show
    // 2. At exactly 2000 the remainder is 0, which would fire at once, so a whole second is taken.
    const timer = setTimeout(tick, left % 1000 || 1000);
    return () => clearTimeout(timer);
  });
  return Math.max(0, Math.ceil(left / 1000));
}

function useDropZone(uploads: Uploads) {
  const [hint, setHint] = useState('');
  const listeners = {
    onDragOver(event: DragEvent) {
      const files = [...event.dataTransfer.items].filter(({ kind }) => kind === 'file');
      // Dragged text is left to the browser, which drops it into the text area.
      if (files.length === 0) return;
      // Also where uploads are off: the browser would leave the app for the dropped file.
      event.preventDefault();
      if (uploads.filesLeft === 0) return;
      const fits =
        files.length <= uploads.filesLeft && files.every(({ type }) => ACCEPTED_FILES.includes(type));
      setHint(fits ? 'Drag your files here' : 'Some of the files will not be accepted');
    },
    onDragLeave: () => setHint(''),
    onDrop(event: DragEvent) {
      // Dropped text keeps the browser's handling; its empty file list then adds no uploads.
      if (event.dataTransfer.files.length > 0) event.preventDefault();
      setHint('');
      uploads.uploadNewFiles(event.dataTransfer.files);
    },
  };
  return { hint, listeners };
}

const FileButton = observer(({ uploads }: { uploads: Uploads }) => (
  <label className="icon-button chat-composer__file">
    <ChatIcon name="upload" />
    <input
      type="file"
      multiple
      aria-label="File upload"
      accept={ACCEPTED_FILES.join()}
      disabled={uploads.filesLeft === 0}
      onChange={({ target }) => {
        uploads.uploadNewFiles(target.files ?? []);
        // Without this, choosing the same file again would fire no change event. It must come
        // after the upload call, which copies the list before the input is emptied.
        target.value = '';
      }}
    />
  </label>
));

const AttachmentPreviews = observer(({ uploads }: { uploads: Uploads }) => (
  <div className="chat-composer__uploads">
    {uploads.items.map(({ id, address }) => (
      <span key={id}>
        {address ? <img src={address} alt="To be sent" /> : <span className="spinner spinner--small" />}
        <IconButton icon="close" label="Remove attachment" onClick={() => uploads.remove(id)} />
      </span>
    ))}
  </div>
));

interface MessageInputProps {
  sendKey: SendKey;
  /** Answers in this message's thread. */
  parentId?: string;
  focus?: boolean;
}

/** The composer. In a room it has the cheers button in place of the emoji picker. */
export const MessageInput = observer(({ sendKey, parentId, focus }: MessageInputProps) => {
  const session = useSession();
  const store = useChatStore();
  const { onCheersClick } = useCallbacks();
  // Takes the parentId of the first render; a different thread needs a new mount.
  const [composer] = useState(() => new ComposerStore(session, { parentId }));
  const { uploads, quoted } = composer;
  const cooldown = useSecondsUntil(session.channel.cooldownEnd);
  const drop = useDropZone(uploads);
  const submit = () => void composer.handleSubmit();
  const cancelQuote = () => session.setQuoted(parentId);

  // Both are read while rendering, because the observer doesn't track what an effect reads.
  const hasReturned = uploads.returned.length > 0;
  const hasArrived = session.lateArrivals(parentId).length > 0;
  // The returned pictures are taken first, since withdrawArrived looks for the arrived ones among
  // the composer's items. Taking them empties the returned list, so the next run finds nothing to
  // do.
  useEffect(() => {
    if (hasReturned) uploads.takeReturned();
    if (hasArrived) composer.withdrawArrived();
  });
  // Leaving in the middle of a message ends the typing for the others. Nothing is sent if no
  // typing was told.
  useEffect(() => () => composer.tellTyping(false), [composer]);

  return (
    <div className="chat-composer" {...drop.listeners}>
      {drop.hint && <p className="chat-composer__drop">{drop.hint}</p>}
      {quoted && (
        <div className="chat-composer__quote">
          <div>
            <p>Reply to Message</p>
            <Quote message={quoted} />
          </div>
          <IconButton icon="close" label="Cancel Reply" onClick={cancelQuote} />
        </div>
      )}
      {uploads.isEnabled && uploads.items.length > 0 && <AttachmentPreviews uploads={uploads} />}
      <div className="chat-composer__row">
        {onCheersClick && store.willCheersButtonVisible && (
          <button type="button" className="icon-button" aria-label="Send cheers" onClick={onCheersClick}>
            <HeartIcon width={24} height={24} />
          </button>
        )}
        {uploads.isEnabled && <FileButton uploads={uploads} />}
        <div className="chat-composer__field">
          <TextField
            composer={composer}
            sendKey={sendKey}
            onSubmit={submit}
            focus={focus}
            isCoolingDown={cooldown > 0}
          />
          {!session.isLive && <EmojiPicker onPick={emoji => composer.insertText(emoji)} />}
        </div>
        {cooldown > 0 ? (
          <span className="chat-composer__cooldown" role="timer">
            {cooldown}
          </span>
        ) : (
          <button
            type="button"
            className="chat-composer__send"
            aria-label="Send"
            disabled={!composer.canSend}
            onMouseDown={keepFocus}
            onClick={submit}
          >
            <ChatIcon name="send" />
          </button>
        )}
      </div>
    </div>
  );
});

/** The composer, where the user may write and the app shows it. */
export const MessageInputWrapper = observer((props: MessageInputProps) => {
  // Both hooks run before the early return, as React needs the same hooks in each render. While
  // nothing is drawn there is no ComposerStore, but the draft's text stays in the chat's store.
  const mayWrite = useSession().channel.can(ChannelCapabilities.SendMessage);
  const isHidden = useChatStore().hideChatInputComponent;
  if (!mayWrite || isHidden) return null;
  writeToLog('Render MessageInputWrapper');
  return <MessageInput {...props} />;
});
