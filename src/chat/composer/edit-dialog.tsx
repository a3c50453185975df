/*
 * Shows a message's text in a dialog and sends the changed text to the service. The composer's
 * draft is separate from the message, which changes through the session once the service has
 * accepted. Closing keeps a changed draft for the next time, while Cancel and a successful send
 * discard it.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import type { ChatFailure } from '../../platform/ports/chat-port';
import { getCodeTextFromMessage } from '../api/utilities';
import type { Message } from '../client/message-window';
import { useChatStore, useSession } from '../hooks/contexts';
import { useSwipe } from '../hooks/use-gestures';
import { useLayer } from '../hooks/use-layer';
import { ComposerStore } from './composer-store';
import { EmojiPicker } from './emoji-picker';
import { TextField } from './text-field';

/** Edits a message. A refusal shows in the dialog, which keeps the text. */
export const EditDialog = observer(({ message }: { message: ChatMessage }) => {
  const session = useSession();
  const store = useChatStore();
  // Made once for the dialog; later renders keep the same composer.
  const [composer] = useState(() => new ComposerStore(session, { edited: message }));
  const [isSending, setSending] = useState(false);
  const [refusal, setRefusal] = useState<string>();
  const close = () => {
    // An unchanged text is no draft worth keeping. Left in the store, it would hide a newer text
    // of the message at the next edit.
    if (composer.text === message.text) composer.clear();
    // Another message may be the edited one by now, and its dialog must stay.
    if (session.editedMessage?.id === message.id) session.editedMessage = undefined;
  };
  const discard = () => {
    composer.clear();
    close();
  };
  const submit = async () => {
    // Ctrl+Enter gets here without the button, so its disabled state is checked again.
    if (isSending || !composer.canSend) return;
    setSending(true);
    const { client } = session;
    const change = {
      id: message.id,
      text: composer.text,
      mentioned_users: composer.mentioned().map(({ id }) => id),
    };
    // A failure is turned into a copy of the message that carries the error, so that one lookup
    // below finds the reason in either case.
    const answer: Message = await client.ask('updateMessage', change).then(
      updated => updated.message,
      (error: ChatFailure) => ({ ...message, user: client.user, error }),
    );
    const reason = getCodeTextFromMessage(answer, store.chatConfig?.codeMessages);
    setSending(false);
    setRefusal(reason);
    // The draft is untouched at this point, so the user can change it and send again.
    if (reason) return;
    session.apply(answer);
    discard();
  };

  return (
    <div
      ref={useLayer(close)}
      role="dialog"
      aria-label="Edit Message"
      className="chat-edit visible"
      {...useSwipe({})}
    >
      <button type="button" className="group-chat__backdrop" aria-label="Close" onClick={close} />
      <div className="chat-composer chat-edit__form">
        <h2>Edit Message</h2>
        <div className="chat-composer__field">
          <TextField composer={composer} sendKey="ctrl-enter" onSubmit={() => void submit()} focus />
          <EmojiPicker onPick={emoji => composer.insertText(emoji)} />
        </div>
        {refusal && <p role="alert">{refusal}</p>}
        <div className="chat-edit__buttons">
          <button type="button" className="button button--secondary button--small" onClick={discard}>
            Cancel
          </button>
          <button
            type="button"
            className="button button--primary button--small"
            disabled={isSending || !composer.canSend}
            onClick={() => void submit()}
          >
            Send
          </button>
        </div>
      </div>
    </div>
  );
});
